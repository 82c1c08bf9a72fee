/*
 * Brings the consent popup on screen and relays its events. Without a popup, TryShowPopup asks the
 * provider, whose answer reaches OnPopupCreated through the event or through a false result; a
 * null answer leads on to the fallback and at last to PopupUnavailable. The view's HidePopupEvent
 * clears popup_, so the next TryShowPopup asks for a new object.
 */
#include "library/consent/popup/presenter.h"

#include "engine/device/device.h"
#include "library/consent/popup/popup.h"

namespace consent::popup {

void GdprViewPresenter::Show(LocalizedViewData texts) {
    SetViewData(std::move(texts));
    TryShowPopup();
}

void GdprViewPresenter::TryShowPopup() {
    Trace("TryShowPopup");
    popup_ ? ShowView() : Ask(*provider_);
}

void GdprViewPresenter::HidePopup() {
    Trace("HidePopup");
    if (popup_) View().Hide();
}

void GdprViewPresenter::Ask(IPopupProvider& provider) {
    creation_ = provider.OnPopupCreatedEvent.Subscribe(
        [this, &provider](SceneObject* popup) { OnPopupCreated(provider, popup); });
    if (!provider.ProvidePopup()) OnPopupCreated(provider, nullptr);
}

void GdprViewPresenter::OnPopupCreated(const IPopupProvider& provider, SceneObject* popup) {
    creation_ = {};
    if (popup) {
        // PopupProvider hands out its default resource without looking for a view on it, so one is
        // added here; View() needs it.
        if (!popup->Get<IPersonalDataConsentView>()) popup->Add<PersonalDataConsentPopup>();
        popup_ = *popup;
        ListenToView();
        ShowView();
    } else if (&provider == fallback_.get()) {
        PopupUnavailable.RaiseToEach();
    } else {
        second_try_ = AskFallbackLater();
        second_try_.Start();
    }
}

engine::Routine GdprViewPresenter::AskFallbackLater() {
    co_await engine::RealSeconds(1);
    Ask(*fallback_);
}

void GdprViewPresenter::ListenToView() {
    IPersonalDataConsentView& view = View();
    // Otherwise the handlers for an earlier popup would stay in view_events_ beside the new ones.
    view_events_.EndAll();
    view_events_ += view.StatusChoosePressed.Subscribe([this](bool is_accepted) {
        Trace("OnStatusChoosePressed");
        StatusChoosePressed.RaiseToEach(is_accepted);
        HidePopup();
    });
    view_events_ += view.LearnMorePressed.Subscribe([this] {
        Trace("Open link with policy(" + privacy_policy_url_ + ")");
        LearnMorePressed.RaiseToEach();
        engine::device::OpenAddress(privacy_policy_url_);
    });
    view_events_ += view.ShowPopupEvent.Subscribe([this] {
        Trace("ShowPopupEvent");
        ShowPopupEvent.RaiseToEach();
    });
    view_events_ += view.HidePopupEvent.Subscribe([this] {
        Trace("HidePopupEvent");
        view_events_.EndAll();
        popup_ = nullptr;
        HidePopupEvent.RaiseToEach();
    });
}

void GdprViewPresenter::ShowView() {
    View().Initialize(view_data_ ? &*view_data_ : nullptr);
    // PersonalDataConsentPopup ignores a second Show, so ShowPopupEvent is not raised again when
    // only the texts change.
    View().Show();
}

} // namespace consent::popup
