// The queue of events in a process of its own: real threads, real files, and a real end.
#include <numeric>
#include <random>

#include "engine/base/text.h"
#include "engine/data/json.h"
#include "engine/device/device.h"
#include "game/app/api/startup.h"
#include "game/composition/composition.h"
#include "library/analytics_clients/ulvo/umd.h"
#include "tests/engine/files/temporary_folder.h"
#include "tests/first_seed.h"
#include "tests/game/composition/process.h"
#include "tests/game/game_analytics/served_collector.h"

namespace {

namespace fs = std::filesystem;
using namespace std::chrono_literals;
using composition::Process;
using engine::files::ReadFile;
using engine::files::WriteFile;
using stand_ins::collector::Collector;

// Not a test: the game that the next one kills. Its time races, so that the queue is full and saved again and again.
TEST(KilledProgram, DISABLED_Chatterbox) {
    // The loop below never ends by itself and can only be reached with this variable set, so a run
    // that merely switches the disabled tests on skips here.
    const char* const first = std::getenv("FIRST_NUMBER");
    if (!first) GTEST_SKIP() << "the data of whoever runs the tests is not played with";
    using namespace app::library_modules;
    engine::application::Application application;
    composition::Assemble(application);
    composition::Launch(application);
    auto& services = application.services;
    while (!services.Get<app::startup::IGameInitializer>().IsFinished() || !ulvo::UMD::Instance()->IsStarted()) {
        application.world.Step(1 / 64.f);
        std::this_thread::sleep_for(1ms);
    }
    application.world.Step(1);
    if (std::getenv("IS_OFFLINE")) engine::device::SetReachability(engine::device::Reachability::None);

    const auto client = FindModule<ulvo::IUlvoClient>(services.Get<IMasterModuleController>());
    // The numbers rise by one without a gap, and go on from one process to the next, so that a
    // lost event shows as a hole in the saved sequence.
    for (int number = std::atoi(first);; ++number) {
        // With this ballast 25 events take 5,000,000 bytes and a little more, which stays below
        // the 5,242,880 that SavedNumbers allows.
        client->LogEvent("numbered", {{"number", number}, {"ballast", std::string(200'000, 'x')}});
        if (number % 16 == 0) {
            client->ForceSaveEvents();
            // Logged only once the save has returned, because the parent takes this number as the
            // least that the file must hold.
            engine::Log("chatterbox", "has saved " + engine::ToText(number));
        }
        application.world.Step(5);
    }
}

// Read without the client's help.
std::vector<int> SavedNumbers(const fs::path& file) {
    engine::assets::Assets resources(CONTENT_FOLDER);
    const std::string settings = resources.Resource<engine::assets::TextAsset>(ulvo::UMDSettings::resource)->text;
    const std::string key =
        engine::Joined(engine::FromValue<ulvo::UMDSettings>(engine::ReadJson(settings)).queue_key, "");
    // A missing file reads as empty and gives no numbers, which the caller treats as a failure.
    const std::string bytes = ReadFile(file).value_or("");
    std::vector<int> numbers;
    std::size_t size = 0;
    for (std::size_t at = 0, length; at < bytes.size(); at += length, size += length) {
        length = 0;
        // Each record starts with its length in four bytes, highest first: 0, 3, 13, 64 gives 3 *
        // 65536 + 13 * 256 + 64 = 200,000.
        for (int i = 0; i < 4; ++i) length = length * 256 + std::uint8_t(bytes.at(at++));
        EXPECT_LE(at + length, bytes.size()) << "the file is cut off";
        // The key starts afresh with each record, so the index counts from the record and not from
        // the file. The head is enough, as the number stands before the ballast.
        std::string head = bytes.substr(at, 300);
        for (std::size_t i = 0; i < head.size(); ++i) head[i] ^= key[i % 23];
        constexpr std::string_view before = R"("_key":"number","_value":")";
        // Without the parameter the search gives npos, which is never below the length, so other
        // events are skipped. The length also rules out a match in the next record, into which the
        // head of a short one runs.
        if (const std::size_t place = head.find(before); place < length && head.find("\"numbered\"") < place)
            numbers.push_back(std::stoi(head.substr(place + before.size())));
    }
    EXPECT_LE(size, 5u << 20);
    return numbers;
}

// Starts a game on a copy of the file and gathers the numbers once its first_session has arrived.
// Being a set, the result does not show whether an event came twice.
std::set<int> NumbersThatArriveFrom(const fs::path& file) {
    ServedCollector served;
    PlayedGame game([&](engine::application::Application& application) {
        served.InPlaceOfTheShippedOne()(application);
        fs::create_directories(engine::files::DataFolder());
        fs::copy_file(file, engine::files::DataFolder() / file.filename());
    });
    EXPECT_TRUE(game.RunUntil([&] { return !served.collector.Events("first_session").empty(); }));
    std::set<int> numbers;
    for (const auto& event : served.collector.Events("numbered"))
        numbers.insert(std::stoi(event.Parameters()["number"].As<std::string>()));
    return numbers;
}

TEST(KilledProgram, ItsQueueIsWholeAndWhatWasSavedArrives) {
    const TemporaryFolder home;
    const fs::path file = home.path / "NumberGrove/UMD.bin", collector = home.path / "NumberGrove/StandIns/Collector";
    const fs::path half_written = file.string() + ".new";
    fs::create_directories(collector);
    const unsigned seed = FirstSeed();
    SCOPED_TRACE("seed " + std::to_string(seed));
    std::mt19937 random(seed);

    std::vector<int> saved{0};
    for (int round = 0; round < (LONG_RUNS ? 100 : 3); ++round) {
        // Neither behaviour may take events off the queue: the check below expects everything that
        // fits to be still in the file.
        WriteFile(collector / "behaviour.json", random() % 2 ? R"({"status": 503})" : R"({"is_silent": true})");
        // The child is this same test program. It only asks whether IS_OFFLINE exists, so the
        // empty value is enough to cut off rounds 0, 3, 6 and so on.
        Process game(
            {"/proc/self/exe", "--gtest_also_run_disabled_tests", "--gtest_filter=KilledProgram.DISABLED_Chatterbox"},
            home.path, {"FIRST_NUMBER=" + engine::ToText(saved.back() + 1), round % 3 ? "IS_ONLINE=" : "IS_OFFLINE="});
        game.Listen(120s, "has saved ");
        game.Listen(1ms * int(random() % 200));
        // Every other time in the middle of a save.
        for (const auto end = Process::Time::now() + 10s; round % 2 == 0 && Process::Time::now() < end;)
            if (fs::exists(half_written)) break;
        const int status = game.Kill();
        ASSERT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL) << game.said;
        ASSERT_THAT(game.said, testing::Not(testing::HasSubstr("packets history")));

        saved = SavedNumbers(file);
        ASSERT_FALSE(saved.empty()) << game.said;
        // The file may be ahead of the log, as the kill can fall between a save and its line.
        ASSERT_GE(saved.back(), game.Last("has saved ").value());
        // All of them, or as many of the newest as fit.
        std::vector<int> owed(std::max<std::size_t>(saved.size(), std::min(saved.back(), 25)));
        // If the last number is 40 and 25 were saved, this fills in 16 to 40. If fewer than 25
        // were saved, the lengths differ and the comparison fails.
        std::iota(owed.begin(), owed.end(), saved.back() + 1 - int(owed.size()));
        ASSERT_EQ(saved, owed);
    }
    // The oldest may have to make room for the events of the next start.
    EXPECT_THAT(NumbersThatArriveFrom(file), testing::IsSupersetOf(saved.begin() + 1, saved.end()));
}

} // namespace
