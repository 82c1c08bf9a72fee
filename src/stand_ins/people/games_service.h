// A games service with one leaderboard, on which three made-up friends stand, and the game's achievements.
#pragma once

#include "engine/outside/play_games.h"
#include "stand_ins/common/own_files.h"
#include "stand_ins/panel/panel.h"

namespace stand_ins::people {

// Reports change the kept record whether or not anyone has signed in. The two screens depend on
// the sign-in, because Show checks it.
class GamesService final : public engine::outside::IPlayGames {
public:
    struct Behaviour {
        engine::outside::SignInStatus sign_in = engine::outside::SignInStatus::Success;
        // Both reports then return false and record nothing, even for an achievement that is
        // already unlocked.
        bool reports_fail = false;

        static void Describe(auto& type) {
            type.Field("sign_in", &Behaviour::sign_in);
            type.Field("reports_fail", &Behaviour::reports_fail);
        }
    };
    Behaviour behaviour = ReadBehaviour<Behaviour>("GamesService");

    GamesService(panel::Panel& panel, engine::scene::World& world) : panel_(panel), world_(world) {}

    // --- for tests ---
    std::int64_t Score() const { return kept_->score; }
    const std::vector<std::string>& Unlocked() const { return kept_->unlocked; }

    // --- the port ---
    void SetDebugLogEnabled(bool) override {}
    void Activate() override {}
    engine::Task<engine::outside::SignInStatus> Authenticate() override;
    bool IsAuthenticated() const override { return is_authenticated_; }
    engine::Task<bool> ReportScore(std::string leaderboard_id, std::int64_t score) override;
    // It looks for the id again after the frame it waits, since another call may have recorded it
    // meanwhile. So an id enters the record once.
    engine::Task<bool> UnlockAchievement(std::string achievement_id) override;
    // Rows run from the highest score down, and the player stands above a friend with an equal
    // one. With 80'000 he is second, between 264'300 and 71'250. Friends with 0 are left out.
    engine::Task<engine::outside::UiStatus> ShowLeaderboardUI(std::string leaderboard_id) override;
    engine::Task<engine::outside::UiStatus> ShowAchievementsUI() override;

private:
    struct Record {
        std::int64_t score = 0;
        std::vector<std::string> unlocked;

        static void Describe(auto& type) {
            type.Field("score", &Record::score);
            type.Field("unlocked", &Record::unlocked);
        }
    };

    bool IsUnlocked(const std::string& id) const { return std::ranges::count(kept_->unlocked, id) > 0; }
    // The term's text with the number in its gap {count}.
    std::string WithCount(std::string_view term, std::int64_t count) const;
    // Returns NotAuthorized without opening the panel until Authenticate has succeeded; otherwise
    // Valid, however the panel was closed.
    engine::Task<engine::outside::UiStatus> Show(panel::Page page);

    panel::Panel& panel_;
    engine::scene::World& world_;
    Kept<Record> kept_{"GamesService"};
    bool is_authenticated_ = false;
};

} // namespace stand_ins::people
