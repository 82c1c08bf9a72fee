// The level map of the real game, without the main menu over it.
#pragma once

#include "engine/graphics/screen.h"
#include "game/app/api/server_configs.h"
#include "game/sudoku/api/campaign.h"
#include "game/sudoku/api/saga_map.h"
#include "game/sudoku/level_map/map_view.h"
#include "tests/game/played_game.h"

namespace sudoku::level_map {

// `map` is null and `clicked` stays empty until Show has run.
struct PlayedMap : PlayedGame {
    explicit PlayedMap(int width = 1080, int height = 1920)
        : PlayedGame([=](engine::application::Application& program) {
              program.world.Part<engine::graphics::Screen>().SetPhone(width, height);
          }) {
        CloseStartWindow();
    }

    campaign::ICampaignGameModeFacade& Campaign() { return Get<campaign::ICampaignGameModeFacade>(); }
    ISagaMapModuleFacade& Facade() { return Get<ISagaMapModuleFacade>(); }
    SagaMapDataProvider Config() {
        return Get<app::server_configs::IServerConfigsManager>().GetConfig<SagaMapDataProvider>("saga_map_config");
    }
    SagaMapView& View() { return *Find("SagaMap")->Get<SagaMapView>(); }

    // Runs the game until the task is done, then passes on its result just as Result gives it,
    // reference or value.
    template <class T>
    decltype(auto) Await(const engine::Task<T>& task) {
        RunUntil([&] { return task.IsDone(); }, 5);
        return task.Result();
    }
    // Subscribes between getting the controller and showing it, so that no click on the shown map
    // is missed.
    void Show() {
        map = Await(Facade().GetOrCreateSagaMapController());
        clicks = map->LevelButtonClicked.Subscribe([this](int level_index) { clicked.push_back(level_index); });
        Await(map->Show());
        Run(0.25f);
    }

    // Takes the level's number, which is one more than its index: level 8 has index 7.
    static std::string Level(int number) { return "SagaMap/Level" + std::to_string(number); }
    engine::Vector2 PlaceOfLevel(int number) { return PlaceOf(*Find(Level(number))); }

    std::shared_ptr<ISagaMapController> map;
    std::vector<int> clicked;
    // Its handler holds `this`, so the object must stay in place. Declared last, it is destroyed
    // before the list it writes to.
    engine::Subscription clicks;
};

} // namespace sudoku::level_map
