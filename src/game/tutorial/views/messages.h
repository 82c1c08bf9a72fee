// The pieces of a step that speak, and the buttons by which the player goes on.
#pragma once

#include "engine/texts/localized_text.h"
#include "engine/ui/control.h"
#include "engine/ui/image.h"
#include "engine/ui/layout_groups.h"
#include "game/tutorial/views/configs.h"
#include "game/tutorial/views/view_element.h"
#include "game/window_layer/api/action_type.h"
#include "game/window_layer/pictures/references_dictionary.h"

namespace tutorial::views {

using engine::texts::LocalizedText;

// The order of the members matters: PlaceBox unpacks them by position and the step view fills them
// by position. Parent and element have the same type, so swapping them would still compile.
struct MessageBoxViewModel {
    TutorialMessageBoxConfig config;
    // Without an element the box stands at the origin of the world.
    Ref<SceneObject> parent, element;
};

// A box whose place, size and background come from the config, with defaults for what the config
// doesn't override. One copy can serve several steps, so PlaceBox sets anchors, pivot, position
// and size anew on each initialisation.
class MessageBoxView : public TutorialGraphSpecificViewElement<MessageBoxViewModel> {
public:
    // Notes the size of the content before PlaceBox can change it, so it has to run before the
    // first initialisation.
    void Awake() override;
    void Clear() override;

    // Lists the references that the class reads but doesn't assign. The usual size and the routine
    // are left out, as the view sets them itself.
    static void Describe(auto& type) {
        type.Field("content", &MessageBoxView::content_);
        type.Field("content_size_fitter", &MessageBoxView::content_size_fitter_);
        type.Field("text_message", &MessageBoxView::text_message_);
        type.Field("image_background", &MessageBoxView::image_background_);
        type.Field("background_sprites", &MessageBoxView::background_sprites_);
    }

protected:
    void OnInitialize() override;

private:
    void PlaceBox();
    engine::Routine LoadBackground();

    Ref<RectTransform> content_;
    Ref<engine::ui::ContentSizeFitter> content_size_fitter_;
    Ref<LocalizedText> text_message_;
    // May be empty; the loaded sprite is then dropped.
    Ref<engine::ui::Image> image_background_;
    std::shared_ptr<window_layer::pictures::SpriteReferencesDictionary> background_sprites_;

    Vector2 usual_size_;
    // Held as a member so that the load lasts beyond OnInitialize and Clear can let go of it.
    engine::Routine background_loading_;
};

// Adds a button to the box. The provider returns both kinds as MessageBoxView, and the virtual
// OnInitialize sees to the button, so the step view adds them in the same way.
class MessageBoxWithButtonView final : public MessageBoxView {
public:
    static void Describe(auto& type) {
        // Brings in the fields of the plain box, which the inherited OnInitialize needs here as
        // well.
        type.template Base<MessageBoxView>();
        type.Field("continue_button", &MessageBoxWithButtonView::continue_button_);
        type.Field("continue_button_text", &MessageBoxWithButtonView::continue_button_text_);
    }

private:
    void OnInitialize() override;

    Ref<engine::ui::Button> continue_button_;
    Ref<LocalizedText> continue_button_text_;
};

// Filled by position, like the model of the message box, but here the element is required.
struct TutorialGraphBubbleViewModel {
    TutorialBubbleConfig config;
    Ref<SceneObject> parent, element;
};

// Stands at its element; its template says on which side the words are.
class TutorialGraphBubbleView final : public TutorialGraphSpecificViewElement<TutorialGraphBubbleViewModel> {
public:
    static void Describe(auto& type) {
        type.Field("text_message", &TutorialGraphBubbleView::text_message_);
        type.Field("pointer", &TutorialGraphBubbleView::pointer_);
    }

private:
    void OnInitialize() override;

    Ref<LocalizedText> text_message_;
    // Optional: a template without a pointer ignores is_pointer.
    Ref<SceneObject> pointer_;
};

struct TutorialGraphTapToContinueViewModel {
    TutorialTapToContinueConfig config;
    Ref<SceneObject> parent;
};

// A button as large as the screen. The back key presses it too, although the lesson keeps that key from the windows.
class TutorialGraphTapToContinueView final
    : public TutorialGraphSpecificViewElement<TutorialGraphTapToContinueViewModel> {
public:
    // Looks for the back key in each frame, but only while the button is active.
    void Update(float) override;
    static void Describe(auto& type) {
        type.Field("continue_button", &TutorialGraphTapToContinueView::continue_button_);
        type.Field("content", &TutorialGraphTapToContinueView::content_);
    }

private:
    void OnInitialize() override;
    // Shared by the click and the back key, so that the step view can't tell them apart.
    void Continue() { OnActionDone(UiElementActionType::TutorialTapToContinueButtonClicked, "tap_to_continue"); }

    Ref<engine::ui::Button> continue_button_;
    // Holds the words only. The button lies outside its control and is switched separately.
    Ref<SceneObject> content_;
};

struct TutorialGraphButtonSkipViewModel {
    Ref<SceneObject> parent;
};

class TutorialGraphButtonSkipView final : public TutorialGraphSpecificViewElement<TutorialGraphButtonSkipViewModel> {
public:
    static void Describe(auto& type) { type.Field("button", &TutorialGraphButtonSkipView::button_); }

private:
    void OnInitialize() override;

    Ref<engine::ui::Button> button_;
};

} // namespace tutorial::views
