/*
 * Puts a queue, its file and its own update manager beside a running client, and compares what the
 * queue holds with what is on disk. Tests add events of an exact record size, then let time pass,
 * take the focus away or save directly. The file is read back with the device's own decoder, so a
 * mistake shared by the client's reading and writing would still show. Open throws the queue away
 * and builds a new one from the file, as a restart would.
 */
#include "tests/library/analytics_clients/ulvo/test_device.h"

namespace ulvo {
namespace {

namespace files = engine::files;
using testing::ElementsAre;

// 5 * 2^20 = 5242880 bytes, the number that the log line names.
constexpr std::size_t limit = 5 << 20;

struct WatchedFiles final : UlvoClientIO {
    void WriteAllBytes(const Path& file, std::string_view bytes) override {
        // Thrown before anything is counted or written, so a failed save leaves both the count and
        // the old file as they were.
        if (is_full) throw engine::Error("no room");
        ++writes;
        UlvoClientIO::WriteAllBytes(file, bytes);
    }
    bool is_full = false;
    int writes = 0;
};

// A queue by itself, on a device whose own client keeps its file elsewhere.
struct UlvoQueue : testing::Test {
    UlvoQueue() {
        Open();
        device.Step();
    }
    void Open() {
        host.reset();
        queue.reset();
        // The queue is built last, since it takes both the file and the manager.
        host.emplace();
        file = std::make_shared<UMDEventPacketsIO>(files::DataFolder(), disk, UMDCrypt(device.Settings()));
        queue.emplace(file, *host);
    }
    void Write(const std::string& bytes) {
        std::filesystem::create_directories(files::DataFolder());
        files::WriteFile(device.QueueFile(), bytes);
    }
    std::string Record(const std::string& json) const {
        // The length stands in front as four bytes, highest first. Only the last one is filled in,
        // so the JSON must stay below 256 bytes; {"event_type":"good"} gives 0, 0, 0, 21.
        return std::string(3, '\0') + char(json.size()) + device.Scrambled(json);
    }
    // Whose record has exactly this size.
    static UMDEvent Sized(const std::string& name, std::size_t size) {
        UMDEvent event = UMDEventFactory().Create(1, name, nullptr);
        // The signature is the padding, one byte for each x. The size must not be below that of
        // the unpadded JSON, or the unsigned subtraction wraps round. UpdateJson then has to bring
        // the kept text up to date.
        event.signature.assign(size - event.Json().size(), 'x');
        event.UpdateJson();
        return event;
    }
    void Add(const std::string& name, std::size_t size = 200) { queue->Add(Sized(name, size)); }
    std::vector<std::size_t> Sizes() {
        std::vector<std::size_t> sizes;
        for (const Packet& packet : queue->Events()) sizes.push_back(packet->json.size());
        return sizes;
    }

