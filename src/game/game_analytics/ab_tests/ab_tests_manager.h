#pragma once

#include "game/app/api/sessions.h"
#include "game/game_analytics/ab_tests/models.h"
#include "game/game_analytics/api/ab_tests.h"
#include "game/game_foundation/random/random.h"
#include "game/game_foundation/saving/save_utils.h"
#include "library/core/serialize/memento.h"

namespace game_analytics::ab_tests {

// The player stays in a group until the config disables its test. Before `Initialize` the player takes part in no test.
class AbTestsManager final : public IAbTestsManager, public core::serialize::IMementoController {
public:
    AbTestsManager(const app::sessions::ISessionNumberStorage& sessions,
                   std::unique_ptr<game_foundation::random::IRandomProvider> random)
        : sessions_(sessions), random_(std::move(random)) {}

    void Initialize(AbTestsConfigModel config) { config_ = std::move(config); }
    // Takes the player out of disabled tests, and draws a group in each enabled test in which the player has none.
    void ValidateTests();

    std::string GetTestGroup(std::string_view test_id) const override;
    std::string GetConfigOverride(std::string_view config_id) const override;

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::AbTestsSaveKey; }
    IDataRepository GetMemento() override { return IDataRepository::Of(player_); }
    void SetMemento(const IDataRepository& memento) override { player_.DeSerialize(memento); }
    void Run() override {}
    void Stop() override {}

private:
    // `Leave` and `Enter` return whether the player's groups have changed.
    bool Leave(const AbTestDataModel& test);
    bool Enter(const AbTestDataModel& test);
    // Null when the drawn number lies outside the shares of all groups.
    const AbTestGroupDataModel* Draw(const AbTestDataModel& test);
    bool IsNewUser() const { return sessions_.SessionNumber() == 1; }

    const app::sessions::ISessionNumberStorage& sessions_;
    const std::unique_ptr<game_foundation::random::IRandomProvider> random_;
    std::optional<AbTestsConfigModel> config_;
    AbTestsUserDataProvider player_;
};

} // namespace game_analytics::ab_tests
