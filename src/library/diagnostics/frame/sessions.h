// Every run has a number, and a folder for all that it leaves behind.
#pragma once

#include "library/diagnostics/frame/configuration.h"
#include "library/diagnostics/frame/file_store.h"

namespace engine::files {
class Preferences;
}

namespace diagnostics {

// The three counters. They are kept in a file and in the preferences, and go on while either survives.
class SessionsController {
public:
    SessionsController() = default;
    explicit SessionsController(engine::files::Preferences& preferences) : preferences_(&preferences) {}

    // Counts this start of the program, once.
    void StartAppSessionControl();
    // Counts a build of the center, and a session of the game.
    void Init();
    // It never goes down.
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

// One session: the running one, or an earlier one.
class SessionManager final : public IParametersUpdate {
public:
    SessionManager() = default;
    SessionManager(int module_session, Path directory, bool is_crypt);
    // Null when its folder is gone, or does not say whether its files are scrambled.
    static std::shared_ptr<SessionManager> GetSessionData(int module_session);

    void Init(SessionsController& counters);
    int ModuleSession() const { return module_session_; }
    int AppSession() const { return app_session_; }
    int StartAppSession() const { return start_app_session_; }

    // Made when they are asked for; empty when that fails.
    Path SessionDirectory();
    Path InfoDirectory() { return Directory("Info"); }
    Path Directory(const Path& name) { return Paths::Made(Paths::Join(SessionDirectory(), name)); }

    // The first call holds for good.
    void SetCrypt(bool is_crypt);
    bool IsCrypt() const { return is_crypt_; }
    // Null until that call, which comes with the first configuration and before any deferred start.
    const JsonFileControlWithCrypt* FileControl() const { return file_control_ ? &*file_control_ : nullptr; }
    void OnUpdateParameters(const Parameters& parameters) override;

    // Keeps the newest, and this one in any case. For a count of 0 nothing is done.
    void ClearSessions(int max_count) const;

private:
    bool is_crypt_ = false;
    std::optional<JsonFileControlWithCrypt> file_control_;
    Path directory_;
    int start_app_session_ = 0, module_session_ = 0, app_session_ = 0;
};

} // namespace diagnostics
