#include "tests/game/screens/random_play/outside_world.h"

#include <fmt/format.h>

#include "engine/data/json.h"
#include "engine/device/device.h"
#include "game/app/api/deep_links.h"
#include "game/sudoku/api/campaign.h"
#include "stand_ins/ads/consent_form.h"
#include "stand_ins/ads/mediation.h"
#include "stand_ins/backend/backend.h"
#include "stand_ins/collector/collector.h"
#include "stand_ins/help_desk/help_desk.h"
#include "stand_ins/people/games_service.h"
#include "stand_ins/people/social_network.h"
#include "stand_ins/phone/local_notifications.h"
#include "stand_ins/reports/reports_server.h"
#include "stand_ins/store/in_app_review.h"
#include "stand_ins/store/store.h"
#include "stand_ins/telemetry/apps_flyer.h"
#include "stand_ins/telemetry/cloud_diagnostics.h"
#include "stand_ins/telemetry/firebase.h"

namespace screens {

using engine::Dictionary;
using engine::TimeSpan;
using engine::Value;
using stand_ins::backend::Backend;
using stand_ins::people::SocialNetwork;
using stand_ins::phone::LocalNotifications;

static void SetVariable(const char* name, const char* value) {
    setenv(name, value, 1);
    // The C library reads TZ again only when told, so without this a new zone might go unnoticed.
    tzset();
}

// The environment belongs to the whole process, so the locale and the zone must not leak into the
// next test.
OutsideWorld::~OutsideWorld() {
    SetVariable("LC_ALL", "en_US.UTF-8");
    unsetenv("TZ");
    tzset();
}

// --- the start of the program ---

void OutsideWorld::Surround(engine::application::Application& application) {
    // Runs on the bare services, before there is a played game, which is why it takes the
    // application and not a PlayedGame.
    engine::Container& services = application.services;
    // The region decides whether the player is asked for consent.
    SetVariable("LC_ALL", OneOf({"en_US.UTF-8", "en_US.UTF-8", "de_DE.UTF-8", "es_MX.UTF-8", "ja_JP.UTF-8"}));
    // Two of the four entries are 0, so that many runs begin without upset services. Several
    // troubles may fall on the same service, and then the later one replaces the behaviour set
    // before.
    for (int troubles = OneOf({0, 0, 1, 3}); troubles > 0; --troubles) UpsetService(services);

    // The longest loading, a million seconds, is more than eleven days: for a test, a form that
    // never comes.
    services.Get<stand_ins::ads::ConsentForm>().behaviour = {.is_required = OneIn(4),
                                                             .update_fails = OneIn(6),
                                                             .form_fails = OneIn(6),
                                                             .seconds_of_update = OneOf({0.f, 0.f, 1.f, 7.f}),
                                                             .seconds_of_loading = OneOf({0.f, 0.f, 4.f, 14.f, 1e6f})};
    // Explains looks for this same text in the log, so the two must be changed together.
    const std::string error = "the stand-in was told to fail";
    services.Get<stand_ins::telemetry::AppsFlyer>().behaviour.conversion_error = OneIn(6) ? error : "";
    services.Get<stand_ins::telemetry::Firebase>().behaviour.check_error = OneIn(8) ? error : "";
    services.Get<stand_ins::telemetry::Firebase>().behaviour.token_error = OneIn(8) ? error : "";
    services.Get<stand_ins::telemetry::CloudDiagnostics>().behaviour.fails_with = OneIn(8) ? error : "";

    if (OneIn(5)) application.launch_link = AnyLink();
    auto& notifications = services.Get<LocalNotifications>();
    notifications.behaviour.asks_for_permission = OneIn(3);
    // Only a notification that is already planned can have opened the game, hence the check before
    // the draw.
    if (OneIn(4) && !notifications.Plan().empty())
        notifications.behaviour.opened_by = chance_.GetRandomItem(notifications.Plan()).id;
    if (OneIn(8)) notifications.behaviour.opened_by_push_message = "news";

    // Now and then the server sends a config that knows no features.
    Dictionary& configs = services.Get<Backend>().GetState().Change("base_configs");
    // Removed first, because an empty list given at an earlier start would otherwise stay in the
    // server's state.
    configs.Remove("features_activator_config");
    if (OneIn(8)) configs["features_activator_config"] = Dictionary{{"features", engine::List()}};

    // The lead is read at every answer, so a later MoveServersClock works without a new
    // subscription.
    server_times_ =
        services.Get<Backend>().Answering.Subscribe([this](const stand_ins::backend::Call& call, Dictionary& answer) {
            if (call.name != "time") return;
            // The server's time follows the phone's clock, so MoveClock shifts both. With a lead
            // of -3 minutes the answer is 180 seconds behind the phone.
            const auto time = std::int64_t((engine::Clock::UtcNow() + servers_lead_).UnixSeconds());
            answer["server_time"] = time;
            answer["answer"] = Dictionary{{"server_time", time}};
        });
}

// --- while it runs ---

std::string OutsideWorld::Change(PlayedGame& game) {
    engine::Container& services = game.Program().services;
    // Of twelve cases, the network and calm have two each. The four numbers that are not listed, 8
    // to 11, upset a service, which makes a third of all changes.
    switch (Below(12)) {
        case 0:
        case 1:
            return ChangeNetwork();
        case 2:
            return MoveClock(game);
        case 3:
            return OneIn(2) ? MoveServersClock() : Travel();
        case 4:
            return OpenLink(game);
        case 5:
            return PlayOnTablet(services);
        case 6:
        case 7:
            CalmDown(game);
            return "everybody answers";
        default:
            return UpsetService(services);
    }
}

// Resets the network and the services' behaviour, but not the clocks, the time zone or anything
// the tablet has written. The consent form and the telemetry, which are set only at the start,
// also stay as they are.
void OutsideWorld::CalmDown(PlayedGame& game) {
    engine::device::SetReachability(engine::device::Reachability::LocalNetwork);
    game.Get<Backend>().SetTrouble({});
    game.Get<stand_ins::collector::Collector>().SetTrouble({});
    game.Get<stand_ins::reports::ReportsServer>().SetBehaviour(stand_ins::reports::Behaviour::Accepts);
    game.Get<stand_ins::store::Store>().behaviour = {};
    game.Get<stand_ins::ads::Mediation>().behaviour = {};
    game.Get<SocialNetwork>().behaviour = {};
    game.Get<stand_ins::people::GamesService>().behaviour = {};
    game.Get<stand_ins::help_desk::HelpDesk>().behaviour = {};
    game.Get<stand_ins::store::InAppReview>().behaviour = {};
}

std::string OutsideWorld::ChangeNetwork() {
    using enum engine::device::Reachability;
    const auto network = OneOf({None, CarrierNetwork, LocalNetwork});
    engine::device::SetReachability(network);
    return "the network is " + engine::ToText(network);
}

std::string OutsideWorld::MoveClock(PlayedGame& game) {
    // Up to 59 minutes are added to the chosen step, so 45 becomes anything from 45 to 104
    // minutes. The step is always positive, and goes_back alone decides the direction.
    const auto way = TimeSpan::Minutes(OneOf({1, 45, 60 * 7, 60 * 24, 60 * 24 * 7, 60 * 24 * 40}) + Below(60));
    const bool goes_back = OneIn(3);
    game.SetTime(goes_back ? engine::Clock::UtcNow() - way : engine::Clock::UtcNow() + way);
    return fmt::format("the clock goes {} by {} minutes", goes_back ? "back" : "on", int(way.TotalSeconds() / 60));
}

std::string OutsideWorld::MoveServersClock() {
    // Replaces the lead instead of adding to it, so repeated moves do not pile up. A negative lead
    // puts the server behind: -1800 minutes are 30 hours.
    servers_lead_ = TimeSpan::Minutes(OneOf({0, -3, 90, -60 * 30, 60 * 24 * 9}));
    return fmt::format("the server's clock is {} minutes ahead", int(servers_lead_.TotalSeconds() / 60));
}

std::string OutsideWorld::Travel() {
    // In this notation the sign is reversed: XXX+11 lies eleven hours behind UTC, and YYY-14
    // fourteen hours ahead. ZZZ-5:45 brings an offset that is no whole hour, and the CET entry has
    // summer time from the last Sunday of March to the last of October.
    const char* const zone = OneOf({"UTC0", "CET-1CEST,M3.5.0,M10.5.0/3", "XXX+11", "YYY-14", "ZZZ-5:45"});
    SetVariable("TZ", zone);
    return std::string("the time zone is ") + zone;
}

std::string OutsideWorld::AnyLink() {
    // Some of these are malformed on purpose, with an empty id or a query of stray separators, as
    // links come from outside the game.
    const std::string place =
        OneOf<const char*>({"saga_map", "daily_sudoku", "offer?id=starter", "offer?id=", "nowhere?&=&a=b=c", ""});
    return std::string(app::deep_links::DeeplinkUrlPrefix) + place;
}

std::string OutsideWorld::OpenLink(PlayedGame& game) {
    const std::string link = AnyLink();
    // Reaches a program that is already running; a link that starts it goes through launch_link in
    // Surround.
    game.Program().LinkOpened.Raise(link);
    return "the link " + link + " is opened";
}

// Acts as a second device by working on the server's state directly. It takes the player's profile
// from there, lets him win some levels, and stores the result for him or for another user bound to
// his social account. The phone learns of it only through the server.
std::string OutsideWorld::PlayOnTablet(engine::Container& services) {
    using stand_ins::backend::DictionaryIn;
    using stand_ins::backend::Fingerprint;
    using stand_ins::backend::TextIn;
    auto& state = services.Get<Backend>().GetState();
    const Dictionary& sessions = state.Change("sessions");
    if (sessions.empty()) return "the tablet is off";
    // Takes the player of the last session in the dictionary's order. The check for emptiness
    // above is what makes stepping back from the end valid.
    const std::string player = TextIn((--sessions.end())->second, "user_uid");
    const Value on_server = state.Find("profiles", player);
    if (!on_server.IsDictionary()) return "the tablet finds nothing";

    // Writing and reading back gives a copy of its own, so the server's profile stays as it was
    // until the result is stored. This matters when the owner turns out to be another user.
    Value profile = engine::ReadJson(engine::WriteJson(on_server));
    Dictionary& document = DictionaryIn(profile.Entries(), "document");
    // This amount marks the profile as the tablet's: Bookkeeper::CheckLoaded accepts a profile
    // that holds it, whatever was owed.
    DictionaryIn(document, "Wallet")["gold"] = coins_on_tablet;
    Dictionary& campaign = DictionaryIn(document, "CampaignGameModeFacade");
    const int levels = int(campaign["completed_levels_count"].ToInt64());
    const int levels_left = int(services.Get<sudoku::campaign::ICampaignGameModeFacade>().Levels().size()) - levels;
    // Not more than the campaign still has: a draw of 3 with 2 levels left gives 2, and with none
    // left the loop does nothing.
    const int more_levels = std::min(1 + Below(3), levels_left);
    // Indexes start at 0, so after 7 won levels two more get the indexes 7 and 8, and the count
    // becomes 9.
    for (int level = levels; level < levels + more_levels; ++level)
        DictionaryIn(campaign, "completed_levels_dictionary")[engine::ToText(level)] =
            Dictionary{{"level_index", level}, {"is_completed", true}};
    // The next level's number is this count plus one, so 9 won levels already open a feature that
    // begins at level 10.
    campaign["completed_levels_count"] = levels + more_levels;
    // The menu, which comes after each win, has opened these for good.
    for (const auto& [feature, first_level] : {std::pair("DailySudoku", 10), {"DailySpin", 14}})
        if (levels + more_levels + 1 >= first_level) DictionaryIn(document, feature)["is_feature_available"] = true;
    // A random token sets this version of the profile apart from the one it was copied from.
    profile.Entries()["token"] = fmt::format("of the tablet {}", Below(1'000'000));

    const std::string account = "facebook:" + Fingerprint(SocialNetwork::Token());
    // An account that the server knows already keeps its owner, and the profile goes to the player
    // of the session. Only an unknown one may, one time in two, be bound to a separate user.
    const bool is_unknown_account = state.Find("accounts", account).IsNull();
    const std::string owner = is_unknown_account && OneIn(2) ? "user-of-the-tablet" : player;
    if (owner != player) state.Change("accounts")[account] = owner;
    // Comes last, when the profile is complete. For the same player it replaces what the server
    // had.
    state.Change("profiles")[owner] = profile;
    return fmt::format("{} wins {} levels on a tablet", owner == player ? "he" : "his account", more_levels);
}

// --- services ---

std::string OutsideWorld::UpsetService(engine::Container& services) {
    using Upset = std::string (OutsideWorld::*)(engine::Container&);
    using Self = OutsideWorld;
    // The backend and the store are listed twice, so each is drawn in two of seven cases.
    const auto upset = OneOf<Upset>({&Self::UpsetBackend, &Self::UpsetBackend, &Self::UpsetStore, &Self::UpsetStore,
                                     &Self::UpsetAds, &Self::UpsetSocialNetwork, &Self::UpsetSmallServices});
    return (this->*upset)(services);
}

std::string OutsideWorld::UpsetBackend(engine::Container& services) {
    using enum stand_ins::backend::Fault;
    const stand_ins::backend::Trouble trouble{
        .fault = OneOf({None, Absent, Silent, Cut, InternalError, NotFound, LoginPage, BrokenJson, Redirection}),
        .seconds = OneOf({0.f, 0.3f, 4.f, 20.f}),
        .times = OneOf({1, 5, 1000})};
    services.Get<Backend>().SetTrouble(trouble);
    // Done apart from the trouble, so the sessions may expire even when the fault drawn is None.
    // CalmDown does nothing to bring them back.
    if (OneIn(4)) services.Get<Backend>().ExpireSessions();
    return fmt::format("the backend answers {} after {} s", engine::ToText(trouble.fault), trouble.seconds);
}

std::string OutsideWorld::UpsetStore(engine::Container& services) {
    using enum stand_ins::store::StoreOutcome;
    // Each field is drawn on its own, so even a success may take 40 seconds or follow a failed
    // start. The reason is cast from 0 to 7, and a larger enum would need a larger bound here to
    // be covered.
    stand_ins::store::Store::Behaviour behaviour{
        .asks_player = !OneIn(3),
        .outcome = OneOf({Success, Success, Failure, Deferred, AnswersTwice, AtNextStart, NeverAnswers}),
        .failure_reason = stand_ins::store::Store::FailureReason(Below(8)),
        .seconds_to_answer = OneOf({0.f, 0.f, 0.5f, 3.f, 40.f}),
        .seconds_deferred = OneOf({0.f, 2.f, 600.f}),
        .failing_starts = OneOf({0, 0, 1}),
        .failing_fetches = OneOf({0, 0, 1})};
    services.Get<stand_ins::store::Store>().behaviour = behaviour;
    return fmt::format("the store answers {} after {} s", engine::ToText(behaviour.outcome),
                       behaviour.seconds_to_answer);
}

std::string OutsideWorld::UpsetAds(engine::Container& services) {
    using enum stand_ins::ads::Outcome;
    // The steps are independent of each other, so an advertisement may load well and then fail to
    // show. NeverEnds is drawn for the showing only.
    services.Get<stand_ins::ads::Mediation>().behaviour = {
        .start = OneOf({Succeeds, Succeeds, Fails, NeverAnswers}),
        .load = OneOf({Succeeds, Succeeds, Fails, NeverAnswers}),
        .show = OneOf({Succeeds, Succeeds, Fails, NeverAnswers, NeverEnds}),
        .seconds_of_loading = OneOf({0.f, 1.f, 12.f})};
    return "the advertisements behave differently";
}

std::string OutsideWorld::UpsetSocialNetwork(engine::Container& services) {
    using enum stand_ins::people::Dialogs;
    auto& network = services.Get<SocialNetwork>();
    // Replaces the whole behaviour, so nothing of an earlier upset remains.
    network.behaviour = {.dialogs = OneOf({Ask, Ask, Confirm, Confirm, Cancel, Fail}),
                         .seconds_of_init = OneOf({0.f, 0.f, 3.f}),
                         .seconds_of_deletion = OneOf({0.f, 2.f, 30.f}),
                         .seconds = OneOf({0.f, 0.f, 1.f, 15.f}),
                         .init_fails = OneIn(8),
                         .refresh_fails = OneIn(6),
                         .deletion_fails = OneIn(4),
                         .has_profile = !OneIn(4),
                         .graph_answer = OneIn(8) ? "{" : ""};
    // The new request is added to a copy of the present ones, so requests pile up over a run
    // instead of replacing each other.
    auto requests = network.Requests();
    requests.push_back({fmt::format("request {}", Below(1'000'000)), OneOf({"mara", "teo", "", "a stranger"}),
                        OneOf({"Gift", "Ask", "InviteGift", "nonsense"})});
    network.SetRequests(std::move(requests));
    return "the social network behaves differently, and a friend writes";
}

std::string OutsideWorld::UpsetSmallServices(engine::Container& services) {
    // The launch fails in half of the cases. The request can fail only together with it, in a
    // quarter of all cases, since it draws once more whether to take the same error.
    const std::string error = OneIn(2) ? "the stand-in was told to fail" : "";
    services.Get<stand_ins::store::InAppReview>().behaviour = {.request_error = OneIn(2) ? error : "",
                                                               .launch_error = error};
    services.Get<stand_ins::help_desk::HelpDesk>().behaviour.is_missing = OneIn(3);
    // The cast covers the values 0 to 2, and the one for the reports server below 0 to 6. Both
    // bounds must follow their enums when these change.
    services.Get<stand_ins::people::GamesService>().behaviour = {.sign_in = engine::outside::SignInStatus(Below(3)),
                                                                 .reports_fail = OneIn(3)};
    services.Get<stand_ins::collector::Collector>().SetTrouble(
        {.status = OneOf({200, 200, 403, 503}), .seconds = OneOf({0.f, 12.f}), .is_silent = OneIn(6)});
    services.Get<stand_ins::reports::ReportsServer>().SetBehaviour(stand_ins::reports::Behaviour(Below(7)));
    return "the small services behave differently";
}

// --- the log ---

bool OutsideWorld::Explains(const engine::LogLine& line) {
    // Each text is searched for anywhere in the line, so it excuses every line that contains it. A
    // new entry should be as long as the message allows, because a short one would also hide
    // errors that nobody has caused.
    static constexpr std::string_view texts[]{
        "the stand-in was told to fail",
        "the help desk's instance is null",
        // The dialog was cancelled, or the social network is out of reach.
        "[FB] ",
        // The backend's answer is cut, broken or a login page.
        "[DataProfile]Wtf? ",
        "[StoreServices]Request ended",
        // Both devices have played at the same time.
        "Wrong values are mended in the profile of type Server",
        "While validation task running, changed profileGameDataHash",
        // The profile's files after some damage.
        "is damaged, and kept aside",
        "[DataProfile]The local profile is lost, and restored",
        // The disk is full.
        "File too large",
        "Cannot WriteTextWithCrypt",
        "Failed to save packets history",
        // A power cut has taken the reason of a purchase.
        "meta not found. Set empty meta",
    };
    // One match is enough, and neither the channel nor the trouble now at work is looked at.
    return std::ranges::any_of(texts, [&](std::string_view text) { return line.text.find(text) != line.text.npos; });
}

} // namespace screens
