// Builds the center from nodes, one for each of its parts:
//
//     builder.Node<logs::LogsBuilder>().AddLogOutput(output).SetCustomLogFilter(filter);
#pragma once

#include "library/core/modules/builder.h"
#include "library/diagnostics/center.h"

namespace diagnostics {

class DiagnosticCenterBuilder;

// Nodes end with the builder: whatever they make belongs to the center.
class BuilderNode {
public:
    // Nodes take their turns in this order in every phase.
    enum class Order { Logs, Reports, AppStates, Glitches, MonitorLags };
    // What happens when it is not valid.
    enum class Failure { LeavesItOut, StopsTheBuild };
    explicit BuilderNode(Order order, Failure failure = Failure::LeavesItOut) : order_(order), failure_(failure) {}
    virtual ~BuilderNode() = default;

    virtual std::string Name() const;
    DiagnosticCenterBuilder& Apply() const { return *builder_; }

protected:
    DiagnosticCenterModule& Center() const;

    // When it is added.
    virtual void OnInit() {}
    // What is wrong; empty when nothing is.
    virtual std::string OnValidate() { return {}; }
    // Makes its part and gives it to the center.
    virtual void OnBuild() = 0;
    // All parts are there: ties its own to the others. Then come the configuration and the deferred starts.
    virtual void OnCrossBuild() {}
    virtual void OnEndBuild() {}
    // The build is given up.
    virtual void OnClear() {}

private:
    friend class DiagnosticCenterBuilder;
    Order order_;
    Failure failure_;
    DiagnosticCenterBuilder* builder_ = nullptr;
};

// Builds once.
class DiagnosticCenterBuilder final
    : public core::modules::ModuleBuilder<DiagnosticCenterBuilder, DiagnosticCenterModule, Config> {
public:
    DiagnosticCenterBuilder() = default;
    DiagnosticCenterBuilder(const DiagnosticCenterBuilder&) = delete;

    // Without one the build throws.
    DiagnosticCenterBuilder& SetConfig(Config config);
    DiagnosticCenterBuilder& SetExternalConfig(std::shared_ptr<IConfig> config);
    DiagnosticCenterBuilder& SetDebugMode(bool is_debug) { return Set(parameters_.is_debug_mode, is_debug); }
    // A negative one changes nothing.
    DiagnosticCenterBuilder& SetSessionNumber(int number);
    // Without them it counts for itself, in the file alone.
    DiagnosticCenterBuilder& SetSessionsController(SessionsController& counters) { return Set(counters_, &counters); }

    const Config& GetConfig() const { return config_; }
    DiagnosticCenterModule& Module() const { return *module_; }

    // The node of this kind, added when there is none.
    template <class T>
    T& Node() {
        if (!GetNode<T>()) AddNode(std::make_unique<T>());
        return *GetNode<T>();
    }
    // Null when there is none.
    template <class T>
    T* GetNode() const {
        for (const auto& node : nodes_)
            if (auto* const found = dynamic_cast<T*>(node.get())) return found;
        return nullptr;
    }
    // Throws `KeyError` for a second of the same name.
    DiagnosticCenterBuilder& AddNode(std::unique_ptr<BuilderNode> node);

private:
    core::modules::ModuleInfo GetModuleInfo() const override;
    bool Validation() const override;
    std::shared_ptr<DiagnosticCenterModule> CreateModule(const core::modules::BuilderInfo& parts) override;
    bool CheckNodes(core::logging::ILogging* logger);

    std::shared_ptr<DiagnosticCenterModule> module_ = std::make_shared<DiagnosticCenterModule>();
    std::vector<std::unique_ptr<BuilderNode>> nodes_;
    CommonParameters parameters_;
    bool has_config_ = false;
    std::shared_ptr<IConfig> external_config_;
    SessionsController own_counters_;
    SessionsController* counters_ = &own_counters_;
};

} // namespace diagnostics
