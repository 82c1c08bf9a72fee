#pragma once

#include "engine/files/preferences.h"
#include "engine/outside/consent_form.h"
#include "stand_ins/common/own_files.h"
#include "stand_ins/panel/panel.h"

namespace stand_ins::ads {

// A consent form that no player has to fill in, so that the game's own popup asks instead. With `is_required` the form
// appears on the common panel; the back key then refuses for this run, and the form comes again at the next start.
class ConsentForm final : public engine::outside::IConsentForm {
public:
    ConsentForm(panel::Panel& panel, engine::files::Preferences& preferences)
        : panel_(panel), preferences_(preferences) {}

    struct Behaviour {
        // With `form_never_ends`, nobody is told when the player has closed it.
        bool is_required = false, update_fails = false, form_fails = false, form_never_ends = false;
        // The form comes up after `seconds_of_loading`.
        float seconds_of_update = 0, seconds_of_loading = 0;

        static void Describe(auto& type) {
            type.Field("is_required", &Behaviour::is_required);
            type.Field("update_fails", &Behaviour::update_fails);
            type.Field("form_fails", &Behaviour::form_fails);
            type.Field("form_never_ends", &Behaviour::form_never_ends);
            type.Field("seconds_of_update", &Behaviour::seconds_of_update);
            type.Field("seconds_of_loading", &Behaviour::seconds_of_loading);
        }
    };
    Behaviour behaviour = ReadBehaviour<Behaviour>("ConsentForm");
    // The ids of the test devices that it was told last.
    std::vector<std::string> test_devices;

    void Update(RequestParameters parameters, Callback callback) override;
    engine::outside::FormConsentStatus ConsentStatus() const override;
    bool CanRequestAds() const override;
    engine::outside::PrivacyOptionsRequirement PrivacyOptionsRequirementStatus() const override;
    void LoadAndShowConsentFormIfRequired(std::function<void()> on_shown, Callback callback) override;
    void ShowPrivacyOptionsForm(Callback callback) override { Ask({}, std::move(callback)).Detach(); }
    void Reset() override;

private:
    struct State {
        bool is_answered = false, has_consent = false;

        static void Describe(auto& type) {
            type.Field("is_answered", &State::is_answered);
            type.Field("has_consent", &State::has_consent);
        }
    };

    engine::Task<> Ask(std::function<void()> on_shown, Callback callback);
    engine::Dictionary FrameworkKeys() const;

    panel::Panel& panel_;
    engine::files::Preferences& preferences_;
    Kept<State> kept_{"ConsentForm"};
    // Whether the form is required of this player. None before the first successful `Update`.
    std::optional<bool> applies_;
};

} // namespace stand_ins::ads
