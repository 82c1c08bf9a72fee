// Sessions: every run of the game has a number, and a folder for its logs, lags and reports.
#pragma once

#include "library/diagnostics/frame/configuration.h"
#include "library/diagnostics/frame/file_store.h"

namespace engine::files {
class Preferences;
}

namespace diagnostics {

// Counts the starts of the program, the builds of the center and the sessions of the game. The numbers are kept both in
// a file and in the preferences: counting goes on as long as one of them is intact.
class SessionsController {
public:
    SessionsController() = default;
    explicit SessionsController(engine::files::Preferences& preferences) : preferences_(&preferences) {}

    // Counts this start of the program. Later calls do nothing.
    void StartAppSessionControl();
    // Counts a build of the center, and a session of the game.
    void Init();
    // A number below the present one is ignored.
    void SetAppSession(int session);

    int StartAppSession();
    int ModuleSession() const { return module_session_; }
    int AppSession() const { return app_session_; }

    static void CopySessionsInfoTo(const Path& folder);

private:
    struct SaveData;
    SaveData Load() const;
    void Save(SaveData data);

    engine::files::Preferences* preferences_ = nullptr;
    int start_app_session_ = -1, module_session_ = 0, app_session_ = 0;
};

// The folder of one session, which is the running one or an earlier one.
class SessionManager final : public IParametersUpdate {
public:
    SessionManager() = default;
    SessionManager(int module_session, Path directory, bool is_crypt);
    // An earlier session. Null when its folder is missing, or does not tell whether the files in it are scrambled.
    static std::shared_ptr<SessionManager> GetSessionData(int module_session);

    void Init(SessionsController& counters);
    int ModuleSession() const { return module_session_; }
    int AppSession() const { return app_session_; }
    int StartAppSession() const { return start_app_session_; }

    // The folders are made by the first call that asks for them. The answer is empty when that fails.
    Path SessionDirectory();
    Path InfoDirectory() { return Directory("Info"); }
    Path Directory(const Path& name) { return Paths::Made(Paths::Join(SessionDirectory(), name)); }

    // Whether the files of this session are scrambled. Only the first call counts.
    void SetCrypt(bool is_crypt);
    bool IsCrypt() const { return is_crypt_; }
    // Null until `SetCrypt` was called. The first configuration does that, before any part is started.
    const JsonFileControlWithCrypt* FileControl() const { return file_control_ ? &*file_control_ : nullptr; }
    void OnUpdateParameters(const Parameters& parameters) override;

    // Deletes the oldest sessions until `max_count` are left; never the running one. 0 deletes nothing.
    void ClearSessions(int max_count) const;

private:
    bool is_crypt_ = false;
    std::optional<JsonFileControlWithCrypt> file_control_;
    Path directory_;
    int start_app_session_ = 0, module_session_ = 0, app_session_ = 0;
};

} // namespace diagnostics
