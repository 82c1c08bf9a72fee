#include "stand_ins/people/games_service.h"

#include "engine/base/numbers.h"
#include "engine/texts/texts.h"
#include "stand_ins/people/people.h"

namespace stand_ins::people {

using engine::outside::SignInStatus;
using engine::outside::UiStatus;

namespace {

// The game's listing with the service. An achievement's id is its goal and its count, "Levels_10", which is also the
// term of its name.
struct Listed {
    std::string Id() const { return goal + ("_" + engine::ToText(count)); }
    const char* goal;
    int count;
};
// clang-format off
constexpr Listed listing[]{
    {"Levels", 3}, {"Levels", 10}, {"Levels", 25}, {"Levels", 50}, {"Levels", 100}, {"Levels", 250},
    {"Score", 2500}, {"Score", 20'000}, {"Score", 100'000}, {"Score", 250'000},
    {"FirstWeek", 20}, {"Boosters", 2}, {"Boosters", 5}, {"MagicEye", 3}, {"MagicEye", 20},
    {"Improve", 2}, {"Improve", 10}, {"Days", 3}, {"Days", 7}, {"Days", 21}};
// clang-format on

} // namespace

// Inside the call, as a client does that remembers its player: what the game reports at its start would fail otherwise.
engine::Task<SignInStatus> GamesService::Authenticate() {
    is_authenticated_ = behaviour.sign_in == SignInStatus::Success;
    return behaviour.sign_in;
}

engine::Task<bool> GamesService::ReportScore(std::string, std::int64_t score) {
    co_await engine::NextFrame();
    if (behaviour.reports_fail) co_return false;
    if (std::exchange(kept_->score, score) != score) kept_.Save();
    co_return true;
}

engine::Task<bool> GamesService::UnlockAchievement(std::string id) {
    // Known ones are confirmed at once. Every start reports them all, and with each it repeats the unconfirmed.
    if (!IsUnlocked(id)) co_await engine::NextFrame();
    if (behaviour.reports_fail) co_return false;
    if (IsUnlocked(id)) co_return true;
    kept_->unlocked.push_back(std::move(id));
    kept_.Save();
    co_return true;
}

// --- its screens ---

std::string GamesService::WithCount(std::string_view term, std::int64_t count) const {
    const auto& texts = world_.Part<engine::texts::Texts>();
    return texts.Fill(texts.Find(term), {{"count", engine::ToText(count)}});
}

engine::Task<UiStatus> GamesService::Show(panel::Page page) {
    if (!is_authenticated_) co_return UiStatus::NotAuthorized;
    page.service = "StandInGames/Service";
    co_await panel_.Show(std::move(page));
    co_return UiStatus::Valid;
}

engine::Task<UiStatus> GamesService::ShowLeaderboardUI(std::string) {
    std::multimap<std::int64_t, panel::Row, std::greater<>> by_score;
    by_score.emplace(kept_->score, panel::Row{.picture = the_player.Portrait(), .title = "StandInGames/You"});
    for (const Person& person : friends)
        if (person.score)
            by_score.emplace(person.score, panel::Row{.picture = person.Portrait(), .title = person.name});

    panel::Page page{.title = "StandInGames/Leaderboard"};
    for (auto& [score, row] : by_score) {
        row.text = WithCount("StandInGames/Place", std::ssize(page.rows) + 1);
        row.aside = engine::ToText(score);
        page.rows.push_back(row);
    }
    return Show(std::move(page));
}

engine::Task<UiStatus> GamesService::ShowAchievementsUI() {
    std::vector<panel::Row> unlocked, locked;
    for (const Listed& achievement : listing) {
        const bool is_unlocked = IsUnlocked(achievement.Id());
        (is_unlocked ? unlocked : locked)
            .push_back({.picture = is_unlocked ? "icons/trophy" : "people/locked",
                        .title = "StandInGames/" + achievement.Id(),
                        .text = WithCount(std::string("StandInGames/") + achievement.goal, achievement.count),
                        .is_faint = !is_unlocked});
    }
    panel::Page page{.title = "StandInGames/Achievements",
                     .text = WithCount("StandInGames/Unlocked", std::ssize(unlocked)),
                     .rows = std::move(unlocked)};
    page.rows.insert(page.rows.end(), locked.begin(), locked.end());
    return Show(std::move(page));
}

} // namespace stand_ins::people
