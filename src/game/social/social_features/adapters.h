// How leaderboards and achievements reach the platform's games service.
#pragma once

#include <functional>

#include "engine/outside/play_games.h"

namespace social::social_features {

enum class DebugMode { Off, On };

class ISocialFeaturesImplementationController {
public:
    virtual ~ISocialFeaturesImplementationController() = default;

    // Begins a sign-in without waiting for its end.
    virtual void Init(DebugMode debug_mode) = 0;

    // Each `Open...` signs the player in first if need be, and opens nothing when the sign-in fails.
    virtual void OpenLeaderboardsWindow(const std::string& leaderboard_id) = 0;
    virtual void OpenAchievementsWindow() = 0;
    virtual void OpenGameCenterWindow() = 0;

    // Gets true when the service has taken the report, and false at once while nobody is signed in. May be empty.
    using Result = std::function<void(bool is_success)>;
    virtual void SendLeaderboardScore(const std::string& leaderboard_id, std::int64_t score, Result result) = 0;
    virtual void UnlockAchievement(const std::string& achievement_id, Result result) = 0;
};

class AndroidSocialFeaturesImplementationController final : public ISocialFeaturesImplementationController {
public:
    explicit AndroidSocialFeaturesImplementationController(engine::outside::IPlayGames& service) : service_(service) {}

    void Init(DebugMode debug_mode) override;
    void OpenLeaderboardsWindow(const std::string& leaderboard_id) override {
        ShowLeaderboard(leaderboard_id).Detach();
    }
    void OpenAchievementsWindow() override { ShowAchievements().Detach(); }
    void OpenGameCenterWindow() override { OpenAchievementsWindow(); }
    void SendLeaderboardScore(const std::string& leaderboard_id, std::int64_t score, Result result) override;
    void UnlockAchievement(const std::string& achievement_id, Result result) override;

private:
    // The log line begins with `purpose`.
    engine::Task<bool> SignIn(std::string purpose);
    engine::Task<> ShowLeaderboard(std::string leaderboard_id);
    engine::Task<> ShowAchievements();

    engine::outside::IPlayGames& service_;
};

// For a platform without a games service: every report succeeds at once, and there are no screens.
class EditorSocialFeaturesImplementationController final : public ISocialFeaturesImplementationController {
public:
    void Init(DebugMode) override {}
    void OpenLeaderboardsWindow(const std::string&) override {}
    void OpenAchievementsWindow() override {}
    void OpenGameCenterWindow() override {}
    void SendLeaderboardScore(const std::string&, std::int64_t, Result result) override {
        if (result) result(true);
    }
    void UnlockAchievement(const std::string&, Result result) override {
        if (result) result(true);
    }
};

// The games service of another platform, which this one lacks: nothing happens, and nobody is signed in.
struct GameCenterBridge {
    static void Authenticate() { GameCenter_AuthenticateUser(); }
    static void ReportScore(const std::string& leaderboard_id, std::int64_t score) {
        GameCenter_ReportScore(leaderboard_id, score);
    }
    static void SubmitAchievement(const std::string& achievement_id) { GameCenter_SubmitAchievement(achievement_id); }
    static void ResetAchievements() { GameCenter_ResetAchievements(); }
    static void ShowGameCenter() { GameCenter_ShowGameCenterViewController(); }
    static bool IsUserAuthenticated() { return GameCenter_IsUserAuthenticated(); }

private:
    // The functions of that platform's plug-in, which is not there.
    static void GameCenter_AuthenticateUser() {}
    static void GameCenter_ReportScore(const std::string&, std::int64_t) {}
    static void GameCenter_SubmitAchievement(const std::string&) {}
    static void GameCenter_ResetAchievements() {}
    static void GameCenter_ShowGameCenterViewController() {}
    static bool GameCenter_IsUserAuthenticated() { return false; }
};

} // namespace social::social_features
