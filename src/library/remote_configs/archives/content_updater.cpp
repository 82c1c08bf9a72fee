/*
 * Runs a cycle of check, steps and check again until the checker finds nothing to update. The
 * checker's answer arrives in OnDefinedRequiresUpdating, which starts the first step or reports
 * the new state; the end of each step arrives in OnStepUpdated, which starts the next. Two fields
 * hold the cycle together: step_index_ is the running step, or -1 between rounds, and cycles_
 * counts the rounds since the last answer without an update. ContentUpdaterBuilder gathers the
 * parts and refuses to build without a checker, a folder or steps.
 */
#include "library/remote_configs/archives/content_updater.h"

#include <fmt/format.h>

#include "library/core/io/common_io.h"
#include "library/core/logging/outputs.h"

namespace remote_configs {

using namespace core::logging;
using namespace core::io;

static constexpr const char *log_tag = "ContentUpdater", *controller = "ContentUpdaterController";
static constexpr float longest_pause_in_seconds = 240;

// The flags are set before the event, because the listener reads Completed and may start the next
// step within this very call.
void IUpdatingStep::End(bool is_completed) {
    in_progress_ = false;
    completed_ = is_completed;
    Updated.Raise(*this);
}

// Archive and Build both call this for the same folder, so the directories may exist already.
ContentUpdaterParameters ContentUpdaterParameters::In(const std::filesystem::path& folder) {
    const ContentUpdaterParameters parameters{folder / "Content", folder / "Temp"};
    CommonIO::CreateDirectory(parameters.content_path);
    CommonIO::CreateDirectory(parameters.content_temp_path);
    return parameters;
}

std::string ContentUpdaterController::State::ToString() const {
    return fmt::format(
        "Initialized={}, RequiresUpdate={}, CheckingRequiresUpdate={}, IsLoading=False, IsReady={}, "
        "ErrorInProgress=False",
        *PlainText(initialized), *PlainText(requires_update), *PlainText(checking_requires_update),
        *PlainText(IsReady()));
}

ContentUpdaterController::ContentUpdaterController(Parts parts) : parts_(std::move(parts)) {
    subscriptions_ += parts_.checker->Defined.Subscribe(this, &ContentUpdaterController::OnDefinedRequiresUpdating);
    for (const auto& step : parts_.steps)
        subscriptions_ += step->Updated.Subscribe(this, &ContentUpdaterController::OnStepUpdated);
}

LoggerFacade ContentUpdaterController::Info() const { return IsInfo(parts_.logger.get()); }

ContentUpdaterController::State ContentUpdaterController::GetState() const {
    // No answer yet reads as no update required; `initialized` tells the two apart.
    const auto requires_update = parts_.checker->RequiresUpdate();
    return {requires_update.has_value(), requires_update.value_or(false), parts_.checker->IsCheckingInProgress(),
            step_index_ != -1};
}

void ContentUpdaterController::BeginUpdating() {
    const State state = GetState();
    Info().LogFormat("{0}: BeginUpdating, IsCheckingInProgress={1}, state={2}", controller,
                     state.checking_requires_update, state);
    // A call during a check starts no second one. If the last answer still requires an update and
    // no step is running, the steps begin without waiting for the new answer.
    if (!state.checking_requires_update)
        parts_.checker->BeginCheck();
    else if (state.requires_update && !state.updating_in_progress)
        ScheduleUpdatingNextStep();
}

void ContentUpdaterController::OnDefinedRequiresUpdating(bool requires_update) {
    Info().LogFormat("{0}: OnDefinedRequiresUpdating requires={1}, state={2}", controller, requires_update, GetState());
    DefinedRequiresUpdate.RaiseSafely(requires_update);
    // A yes that arrives while steps are running is ignored, since a second start would skip ahead
    // in their order.
    if (!requires_update) {
        cycles_ = 0;
        // Raised nowhere else here, so after a round of steps the listeners hear of it only once a
        // new check finds nothing more to do.
        StateUpdated.RaiseSafely();
    } else if (step_index_ == -1) {
        ScheduleUpdatingNextStep();
    }
}

void ContentUpdaterController::ScheduleUpdatingNextStep() {
    // The index goes from -1 to 0 for the first step, and moves before Start: a step that ends
    // inside Start calls OnStepUpdated at once, which expects it to be the current one. Callers
    // have to make sure that a next step exists.
    IUpdatingStep& step = *parts_.steps[++step_index_];
    Info().LogFormat("{0}: {1} / {2} step={3} starting.., state={4}", controller, step_index_ + 1,
                     int(parts_.steps.size()), ShortNameOf(typeid(step)), GetState());
    step.Start();
}

void ContentUpdaterController::OnStepUpdated(const IUpdatingStep& step) {
    const auto error = [this] { return IsError(parts_.logger.get(), {}, controller); };
    // A step that reports out of turn is logged and changes nothing.
    if (step_index_ == -1)
        return error().LogFormat("Something wrong, OnStepUpdated on current step index={0}", step_index_);
    if (const IUpdatingStep& current = *parts_.steps[step_index_]; &step != &current)
        return error().LogFormat("Something wrong, OnStepUpdated endedStep={0}, current step index={1}, step={2}", step,
                                 step_index_, current);
    // A failed step doesn't stop the round. The next one starts all the same, and success is
    // judged after the last.
    if (step_index_ + 1 < int(parts_.steps.size())) return ScheduleUpdatingNextStep();

    // Has to be reset before the next check, whose yes starts steps only at -1.
    step_index_ = -1;
    Info().LogFormat("{0}: {1} loading steps finished, state={2}", controller, int(parts_.steps.size()), GetState());
    const bool went_well = std::ranges::all_of(parts_.steps, &IUpdatingStep::Completed);
    // A first round that went well is checked at once. Otherwise the pause doubles with each
    // round: 1 second after a failed first one, 2 after the second, 4 after the third, and from
    // the ninth on 240 instead of 256. From the second round on there is a pause even after
    // success, as the checker still wanted an update.
    if (++cycles_ == 1 && went_well) return parts_.checker->BeginCheck();
    // After a failure the server offers the same content again. Without a pause, checks and downloads would follow each
    // other as fast as the network allows.
    pause_ = CheckAgainAfter(std::min(std::ldexp(1.f, cycles_ - 1), longest_pause_in_seconds));
    pause_.Start();
}

// Uses the controller after the wait, so it has to be alive by then.
engine::Routine ContentUpdaterController::CheckAgainAfter(float seconds) {
    co_await engine::RealSeconds(seconds);
    parts_.checker->BeginCheck();
}

// --- the builder ---

using Builder = ContentUpdaterBuilder;

Builder& Builder::SetUpdateChecker(std::shared_ptr<IRequiresUpdateChecker> checker) {
    parts_.checker = std::move(checker);
    return *this;
}
Builder& Builder::AddUpdatingStep(std::shared_ptr<IUpdatingStep> step) {
    if (!step) throw engine::ArgumentError("ContentUpdaterBuilder: AddUpdatingStep step is null");
    parts_.steps.push_back(std::move(step));
    return *this;
}
Builder& Builder::SetFolderName(std::string name) {
    folder_name_ = std::move(name);
    return *this;
}
Builder& Builder::OverrideFolderPath(std::filesystem::path path) {
    folder_path_ = std::move(path);
    return *this;
}
Builder& Builder::SetDataStorage(std::shared_ptr<IDataStorage> storage) {
    parts_.storage = std::move(storage);
    return *this;
}
Builder& Builder::SetAutoUpdateAtStart(bool is_on) {
    starts_at_once_ = is_on;
    return *this;
}
Builder& Builder::SetLogger(std::shared_ptr<ILogging> logger) {
    parts_.logger = std::move(logger);
    return *this;
}
Builder& Builder::SetDebugLogEnabled(bool is_on) {
    is_log_enabled_ = is_on;
    return *this;
}
Builder& Builder::SetDebugMode(bool is_on) {
    is_debug_ = is_on;
    return *this;
}

// A logger that was set is used with this module's tag. The switches for debug mode and enabled
// logs shape only the console logger that is made without one.
std::shared_ptr<ILogging> Builder::CreateLogger() const {
    if (parts_.logger) return std::make_shared<ModuleTagLogger>(log_tag, parts_.logger);
    const auto logger = std::make_shared<ConsoleLogger>(log_tag, CryptControl(!is_debug_));
    logger->SetEnabled(is_log_enabled_);
    return logger;
}

std::unique_ptr<IContentUpdater> Builder::Build() const {
    if (!parts_.checker) throw engine::NullError("Requires update checker, use SetUpdateChecker");
    if (folder_name_.empty() && folder_path_.empty())
        throw engine::NullError("Content folder path can't be null, use SetFolderName or OverrideFolderPath");
    if (parts_.steps.empty()) throw engine::NullError("Requires updating steps, use AddUpdatingStep");

    // Works on a copy, so the builder keeps its parts. The checker and the steps are shared
    // pointers, though, and two updaters from one builder would share them.
    ContentUpdaterController::Parts parts = parts_;
    // An overriding path wins over the folder name if both are set.
    parts.parameters =
        ContentUpdaterParameters::In(folder_path_.empty() ? ApplicationRoot::CreatePath(folder_name_) : folder_path_);
    parts.logger = CreateLogger();
    // Updaters built without a storage of their own all use this one folder.
    if (!parts.storage)
        parts.storage = std::make_shared<FileDataStorage>(
            ApplicationRoot::CreatePath("GeneralConfigs/ContentUpdater/DefaultDataStorage"), CryptControl(true));
    IsInfo(parts.logger.get())
        .LogFormat("v1.0.0 builded: folderName=({0}), overridedFolderPath=({1}), isDebug={2}, logsEnabled={3}",
                   folder_name_, folder_path_.string(), is_debug_, is_log_enabled_);
    auto updater = std::make_unique<ContentUpdaterController>(std::move(parts));
    // The check begins before the caller has the updater, so an event raised during this call
    // finds none of his subscriptions.
    if (starts_at_once_) updater->BeginUpdating();
    return updater;
}

} // namespace remote_configs
