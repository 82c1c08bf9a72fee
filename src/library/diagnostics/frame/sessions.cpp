/*
 * Keeps the session counters and manages the session folders. A counter is loaded from the JSON
 * file or the preferences, counted up and saved to both at once, so each operation starts from the
 * stored numbers. `SessionManager` takes its numbers from the counters in `Init`, which must come
 * before the first configuration: that one calls `SetCrypt`, which makes the folder, and the
 * folder's name contains the module session. The flag written there later lets `GetSessionData`
 * open the session again.
 */
#include "library/diagnostics/frame/sessions.h"

#include <fmt/format.h>

#include <charconv>

#include "engine/device/device.h"
#include "engine/files/preferences.h"
#include "library/core/io/common_io.h"
#include "library/core/runtime/timers.h"
#include "library/diagnostics/frame/records.h"

namespace diagnostics {

using core::io::CommonIO;

// --- the counters ---

struct SessionsController::SaveData {
    int start_app_session = 0, module_session = 0, app_session = 0;
    std::string start_app_session_apply_time, module_session_apply_time, app_session_apply_time;

    // Pairs each preference key with its counter, so that `Load` and `Save` treat all three alike.
    // The pointers lead into this object and are valid as long as it is.
    auto CountersByKey() {
        return std::array{std::pair{"StartAppSession::DiagnosticCenter", &start_app_session},
                          std::pair{"ModuleSession::DiagnosticCenter", &module_session},
                          std::pair{"AppSession::DiagnosticCenter", &app_session}};
    }
    static void Describe(auto& type) {
        type.Field("start_app_session", &SaveData::start_app_session);
        type.Field("module_session", &SaveData::module_session);
        type.Field("app_session", &SaveData::app_session);
        type.Field("start_app_session_apply_time", &SaveData::start_app_session_apply_time);
        type.Field("module_session_apply_time", &SaveData::module_session_apply_time);
        type.Field("app_session_apply_time", &SaveData::app_session_apply_time);
    }
};

static std::string ApplyTime() { return SecondsText(core::runtime::TimeInfo::RealtimeStartupInSeconds()); }
// Adds the result of the comparison, 1 or 0: 41 becomes 42, while the largest int stays as it is
// instead of overflowing.
static int CountUp(int& counter) { return counter += counter < std::numeric_limits<int>::max(); }

SessionsController::SaveData SessionsController::Load() const {
    SaveData data = Converter::ReadFileAsJson<SaveData>(Paths::SessionsFilePath()).value_or(SaveData());
    // A counter below 1 counts as lost and is taken from the preferences. If the file is gone and
    // they hold 41, counting goes on with 42.
    for (const auto& [key, counter] : data.CountersByKey())
        if (*counter < 1) *counter = preferences_ ? preferences_->Int(key) : 0;
    return data;
}

void SessionsController::Save(SaveData data) {
    for (const auto& [key, counter] : data.CountersByKey())
        if (preferences_ && *counter > 0) preferences_->Set(key, *counter);
    Converter::WriteAsJson(data, Paths::SessionsFilePath());
}

void SessionsController::StartAppSessionControl() {
    // The member is -1 until this start has been counted.
    if (start_app_session_ >= 0) return;
    SaveData data = Load();
    start_app_session_ = CountUp(data.start_app_session);
    data.start_app_session_apply_time = ApplyTime();
    Save(data);
}

int SessionsController::StartAppSession() {
    // Counts the start first if nobody has done so, so the answer is never the initial -1.
    StartAppSessionControl();
    return start_app_session_;
}

void SessionsController::Init() {
    SaveData data = Load();
    module_session_ = CountUp(data.module_session);
    app_session_ = CountUp(data.app_session);
    data.module_session_apply_time = data.app_session_apply_time = ApplyTime();
    Save(data);
}

void SessionsController::SetAppSession(int session) {
    SaveData data = Load();
    // An equal number returns here too, and keeps its old apply time.
    if (data.app_session >= session) return;
    app_session_ = data.app_session = session;
    data.app_session_apply_time = ApplyTime();
    Save(data);
}

void SessionsController::CopySessionsInfoTo(const Path& folder) {
    CommonIO::CopyFileTo(Paths::SessionsFilePath(), Paths::Join(folder, Paths::SessionsFile()));
}

// --- one session ---

// The number that the text begins with, if any.
static std::optional<int> NumberIn(std::string_view text) {
    // Text after the digits is ignored: "12][1.0]" gives 12. Empty text, or text that begins with
    // another character, gives no value.
    int number = 0;
    if (std::from_chars(text.data(), text.data() + text.size(), number).ec != std::errc()) return std::nullopt;
    return number;
}

SessionManager::SessionManager(int module_session, Path directory, bool is_crypt)
    : directory_(std::move(directory)), module_session_(module_session) {
    SetCrypt(is_crypt);
}

std::shared_ptr<SessionManager> SessionManager::GetSessionData(int module_session) {
    if (module_session < 0) return nullptr;
    const Path folder = CommonIO::SearchDirectory(Paths::SessionsPath(), fmt::format("[{}]*", module_session));
    if (folder.empty()) return nullptr;
    const auto text = ContextIO::IO().ReadAllText(folder / "Info" / Paths::CryptStateFile(), Encoding::Utf16);
    // A missing or unreadable flag file ends up as empty text and thus as no flag. Guessing would
    // mean reading scrambled files as plain ones or the reverse.
    const std::optional<int> flag = NumberIn(text.value_or(""));
    return flag ? std::make_shared<SessionManager>(module_session, folder, *flag != 0) : nullptr;
}

void SessionManager::Init(SessionsController& counters) {
    module_session_ = counters.ModuleSession();
    start_app_session_ = counters.StartAppSession();
    app_session_ = counters.AppSession();
}

Path SessionManager::SessionDirectory() {
    // The path is kept, because the time in the name would give a different folder on the next
    // call. After a failure it stays empty, and the next call tries again.
    if (directory_.empty())
        directory_ = Paths::Made(Paths::SessionsPath() /
                                 fmt::format("[{}][{}][Date_{}]", module_session_, engine::device::application_version,
                                             core::runtime::GetFormattedTime(engine::Clock::UtcNow())));
    return directory_;
}

void SessionManager::SetCrypt(bool is_crypt) {
    // Later calls are ignored, since files may already have been written in the first way.
    if (file_control_) return;
    is_crypt_ = is_crypt;
    file_control_.emplace(is_crypt);
    if (const Path info = InfoDirectory(); !info.empty())
        ContextIO::IO().OverWriteAllText(info / Paths::CryptStateFile(), is_crypt ? "1" : "0", Encoding::Utf16);
}

void SessionManager::OnUpdateParameters(const Parameters& parameters) {
    // Without the key the present value is passed on. Even then this first call fixes the choice
    // and creates `file_control_`.
    SetCrypt(parameters.Get<bool>("cryptFilesEnable", is_crypt_));
}

void SessionManager::ClearSessions(int max_count) const {
    if (max_count <= 0) return;
    // The order of the members is the order of comparison: the running session outranks all
    // others, then the creation time decides, then the number.
    struct Folder {
        bool is_running;
        engine::DateTime created;
        // Decides between folders that were made in the same instant.
        int number;
        Path path;
        auto operator<=>(const Folder&) const = default;
    };
    std::vector<Folder> folders;
    std::error_code failure;
    // With the error code, a missing sessions folder gives an empty loop instead of an exception.
    for (std::filesystem::directory_iterator entry(Paths::SessionsPath(), failure), end; entry != end;
         entry.increment(failure)) {
        const Path& path = entry->path();
        const std::string name = path.filename();
        if (name.find("Date_") == name.npos || !CommonIO::IsDirectoryExists(path)) continue;
        folders.push_back({path == directory_, engine::files::CreationTime(path).value_or(engine::DateTime()),
                           NumberIn(name.substr(1)).value_or(0), path});
    }
    // Newest first, with the running session in front. As `max_count` is at least 1 here, that one
    // is never reached below. With 2 allowed and four folders, the last two are deleted.
    std::ranges::sort(folders, std::greater());
    for (std::size_t old = std::size_t(max_count); old < folders.size(); ++old)
        CommonIO::DeleteDirectory(folders[old].path, CommonIO::Contents::DeleteToo);
}

} // namespace diagnostics
