// Builds the center from nodes, one for each of its parts:
//
//     builder.Node<logs::LogsBuilder>().AddLogOutput(output).SetCustomLogFilter(filter);
#pragma once

#include "library/core/modules/builder.h"
#include "library/diagnostics/center.h"

namespace diagnostics {

class DiagnosticCenterBuilder;

// Makes one part of the center, such as its logs. The node ends with the builder; the part belongs to the center.
class BuilderNode {
public:
    // In each phase of the build, the nodes are called in this order.
    enum class Order { Logs, Reports, AppStates, Glitches, MonitorLags };
    // What the build does when `OnValidate` finds a problem.
    enum class Failure { LeavesItOut, StopsTheBuild };
    explicit BuilderNode(Order order, Failure failure = Failure::LeavesItOut) : order_(order), failure_(failure) {}
    virtual ~BuilderNode() = default;

    virtual std::string Name() const;
    DiagnosticCenterBuilder& Apply() const { return *builder_; }

protected:
    DiagnosticCenterModule& Center() const;

    // Called when the node is added to the builder.
    virtual void OnInit() {}
    // The problem that keeps this part from being built; empty when there is none.
    virtual std::string OnValidate() { return {}; }
    // Makes the part and gives it to the center.
    virtual void OnBuild() = 0;
    // Connects the part with others, which all exist by now. The configuration and the deferred starts come after it.
    virtual void OnCrossBuild() {}
    virtual void OnEndBuild() {}
    // Called when the build is given up.
    virtual void OnClear() {}

private:
    friend class DiagnosticCenterBuilder;
    Order order_;
    Failure failure_;
    DiagnosticCenterBuilder* builder_ = nullptr;
};

// Can build one center only.
class DiagnosticCenterBuilder final
    : public core::modules::ModuleBuilder<DiagnosticCenterBuilder, DiagnosticCenterModule, Config> {
public:
    DiagnosticCenterBuilder() = default;
    DiagnosticCenterBuilder(const DiagnosticCenterBuilder&) = delete;

    // `Build` throws when no config was set.
    DiagnosticCenterBuilder& SetConfig(Config config);
    DiagnosticCenterBuilder& SetExternalConfig(std::shared_ptr<IConfig> config);
    DiagnosticCenterBuilder& SetDebugMode(bool is_debug) { return Set(parameters_.is_debug_mode, is_debug); }
    // A negative number changes nothing.
    DiagnosticCenterBuilder& SetSessionNumber(int number);
    // The counters of sessions, which outlive the center. Without this call the center keeps its own, in a file.
    DiagnosticCenterBuilder& SetSessionsController(SessionsController& counters) { return Set(counters_, &counters); }

    const Config& GetConfig() const { return config_; }
    DiagnosticCenterModule& Module() const { return *module_; }

    // The node of type T, which is added when there is none.
    template <class T>
    T& Node() {
        if (!GetNode<T>()) AddNode(std::make_unique<T>());
        return *GetNode<T>();
    }
    // The node of type T, or null.
    template <class T>
    T* GetNode() const {
        for (const auto& node : nodes_)
            if (auto* const found = dynamic_cast<T*>(node.get())) return found;
        return nullptr;
    }
    // Throws `KeyError` when there is a node of this name already.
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
