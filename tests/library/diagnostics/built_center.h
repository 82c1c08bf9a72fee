// A fixture with a diagnostic center that has no reports. It runs on invented time and in a folder of its own.
#pragma once

#include <gmock/gmock.h>
#include <sys/resource.h>

#include <csignal>

#include "engine/scene/world.h"
#include "library/diagnostics/debug_ex.h"
#include "library/diagnostics/logs/log_module.h"
#include "tests/engine/files/temporary_folder.h"

namespace diagnostics {

struct CollectedRecords : logs::ILogOutput {
    void OutputLog(const logs::ILogProvider&, const logs::LogData& record) override { all.push_back(record); }
    std::vector<std::string> Messages() const {
        // The storage writes on a thread of its own, and logs there what fails.
        const auto lock = LockLogs();
        std::vector<std::string> messages;
        for (const logs::LogData& record : all) messages.push_back(record.message);
        return messages;
    }
    void Clear() {
        const auto lock = LockLogs();
        all.clear();
    }
    std::vector<logs::LogData> all;
};

// While it lives, no file can grow beyond this size. A write that would do so writes only its beginning and then fails.
class NearlyFullDisk {
public:
    explicit NearlyFullDisk(rlim_t bytes) {
        getrlimit(RLIMIT_FSIZE, &earlier_);
        const rlimit limit{bytes, earlier_.rlim_max};
        std::signal(SIGXFSZ, SIG_IGN);
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~NearlyFullDisk() { setrlimit(RLIMIT_FSIZE, &earlier_); }

private:
    rlimit earlier_;
};

class BuiltCenter : public testing::Test {
protected:
    using Prepare = std::function<void(DiagnosticCenterBuilder&)>;

    BuiltCenter() {
        engine::files::SetDataFolder(folder.path);
        engine::Clock::Set([this] { return now; });
    }
    ~BuiltCenter() override {
        Kill();
        DebugEx::UseConsole();
        engine::Clock::Set({});
        engine::files::SetDataFolder({});
    }

    void Start(const Prepare& prepare = {}) {
        Kill();
        world = std::make_unique<engine::scene::World>();
        DiagnosticCenterBuilder builder;
        builder.SetConfig(config).SetLogger(DebugEx::GetLogger());
        builder.Node<logs::LogsBuilder>().AddLogOutput(records);
        if (prepare) prepare(builder);
        center = builder.Build();
        records->Clear();
        console.Clear();
    }
    void Kill() {
        world = nullptr;
        center = nullptr;
    }
    void Step(float seconds, int frames = 1) {
        for (int frame = 0; frame < frames; ++frame) {
            now = now + engine::TimeSpan::Seconds(seconds);
            world->Step(seconds);
        }
    }
    // Gives the center a config, as if it came from the server.
    void Configure(engine::Dictionary keys) {
        center->Configuration().SetConfig(std::make_shared<ConfigController>(std::move(keys), "server"));
        records->Clear();
    }

    // The text of a file in the folder of the session, no longer scrambled. Empty when the file is missing.
    std::string TextOf(const Path& file) {
        return core::io::SystemIO()
            .ReadAllTextWithCrypt(center->Sessions().SessionDirectory() / file, Encoding::Utf8,
                                  CryptControl(center->Sessions().IsCrypt()))
            .value_or("");
    }
    static std::vector<std::string> NamesIn(const Path& directory) {
        std::vector<std::string> names;
        for (const auto& entry : std::filesystem::directory_iterator(directory))
            names.push_back(entry.path().filename());
        return names;
    }
    static int Count(std::string_view text, std::string_view part) {
        int count = 0;
        for (std::size_t at = 0; (at = text.find(part, at)) != text.npos; ++at) ++count;
        return count;
    }

    engine::LogCapture console;
    const TemporaryFolder folder;
    engine::DateTime now = *engine::DateTime::From(2026, 6, 1, 10, 0, 0, engine::TimeZone::Utc);
    Config config;
    const std::shared_ptr<CollectedRecords> records = std::make_shared<CollectedRecords>();
    std::unique_ptr<engine::scene::World> world;
    std::shared_ptr<DiagnosticCenterModule> center;
};

} // namespace diagnostics
