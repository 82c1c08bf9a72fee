// What the profile of a player with 300 finished levels costs the frame, with real files.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <thread>

#include "engine/assets/assets.h"
#include "engine/base/numbers.h"
#include "engine/scene/world.h"
#include "library/core/io/hash_utils.h"
#include "library/profile/synchronisation/rlv_profile.h"
#include "library/remote_configs/general_configs.h"

namespace profile {
namespace {

// Accepts everything, or is never reached.
struct Server final : IProfileServer {
    std::string GetUserDataToken() override { return "token"; }
    std::string GetGlobalUserId() override { return "user"; }
    Exchange SendOperations(const Operations& operations) override { return {Accept(operations.size())}; }
    engine::Task<std::optional<UserInfo>> GetUserInfo() override {
        // When the server can't be reached this never goes on, and the task stays suspended until
        // it is dropped.
        co_await engine::Until([this] { return is_reached; });
        co_return UserInfo{"user", false, "token"};
    }
    bool IsMigrated(const std::string&) override { return true; }
    engine::Task<std::string> Migrate(std::string) override { return ""; }

    // Waits at least one frame, so an answer never arrives within the call that sent the
    // operations. It then holds one result per operation: three operations get a list of three
    // entries with rc 0.
    engine::Task<ServerAnswer> Accept(std::size_t count) {
        co_await engine::NextFrame();
        co_await engine::Until([this] { return is_reached; });
        co_return ServerAnswer{
            ServerAnswer::Kind::Answered,
            {{"profile_game_data_hash", "token"}, {"operations_result", List(count, Dictionary{{"rc", 0}})}}};
    }

