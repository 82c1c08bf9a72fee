/*
 * Harms one file of a saved disk at a time, starts the game from it and compares the progress on
 * the device and on the server. The tests take a disk from a played evening, from the middle of a
 * save or from a long offline game, and StartWithDamage applies the harm to its own copy. A row
 * therefore never sees the damage of the row before it.
 */
#include "library/core/io/hash_utils.h"
#include "tests/game/app/saving/mishaps/mishaps.h"

namespace app::saving {
namespace {

// The order matters: StartWithDamage erases the file for Removed and for what follows it, and the
// rows below make a Harm from the numbers 1 to 4.
enum class Harm { Flipped, Emptied, Halved, Removed, Folder };

struct DamagedFiles : Mishaps {
    void StartWithDamage(Disk disk, const Path& path, Harm harm) {
        // A path that the disk lacks gets an empty entry here, which Folder erases again. The
        // reference must not be used after that erase.
        std::string& bytes = disk[path];
        // Flips one random bit of one random byte. An empty file has no byte to choose, and a
        // remainder by zero must not be taken.
        if (harm == Harm::Flipped && !bytes.empty()) bytes[random() % bytes.size()] ^= char(1 << random() % 8);
        if (harm == Harm::Emptied) bytes.clear();
        if (harm == Harm::Halved) bytes.resize(bytes.size() / 2);
        if (harm >= Harm::Removed) disk.erase(path);
        power.Restore(game, disk);
        if (harm == Harm::Folder) std::filesystem::create_directories(path);
        Start();
    }

    // The seed is fixed, so a failing row fails again at the next run, as long as the rows before
    // it stay the same.
    std::mt19937 random{1};
};

TEST_F(DamagedFiles, ADamagedFileCostsThePlayerNothing) {
    const Disk played = PlayAnEvening();
    std::vector<std::pair<Path, Harm>> of_profile, others;
    // The else belongs to the if, not to the inner loop. A file outside the profile gets two rows,
    // a flip and one harm in turn: with 0 rows so far it is Emptied, with 2 Halved, with 4
    // Removed, with 6 Folder, and with 8 Emptied again.
    for (const auto& [path, bytes] : played)
        if (IsOfProfile(path))
            for (const Harm harm : {Harm::Flipped, Harm::Emptied, Harm::Halved, Harm::Removed, Harm::Folder})
                of_profile.emplace_back(path, harm);
        else
            others.insert(others.end(), {{path, Harm::Flipped}, {path, Harm(1 + others.size() / 2 % 4)}});
    auto rows = SomeOf(others, 6);
    std::ranges::copy(SomeOf(of_profile, 12), std::back_inserter(rows));

    for (const auto& [path, harm] : rows) {
        SCOPED_TRACE(path.string() + " by harm " + std::to_string(int(harm)));
        ASSERT_NO_FATAL_FAILURE(StartWithDamage(played, path, harm));
        // The evening's last coins are not on the server yet, so this time is also needed for them
        // to arrive there.
        Wait(20);
        EXPECT_EQ(Progress(), std::pair(12, 1234));
        // A server that has damaged its own copy does not know that it has.
        if (path != StateFile() || harm != Harm::Flipped) EXPECT_EQ(ProgressOnServer(), std::pair(12, 1234));
    }
}

// A journal is there only after a kill in the middle of a save, so the evening leaves none.
TEST_F(DamagedFiles, ADamagedJournalCostsOnlyTheChangeInIt) {
    power.Restore(game, PlayAnEvening());
    Start(Reachability::None);
    Wait(1);
    Disk killed;
    power.AfterEachWrite = [&] {
        // Only the disk after the first write is kept, for later writes would show the save
        // further on.
        if (killed.empty()) killed = ReadDisk();
    };
    Wallet().Coins().SetValue(1250, {});
    Wait(1);
    power.AfterEachWrite = {};

    // FileOf throws if the kept disk has no journal, so the test can't pass without one.
    const Path journal = FileOf(killed, "Journal");
    // The equal rows still differ, because each flip draws new random numbers.
    std::vector<std::pair<Path, Harm>> rows(LONG_RUNS ? 100 : 2, {journal, Harm::Flipped});
    rows.insert(rows.end(), {{journal, Harm::Folder},
                             {journal.parent_path() / core::io::HashUtils::FastGuid("FlushedJournal"), Harm::Folder}});
    for (const auto& [path, harm] : rows) {
        SCOPED_TRACE(path.string() + " by harm " + std::to_string(int(harm)));
        ASSERT_NO_FATAL_FAILURE(StartWithDamage(killed, path, harm));
        Wait(3);
        EXPECT_THAT(Progress(), testing::AnyOf(std::pair(12, 1234), std::pair(12, 1250)));
        // Win sets the coins to 1300 whichever of the two amounts was read, so one expectation
        // serves both. The power cut then shows whether new saves reach the disk in spite of the
        // damage.
        Win(1);
        Wait(1);
        power.Cut(game);
        ASSERT_NO_FATAL_FAILURE(Start(Reachability::None));
        EXPECT_EQ(Progress(), std::pair(13, 1300));
    }
}

TEST_F(DamagedFiles, AnOfflinePlayerKeepsHisLevelsWhenTheQueueFileIsLost) {
    power.Restore(game, {});
    Start(Reachability::None);
    Win(40);
    Wait(1);
    game.Kill();
    Disk disk = ReadDisk();
    // The file stays but is empty, so the forty levels won offline must reach the server from what
    // else the device holds.
    disk[FileOf(disk, "NoValidProfileOperations")].clear();
    power.Restore(game, disk);
    Start();
    Wait(20);
    EXPECT_EQ(Progress(), std::pair(40, 4000));
    EXPECT_EQ(ProgressOnServer(), std::pair(40, 4000));
}

} // namespace
} // namespace app::saving
