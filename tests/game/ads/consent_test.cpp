// What the player is asked at the start, and what everybody is told of his answer.
#include "game/ads/api/consent.h"

#include <gmock/gmock.h>

#include "engine/device/device.h"
#include "game/app/api/library_modules.h"
#include "library/consent/module.h"
#include "library/consent/tracking/module.h"
#include "stand_ins/ads/consent_form.h"
#include "stand_ins/backend/backend.h"
#include "stand_ins/telemetry/apps_flyer.h"
#include "stand_ins/telemetry/firebase.h"
#include "tests/game/ads/watching.h"
#include "tests/game/game_analytics/raisers/heard_events.h"
#include "tests/game/project_config_file.h"

namespace ads {
namespace {

using stand_ins::ads::ConsentForm;
using stand_ins::backend::Backend;
using stand_ins::backend::Fault;
using testing::HasSubstr;

// Values for LC_ALL. The game takes both the player's region and the language of the popup from
// it.
constexpr const char *america = "en_US.UTF-8", *germany = "de_DE.UTF-8";

// An aggregate, so that a test names only what differs from a plain start in America with a
// healthy backend and no form.
struct Situation {
    const char* locale = america;
    ConsentForm::Behaviour form;
    // What happens to the request "gdpr".
    Fault fault = Fault::None;
    // Replaces the backend's answer to "gdpr".
    engine::Dictionary answer;
    // Called at every start, before the services are built, so it can still configure modules.
    PlayedGame::Begin prepare;
};

// A start that the test watches. The situation may be changed for the next one.
class AskedGame : public Situation, public game_analytics::raisers::OverheardGame {
public:
    // Situation has to be the first base: bases are built in order, and OverheardGame calls
    // Prepare, which reads the situation. The same function serves the later starts.
    explicit AskedGame(Situation situation)
        : Situation(std::move(situation)), OverheardGame([this](auto& program) { Prepare(program); }, StartUp::Watch) {}
    // The environment belongs to the whole process, so the next test would otherwise inherit a
    // German locale.
    ~AskedGame() { setenv("LC_ALL", america, 1); }

