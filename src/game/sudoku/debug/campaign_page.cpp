#include "game/sudoku/debug/campaign_page.h"

#include "engine/base/container.h"
#include "game/debug_menu/api/blocks.h"
#include "game/debug_menu/api/debug_menu.h"
#include "game/sudoku/debug/shortcuts.h"

namespace sudoku::debug {
namespace {

using namespace debug_menu;

class CampaignGameModeDebugMenu final : public BaseDebugMenu {
public:
    CampaignGameModeDebugMenu(IDebugMenuHolder& holder, campaign::ICampaignGameModeFacade& campaign,
                              game_foundation::custom_events::ICustomEventsManager& events)
        : BaseDebugMenu(holder, "Campaign"), campaign_(campaign), shortcuts_(campaign, events) {}

    void Draw() override {
        if (LevelsCount() == 0) return;
        DrawStatus();
        gui::Space(100);
        DrawPageSizes();
        gui::Space(100);
        DrawPageSelector();
        gui::Space(100);
        DrawLevels();
        gui::Space(100);
        DrawCompletions();
        if (CurrentScenarioToken() == "MainMenu") DrawAllLevels();
    }

private:
    int LevelsCount() const { return int(campaign_.Levels().size()); }
    int LastPage() const { return (LevelsCount() - 1) / levels_on_page_; }

    void DrawStatus() {
        if (campaign_.IsCompleted()) gui::DrawLabelField("Campaign is completed");
        DrawFact("Levels count", LevelsCount());
        if (campaign_.IsCompleted()) return;
        DrawFact("Current level", campaign_.MaxLevelIndex() + 1);
        DrawFact("Current level id", campaign_.MaxLevelId());
    }

    void DrawPageSizes() {
        DrawFact("Levels on page", levels_on_page_);
        const gui::Row row;
        for (const int size : {10, 20, 30, 40, 50})
            if (gui::DrawButton(fmt::format("{}", size), 100)) levels_on_page_ = size;
        page_ = std::min(page_, LastPage());
    }

    void DrawPageSelector() {
        gui::DrawLabelField(fmt::format("Current page: {} / {}", page_ + 1, LastPage() + 1));
        const gui::Row row;
        gui::DrawLabelField("Change page: ");
        const auto offer = [this, shown = page_](std::string_view text, int page) {
            if (page != shown && page >= 0 && page <= LastPage() && gui::DrawButton(text, 125)) page_ = page;
        };
        const int shown = page_;
        offer("First", 0);
        for (const int step : {-100, -50, -10, -1, 1, 10, 50, 100}) offer(fmt::format("{:+}", step), shown + step);
        offer("Last", LastPage());
    }

    void DrawLevels() {
        gui::DrawLabelField("Levels:");
        const gui::FontScale smaller(5.f / 6);
        const int first = page_ * levels_on_page_;
        for (int index = first; index < std::min(first + levels_on_page_, LevelsCount()); ++index) DrawLevel(index);
    }

    void DrawLevel(int index) {
        const gui::Row row;
        const std::string title = fmt::format("{}. {} ", index + 1, campaign_.Levels()[index].id);
        if (CurrentScenarioToken() != "MainMenu")
            gui::DrawLabelField(title);
        else if (gui::DrawFlexibleButton(title))
            shortcuts_.StartLevel(index);

        if (const auto* const record = campaign_.TryGetLevelUserData(index); record && record->is_completed)
            return gui::DrawLabelField(fmt::format("Score: {}. Stars: {}. Time spent: {}. ", record->score,
                                                   record->stars_count, record->time_spent));
        gui::DrawLabelField("Not completed");
        if (index == campaign_.MaxLevelIndex() && gui::DrawFlexibleButton("Complete")) shortcuts_.CompleteLevels(1);
    }

    void DrawCompletions() {
        gui::DrawLabelField("Complete levels count:");
        const gui::Row row;
        for (const int offered : {1, 10, 50, 100, 1000}) {
            const int count = std::min(offered, LevelsCount());
            if (gui::DrawButton(fmt::format("{}", count), 200)) shortcuts_.CompleteLevels(count);
            if (count == LevelsCount()) break;
        }
    }

    // A grid from which every level can be started with one tap.
    void DrawAllLevels() {
        gui::Space(100);
        gui::DrawLabelField("Start level:");
        gui::Texts titles;
        for (int index = 0; index < LevelsCount(); ++index) titles.push_back(fmt::format("#{}", index + 1));
        if (const int chosen = gui::DrawSelectingGrid(-1, 7, titles); chosen >= 0) shortcuts_.StartLevel(chosen);
    }

    campaign::ICampaignGameModeFacade& campaign_;
    Shortcuts shortcuts_;
    int levels_on_page_ = 10, page_ = 0;
};

} // namespace

void AddCampaignPage(engine::Container& services) { services.Add<CampaignGameModeDebugMenu>().As<IDebugMenu>(); }

} // namespace sudoku::debug
