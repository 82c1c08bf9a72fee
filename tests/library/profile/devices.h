// Devices of one player, whose profiles talk to the stand-in backend over a line that a test can spoil, and keep their
// files on a disk in memory that can lose its power.
#pragma once

#include <mutex>
#include <random>

#include "engine/scene/world.h"
#include "library/profile/synchronisation/rlv_profile.h"
#include "stand_ins/backend/backend.h"

namespace profile::testing {

Dictionary Document(std::string_view json);
std::string Json(const Dictionary& document);
std::string Json(const Operations& operations);
int LevelsIn(const Dictionary& document);
Dictionary DocumentOn(stand_ins::backend::Backend& backend, const std::string& user_uid);

// The disk as one run of the program sees it.
struct MemoryFiles final : IProfileFiles {
    using Disk = std::map<std::string, std::string>;
    explicit MemoryFiles(Disk& disk) : disk(disk) {}

    std::optional<std::string> Read(const std::string& name) override;
    bool Write(const std::string& name, std::string_view text) override;
    bool WriteFlushed(const std::string& name, std::string_view text) override;
    bool Remove(const std::string& name) override;
    // The program goes on in memory, but leaves no more traces.
    bool IsKilled() const { return writes_until_kill <= 0; }

    // Kills the program, and empties all files that were not flushed.
    void CutPower();

    Disk& disk;
    Keys unflushed;
    int writes_until_kill = std::numeric_limits<int>::max();
    bool is_full = false;

private:
    // Without invented time, the storage writes on a thread of its own.
    std::recursive_mutex lock_;
};

// Answers every kind of collision alike.
struct Resolver final : IResolveCollisionProfileDataControl {
    // As the game does it: another player gets the server's document; else more levels win, and of equals the server,
    // unless only this device has changed the wallet.
    static Answer ByLevels(const ResolveProfileData& data);

    Answer ResolveCollisionOnAuthorization(const ResolveProfileData& data) override { return Ask(data); }
    Answer ResolveCollisionOnServerChange(const ResolveProfileData& data) override { return Ask(data); }
    Answer ResolveCollisionOnOtherDevice(const ResolveProfileData& data) override { return Ask(data); }
    Answer ResolveCollisionOnFirstLoad(const ResolveProfileData& data) override { return Ask(data); }
    Answer Ask(const ResolveProfileData& data);

    std::function<Answer(const ResolveProfileData&)> rule = ByLevels;
    std::vector<ValidationProblemType> asked;
};

struct Errors final : core::logging::ILogging {
    using Level = core::logging::TypeLog;
    using Name = const core::logging::LogName&;
    bool IsLog(Level level, Name, Name) override { return level <= most; }
    void Log(Level level, Name, Name, std::string_view message) override;
    int Count(std::string_view text) const;

    Level most = Level::Error;
    std::vector<std::string> lines;
};

class Household;

class Device {
public:
    Device(Household& household, std::string name);

    // Starts a new run of the program, and kills the one before.
    IDataProfile& Start();
    void Kill();
    // Signs in, as the client does when the player links an account.
    void SignIn();

    IDataProfile& Profile() { return *runs_.back(); }
    ProfileState State() { return Profile().SyncInfo().GetState(); }
    Dictionary Local() { return Profile().GetLocalProfile().GetData(); }
    Dictionary Remote() { return Profile().GetRemoteProfile().GetData(); }
    void Save(std::string_view json) { Profile().AddOperations(Document(json)); }

    // The parameters of the next start.
    ModuleParameters parameters;
    std::string account = "anna";
    MemoryFiles::Disk disk;
    // The files as the present run sees them.
    std::shared_ptr<MemoryFiles> files;
    const std::shared_ptr<Resolver> resolver = std::make_shared<Resolver>();
    const std::shared_ptr<Errors> errors = std::make_shared<Errors>();

    bool is_online = true;
    // The seconds that a request takes to the server, and its answer to come back.
    std::function<float()> delay = [] { return 0.f; };
    // Whether the next answer gets lost. The request is then repeated, as the real client does.
    std::function<bool()> is_answer_lost = [] { return false; };
    // Every list of operations that was sent, as JSON.
    std::vector<std::string> sent;

private:
    class Line;

    Household& household_;
    const std::string name_;
    std::shared_ptr<Line> line_;
    // All runs so far, as those that were killed still have tasks.
    std::vector<std::unique_ptr<RlvProfile>> runs_;
};

class Household {
public:
    static constexpr float seconds_a_frame = 0.25f;

    Household();
    ~Household();

    void Play(float seconds);
    // What the backend has for the player who signed in last.
    Dictionary OnServer() { return DocumentOn(backend, user_uid); }

    engine::scene::World world;
    stand_ins::backend::Backend backend;
    std::string user_uid;
    Device phone{*this, "phone"}, tablet{*this, "tablet"};

private:
    const engine::Waits::Jobs jobs_ = engine::Waits::GetJobs();
};

} // namespace profile::testing
