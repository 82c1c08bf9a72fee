// Gets a popup, fills in its texts, shows it, and passes on what the player does in it.
#pragma once

#include "engine/waiting/task.h"
#include "library/consent/popup/provider.h"
#include "library/consent/popup/view.h"
#include "library/consent/popup/view_texts.h"

namespace consent::popup {

class GdprViewPresenter final : public IPersonalDataConsentViewInfo {
public:
    // When the provider has no popup, the fallback is asked a second later.
    GdprViewPresenter(std::shared_ptr<IPopupProvider> provider, std::shared_ptr<IPopupProvider> fallback,
                      std::string privacy_policy_url, std::shared_ptr<core::logging::ILogging> logger)
        : provider_(std::move(provider)),
          fallback_(std::move(fallback)),
          privacy_policy_url_(std::move(privacy_policy_url)),
          logger_(std::move(logger)) {}

    void SetViewData(LocalizedViewData texts) { view_data_ = std::move(texts); }
    void Show(LocalizedViewData texts);
    void Show() { TryShowPopup(); }
    // A popup that is already shown only gets the new texts.
    void TryShowPopup();
    void HidePopup();
    bool IsShowed() const override { return popup_ && View().IsShowed(); }

    // Neither provider has a popup: the player can't be asked.
    engine::Event<> PopupUnavailable;

private:
    IPersonalDataConsentView& View() const { return *popup_->Get<IPersonalDataConsentView>(); }
    void Ask(IPopupProvider& provider);
    void OnPopupCreated(const IPopupProvider& provider, SceneObject* popup);
    engine::Routine AskFallbackLater();
    void ListenToView();
    void ShowView();
    void Trace(const std::string& line) const { core::logging::IsDebug(logger_.get(), this).Log(line); }

    const std::shared_ptr<IPopupProvider> provider_, fallback_;
    const std::string privacy_policy_url_;
    const std::shared_ptr<core::logging::ILogging> logger_;
    std::optional<LocalizedViewData> view_data_;
    engine::Ref<SceneObject> popup_;
    engine::Subscription creation_;
    engine::Subscriptions view_events_;
    engine::Routine second_try_;
};

} // namespace consent::popup
