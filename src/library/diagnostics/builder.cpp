/*
 * Builds the diagnostic center from its nodes. AddNode keeps them sorted; CreateModule then
 * initialises the center, validates the nodes, and takes those that remain through three phases:
 * they make their parts, connect them, and finish after the center has been configured and run. A
 * problem in a node leaves that node out or stops the build, as the node has chosen. A stopped
 * build clears the nodes and gives no module.
 */
#include "library/diagnostics/builder.h"

#include "library/diagnostics/reports/reports_module.h"

namespace diagnostics {

using namespace core::logging;
using Builder = DiagnosticCenterBuilder;

// `typeid(*this)` gives the derived class, so two nodes of one class share a name unless they
// override it, and `AddNode` refuses the second.
std::string BuilderNode::Name() const { return core::runtime::SimpleNameOf(typeid(*this)); }
DiagnosticCenterModule& BuilderNode::Center() const { return builder_->Module(); }

Builder& Builder::SetConfig(Config config) {
    has_config_ = true;
    return ModuleBuilder::SetConfig(std::move(config));
}

Builder& Builder::SetExternalConfig(std::shared_ptr<IConfig> config) {
    return Set(external_config_, std::move(config));
}

Builder& Builder::SetSessionNumber(int number) {
    if (number >= 0) parameters_.session = [number] { return number; };
    return *this;
}

Builder& Builder::AddNode(std::unique_ptr<BuilderNode> node) {
    if (!node) return *this;
    if (std::ranges::count(nodes_, node->Name(), &BuilderNode::Name))
        throw engine::KeyError("AddNode: Duplicate node(" + node->Name() + "). Check init code.");
    // Set before `OnInit`, where a node may already use `Apply` or `Center`, which both go through
    // this pointer.
    node->builder_ = this;
    node->OnInit();
    // Nodes of equal order stay as they were added. A `Reports` node added to `Logs` and
    // `Glitches` lands between them.
    const auto place = std::ranges::upper_bound(nodes_, node->order_, {}, &BuilderNode::order_);
    nodes_.insert(place, std::move(node));
    return *this;
}

core::modules::ModuleInfo Builder::GetModuleInfo() const {
    return {DiagnosticCenterModule::tag, DiagnosticCenterModule::version};
}

bool Builder::Validation() const {
    if (!has_config_) throw engine::ArgumentError("DiagnosticCenterBuilder not exist any config");
    return true;
}

bool Builder::CheckNodes(ILogging* logger) {
    // Goes from the back so that erasing a node moves only those already checked: with three
    // nodes, erasing index 1 leaves index 0 in place.
    for (std::size_t index = nodes_.size(); index-- > 0;) {
        BuilderNode& node = *nodes_[index];
        const std::string error = node.OnValidate();
        if (error.empty()) {
            IsDebug(logger, &node, node.Name()).Log("Apply");
            continue;
        }
        IsError(logger, &node, node.Name()).Log("Apply error(" + error + ")");
        const std::string what = "init: node(" + node.Name() + ") message(" + error + ")";
        if (node.failure_ == BuilderNode::Failure::StopsTheBuild) {
            IsException(logger, this, "CheckNodes").Log("Critical " + what);
            return false;
        }
        IsWarn(logger, this, "CheckNodes").Log("Warning " + what);
        nodes_.erase(nodes_.begin() + std::ptrdiff_t(index));
    }
    return true;
}

std::shared_ptr<DiagnosticCenterModule> Builder::CreateModule(const core::modules::BuilderInfo& parts) {
    ILogging* const logger = parts.logger.get();
    IsInfo(logger, this).LogFormat("Start init. Version {0}.", DiagnosticCenterModule::version);
    module_->Init(parameters_, *counters_, parts.logger);
    if (!CheckNodes(logger)) {
        // Includes the node that failed; those left out before it are gone already.
        for (auto node = nodes_.rbegin(); node != nodes_.rend(); ++node) (*node)->OnClear();
        return nullptr;
    }

    // Two separate loops, because every part must exist before the first node connects to another.
    for (const auto& node : nodes_) node->OnBuild();
    for (const auto& node : nodes_) node->OnCrossBuild();
    try {
        // An exception here is logged and goes no further: the nodes still finish, and the module
        // is returned.
        module_->Configuration().Init(std::make_shared<ConfigController>(config_.Data()), external_config_);
        module_->Run();
    } catch (...) {
        engine::LogCurrentException("diagnostics.DiagnosticCenterBuilder");
    }
    for (const auto& node : nodes_) node->OnEndBuild();

    IsInfo(logger, this)
        .LogFormat("End init. Session {0}. IsDebug({1}) ReportsUrl({2})", module_->Sessions().ModuleSession(),
                   parameters_.is_debug_mode, module_->Reports ? module_->Reports->Parameters().UploadUrl() : "");
    return module_;
}

} // namespace diagnostics
