/*
 * Stops a ProfileStorage after a chosen number of writes and checks what the next one finds. The
 * disk is a variable of the test that outlives the MemoryFiles on it, so a second storage on the
 * same disk acts as the next run of the game. Work that a save leaves for later gets its turn
 * while the household plays, so a test without Play catches the state right after the save. The
 * last test uses threads and a real folder instead of frames.
 */
#include <gtest/gtest.h>

#include "library/profile/storage/save_keys.h"
#include "tests/engine/files/temporary_folder.h"
#include "tests/library/profile/devices.h"

namespace profile::testing {
namespace {

const std::string long_text(5000, 'x');

// The Change ends with the function and joins both saves, so no kill may leave one name new and
// the other old.
void SaveBoth(ProfileStorage& storage, const std::string& text) {
    const ProfileStorage::Change change(storage);
    storage.Save(save_keys::local_user_profile, text);
    storage.Save(save_keys::dirty_operations, text);
}

TEST(ProfileStorage, AChangeSurvivesAKillOrAPowerCutWholeOrNotAtAll) {
    Household household;
    for (const bool is_power_cut : {false, true})
        for (const std::string& text : {std::string("new"), long_text})
            for (int writes = 0; writes < 9; ++writes) {
                MemoryFiles::Disk disk;
                const auto files = std::make_shared<MemoryFiles>(disk);
                ProfileStorage killed(files);
                SaveBoth(killed, "old");
                household.Play(1);
                files->writes_until_kill = writes;
                SaveBoth(killed, text);
                household.Play(1);
                if (is_power_cut) files->CutPower();

                ProfileStorage next(std::make_shared<MemoryFiles>(disk));
                // Gives the new storage time to bring the files up to date, since the checks read
                // them directly and not through Load.
                household.Play(1);
                // The first write is the journal, the second its flushed copy.
                for (const char* const name : {save_keys::local_user_profile, save_keys::dirty_operations}) {
                    // With one write allowed, a kill finds the new text in the journal, while a
                    // power cut takes the unflushed journal away and leaves the old text. From two
                    // writes on, both give the new one.
                    EXPECT_EQ(disk[name], writes < (is_power_cut ? 2 : 1) ? "old" : text);
                    EXPECT_FALSE(next.IsDamaged(name));
                }
            }
}

TEST(ProfileStorage, ASecondKillDuringTheStartLosesNoChangeOfTheJournal) {
    Household household;
    // With "old" the last text equals the one in the file, which must not be led on to "flushed"
    // and left there.
    for (const std::string newest : {"newest", "old"})
        for (int writes = 0; writes < 8; ++writes) {
            MemoryFiles::Disk disk;
            auto files = std::make_shared<MemoryFiles>(disk);
            ProfileStorage killed(files);
            SaveBoth(killed, "old");
            household.Play(1);
            // Both journals get to the disk, and no file does.
            files->writes_until_kill = 2;
            SaveBoth(killed, "flushed");
            household.Play(1);

            files = std::make_shared<MemoryFiles>(disk);
            ProfileStorage killed_before_flushing(files);
            SaveBoth(killed_before_flushing, newest);
            // No time passes after the save, so only what Save wrote at once can be found.
            files->writes_until_kill = 0;

            files = std::make_shared<MemoryFiles>(disk);
            files->writes_until_kill = writes;
            const ProfileStorage killed_starting(files);
            household.Play(1);

            ProfileStorage next(std::make_shared<MemoryFiles>(disk));
            for (const char* const name : {save_keys::local_user_profile, save_keys::dirty_operations}) {
                EXPECT_EQ(next.Load(name), newest) << "after " << writes << " writes";
                EXPECT_FALSE(next.IsDamaged(name));
            }
        }
}

TEST(ProfileStorage, TellsWhenAChangeWouldOutlastAPowerCut) {
    Household household;
    MemoryFiles::Disk disk;
    const auto files = std::make_shared<MemoryFiles>(disk);
    ProfileStorage storage(files);
    SaveBoth(storage, "paid");
    const engine::Task<> on_disk = storage.WhenOnDisk();
    files->is_full = true;
    household.Play(3);
    EXPECT_FALSE(on_disk.IsDone());
    files->is_full = false;
    household.Play(2);
    EXPECT_TRUE(on_disk.IsDone());
    files->CutPower();
    EXPECT_EQ(ProfileStorage(std::make_shared<MemoryFiles>(disk)).Load(save_keys::local_user_profile), "paid");
}

TEST(ProfileStorage, LongChangesSurviveAKillBeforeTheOtherThreadHasRun) {
    Household household;
    // The last are more than the journal keeps steps for.
    for (const int changes : {1, 3, 100}) {
        MemoryFiles::Disk disk;
        const auto files = std::make_shared<MemoryFiles>(disk);
        ProfileStorage killed(files);
        SaveBoth(killed, long_text);
        household.Play(1);
        for (int i = 1; i <= changes; ++i) SaveBoth(killed, long_text + std::to_string(i));
        files->writes_until_kill = 0;
        // Proves that the file is still behind, so that the right text below can only come from
        // the journal.
        EXPECT_EQ(disk[save_keys::local_user_profile], long_text);

        ProfileStorage next(std::make_shared<MemoryFiles>(disk));
        EXPECT_EQ(next.Load(save_keys::local_user_profile), long_text + std::to_string(changes));
        EXPECT_EQ(next.Load(save_keys::dirty_operations), long_text + std::to_string(changes));
    }
}

TEST(ProfileStorage, WhatAFullDiskRefusedIsWrittenLaterOrAtTheEnd) {
    Household household;
    MemoryFiles::Disk disk;
    const auto files = std::make_shared<MemoryFiles>(disk);
    std::optional<ProfileStorage> storage(files);
    files->is_full = true;
    SaveBoth(*storage, "first");
    // Touches one name only, so the other must still get "first" from the refused change.
    storage->Save(save_keys::local_user_profile, "second");
    household.Play(3);
    files->is_full = false;
    household.Play(2);
    EXPECT_EQ(disk[save_keys::local_user_profile], "second");
    EXPECT_EQ(disk[save_keys::dirty_operations], "first");

    SaveBoth(*storage, long_text);
    // No frame follows, so the end of the storage has to write the rest itself, after which no
    // journal may be left.
    storage.reset();
    EXPECT_EQ(disk[save_keys::dirty_operations], long_text);
    EXPECT_FALSE(disk.contains(save_keys::journal));
}

TEST(ProfileStorage, WritesAModulesFilesInOrderWithoutAnyFrame) {
    // The setting outlasts the test, so it is put back once the jobs are done.
    const engine::Waits::Jobs jobs = engine::Waits::GetJobs();
    engine::Waits::SetJobs(engine::Waits::Jobs::OnThreads);
    const TemporaryFolder folder;
    core::io::DataStorage module(true, folder.path);
    ProfileStorage storage(std::make_shared<ProfileFolder>(module, core::io::CryptControl(true), nullptr));
    // Every third text is long and the last, 200, is short, so a long write that finishes late
    // would show.
    for (int i = 0; i <= 200; ++i) SaveBoth(storage, (i % 3 ? "" : long_text) + std::to_string(i));
    engine::Waits::FinishJobs();
    engine::Waits::SetJobs(jobs);

    EXPECT_EQ(module.GetOrCreateChild("LocalProfile")->Load("LocalUserProfile"), "200");
    EXPECT_EQ(module.GetOrCreateChild("RemoteOperations")->Load("DirtyProfileOperations"), "200");
}

} // namespace
} // namespace profile::testing