    TestDevice device{[](UlvoClientBuilder& builder) { builder.GetOptions().io_path /= "elsewhere"; }};
    std::shared_ptr<WatchedFiles> disk = std::make_shared<WatchedFiles>();
    std::shared_ptr<UMDEventPacketsIO> file;
    std::optional<UMDUpdateManager> host;
    std::optional<UMDEventPacketsListManager> queue;
};

TEST_F(UlvoQueue, AFullQueueDropsItsOldestEvents) {
    // 300 + 400 + 500 + (limit - 1200) is exactly the limit, which is still allowed.
    for (const std::size_t size : {std::size_t(300), std::size_t(400), std::size_t(500), limit - 1200}) Add("a", size);
    EXPECT_THAT(Sizes(), ElementsAre(300, 400, 500, limit - 1200));
    // Dropping the 300 would leave the queue one byte over, so the 400 has to go as well.
    Add("b", 301);
    EXPECT_THAT(Sizes(), ElementsAre(500, limit - 1200, 301));
    EXPECT_TRUE(device.HasLogged("Limit size file in 5242880 bytes was reached. Remove old events(2)."));

    // Without the 301 there are limit - 700 bytes left, so 700 fits exactly if removing has given
    // its bytes back.
    queue->Remove(Packet(queue->Events().back()));
    Add("c", 700);
    EXPECT_THAT(Sizes(), ElementsAre(500, limit - 1200, 700));
    // An event above the limit is not refused: it pushes out all others and stands alone.
    Add("too large", limit + 1);
    EXPECT_THAT(Sizes(), ElementsAre(limit + 1));
}

TEST_F(UlvoQueue, ItIsSavedEveryTenSecondsAndWhenThePlayerLeavesIfItHasChanged) {
    device.Run(10.5f);
    // An empty file, not a missing one: the first save writes even without events. This is the
    // extra one in the count of writes below.
    EXPECT_EQ(files::ReadFile(device.QueueFile()), "");
    Texts names;
    const std::function<void()> triggers[]{[&] { device.Run(10); }, [&] { device.World().SetFocus(false); },
                                           [&] { device.World().SetPaused(true); }, [&] { device.World().Quit(); }};
    for (const auto& trigger : triggers) {
        // Both are put back each round, so that losing the focus or pausing is a real change
        // again.
        device.World().SetPaused(false);
        device.World().SetFocus(true);
        Add(names.emplace_back("event" + engine::ToText(names.size())));
        EXPECT_NE(device.SavedNames(), names);
        trigger();
        EXPECT_EQ(device.SavedNames(), names);
        // Nothing was added since the last save, so the second time must not write.
        trigger();
        EXPECT_EQ(disk->writes, int(names.size()) + 1);
    }
}

TEST_F(UlvoQueue, AFailedSaveLeavesTheOldFileAndIsTriedAgain) {
    Add("old");
    queue->Save();
    Add("new");
    disk->is_full = true;
    device.Run(11);
    EXPECT_TRUE(device.HasLogged("UMD.bin\" with error: no room"));
    EXPECT_THAT(device.SavedNames(), ElementsAre("old"));
    disk->is_full = false;
    device.Run(10);
    EXPECT_THAT(device.SavedNames(), ElementsAre("old", "new"));
}

// As the reports of logged errors do.
TEST_F(UlvoQueue, AFailedSaveMayItselfBeLoggedAsAnEvent) {
    // The line about the failure adds an event while the save is still under way, so saving must
    // cope with a queue that changes under it.
    device.log->after_each_line = [&] { Add("bug_report"); };
    disk->is_full = true;
    device.World().SetFocus(false);
    device.log->after_each_line = {};
    disk->is_full = false;
    queue->Save();
    EXPECT_THAT(device.SavedNames(), ElementsAre("bug_report"));
}

TEST_F(UlvoQueue, ASaveThatWasOvertakenWritesNothing) {
    // The second argument orders the saves: number 4 comes after 5 and must not replace the newer
    // content.
    file->Save({std::make_shared<QueuedEvent>(Sized("newer", 200))}, 5);
    file->Save({}, 4);
    EXPECT_THAT(device.SavedNames(), ElementsAre("newer"));
}

TEST_F(UlvoQueue, SavedEventsStandBeforeNewOnes) {
    // The length is given because the text contains a zero byte; ü takes two of the six bytes.
    const Dictionary odd{{"text", std::string("\xff\0\n\"ü", 6)}};
    queue->Add(UMDEventFactory().Create(1, "odd", &odd));
    queue->Save();
    // An empty record is skipped, a record with few fields is loaded, and two bytes at the end,
    // too few for a length, are ignored.
    Write(*files::ReadFile(device.QueueFile()) + Record("") + Record(R"({"event_type":"sparse","new":1})") + "\1\2");
    Open();
    Add("new");
    queue->Save();
    EXPECT_THAT(device.SavedNames(), ElementsAre("odd", "sparse", "new"));
}

TEST_F(UlvoQueue, ADamagedFileLoadsNothingAndIsKeptAside) {
    const std::string good = Record(R"({"event_type":"good"})");
    // In turn: a record cut off after 6 of its 21 bytes, no JSON, JSON that is no object, and a
    // length near the top of 32 bits. The intact record in front is not loaded either.
    for (const std::string& damage : {good.substr(0, 10), Record("no json"), Record("[]"), "\xff\xff\xff\xf0" + good}) {
        device.log->lines.clear();
        Write(good + damage);
        Open();
        device.Run(10.5f);
        EXPECT_TRUE(queue->Events().empty());
        EXPECT_TRUE(device.HasLogged("Failed to load packets history from"));
        EXPECT_EQ(files::ReadFile(device.QueueFile()), "");
        EXPECT_EQ(files::ReadFile(device.QueueFile().string() + ".damaged"), good + damage);
    }
}

TEST_F(UlvoQueue, ThreadsReadAndWriteWhileItChanges) {
    engine::Waits::SetJobs(engine::Waits::Jobs::OnThreads);
    Texts names;
    for (int round = 0; round < 20; ++round) {
        Open();
        for (int step = 0; step < 8; ++step) {
            Add(names.emplace_back("event" + engine::ToText(names.size())));
            // Ten seconds make a timed save due, so its job may still be running when the next
            // event is added.
            device.World().Step(10);
        }
        queue->Save();
        // Waits for the jobs, since the file is read next and the following round loads it.
        engine::Waits::FinishJobs();
        ASSERT_EQ(device.SavedNames(), names);
    }
}

} // namespace
} // namespace ulvo
