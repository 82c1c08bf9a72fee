/*
 * Fills one view and its elements from a model and keeps them current. Initialize asks the view
 * for its bindings, Take hands each binder to the ElementStateView at the same position, and
 * Resolve then shows the elements. Later a changed token, or a template that has finished loading,
 * starts Update again, which compares the origin, reads the models and shows them. An element with
 * a view gets a BindComponent of its own, so the same path repeats one level down. Callbacks can
 * clear or rebind a view midway, so both classes compare run_ before they go on.
 */
#include "library/ui_framework/bindings/bind_component.h"

#include "engine/base/guarded.h"
#include "engine/graphics/renderer.h"
#include "library/bundles/references/loading.h"
#include "library/ui_framework/pool/pool_manager.h"
#include "library/ui_framework/values/keep_for_a_frame.h"

namespace ui_framework::bindings {

static constexpr std::string_view component_sender = "bindings.BindComponent";
static constexpr int most_rounds = 32;

// --- BindComponent ---

BindComponent::BindComponent(std::shared_ptr<BindingRoot> root, SceneObject& object, IBindableView& view)
    : root_(std::move(root)), object_(object), object_id_(object.InstanceId()), view_(view) {}
BindComponent::~BindComponent() = default;

bool BindComponent::Initialize(const ICustomObject& model) {
    // Example: this run is 1. If ResolveModel leads to Clear, run_ becomes 2, the next check
    // fails, and the state is left as the later call made it.
    const int run = ++run_;
    ReplaceModel(model);
    view_->ResolveModel(model);
    if (run != run_) return false;
    BindingsProvider bindings;
    view_->Bind(bindings);
    if (run != run_) return false;

    Take(std::move(bindings.elements_), model);
    for (std::size_t i = 0; i < elements_.size() && run == run_; ++i) elements_[i]->Resolve();
    if (run != run_) return false;
    sprites_.clear();
    for (auto& binder : bindings.sprites_) sprites_.push_back(ShowSprite(root_->controller, std::move(binder)));
    for (std::size_t i = 0; i < sprites_.size(); ++i) sprites_[i].Start();
    return run == run_;
}

// The old model is kept for a frame, because its own code may have caused the change.
void BindComponent::ReplaceModel(ICustomObject model) {
    if (!model_.Value().IsNull()) values::KeepForAFrame(std::make_shared<ICustomObject>(model_));
    model_ = std::move(model);
}

void BindComponent::Take(std::vector<std::unique_ptr<ElementBinder>> binders, const ICustomObject& model) {
    for (std::size_t i = 0; i < binders.size(); ++i) {
        binders[i]->view_model_ = model;
        if (i < elements_.size())
            elements_[i]->SetBinder(std::move(binders[i]));
        else
            elements_.push_back(std::make_unique<ElementStateView>(*this, std::move(binders[i])));
    }
    // With 5 elements and 3 binders this visits 4, then 3. Going backwards, an erase shifts no
    // index that is still to be visited.
    for (std::size_t i = elements_.size(); i-- > binders.size();) {
        if (!elements_[i]->Binder().is_cleared_on_update_) continue;
        // Clear alone would leave a part of the view visible unless DestroyOnClear was set.
        elements_[i]->Destroy();
        elements_[i]->Clear();
        elements_.erase(elements_.begin() + std::ptrdiff_t(i));
    }
}

// Changing run_ ends an unfinished Initialize. The entries of elements_ stay, so that a later
// Initialize can use them again by position.
void BindComponent::Clear() {
    ++run_;
    ReplaceModel({});
    for (std::size_t i = 0; i < elements_.size(); ++i) elements_[i]->Clear();
    sprites_.clear();
    // If this view throws, the views around it must still be cleared.
    try {
        if (view_) view_->Clear();
    } catch (...) {
        engine::LogCurrentException(component_sender);
    }
}

void BindComponent::Show(const ICustomObject& model) {
    const auto kept = shared_from_this();
    const int run = run_;
    object_->SetActive(true);
    if (run != run_ || !Initialize(model)) return;
    for (int i = 0; i < root_->times_registered; ++i) root_->controller.NestedViewAdded.Raise(*root_->object, *object_);
}

void BindComponent::Hide() {
    const auto kept = shared_from_this();
    Clear();
    if (object_) object_->SetActive(false);
    for (int i = 0; i < root_->times_registered; ++i) root_->controller.NestedViewRemoved.Raise(object_id_);
}

engine::Routine BindComponent::ShowSprite(BindingController& controller, std::unique_ptr<SpriteElementBinder> binder) {
    const Ref<engine::graphics::SpriteRenderer> renderer = binder->renderer_;
    if (!renderer) co_return engine::LogError(component_sender, "there is no renderer for a sprite");
    renderer->SetEnabled(renderer->sprite != nullptr);
    const bundles::references::SpriteReference reference = binder->reference_();
    // If the renderer was given sprite A earlier and the reference now names B, A stays and a
    // warning is logged. A sprite that was not loaded here stays without a warning.
    if (renderer->sprite) {
        const auto loaded = controller.loaded_sprites_.find(renderer->InstanceId());
        if (loaded != controller.loaded_sprites_.end() && loaded->second != reference.Guid())
            engine::LogWarning(component_sender,
                               renderer->GetObject().name + " keeps its old sprite until its view clears it");
        co_return;
    }

    // Lives across the wait below, so the controller counts the load as pending until the routine
    // ends.
    const auto processing = controller.Process();
    const auto sprite = co_await LoadRequired(reference);
    if (!renderer) co_return;
    controller.loaded_sprites_[renderer->InstanceId()] = reference.Guid();
    renderer->sprite = sprite;
    renderer->SetEnabled(renderer->sprite != nullptr);
}

// --- ElementStateView ---

ElementStateView::ElementStateView(BindComponent& owner, std::unique_ptr<ElementBinder> binder) : owner_(owner) {
    SetBinder(std::move(binder));
}

void ElementStateView::SetBinder(std::unique_ptr<ElementBinder> binder) {
    // Only a different instance or template drops the elements here; changed blueprints and
    // references are noticed in UpdateOnce. Clear must run before the new binder is stored,
    // because the old one decides whether elements are hidden or just lose their models.
    if (binder_ && (binder->instance_ != binder_->instance_ || binder->template_ != binder_->template_)) {
        Clear();
        elements_.clear();
    }
    binder_ = std::move(binder);
    changes_ = {};
    if (binder_->tokens_) changes_ = binder_->tokens_->OnChanged.Subscribe(this, &ElementStateView::HandleChange);
    if (binder_->instance_ && elements_.empty()) elements_.push_back({binder_->instance_, nullptr});
}

void ElementStateView::Update(Reason reason) {
    is_update_due_ = true;
    if (is_updating_) return;
    const auto kept = owner_.shared_from_this();
    // If an unfinished load is replaced by another one, the window must go on waiting.
    const auto processing = loading_.IsDone() ? nullptr : owner_.Root()->controller.Process();
    is_updating_ = true;
    try {
        UpdateWhileDue(reason);
    } catch (...) {
        // Without this reset, every later Update would return early and the element would stay
        // frozen.
        is_updating_ = false;
        throw;
    }
    is_updating_ = false;
}

// The flag is taken before each round, so a change during UpdateOnce sets it again and causes one
// more. Rounds 0 to 31 may run; a change still due after those 32 throws instead of looping
// forever.
void ElementStateView::UpdateWhileDue(Reason reason) {
    for (int round = 0; std::exchange(is_update_due_, false) && owner_.Object(); ++round) {
        if (round == most_rounds) throw engine::StateError("an element changes its own token without end");
        UpdateOnce(reason);
        reason = Reason::Change;
    }
}

void ElementStateView::UpdateOnce(Reason reason) {
    const int run = run_;
    // The elements of a list keep their models until the new ones are ready.
    if (reason == Reason::Change && !IsList() && !elements_.empty()) HideModel(0);
    if (run != run_ || !owner_.Object()) return;
    if (Origin origin = CurrentOrigin(); origin != origin_) {
        GiveBack();
        // A new parent or type alone keeps the loaded template. A new reference drops it, so that
        // Pattern returns null and GetReady starts another load.
        if (origin.reference != origin_.reference) {
            loading_ = {};
            loaded_ = nullptr;
        }
        origin_ = std::move(origin);
    }
    if (run != run_) return;
    if (binder_->tokens_) binder_->tokens_->Subscribe();
    Show(ModelsToShow());
}

void ElementStateView::Clear() {
    ++run_;
    is_update_due_ = false;
    changes_ = {};
    loading_ = {};
    binder_->is_destroyed_on_clear_ ? Destroy() : GiveBack();
    for (std::size_t i = 0; i < elements_.size(); ++i) SetAttached(i, false);
}

void ElementStateView::Destroy() {
    for (std::size_t i = 0; i < elements_.size(); ++i) HideElement(i);
}

void ElementStateView::GiveBack() {
    for (std::size_t i = 0; i < elements_.size(); ++i) binder_->instance_ ? HideModel(i) : HideElement(i);
}

ElementStateView::Origin ElementStateView::CurrentOrigin() const {
    const ElementBinder& binder = *binder_;
    Origin origin;
    if (binder.parent_) origin.parent = binder.parent_();
    if (!origin.parent) origin.parent = binder.template_ ? binder.template_->Parent() : owner_.Object();
    if (binder.type_) origin.type = binder.type_();
    if (binder.blueprint_) origin.blueprint = binder.blueprint_();
    if (binder.reference_) origin.reference = binder.reference_();
    return origin;
}

// An empty result hides all elements, while a single null entry shows an element without a model.
// So a binding without ToModel gives {null} and is visible, but one whose model function returns
// null gives {} and is hidden. For a list, a null ToModel value hides the whole list.
ViewModels ElementStateView::ModelsToShow() const {
    const ElementBinder& binder = *binder_;
    if (binder.is_shown_ && !binder.is_shown_()) return {};
    const ViewModelPointer model = binder.model_ ? binder.model_() : nullptr;
    if (binder.model_ && !model) return {};
    return IsList() ? binder.models_() : ViewModels{model};
}

const SceneObject* ElementStateView::Pattern() const {
    if (binder_->template_) return binder_->template_.Get();
    const TemplatePointer& blueprint = binder_->reference_ ? loaded_ : origin_.blueprint;
    return blueprint ? blueprint->Root() : nullptr;
}

// Starts a load only if none is under way. If it finishes at once, Pattern is set and the caller
// goes on; otherwise this returns false and LoadBlueprint updates the elements later.
bool ElementStateView::GetReady() {
    if (binder_->instance_ || Pattern()) return true;
    if (binder_->blueprint_) engine::LogError(component_sender, "Element you try to bind is null");
    if (binder_->reference_ && loading_.IsDone()) {
        loading_ = LoadBlueprint();
        loading_.Start();
    }
    return Pattern();
}

engine::Routine ElementStateView::LoadBlueprint() {
    const auto processing = owner_.Root()->controller.Process();
    const auto loading = LoadRequired(origin_.reference);
    // Read before the wait: after an immediate load, GetReady's caller shows the elements itself,
    // and Resolve would only add a round.
    const bool is_awaited = !loading.IsDone();
    loaded_ = co_await loading;
    const auto kept = owner_.shared_from_this();
    if (is_awaited && Pattern() && owner_.Object()) Resolve();
}

// With 5 list elements and 3 models, positions 0 to 2 lose their old models and 3 and 4 give up
// their objects, though their entries remain. A null model in a list likewise leaves its position
// without an object.
void ElementStateView::Show(const ViewModels& models) {
    const int run = run_;
    for (std::size_t i = 0; i < elements_.size(); ++i) {
        if (i < models.size()) {
            if (IsList()) HideModel(i);
        } else {
            HideElement(i);
            SetAttached(i, false);
        }
    }
    if (models.empty() || run != run_) return;
    const auto processing = owner_.Root()->controller.Process();
    if (!GetReady()) return;
    if (elements_.size() < models.size()) elements_.resize(models.size());
    for (std::size_t i = 0; i < models.size() && run == run_; ++i) {
        if (IsList() && !models[i]) {
            HideElement(i);
            SetAttached(i, false);
        } else {
            ShowElement(i);
            // If the new copy closed its window while it woke up, it was not yet in the list when all elements were
            // returned to the pool.
            run == run_ ? ShowModel(i, models[i]) : GiveBack();
            if (run == run_) SetAttached(i, true);
        }
    }
}

// Show calls this in index order, and moving each copy to the end sorts them: siblings 2,0,1
// become 2,1,0, then 2,0,1, then 0,1,2.
void ElementStateView::ShowElement(std::size_t index) {
    const Ref<SceneObject> object = elements_[index].object;
    if (!object)
        elements_[index].object = pool::PoolManager::Current().Instantiate(*Pattern(), origin_.parent.Get());
    else if (object == binder_->instance_)
        object->SetActive(true);
    else
        object->MoveToLastPlace();
    if (!binder_->name_.empty()) elements_[index].object->name = binder_->name_;
}

void ElementStateView::HideElement(std::size_t index) {
    HideModel(index);
    const Ref<SceneObject> object = elements_[index].object;
    if (!object) return;
    if (object == binder_->instance_) return object->SetActive(false);
    // Emptied before the call, so that a callback that hides this element again cannot return the
    // object to the pool twice.
    elements_[index].object = nullptr;
    pool::PoolManager::Current().Destroy(*object);
}

void ElementStateView::ShowModel(std::size_t index, const ViewModelPointer& model) {
    const ViewType& type = origin_.type;
    if (!model || !type.find) return;
    // A view that is still here is bound again, so its own bindings can keep their elements.
    if (!elements_[index].view) {
        SceneObject& object = *elements_[index].object;
        IBindableView* const view = binder_->view_ ? binder_->view_.Get() : type.find(object);
        if (!view) return engine::LogError(component_sender, "Component " + engine::NameOf(*type.id) + " not found");
        elements_[index].view = std::make_shared<BindComponent>(owner_.Root(), object, *view);
    }
    elements_[index].view->Show(ICustomObject(model));
}

void ElementStateView::SetAttached(std::size_t index, bool is_attached) {
    if (binder_->tag_.IsNull() || std::exchange(elements_[index].is_attached, is_attached) == is_attached) return;
    IBindableView* const view = owner_.View();
    if (!view) return;
    // The tag is copied because the callback may lead to another binder.
    engine::Guarded(component_sender, [view, is_attached, tag = binder_->tag_] {
        is_attached ? view->ControllerOnAttachElement(tag) : view->ControllerOnDetachElement(tag);
    });
}

void ElementStateView::HideModel(std::size_t index) {
    // The slot is emptied first, so a nested call finds nothing to hide, while the local pointer
    // keeps the view alive.
    if (const auto view = std::exchange(elements_[index].view, nullptr)) view->Hide();
}

} // namespace ui_framework::bindings
