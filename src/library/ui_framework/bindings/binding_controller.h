// Fills the views of windows from their models, and keeps them up to date while the windows are open.
#pragma once

#include "library/ui_framework/bindings/bindings_provider.h"

namespace ui_framework::bindings {

class BindComponent;

class BindingController {
public:
    BindingController();
    ~BindingController();
    BindingController(const BindingController&) = delete;

    // Binds the view on the object to a model. Calling it again gives the view another model and reports each nested
    // view once more.
    void Register(SceneObject& root, const ICustomObject& model);
    // The object may have been destroyed already.
    void Unregister(const Ref<SceneObject>& root);

    // Whether elements are being created or loaded.
    bool HasAnyPendingOperations() const { return in_processing_ > 0; }
    engine::Event<> ProcessQueueCleared;

    // Raised when a bound view inside a registered one gets its model, with the registered object and the object of the
    // nested view.
    engine::Event<SceneObject&, SceneObject&> NestedViewAdded;
    // Raised with the id of the nested view's object, which may have been destroyed already.
    engine::Event<std::int32_t> NestedViewRemoved;

private:
    friend class BindComponent;
    friend class ElementStateView;

    // Held while an element is being created or loaded.
    struct EndProcessing {
        void operator()(BindingController* controller) const;
    };
    using Processing = std::unique_ptr<BindingController, EndProcessing>;
    Processing Process();

    std::vector<std::shared_ptr<BindComponent>>::iterator Find(const Ref<SceneObject>& root);

    int in_processing_ = 0;
    // The reference of the sprite that each renderer was given last, by the renderer's id.
    std::map<std::int32_t, std::string> loaded_sprites_;
    std::vector<std::shared_ptr<BindComponent>> roots_;
};

} // namespace ui_framework::bindings
