/*
 * Joins the score logic and the sponsor list into one object with a common load. The task of
 * `Update` yields the bonus itself once both loads have ended. Its value does not tell whether
 * they succeeded; `State` does. Events of the logic are passed on, and a project opened through
 * the opener makes the next return of focus load everything again.
 */
#include "library/crosspromo/magic_bonus/magic_bonus.h"

#include "library/core/runtime/application.h"

namespace cross_promo::magic_bonus {

using namespace core::logging;
using core::runtime::ApplicationHelper;

MagicBonus::MagicBonus(const Config& config, core::io::IDataStorage& storage, IRlvManager& client,
                       IProjectOpener& opener, Logger logger)
    : logger_(std::move(logger)), logic_(config, storage, client, logger_), projects_(client, opener, logger_) {
    subscriptions_ += logic_.Updated.Subscribe([this] { Updated.Raise(*this); });
    subscriptions_ += opener.Opened.Subscribe([this] { reloads_on_focus_ = true; });
    subscriptions_ += ApplicationHelper::GetInstance().AddApplicationFocusChangedListener(
        std::bind_front(&MagicBonus::OnFocusChanged, this));
}

engine::Task<MagicBonus*> MagicBonus::Update() {
    // `update_` starts out finished, so the first call loads. A call during a load gets the
    // running task.
    if (update_.IsDone()) update_ = LoadAll();
    return update_;
}

engine::Task<MagicBonus*> MagicBonus::LoadAll() {
    // Started before the first wait, so that both loads run side by side.
    const auto projects = projects_.GetOrLoadProjects();
    co_await logic_.ForceUpdate();
    co_await projects;
    co_return this;
}

void MagicBonus::OnFocusChanged(bool has_focus) {
    // A loss of focus leaves the flag set, because the exchange is then skipped. The return clears
    // it, so later returns reload nothing until another project is opened.
    if (!has_focus || !std::exchange(reloads_on_focus_, false)) return;
    IsInfo(logger_.get(), this).Log("Magic bonus reload after focus");
    Update().Detach();
}

void MagicBonus::Dispose() {
    subscriptions_.EndAll();
    IsInfo(logger_.get(), this, "Dispose").Log("Was disposed");
    logic_.Dispose();
}

// The loop has no exit, so the callback must bear repeated calls until the watch is replaced.
static engine::Routine CallOnceStopped(std::function<void()> callback) {
    for (;;) {
        co_await engine::RealSeconds(1);
        if (ApplicationHelper::GetInstance().QuitState()) callback();
    }
}

DisposeAfterEditorStopPlaying::DisposeAfterEditorStopPlaying(std::function<void()> dispose)
    : watch_(CallOnceStopped(std::move(dispose))) {
    watch_.Start();
}

} // namespace cross_promo::magic_bonus
