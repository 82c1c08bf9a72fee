// Keeps some content on the device in step with a server: asks whether there is a newer one, runs the steps that bring
// it, and asks again.
#pragma once

#include "engine/base/event.h"
#include "engine/waiting/task.h"
#include "library/core/io/data_storage.h"

namespace remote_configs {

class IRequiresUpdateChecker {
public:
    virtual ~IRequiresUpdateChecker() = default;

    virtual void BeginCheck() = 0;
    // Raised with the result of each check: whether an update is required.
    engine::Event<bool> Defined;
    bool IsCheckingInProgress() const { return is_checking_; }
    // Both are `nullopt` before the first answer.
    std::optional<bool> RequiresUpdate() const { return requires_update_; }
    std::optional<bool> IsExists() const { return is_exists_; }

protected:
    bool is_checking_ = false;
    std::optional<bool> requires_update_, is_exists_;
};

class IUpdatingStep {
public:
    virtual ~IUpdatingStep() = default;

    virtual void Start() = 0;
    // Raised when the step has ended, successfully or not.
    engine::Event<const IUpdatingStep&> Updated;
    bool InProgress() const { return in_progress_; }
    // Whether the last run of the step was successful.
    bool Completed() const { return completed_; }

protected:
    void End(bool is_completed);

    bool in_progress_ = false, completed_ = false;
};

struct ContentUpdaterParameters {
    std::filesystem::path content_path, content_temp_path;

    // Creates the two folders inside `folder`.
    static ContentUpdaterParameters In(const std::filesystem::path& folder);
    std::string ToString() const { return "ContentFolderName=Content, ContentTempPath=" + content_temp_path.string(); }
};

class ContentUpdaterController {
public:
    using Steps = std::vector<std::shared_ptr<IUpdatingStep>>;
    struct Parts {
        std::shared_ptr<IRequiresUpdateChecker> checker;
        Steps steps;
        ContentUpdaterParameters parameters;
        std::shared_ptr<core::logging::ILogging> logger;
        std::shared_ptr<core::io::IDataStorage> storage;
    };
    struct State {
        bool initialized, requires_update, checking_requires_update, updating_in_progress;

        bool IsReady() const { return initialized && !requires_update; }
        std::string ToString() const;
    };

    explicit ContentUpdaterController(Parts parts);

    void BeginUpdating();
    State GetState() const;
    // Raised after every check, with whether an update is required.
    engine::Event<bool> DefinedRequiresUpdate;
    // Raised after every check that finds the content up to date.
    engine::Event<> StateUpdated;

    IRequiresUpdateChecker& UpdateChecker() const { return *parts_.checker; }
    const Steps& UpdatingSteps() const { return parts_.steps; }
    const ContentUpdaterParameters& Parameters() const { return parts_.parameters; }

private:
    void OnDefinedRequiresUpdating(bool requires_update);
    void ScheduleUpdatingNextStep();
    void OnStepUpdated(const IUpdatingStep& step);
    engine::Routine CheckAgainAfter(float seconds);
    core::logging::LoggerFacade Info() const;

    const Parts parts_;
    int step_index_ = -1;
    // How often all steps have run since the content was last up to date.
    int cycles_ = 0;
    engine::Routine pause_;
    engine::Subscriptions subscriptions_;
};
using IContentUpdater = ContentUpdaterController;

class ContentUpdaterBuilder {
public:
    static ContentUpdaterBuilder New() { return {}; }

    ContentUpdaterBuilder& SetUpdateChecker(std::shared_ptr<IRequiresUpdateChecker> checker);
    ContentUpdaterBuilder& AddUpdatingStep(std::shared_ptr<IUpdatingStep> step);
    // The content's folder, inside the folder of all modules.
    ContentUpdaterBuilder& SetFolderName(std::string name);
    ContentUpdaterBuilder& OverrideFolderPath(std::filesystem::path path);
    ContentUpdaterBuilder& SetDataStorage(std::shared_ptr<core::io::IDataStorage> storage);
    ContentUpdaterBuilder& SetAutoUpdateAtStart(bool is_on);

    // Without a logger, the updater logs into a file of its own, which is scrambled except in debug mode.
    ContentUpdaterBuilder& SetLogger(std::shared_ptr<core::logging::ILogging> logger);
    ContentUpdaterBuilder& SetDebugLogEnabled(bool is_on);
    ContentUpdaterBuilder& SetDebugMode(bool is_on);

    // Throws without a checker, a folder or a step.
    std::unique_ptr<IContentUpdater> Build() const;

private:
    std::shared_ptr<core::logging::ILogging> CreateLogger() const;

    ContentUpdaterController::Parts parts_;
    std::string folder_name_;
    std::filesystem::path folder_path_;
    bool is_log_enabled_ = true, is_debug_ = false, starts_at_once_ = true;
};

} // namespace remote_configs
