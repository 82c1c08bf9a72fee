#include <gtest/gtest.h>
#include <malloc.h>

#include "game/sudoku/api/campaign.h"
#include "tests/game/customer.h"
#include "tests/game/logged_in.h"
#include "tests/game/played_level.h"

#if __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>
#endif

namespace screens {
namespace {

// What was allocated and not freed. The size of the process would also count what the allocator keeps for later.
std::int64_t HeapBytes() {
#if __has_feature(address_sanitizer)
    return std::int64_t(__sanitizer_get_current_allocated_bytes());
#else
    const auto heap = mallinfo2();
    return std::int64_t(heap.uordblks + heap.hblkhd);
#endif
}

struct AllLevels : testing::Test {
    // A board of each shape and each location of the map are made when they are first seen, and then wait in pools.
    void SeeEveryBoardAndLocation() {
        campaign.ResetToLevel(first_from_menu);
        game.TapOn("StartGame/Play");
        for (int index = first_from_menu; index < levels && !HasFailure(); ++index) {
            game.RunUntil([&] { return game.Sees("MainMenu"); });
            campaign.ResetToLevel(index);
            game.TapOn("MainMenu/Play");
            Begin();
            game.TapOn("Game/Settings");
            LeaveLevelBy("SettingsGame/Home");
        }
        game.TapOn("MainMenu/Settings");
        game.TapOn("SettingsMainMenu/Home");
        campaign.ResetToLevel(0);
    }

    void Begin() {
        game.TapOn("StartLevel/Play");
        if (game.TopWindow() == "BoosterUnlock") game.TapOn("BoosterUnlock/Continue");
        WaitForBoard(game);
    }

    void Win(int level_index) {
        if (level_index >= first_from_menu) Begin();
        SolveLevel(game);
        ASSERT_EQ(game.TextOf("Game/Title"), "Level " + engine::ToText(level_index + 1));
        LeaveLevelBy("WinLevel/Next");
    }

    // From level 20 on an interstitial may follow.
    void LeaveLevelBy(std::string_view button) {
        game.TapOn(button);
        game.Run(1);
        if (game.Sees("StandInPanel")) game.TapOn("StandInPanel/Close");
    }

    static constexpr int first_from_menu = 3;
    PlayedGame game;
    sudoku::campaign::ICampaignGameModeFacade& campaign = game.Get<sudoku::campaign::ICampaignGameModeFacade>();
    const int all_levels = int(campaign.Levels().size());
    const int levels = LONG_RUNS ? all_levels : 12;
};

TEST_F(AllLevels, AreWonInOneRunAndMemoryDoesNotGrow) {
    SkipPresent(game);
    SkipLoginReminder(game);
    SeeEveryBoardAndLocation();
    game.TapOn("StartGame/Play");
    std::int64_t after_ten = 0;
    for (int index = 0; index < levels && !HasFailure(); ++index) {
        Win(index);
        if (index == 9) after_ten = HeapBytes();
    }
    EXPECT_EQ(campaign.IsCompleted(), levels == all_levels);

    // Each result is kept, here and by the server's stand-in; and the last level, which may be large, leaves buffers.
    constexpr int bytes_a_result = 8'000, buffers = 2'000'000;
    std::cout << "heap after 10 levels: " << after_ten << ", after " << levels << ": " << HeapBytes() << "\n";
    EXPECT_LT(HeapBytes() - after_ten, (levels - 10) * bytes_a_result + buffers);
}

} // namespace
} // namespace screens
