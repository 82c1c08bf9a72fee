#include "stand_ins/common/own_files.h"

#include <gmock/gmock.h>

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "tests/engine/files/temporary_folder.h"

namespace stand_ins {
namespace {

NAMED_ENUM(Mood, int, Willing, Silent)

struct Habits {
    Mood mood = Mood::Willing;
    int tries = 3;
    static void Describe(auto& type) {
        type.Field("mood", &Habits::mood);
        type.Field("tries", &Habits::tries);
    }
};

struct OwnFiles : testing::Test {
    // The data folder is a setting of the whole process. The destructor resets it before the
    // member `folder` is destroyed, so it never names a folder that is gone.
    OwnFiles() { engine::files::SetDataFolder(folder.path); }
    ~OwnFiles() override { engine::files::SetDataFolder({}); }
    const TemporaryFolder folder;
};

TEST_F(OwnFiles, ATesterChangesWhatTheFileNamesAndIsWarnedOfMistakes) {
    // An unknown key costs one warning and the other keys still count. A value of the wrong kind
    // or text that breaks off gives the defaults for the whole record, so `mood` is Willing in the
    // third case although it was readable.
    const std::tuple<const char*, Mood, int> cases[]{{R"({"mood": "Silent"})", Mood::Silent, 0},
                                                     {R"({"mood": "Silent", "trys": 1})", Mood::Silent, 1},
                                                     {R"({"mood": "Silent", "tries": []})", Mood::Willing, 1},
                                                     {R"({"mood": "Sil)", Mood::Willing, 1}};
    std::filesystem::create_directories(folder.path / "StandIns/Store");
    for (const auto& [json, mood, warnings] : cases) {
        engine::LogCapture log;
        engine::files::WriteFile(folder.path / "StandIns/Store/behaviour.json", json);
        const auto habits = ReadBehaviour<Habits>("Store");
        EXPECT_EQ(habits.mood, mood) << json;
        EXPECT_EQ(habits.tries, 3) << json;
        EXPECT_EQ(log.Count(engine::LogChannel::Warning), warnings) << json;
    }
}

TEST_F(OwnFiles, WhatWasSavedIsThereInTheNextRun) {
    Kept<Habits> kept("Store");
    kept->tries = 7;
    EXPECT_TRUE(kept.Save());
    // A second object reads what the first one saved. Another name still has the default of 3.
    EXPECT_EQ(Kept<Habits>("Store")->tries, 7);
    EXPECT_EQ(Kept<Habits>("Other")->tries, 3);
}

} // namespace
} // namespace stand_ins