    // "form", "popup", or nothing when the start ends by itself.
    std::string Question() {
        // An empty text stands for no question, so *asks() is the terminating zero and counts as
        // false. The form is looked for first and wins if both are on the screen.
        const auto asks = [this] { return Sees("StandInPanel") ? "form" : Sees("GDPRPopup") ? "popup" : ""; };
        EXPECT_TRUE(RunUntil([&] { return *asks() || HasStarted(); }, 20)) << "the start stands still";
        // Looks again a little later, so the result is what stays on the screen and not what was
        // there for a moment.
        Run(0.5f);
        return asks();
    }
    // Runs Prepare again, which is how changes to form, fault or prepare take effect; what the
    // player has answered is kept from the start before.
    void StartAgain() {
        Kill();
        Start(StartUp::Watch);
    }
    consent::IPersonalDataConsent& Module() {
        using namespace app::library_modules;
        return *FindModule<consent::IPersonalDataConsent>(Get<IMasterModuleController>());
    }
    // The tests compare only the end of this text, as in ":1}" for one accepted answer, and "{}"
    // when there is none.
    std::string AnswersOnServer() { return engine::WriteJson(Get<Backend>().GetState().Change("consents")); }

private:
    void Prepare(engine::application::Application& program) {
        setenv("LC_ALL", locale, 1);
        if (prepare) prepare(program);
        // Holds a reference to the situation and not a copy. The form and the fault are read when
        // the services are built, but the answer is read at each request, so a change to it counts
        // at once.
        program.services.WhenBuilt([&situation = static_cast<Situation&>(*this)](engine::Container& services) {
            services.Get<ConsentForm>().behaviour = situation.form;
            services.Get<Backend>().SetTrouble({.fault = situation.fault, .only = "gdpr"});
            services.Get<engine::Subscriptions>() +=
                services.Get<Backend>().Answering.Subscribe([&](const auto& call, engine::Dictionary& sent) {
                    if (call.name != "gdpr") return;
                    // Overwrites only the keys that are given; the rest of the backend's answer
                    // goes out as it was.
                    for (const auto& [key, value] : situation.answer) sent[key] = value;
                });
        });
        // Runs before the function given to WhenBuilt, which needs it. Each start gets a
        // Subscriptions of its own, so a handler that refers to the services of one start is not
        // carried over into the next.
        program.services.AddShared(std::make_shared<engine::Subscriptions>());
    }
};

// Each row is played through two starts, the second of which shows whether the answer was stored.
// Where the backend gives no usable answer, the popup comes even under the American locale: not
// knowing counts as having to ask. If a form is required, it asks in place of the popup, whatever
// the backend does.
TEST(Consent, AdsAndAnalyticsAreToldTheAnswerAndNoStartHangs) {
    constexpr ConsentForm::Behaviour required{.is_required = true};
    // Kept as one pointer because row.name == wrong_kind below compares addresses and not letters.
    // A second literal with the same words need not be equal to it.
    const char* const wrong_kind = "an answer of another kind";
    const struct {
        const char* name;
        Situation situation;
        // The question at the first start and at the second, and what the player taps then.
        std::array<const char*, 2> questions;
        // The button to tap at any question of the row that is not empty; "back" stands for the
        // back key.
        std::string choice;
        // Two columns, because they differ when the form brings no result: the ads then have no
        // consent while Firebase stays granted.
        bool ads_have_consent, firebase_may_store_ads;
    } rows[]{
        {"outside the region", {}, {"", ""}, "", true, true},
        {"inside the region", {germany}, {"popup", ""}, "Accept", true, true},
        {"silent backend", {.fault = Fault::Silent}, {"popup", ""}, "Accept", true, true},
        {"no backend", {germany, {}, Fault::Absent}, {"popup", ""}, "Accept", true, true},
        {"broken answer", {.fault = Fault::BrokenJson}, {"popup", ""}, "Accept", true, true},
        {"a login page", {germany, {}, Fault::LoginPage}, {"popup", ""}, "Accept", true, true},
        {"an answer without a name", {.answer = {{"user_consent", 7}}}, {"popup", ""}, "Accept", true, true},
        {wrong_kind, {germany, {}, {}, {{"user_consent", "yes"}}}, {"popup", ""}, "Accept", true, true},
        {"accepted before", {germany, {}, {}, {{"user_consent", 1}}}, {"", ""}, "", true, true},
        {"declined before", {.answer = {{"user_consent", 2}}}, {"popup", ""}, "Accept", true, true},
        {"consent", {germany, required}, {"form", ""}, "Consent", true, true},
        {"consent, silent backend", {america, required, Fault::Silent}, {"form", ""}, "Consent", true, true},
        {"refusal", {germany, required}, {"form", ""}, "Refuse", false, false},
        {"refusal outside the region", {america, required}, {"form", ""}, "Refuse", false, false},
        {"refusal, broken backend", {germany, required, Fault::BrokenJson}, {"form", ""}, "Refuse", false, false},
        {"refusal, slow form",
         {germany, {.is_required = true, .seconds_of_update = 3}},
         {"form", ""},
         "Refuse",
         false,
         false},
        {"back key", {germany, required}, {"form", "form"}, "back", false, false},
        // A form that fails leaves no result, and without one Firebase takes all as granted.
        {"form fails", {germany, {.is_required = true, .form_fails = true}}, {"", ""}, "", false, true},
        {"update fails", {america, {.update_fails = true}}, {"", ""}, "", false, true},
        {"silent form", {america, {.is_required = true, .seconds_of_update = 1000}}, {"", ""}, "", false, true},
        {"no form appears", {america, {.is_required = true, .seconds_of_loading = 1000}}, {"", ""}, "", false, true},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.name);
        AskedGame game(row.situation);
        if (row.name == wrong_kind) game.ExpectError("Cannot convert");
        // The rows differ in the second start: after "Consent" or "Refuse" it asks nothing, while
        // the back key is no answer, so the form comes again.
        for (const std::string question : row.questions) {
            // Marks the place in the log from which the search for "Set Consent True" begins, so
            // that it covers this start only.
            const std::size_t lines_before = game.log.Lines().size();
            ASSERT_EQ(game.Question(), question);
            if (!question.empty()) {
                // He may read for as long as he likes.
                game.Run(12);
                EXPECT_FALSE(game.HasStarted());
                // Not yet being told anything is as good as a no here; only a yes would be wrong
                // before the player has answered.
                EXPECT_NE(game.Get<Mediation>().has_user_consent, true);
                EXPECT_FALSE(game.Get<stand_ins::telemetry::AppsFlyer>().is_started);
                // The qualified names call the versions of Playtest itself, even where a class
                // derived from it declares the same name.
                row.choice == "back" ? game.Playtest::PressBack() : game.Playtest::TapOn(row.choice);
                // Empty means that the start has gone through, as Question waits for either a
                // question or the end of the start.
                ASSERT_EQ(game.Question(), "");
            }
            game.Run(3);
            EXPECT_EQ(game.Get<Mediation>().has_user_consent, row.ads_have_consent);
            EXPECT_EQ(game.Get<Mediation>().do_not_sell, !row.ads_have_consent);
            // Nobody may be told of consent, not even for a moment.
            const auto lines = game.log.Lines();
            // The condition on ads_have_consent skips the whole loop for rows in which consent is
            // right.
            for (std::size_t line = lines_before; line < lines.size() && !row.ads_have_consent; ++line)
                EXPECT_THAT(lines[line].text, testing::Not(HasSubstr("Set Consent True")));
            using Firebase = stand_ins::telemetry::Firebase;
            EXPECT_THAT(game.Get<Firebase>().consent,
                        testing::Contains(testing::Pair(Firebase::ConsentType::AdStorage,
                                                        row.firebase_may_store_ads ? Firebase::ConsentStatus::Granted
                                                                                   : Firebase::ConsentStatus::Denied)));
            // The attribution reads the form's result itself.
            EXPECT_TRUE(game.Get<stand_ins::telemetry::AppsFlyer>().is_started);
            EXPECT_THAT(game.Get<stand_ins::telemetry::AppsFlyer>().calls,
                        testing::Contains("EnableTcfDataCollection"));
            game.StartAgain();
        }
    }
}

// The form takes 15 to load, longer than the start waits for it, so the game begins without
// consent. The late answer must still reach the ads, but the event that completes the check must
// not come again, as that would set off the start a second time.
TEST(Consent, AFormThatComesUpTooLateIsAnsweredWithoutASecondStart) {
    AskedGame game({.form = {.is_required = true, .seconds_of_loading = 15}});
    ASSERT_EQ(game.Question(), "");
    int ends = 0;
    const auto listening = game.Module().CheckStatus().OnEventComplete.Subscribe([&] { ++ends; });
    EXPECT_EQ(game.Get<Mediation>().has_user_consent, false);
    game.TapOn("StandInPanel/Consent");
    game.Run(3);
    EXPECT_EQ(game.Get<Mediation>().has_user_consent, true);
    EXPECT_EQ(ends, 0);
    EXPECT_EQ(game.TopWindow(), "StartGame");
}

TEST(Consent, AFormThatGoesWithoutAWordDoesNotHoldThePlayer) {
    AskedGame game({.form = {.is_required = true, .form_never_ends = true}});
    ASSERT_EQ(game.Question(), "form");
    game.Run(8);
    // A tap beside the buttons is no answer, and neither is the waiting before it: the start goes
    // on only after Refuse, although the form does not report its end.
    game.Playtest::TapOn("StandInPanel/Title");
    game.Run(1);
    EXPECT_FALSE(game.HasStarted());
    game.Playtest::TapOn("StandInPanel/Refuse");
    game.Run(1);
    game.Playtest::TapOn("StartGame/Play");
    EXPECT_TRUE(game.RunUntil([&] { return game.TopWindow() == "Game"; }, 10));
    EXPECT_NE(game.Get<Mediation>().has_user_consent, true);
}

// A form that has failed, or was refused, has stored that the popup is not needed.
TEST(Consent, ARefusalInTheFormIsNotTakenForConsentOnceTheFormNoLongerApplies) {
    for (const bool is_refused : {false, true}) {
        SCOPED_TRACE(is_refused ? "refused" : "failed");
        // The two ways to a start without consent: the update of the form fails, or the player
        // refuses in it.
        AskedGame game({germany, {.is_required = true, .update_fails = !is_refused}});
        if (is_refused) game.Playtest::TapOn("StandInPanel/Refuse");
        ASSERT_EQ(game.Question(), "");

        // Now no form is required and the backend is silent, so only the popup is left to ask. If
        // the stored note that no popup is needed were read as consent, no question would come and
        // the ads would be told yes.
        game.form = {};
        game.fault = Fault::Silent;
        game.StartAgain();
        EXPECT_EQ(game.Question(), "popup");
        EXPECT_EQ(game.log.Count(engine::LogChannel::Plain, "Set Consent True"), 0);
        EXPECT_EQ(game.Get<Mediation>().has_user_consent, false);
    }
}

TEST(Consent, WithProtocol3EveryStartAsksTheBackendWhoseAnswerReplacesTheStoredOne) {
    AskedGame game({.locale = germany, .prepare = [](auto& program) {
                        // The plus turns the lambda into a plain function pointer, from which the
                        // types of its parameters can be deduced. Such a lambda cannot capture
                        // anything.
                        app::library_modules::ConfigureModule<consent::PersonalDataConsentController>(
                            program.services,
                            +[](consent::PersonalDataConsentBuilder& builder) { builder.SetProtocolVersion(3); });
                    }});
    ASSERT_EQ(game.Question(), "popup");
    game.TapOn("GDPRPopup/Accept");
    game.Run(3);
    // With a silent backend the stored answer holds, so nothing is asked and consent stays.
    game.fault = Fault::Silent;
    game.StartAgain();
    EXPECT_EQ(game.Question(), "");
    EXPECT_EQ(game.Get<Mediation>().has_user_consent, true);

    game.fault = Fault::None;
    // The backend now says the opposite of what is stored, and its word counts: the popup returns
    // and the consent is gone before the player has answered again.
    game.answer = {{"user_consent", int(consent::UserConsentStatus::Declined)}};
    game.StartAgain();
    EXPECT_EQ(game.Question(), "popup");
    EXPECT_EQ(game.Get<Mediation>().has_user_consent, false);
}

TEST(Consent, APlayerWhoRefusesTrackingIsAskedNothingElse) {
    using engine::outside::AppTrackingStatus;
    struct Platform final : engine::outside::ITrackingAuthorization {
        void RequestTrackingAuthorization(std::function<void(AppTrackingStatus)> callback) override {
            // Sets the status before the callback runs, so that a callback which asks for the
            // status finds the same answer. The callback comes inside the request and not later.
            callback(status = answer);
        }
        AppTrackingStatus TrackingAuthorizationStatus() const override { return status; }
        std::optional<std::string> IdentifierForAdvertising() const override { return {}; }
        bool IsApplicationStateActive() const override { return true; }
        AppTrackingStatus answer{}, status{};
    };
    // Under the German locale the popup would come, so its absence after DENIED is due to the
    // refusal alone. Consent is false in both cases: once because nothing is asked, once because
    // the popup is still open.
    for (const auto& [answer, question] :
         {std::pair(AppTrackingStatus::DENIED, ""), std::pair(AppTrackingStatus::AUTHORIZED, "popup")}) {
        // Declared before the game, so that it outlives the program that keeps using it.
        Platform platform;
        platform.answer = answer;
        AskedGame game({.locale = germany, .prepare = [&](auto& program) {
                            using namespace consent::tracking;
                            // The function below cannot capture the platform, so it goes through
                            // the services and comes back as the parameter asking.
                            program.services.AddExisting(platform);
                            app::library_modules::ConfigureModule<AppTrackingTransparencyController>(
                                program.services, +[](AppTrackingTransparencyBuilder& builder, Platform& asking) {
                                    builder.SetPlatform(asking);
                                });
                        }});
        EXPECT_EQ(game.Question(), question);
        EXPECT_EQ(game.Get<Mediation>().has_user_consent, false);
    }
}

TEST(Consent, ThePopupSpeaksThePlayersLanguageAndLeadsToThePolicy) {
    AskedGame game({germany});
    ASSERT_EQ(game.Question(), "popup");
    EXPECT_EQ(game.TextOf("GDPRPopup/Accept"), "Einverstanden");
    game.SavePicture("ads/consent");
    EXPECT_THAT(game.Take(game_analytics::raisers::Trigger::WindowActivated),
                testing::Contains(R"({"scene_name":"GDPRPopup","scene_from":"","window_type":"popup"})"));

    game.TapOn("GDPRPopup/LearnMore");
    game.Run(0.5f);
    EXPECT_EQ(game.TextOf("StandInPanel/Title"), "Datenschutzerklärung");
    // The first press closes the policy, the second meets the popup itself. That one is no answer:
    // nothing is synchronized, no window for quitting opens, and Accept can still be tapped. Once
    // the popup is gone, the same key opens QuitGame.
    game.PressBack();
    game.Run(0.5f);
    game.PressBack();
    EXPECT_EQ(game.TopWindow(), "StartGame");
    EXPECT_FALSE(game.Module().IsSynchronizedWithServer());

    game.TapOn("GDPRPopup/Accept");
    game.Run(3);
    EXPECT_FALSE(game.Sees("GDPRPopup"));
    EXPECT_THAT(game.AnswersOnServer(), testing::EndsWith(":1}"));
    EXPECT_TRUE(game.Module().IsSynchronizedWithServer());
    game.PressBack();
    EXPECT_EQ(game.TopWindow(), "QuitGame");
}

// The silent backend delays the question until the player is already on his way into the game. The
// popup has to lie above whatever covers the screen then, and the way into the game has to go on
// after the answer.
TEST(Consent, APlayerWhoTappedPlayBeforeTheQuestionCameCanAnswerIt) {
    AskedGame game({.fault = Fault::Silent});
    game.TapOn("StartGame/Play");
    ASSERT_EQ(game.Question(), "popup");
    EXPECT_EQ(game.TextOf("GDPRPopup/Title"), "Privacy Policy has been updated");
    game.SavePicture("ads/consent_over_cover");
    game.Playtest::TapOn("GDPRPopup/Accept");
    EXPECT_TRUE(game.RunUntil([&] { return game.Sees("Game/Tray"); }, 20));
}

TEST(Consent, AnAnswerGivenOfflineReachesTheBackendAtALaterStart) {
    using engine::device::Reachability;
    // The lambda is mutable and lives in the situation, so it remembers across starts.
    // std::exchange returns the old value: true at the first start, which is offline, and false at
    // each later one.
    AskedGame game({.prepare = [is_first = true](auto&) mutable {
        engine::device::SetReachability(std::exchange(is_first, false) ? Reachability::None
                                                                       : Reachability::LocalNetwork);
    }});
    ASSERT_EQ(game.Question(), "popup");
    game.TapOn("GDPRPopup/Accept");
    game.Run(120);
    // Without a network the request is not even tried, however long the game runs.
    EXPECT_EQ(game.Get<Backend>().Count("gdpr"), 0);

    game.StartAgain();
    EXPECT_EQ(game.Question(), "");
    game.Run(3);
    EXPECT_THAT(game.AnswersOnServer(), testing::EndsWith(":1}"));
    // One request is enough to bring the stored answer to the backend, and the player is not asked
    // again for it.
    EXPECT_EQ(game.Get<Backend>().Count("gdpr"), 1);
}

TEST(Consent, HostileTextsLeaveAPopupThatCanBeAnswered) {
    std::string flood;
    // Each turn adds 9 characters, as the backslash and the n are two and not a line break. That
    // makes 9000, of which the first 6000 are used: 666 whole turns and one more "{word}". The
    // braces would trouble code that takes the text for a format.
    for (int word = 0; word < 1000; ++word) flood += "{word} \\n";
    const auto tagged = [](const std::string& text) {
        return "<gdpr><header>" + text + "</header><body>" + text + "</body><button_yes>Yes</button_yes>" +
               "<button_more/></gdpr>";
    };
    // A text far too long for the popup, a size tag that appears only once the XML has been
    // unescaped, and XML that breaks off in its first tag.
    for (const std::string& data :
         {tagged(flood.substr(0, 6000)), tagged("&lt;size=99999&gt;Big"), std::string("<gdpr")}) {
        AskedGame game({germany, {}, {}, {{"gdpr_data", data}}});
        ASSERT_EQ(game.Question(), "popup");
        EXPECT_THAT(game.TextOf("GDPRPopup"), testing::Not(HasSubstr("<size")));
        // The length tells the three pictures apart; the last one ends in 5.
        game.SavePicture("ads/consent_hostile_" + std::to_string(data.size()));
        game.TapOn("GDPRPopup/Accept");
        EXPECT_EQ(game.Question(), "");
    }
}

TEST(Consent, WithoutAPopupTheGameStartsWithoutConsent) {
    AskedGame game({.locale = germany, .prepare = [](auto& program) {
                        // Without resources there is no popup to show. The start must then log the
                        // error and go on, and a question that could not be put counts as a no,
                        // even where one is due.
                        app::library_modules::ConfigureModule<consent::PersonalDataConsentController>(
                            program.services,
                            +[](consent::PersonalDataConsentBuilder& builder) { builder.SetResources(nullptr); });
                    }});
    game.ExpectError("There is no consent popup");
    EXPECT_EQ(game.Question(), "");
    EXPECT_EQ(game.Get<Mediation>().has_user_consent, false);
}

// Nothing has run yet that could tell the region. Even in America, where the start ends with
// consent and without a question, the answer until then is that consent is required and missing.
TEST(Consent, BeforeTheQuestionIsPutConsentIsRequiredAndNotGiven) {
    AskedGame game({});
    auto& consent = game.Get<personal_data::IPersonalDataConsentManager>();
    ASSERT_FALSE(game.HasStarted());
    EXPECT_TRUE(consent.IsConsentRequired());
    EXPECT_FALSE(consent.IsConsentApplied());
}

TEST(Consent, ATesterCanHaveTheQuestionAskedAgain) {
    AskedGame game({germany});
    ASSERT_EQ(game.Question(), "popup");
    game.TapOn("GDPRPopup/Accept");
    game.Run(3);
    ASSERT_THAT(game.AnswersOnServer(), testing::EndsWith(":1}"));
    // Has to clear the answer on the server as well as in the game; with either one left, the next
    // start would ask nothing.
    game.Get<personal_data::IPersonalDataConsentManager>().DeleteUserConsent();
    game.Run(3);
    EXPECT_EQ(game.AnswersOnServer(), "{}");
    game.StartAgain();
    EXPECT_EQ(game.Question(), "popup");

    // The situation still requires no form, so it is the project's configuration alone that brings
    // it up. It is read at a start, hence the new one.
    WriteProjectConfig(R"({"IsDebugConsent": true, "IsConsentDebugGeographyEEA": true})");
    game.StartAgain();
    EXPECT_EQ(game.Question(), "form");
    game.SavePicture("ads/consent_form");
}

TEST(Consent, AChangeOfMindInTheFormReachesFirebase) {
    AskedGame game({.form = {.is_required = true}});
    game.Playtest::TapOn("StandInPanel/Consent");
    ASSERT_EQ(game.Question(), "");
    // Empty until the callback comes, and an empty optional is not equal to None, so the check
    // below also proves that the callback was called.
    std::optional<consent::platform::CmpPrivacyFormError> error;
    game.Module().ConsentManagementPlatform().ReShowPrivacyForm([&](auto given) { error = given; });
    game.TapOn("StandInPanel/Refuse");
    game.Run(1);
    EXPECT_EQ(error, consent::platform::CmpPrivacyFormError::None);
    EXPECT_FALSE(game.Get<personal_data::IPersonalDataConsentManager>().IsConsentApplied());
    // Every kind of consent that Firebase was told of at the start has to be taken back, not only
    // the one for ads.
    EXPECT_THAT(game.Get<stand_ins::telemetry::Firebase>().consent,
                testing::Each(testing::Pair(testing::_, stand_ins::telemetry::Firebase::ConsentStatus::Denied)));
}

} // namespace
} // namespace ads
