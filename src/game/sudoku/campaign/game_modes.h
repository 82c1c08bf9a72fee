// What the modes of the game have in common, and what each does when a level starts and when it is won.
#pragma once

#include "game/app/api/saving.h"
#include "game/economy/api/rewards.h"
#include "game/events/api/daily_sudoku.h"
#include "game/sudoku/api/campaign.h"

namespace sudoku::campaign {

// Finds the facade of a mode by its type. It holds plain pointers and deletes none of them, so the
// facades must live longer than this object.
class GameModesModuleFacade final : public IGameModesModuleFacade {
public:
    explicit GameModesModuleFacade(const std::vector<IGameModeFacade*>& modes);
    // Returns a reference, so a type without a facade can't be reported as null.
    IGameModeFacade& GetGameModeFacade(GameModeType type) const override;

private:
    // A map has one facade per type, so two modes can't share a type here.
    std::map<GameModeType, IGameModeFacade*> modes_;
    engine::Subscriptions completed_levels_;
};

// Creates the controller for one play of a level. The four services are kept as references and
// must outlive this object.
class GameFlowModuleFacade final : public IGameFlowModuleFacade {
public:
    GameFlowModuleFacade(ICampaignGameModeFacade& campaign, events::daily_sudoku::IDailySudokuFacade& daily_sudoku,
                         economy::rewards::IRewardsManager& rewards, app::saving::ISaveProgress& saves)
        : campaign_(campaign), daily_sudoku_(daily_sudoku), rewards_(rewards), saves_(saves) {}

    std::shared_ptr<IGameFlowController> CreateGameFlowController(GameModeType type, std::string level_id,
                                                                  int level_index) override;

private:
    ICampaignGameModeFacade& campaign_;
    events::daily_sudoku::IDailySudokuFacade& daily_sudoku_;
    economy::rewards::IRewardsManager& rewards_;
    app::saving::ISaveProgress& saves_;
};

} // namespace sudoku::campaign
