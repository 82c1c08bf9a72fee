/*
 * Scene components of the loading screens, which turn button clicks into events and let the
 * controllers switch their parts on and off. A retry click goes from the button to
 * LoadingErrorView, whose event LoadingScreenWindowView hands to its subscribers. What follows a
 * retry or a close click is decided by the controllers.
 */
#pragma once

#include "engine/texts/localized_text.h"
#include "engine/ui/control.h"
#include "game/app/api/force_update.h"

namespace screens::loading {

class LoadingErrorView final : public engine::scene::Component {
public:
    engine::Event<> RetryClicked;

    void Awake() override {
        click_ = button_retry_->onClick.Subscribe([this] { RetryClicked.Raise(); });
    }
    static void Describe(auto& type) { type.Field("button_retry", &LoadingErrorView::button_retry_); }

private:
    engine::Ref<engine::ui::Button> button_retry_;
    engine::Subscription click_;
};

class LoadingScreenWindowView final : public engine::scene::Component {
public:
    // The reference points into the error view, so it must not be used after that view is gone.
    engine::Event<>& RetryButtonClicked() { return error_view_->RetryClicked; }
    void ShowError() { error_view_->GetObject().SetActive(true); }
    void HideError() { error_view_->GetObject().SetActive(false); }
    // The value is passed on unchanged, so the slider's own range decides what counts as full.
    void UpdateProgress(float progress) { progress_bar_->SetValue(progress); }
    // Destroys the whole loading screen: the parent of this object.
    void Close() { GetObject().Parent()->Destroy(); }

    static void Describe(auto& type) {
        type.Field("progress_bar", &LoadingScreenWindowView::progress_bar_);
        type.Field("error_view", &LoadingScreenWindowView::error_view_);
    }

private:
    engine::Ref<engine::ui::Slider> progress_bar_;
    engine::Ref<LoadingErrorView> error_view_;
};

class LoadingScreenForceUpdateWindowView final : public engine::scene::Component {
public:
    engine::Event<> CloseButtonClicked;
    // The close button is shown only when the update is merely suggested.
    void Initialize(app::force_update::IForceUpdateManager& updates);
    // The start calls Initialize first, so that the text and buttons are set before the content is
    // visible. Hide leaves the subscriptions made there in place.
    void Show() { content_->SetActive(true); }
    void Hide() { content_->SetActive(false); }

    static void Describe(auto& type) {
        type.Field("content", &LoadingScreenForceUpdateWindowView::content_);
        type.Field("close_button", &LoadingScreenForceUpdateWindowView::close_button_);
        type.Field("description_label", &LoadingScreenForceUpdateWindowView::description_label_);
        type.Field("update_button", &LoadingScreenForceUpdateWindowView::update_button_);
    }

private:
    engine::Ref<engine::scene::SceneObject> content_;
    engine::Ref<engine::ui::Button> close_button_, update_button_;
    engine::Ref<engine::texts::LocalizedText> description_label_;
    engine::Subscription close_, update_;
};

} // namespace screens::loading
