/*
 * Plays a social network out of one stored account: its login, its Graph API and its requests to
 * friends. The asynchronous calls wait as long as `behaviour` says before they answer, and dialogs
 * go through Ask, which shows them or answers them itself. The account lives in `kept_`, and
 * whatever changes it saves it. AppRequest hands the picked friends to LetFriendAnswer, which puts
 * their answers among the waiting requests; Get lists these, and Delete takes them out.
 */
#include "stand_ins/people/social_network.h"

#include "engine/assets/assets.h"
#include "engine/data/json.h"
#include "engine/device/device.h"
#include "engine/graphics/resources/sprite.h"
#include "stand_ins/backend/call.h"
#include "stand_ins/people/people.h"

namespace stand_ins::people {
namespace {

using engine::Dictionary;
using engine::RealSeconds;

constexpr const char* player_email = "robin.ashby@mail.invalid";
constexpr const char* player_picture_url = "https://people.invalid/robin.png";
constexpr const char* confirm_button = "Confirm";

// Null for a stranger.
const Person* FindPerson(std::string_view id) {
    if (id == "me" || id == the_player.id) return &the_player;
    const auto found = std::ranges::find(friends, id, [](const Person& one) { return std::string_view(one.id); });
    return found != std::end(friends) ? found : nullptr;
}

// A stranger's id serves as his name, so a request from an unknown sender can still be shown.
std::string NameOf(const std::string& id) {
    const Person* const person = FindPerson(id);
    return person ? person->name : id;
}

std::vector<std::string> CandidatesFor(const SocialNetwork::Request& request) {
    // Named recipients are taken as they are, and the filters then play no part. Without names,
    // "app_users" gives mara, teo and june, who have a score, "app_non_users" gives otto, pia and
    // sam, and no filter gives all six.
    if (!request.to.empty()) return request.to;
    std::vector<std::string> ids;
    for (const Person& person : friends)
        if (request.filters.empty() ||
            std::ranges::count(request.filters, person.score ? "app_users" : "app_non_users"))
            ids.push_back(person.id);
    return ids;
}

Dictionary DescribePlayer() {
    return {{"id", the_player.id},
            {"name", the_player.name},
            {"email", player_email},
            {"picture", Dictionary{{"data", Dictionary{{"url", player_picture_url}}}}}};
}

Dictionary DescribeRequests(const std::vector<SocialNetwork::Waiting>& requests) {
    engine::List list;
    for (const auto& [id, from, data] : requests) {
        Dictionary request{{"id", id}, {"title", data}, {"message", data}, {"data", data}};
        // A request without a sender has no "from" at all, rather than an empty one.
        if (!from.empty()) request["from"] = Dictionary{{"id", from}, {"name", NameOf(from)}};
        list.push_back(std::move(request));
    }
    return {{"data", std::move(list)}};
}

} // namespace

std::string SocialNetwork::Token() { return backend::Fingerprint(std::string("access of ") + the_player.id); }

void SocialNetwork::SetRequests(std::vector<Waiting> requests) {
    kept_->requests = std::move(requests);
    kept_.Save();
}

std::string SocialNetwork::Trouble() const {
    using namespace engine::device;
    return NetworkReachability() == Reachability::None ? "There is no connection." : "";
}

engine::Task<> SocialNetwork::Init() {
    co_await RealSeconds(behaviour.seconds_of_init);
    // A failed start raises no error. It shows only in IsInitialized, which stays false.
    is_initialized_ = !behaviour.init_fails;
}

engine::Task<panel::Answer> SocialNetwork::Ask(panel::Page page) {
    page.service = "StandInFriends/Service";
    // Dialogs::Fail does not get this far, because both callers return their error before they
    // ask.
    if (behaviour.dialogs == Dialogs::Ask) co_return co_await panel_.Show(std::move(page));
    // An empty button differs from `confirm_button`, and the callers take anything but that one
    // for a cancelled dialog.
    panel::Answer answer{.button = behaviour.dialogs == Dialogs::Cancel ? "" : confirm_button};
    // Picks every row by its index: a page of six friends gives 0 to 5.
    for (int row = 0; row < std::ssize(page.rows); ++row) answer.chosen.push_back(row);
    co_return answer;
}

// --- logging in ---

void SocialNetwork::SetLoggedIn(bool is_logged_in) {
    if (std::exchange(kept_->is_logged_in, is_logged_in) != is_logged_in) kept_.Save();
}

std::optional<SocialNetwork::AccessToken> SocialNetwork::CurrentAccessToken() const {
    if (!IsLoggedIn()) return {};
    // The token's text stays the same, but its expiry is counted anew at each call, 60 days from
    // now.
    return AccessToken{
        Token(), engine::Clock::UtcNow() + engine::TimeSpan::Days(60), the_player.id, {"public_profile", "email"}};
}

std::optional<SocialNetwork::Profile> SocialNetwork::CurrentProfile() const {
    if (!IsLoggedIn() || !behaviour.has_profile) return {};
    return Profile{the_player.id, the_player.name, player_email, player_picture_url};
}

SocialNetwork::Login SocialNetwork::LogInWithReadPermissions(std::vector<std::string>) {
    co_await RealSeconds(behaviour.seconds);
    // The connection is looked at after the wait, so one that is lost meanwhile fails the login
    // too.
    if (!Trouble().empty()) co_return LoginResult{.error = Trouble()};
    if (behaviour.dialogs == Dialogs::Fail) co_return LoginResult{.error = "The network has refused the login."};

    panel::Page page{.title = "StandInFriends/LogIn", .text = "StandInFriends/LogIn_Text"};
    page.rows = {{.picture = the_player.Portrait(), .title = the_player.name, .text = player_email}};
    page.buttons = {{"Cancel", "StandIns/Cancel"}, {confirm_button, "StandInFriends/Continue", panel::Role::Main}};
    // A count rather than a flag: if two logins overlap, IsLoginDialogInGame stays true until the
    // second has been answered as well.
    ++login_dialogs_;
    const panel::Answer answer = co_await Ask(std::move(page));
    --login_dialogs_;
    if (answer.button != confirm_button) co_return LoginResult{.is_cancelled = true};
    // Has to come before CurrentAccessToken, which gives nothing while nobody is logged in.
    SetLoggedIn(true);
    co_return LoginResult{.access_token = CurrentAccessToken()};
}

// It works without a connection too: a failed refresh logs the player out.
SocialNetwork::Login SocialNetwork::RefreshCurrentAccessToken() {
    co_await RealSeconds(behaviour.seconds);
    // Neither outcome changes the kept login. If nobody is logged in, the result below has neither
    // a token nor an error.
    if (behaviour.refresh_fails) co_return LoginResult{.error = "The token has been revoked."};
    co_return LoginResult{.access_token = CurrentAccessToken()};
}

// --- the Graph API ---

engine::Task<SocialNetwork::GraphResult> SocialNetwork::API(std::string path, Method method) {
    // Taken before the wait, so a call that began while the player was logged in still goes
    // through if he logs out meanwhile.
    const bool has_token = IsLoggedIn();
    co_await RealSeconds(method == Method::Delete ? behaviour.seconds_of_deletion : behaviour.seconds);
    if (!Trouble().empty()) co_return GraphResult{.error = Trouble()};
    if (!has_token) co_return GraphResult{.error = "Nobody is logged in."};
    // For a deletion the path is nothing but the request's id.
    co_return method == Method::Delete ? Delete(path) : Get(path);
}

SocialNetwork::GraphResult SocialNetwork::Get(std::string_view path) const {
    const auto json = [this](Dictionary answer) {
        // Replaces the JSON that Get writes. Pictures, errors and the result of Delete do not pass
        // through here.
        const std::string& damaged = behaviour.graph_answer;
        return GraphResult{.raw_result = damaged.empty() ? engine::WriteJson(std::move(answer)) : damaged};
    };
    // Whatever fields are asked for, the answer holds all of them.
    if (path.starts_with("/me?fields=")) return json(DescribePlayer());
    if (path == "me/apprequests") return json(DescribeRequests(kept_->requests));

    // The id is what stands before "/picture", and what follows is ignored: "mara/picture" gives
    // "mara" and the sprite "art/stand_ins/people/mara". An unknown path, a stranger and a missing
    // sprite all leave `portrait` null and end in the same error.
    const std::size_t end_of_id = path.find("/picture");
    const Person* const person = end_of_id != path.npos ? FindPerson(path.substr(0, end_of_id)) : nullptr;
    const auto portrait = std::dynamic_pointer_cast<engine::graphics::Sprite>(
        person ? assets_.FindByPath("art/stand_ins/" + person->Portrait()) : nullptr);
    // Portraits are large enough to have a texture each.
    return portrait ? GraphResult{.texture = portrait->Picture()} : GraphResult{.error = "There is no such object."};
}

SocialNetwork::GraphResult SocialNetwork::Delete(const std::string& id) {
    if (behaviour.deletion_fails) return {.error = "The request could not be deleted."};
    // Deleting an unknown id succeeds too, but writes nothing. The id stays in `answered`, so a
    // gift deleted today does not come again today.
    if (std::erase_if(kept_->requests, [&](const Waiting& request) { return request.id == id; }) > 0) kept_.Save();
    return {.raw_result = R"({"success":true})"};
}

// --- requests to friends ---

engine::Task<std::string> SocialNetwork::AppRequest(Request request) {
    co_await RealSeconds(behaviour.seconds);
    if (!Trouble().empty()) co_return Trouble();
    if (!IsLoggedIn() || behaviour.dialogs == Dialogs::Fail) co_return "The network has refused the request.";

    const std::vector<std::string> candidates = CandidatesFor(request);
    panel::Page page{.title = request.title, .text = request.message, .kind_of_rows = panel::Rows::ToChoose};
    for (const std::string& id : candidates) {
        const Person* const person = FindPerson(id);
        // Everybody starts out chosen, and the player unticks those he does not want.
        page.rows.push_back({.picture = person ? person->Portrait() : "", .title = NameOf(id), .is_chosen = true});
    }
    page.buttons = {{"Cancel", "StandIns/Cancel"}, {confirm_button, "StandInFriends/Send", panel::Role::Main}};
    const panel::Answer answer = co_await Ask(std::move(page));
    // The game takes every result without an error for a request that went out.
    if (answer.button != confirm_button) co_return "The dialog was cancelled.";

    request.to.clear();
    // The rows were made in the order of `candidates`, so a row's index finds its friend. The list
    // is a copy, which is why `to` could be cleared first.
    for (const int row : answer.chosen) request.to.push_back(candidates.at(row));
    // Comes before the request is moved into `sent`, as its data is still needed here.
    for (const std::string& id : request.to) LetFriendAnswer(id, request.data);
    sent.push_back(std::move(request));
    co_return "";
}

// An answer's id says whose it is and, for a gift, of which day: so it is the same on every device, and comes once.
void SocialNetwork::LetFriendAnswer(const std::string& friend_id, std::string_view data) {
    const bool is_gift = data == "Ask";
    // Other kinds of request get no answer.
    if (!is_gift && data != "Invite") return;
    const std::string kind = (is_gift ? "gift-" : "thanks-") + friend_id;
    // A gift's id ends in the local day, as in "gift-mara-" and eight digits, so a new day makes a
    // new id. "thanks-otto" has no day and stays the same for good.
    const std::string id = is_gift ? kind + engine::Format(engine::Clock::LocalNow(), "-yyyyMMdd") : kind;
    if (std::ranges::count(kept_->answered, id) > 0) return;
    // Drops the friend's gift of an earlier day, so the list keeps one gift id per friend. The
    // closing dash keeps out friends whose id merely begins the same. For thanks nothing matches.
    std::erase_if(kept_->answered, [&](const std::string& earlier) { return earlier.starts_with(kind + "-"); });
    kept_->answered.push_back(id);
    kept_->requests.push_back({id, friend_id, is_gift ? "Gift" : "InviteGift"});
    kept_.Save();
}

} // namespace stand_ins::people
