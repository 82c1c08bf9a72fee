// The base of all that the tutorial draws. An element comes out of a pool, so `Initialize` sets everything that it
// shows and `Clear` lets go of everything that it took.
#pragma once

#include "engine/base/event.h"
#include "engine/ui/rect_transform.h"
#include "game/window_layer/views/ui_action_args.h"

namespace tutorial::views {

using engine::Ref;
using engine::scene::SceneObject;
using engine::ui::RectTransform;
using window_layer::UiActionArgs;
using window_layer::UiElementActionType;

class TutorialGraphViewElement : public engine::scene::Component {
public:
    // Raised when the player has pressed a button of the element. The element around it hears this, and does not pass
    // it on.
    engine::Event<const UiActionArgs&> ActionDone;
    // False for an element that is a part of another one's template.
    virtual bool AutoReturnToPool() const { return true; }
    // Ends its subscriptions, and destroys the elements that are nested in it.
    virtual void Clear();

protected:
    void OnActionDone(UiElementActionType action, std::string data);
    virtual void HandleActionDone(const UiActionArgs& action) {}

    template <class View>
    void AddNestedElementView(View& view, typename View::Model model) {
        // First, so that one that fails to initialise goes back to its pool all the same.
        AddNestedElementView(view);
        view.Initialize(std::move(model));
    }
    void AddNestedElementView(TutorialGraphViewElement& view);
    // Destroys one nested element before the others go.
    void RemoveNestedElementView(TutorialGraphViewElement& view);

    // Moves the element under the parent, to where its anchors hold it, wherever it has been before.
    void PlaceUnder(const Ref<SceneObject>& parent);

    engine::Subscriptions subscriptions;

private:
    struct Nested {
        Ref<TutorialGraphViewElement> view;
        engine::Subscription actions;
    };
    std::vector<Nested> nested_views_;
};

template <class ViewModelType>
class TutorialGraphSpecificViewElement : public TutorialGraphViewElement {
public:
    using Model = ViewModelType;

    void Initialize(Model model) {
        model_ = std::move(model);
        OnInitialize();
    }

protected:
    const Model& ViewModel() const { return model_; }
    virtual void OnInitialize() = 0;

private:
    Model model_;
};

// Clears the element, and gives it back to its pool.
void DestroyViewElement(TutorialGraphViewElement& element);

inline RectTransform& RectOf(const engine::scene::Component& component) {
    return component.GetObject().GetOrAdd<RectTransform>();
}
// Moves the object over a point of the world, and leaves it in the plane of its canvas.
void MoveOver(SceneObject& object, engine::Vector3 point);

// Where a rectangle lies, to notice when that changes.
struct RectPlace {
    engine::Vector3 position;
    engine::Vector2 size, pivot;
    float degrees = 0;

    static RectPlace Of(const RectTransform& rectangle);
    void ApplyTo(RectTransform& rectangle) const;
    bool operator==(const RectPlace&) const = default;
};

} // namespace tutorial::views
