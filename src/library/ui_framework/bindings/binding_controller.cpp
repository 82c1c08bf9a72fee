/*
 * Keeps one BindComponent for each registered object and counts the work still pending on them.
 * Register finds or creates the component and initializes it with the model; Unregister removes
 * and clears it. Components hold a Processing while they create or load elements, and the last one
 * released raises ProcessQueueCleared.
 */
#include "library/ui_framework/bindings/binding_controller.h"

#include "library/ui_framework/bindings/bind_component.h"

namespace ui_framework::bindings {

static constexpr std::string_view controller_sender = "bindings.BindingController";

BindingController::BindingController() = default;
BindingController::~BindingController() = default;

std::vector<std::shared_ptr<BindComponent>>::iterator BindingController::Find(const Ref<SceneObject>& root) {
    return std::ranges::find(roots_, root, [](const auto& component) { return component->Root()->object; });
}

void BindingController::Register(SceneObject& root, const ICustomObject& model) {
    auto found = Find(root);
    if (found == roots_.end()) {
        auto* const view = root.Get<IBindableView>();
        if (!view) return engine::LogError(controller_sender, "Object " + root.name + " has no bound view");
        const auto shared = std::make_shared<BindingRoot>(*this, root);
        found = roots_.insert(found, std::make_shared<BindComponent>(shared, root, *view));
    }
    // A copy, since callbacks in Initialize may unregister the object and erase the entry.
    const auto component = *found;
    // Counted before Initialize, because nested views shown there are reported this many times.
    if (++component->Root()->times_registered > 1)
        engine::LogWarning(controller_sender,
                           "Object " + root.name + " is registered again: its views are told of twice");
    component->Initialize(model);
}

void BindingController::Unregister(const Ref<SceneObject>& root) {
    const auto found = Find(root);
    if (found == roots_.end())
        return engine::LogError(controller_sender,
                                "Object " + (root ? root->name : "") + " weren't binding, nothing to remove!");
    const auto component = *found;
    // Erased before Clear, so that a callback that registers the object again gets a fresh
    // component.
    roots_.erase(found);
    component->Clear();
}

BindingController::Processing BindingController::Process() {
    ++in_processing_;
    return Processing(this);
}

// This deleter destroys nothing; it only counts down. Two overlapping holders go 2, 1, 0, and the
// event comes at 0.
void BindingController::EndProcessing::operator()(BindingController* controller) const {
    if (--controller->in_processing_ == 0) controller->ProcessQueueCleared.RaiseSafely();
}

} // namespace ui_framework::bindings