    bool is_reached = true;
};

// All 300 levels are given each time, but only the score of level 299 depends on the argument. A
// save thus has a large diff to go through with a single change in it. Level 5 always has 3 stars
// and a score of 39595 % 10000 = 9595.
Dictionary Campaign(int last_score) {
    Dictionary levels;
    for (int i = 0; i < 300; ++i)
        levels.Append(engine::ToText(i), Dictionary{{"level_index", i},
                                                    {"is_completed", true},
                                                    {"stars_count", 1 + i % 3},
                                                    {"score", i == 299 ? last_score : i * 7919 % 10000},
                                                    {"time_spent", 90 + i},
                                                    {"attempts_count", 1},
                                                    {"fixed_score_in_migration", false}});
    return {{"CampaignGameModeFacade", Dictionary{{"completed_levels", List()},
                                                  {"completed_levels_count", 300},
                                                  {"completed_levels_dictionary", levels}}}};
}

// The small counterpart to Campaign(), with the same signature so that Save() can take either.
// Only the coins change.
Dictionary Wallet(int coins) { return {{"Wallet", Dictionary{{"coins", coins}, {"gems", 12}}}}; }

// Ballast for the profile: 31 features with 8 fields each, 248 values in all. Field 2 of Feature3
// holds 6.
Dictionary OtherFeatures() {
    Dictionary features;
    for (int feature = 0; feature < 31; ++feature) {
        Dictionary data;
        for (int field = 0; field < 8; ++field) data.Append("some_field_" + engine::ToText(field), feature * field);
        features.Append("Feature" + engine::ToText(feature), data);
    }
    return features;
}

// Without a server, all that was ever played still waits in the queues.
enum class Network { Online, NeverOnline };

// A player's profile on disk, together with the world that drives it and a server in memory.
// Start() and End() can be repeated on the same folder, while the world and the server stay.
struct Veteran {
    explicit Veteran(Network network) {
        // Set before Start(), so that the profile's first request already meets the right kind of
        // network.
        server->is_reached = network == Network::Online;
        Start();
        Play();
        profile->AddOperations(OtherFeatures());
        // The score starts at 0 and the benchmarks count up from 1, so their first change already
        // differs from what is stored.
        profile->AddOperations(Campaign(0));
        Play();
    }
    // The profile and its tasks must be gone before the folder is removed. That also lets the next
    // benchmark of this process, which uses the same path, start with an empty folder.
    ~Veteran() {
        End();
        std::filesystem::remove_all(folder);
    }
    void Start() {
        core::io::DataStorage storage(true, folder);
        profile.emplace(
            ModuleParameters{.server = server,
                             .files = std::make_shared<ProfileFolder>(storage, core::io::CryptControl(true), nullptr),
                             .resolver = std::make_shared<DefaultResolveCollisionProfileDataControl>()});
    }
    void End() {
        // Tasks go before the profile, since a suspended one may still refer to it. Offline there
        // can be tasks that wait for the server and would never finish by themselves.
        engine::DropAllTasks();
        profile.reset();
    }
    void Play() {
        // Lets 16 seconds pass in the world, but each of them only after the disk has caught up.
        for (int second = 0; second < 16; ++second) {
            // A real second is enough for the disk.
            do {
                // Steps of zero seconds let pending work go on without time passing in the world.
                // The loop runs at least once and ends when the file under the hashed name of
                // "Journal" is gone.
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
                world.Step(0);
            } while (std::filesystem::exists(folder / "Misc" / core::io::HashUtils::FastGuid("Journal")));
            world.Step(1);
        }
    }

    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("number_grove_profile_" + engine::ToText(getpid()));
    engine::scene::World world;
    std::shared_ptr<Server> server = std::make_shared<Server>();
    std::optional<RlvProfile> profile;
};

// Takes the function that makes the diff, so small and large changes are timed in the same way.
// Only AddOperations() is on the clock.
void Save(benchmark::State& state, Dictionary (*feature)(int), Network network) {
    Veteran veteran(network);
    for (int change = 0; auto _ : state) {
        state.PauseTiming();
        // Waits off the clock until the save of the iteration before is done, so that each one
        // starts with an idle disk.
        veteran.Play();
        // Counting up first gives each diff a value that the profile doesn't have yet.
        const Dictionary diff = feature(++change);
        state.ResumeTiming();
        veteran.profile->AddOperations(diff);
    }
}

// The frame before has saved too, so the disk is still busy with that.
void SaveWhileFlushing(benchmark::State& state) {
    Veteran veteran(Network::Online);
    for (int change = 0; auto _ : state) {
        state.PauseTiming();
        veteran.Play();
        veteran.profile->AddOperations(Wallet(++change));
        // Time for the first save to get under way. No Play() follows, as that would wait for its
        // end. The count moves on by two per iteration: 1 and 2 coins, then 3 and 4.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        const Dictionary diff = Wallet(++change);
        state.ResumeTiming();
        veteran.profile->AddOperations(diff);
    }
}

// As a start does it when the server has none of its own. Answers how many there are.
int LoadPackagedConfigs(const std::filesystem::path& folder) {
    using namespace remote_configs;
    engine::assets::Assets assets(CONTENT_FOLDER);
    GeneralConfigs configs(std::make_shared<GeneralConfigParameters>(),
                           std::make_shared<core::io::DataStorage>(true, folder / "configs"), nullptr, &assets);
    int count = 0;
    for (const auto& packaged : assets.ResourcesIn<engine::assets::TextAsset>("ExternalConfigs")) {
        const auto controller = configs.BaseConfigs().GetConfigController(packaged->name);
        // The packaged text takes the place of a server's answer, and the config is then asked
        // for, so that turning the text into data is part of the load.
        controller->SetLocalData(ConfigDataProvider::FromText(packaged->text));
        // Adds 1 for a config with content and 0 for an empty one, so a drop in the counter shows
        // configs that came out empty.
        count += !controller->GetConfig()->Data().ContentAsCollections()->empty();
    }
    return count;
}

// The profile and all packaged configs.
void Load(benchmark::State& state, Network network) {
    Veteran veteran(network);
    for (auto _ : state) {
        state.PauseTiming();
        // Ended off the clock. The files of the veteran stay on disk, and the next Start() reads
        // them again.
        veteran.End();
        state.ResumeTiming();
        veteran.Start();
        // Asking for the data extends the time to the point where the profile can be used.
        benchmark::DoNotOptimize(veteran.profile->GetLocalProfile().GetData());
        state.counters["configs"] = LoadPackagedConfigs(veteran.folder);
    }
}

// The count is fixed because Save() spends at least 16 ms of each iteration asleep in Play(),
// which is not timed. Looking for a count by the measured time alone would take very long.
void Measured(benchmark::internal::Benchmark* benchmark) { benchmark->Unit(benchmark::kMillisecond)->Iterations(60); }

// The first Wallet is the name in the report, the second the function that makes the diff.
BENCHMARK_CAPTURE(Save, Wallet, Wallet, Network::Online)->Apply(Measured);
BENCHMARK_CAPTURE(Save, Campaign, Campaign, Network::Online)->Apply(Measured);
BENCHMARK_CAPTURE(Save, WalletNeverOnline, Wallet, Network::NeverOnline)->Apply(Measured);
BENCHMARK_CAPTURE(Save, CampaignNeverOnline, Campaign, Network::NeverOnline)->Apply(Measured);
BENCHMARK(SaveWhileFlushing)->Apply(Measured);
BENCHMARK_CAPTURE(Load, Online, Network::Online)->Apply(Measured);
BENCHMARK_CAPTURE(Load, NeverOnline, Network::NeverOnline)->Apply(Measured);

} // namespace
} // namespace profile
