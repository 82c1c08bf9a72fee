/*
 * Runs a package controller on work that the test ends by hand, to see which work a command begins
 * and what becomes of its operation. The controller calls back into Package for the work; Package
 * notes its name and keeps the latest operation until Succeed or a direct TaskFail ends it. A load
 * needs a preload first, so a full load takes two calls of Succeed. The list of begun work then
 * shows what was repeated or left out.
 */
#include "library/bundles/control/package_controller.h"

#include <gmock/gmock.h>

#include "engine/base/log.h"

namespace bundles::control {
namespace {

using core::tasks::DataAction;
using core::tasks::TaskState;
using testing::ElementsAre;

// A package whose work ends when the test says so.
class Package final : public PackageController {
public:
    Package() : PackageController(nullptr) {}
    bool IsPreloaded() const override { return is_preloaded; }
    bool IsLoaded() const override { return is_loaded; }

    // Ends the latest work, so a command must have begun some before. The flags change before
    // SetData, so whatever runs on the end of the work sees the new state.
    void Succeed() {
        const std::string done = begun.back();
        // Only a remove takes the preload away: after preload, load and unload the package is
        // still preloaded but not loaded, so the next load skips the preload.
        is_preloaded = done == "preload" || (done != "remove" && is_preloaded);
        is_loaded = done == "load" || (done != "unload" && is_loaded);
        work->SetData(done);
    }
    std::vector<std::string> begun;
    std::shared_ptr<core::tasks::IOperationControl> work;
    bool is_preloaded = false, is_loaded = false;

private:
    OperationPointer Begin(const char* name) {
        begun.push_back(name);
        return work = core::tasks::OperationFactory().CreateManualOperation(core::tasks::Begin::Now);
    }
    OperationPointer CreatePreLoadPackageOperation() override { return Begin("preload"); }
    OperationPointer CreateLoadPackageOperation() override { return Begin("load"); }
    OperationPointer CreateUnloadPackageOperation() override { return Begin("unload"); }
    OperationPointer CreateRemovePackageOperation() override { return Begin("remove"); }
};

TEST(PackageController, LoadsAfterItsPreloadAndOnlyOnce) {
    Package package;
    const auto load = package.Load();
    EXPECT_EQ(load, package.Load());
    EXPECT_THAT(package.begun, ElementsAre("preload"));
    package.Succeed();
    EXPECT_TRUE(load->IsProcess());
    package.Succeed();
    EXPECT_EQ(load->GetData().As<std::string>(), "load");
    EXPECT_EQ(package.PreLoad()->State(), TaskState::Success);
    EXPECT_EQ(package.Load()->State(), TaskState::Success);
    EXPECT_THAT(package.begun, ElementsAre("preload", "load"));
}

TEST(PackageController, LoadsAgainAfterAnUnload) {
    Package package;
    const auto load = package.Load();
    // There is nothing to unload yet.
    EXPECT_TRUE(package.Unload()->IsSuccess());
    package.Succeed();
    package.Succeed();
    const auto unload = package.Unload();
    EXPECT_TRUE(unload->IsProcess());
    // The package is still loaded, so a load succeeds at once.
    EXPECT_TRUE(package.Load()->IsSuccess());
    package.Succeed();
    EXPECT_TRUE(unload->IsSuccess());
    EXPECT_TRUE(load->IsDisposed());
    package.Load();
    package.Succeed();
    // The operation of the first Load is used again: disposed by the unload, it succeeds with the
    // second load, which in turn disposes of that of the unload.
    EXPECT_TRUE(load->IsSuccess());
    EXPECT_TRUE(unload->IsDisposed());
    EXPECT_THAT(package.begun, ElementsAre("preload", "load", "unload", "load"));
}

TEST(PackageController, AFailureEndsAllWaitingCommands) {
    Package package;
    // Both commands wait for the same preload, so one failure ends the two.
    const auto load = package.Load(), preload = package.PreLoad();
    package.work->TaskFail("no network");
    EXPECT_EQ(load->GetReason().As<std::string>(), "no network");
    EXPECT_TRUE(preload->IsFailed());
    // The preload is repeated first. Until it has succeeded, the operation of the load stays failed.
    EXPECT_TRUE(package.Load()->IsFailed());
    package.Succeed();
    EXPECT_TRUE(load->IsFailed());
    package.Load();
    package.Succeed();
    EXPECT_TRUE(load->IsSuccess());
}

TEST(PackageController, APreloadThatWaitedForALoadEndsWithIt) {
    Package package;
    package.Load();
    package.Succeed();
    package.is_preloaded = false;
    const auto preload = package.PreLoad();
    EXPECT_TRUE(preload->IsProcess());
    package.Succeed();
    // No preload has begun for this command. It ends with the load although is_preloaded is still
    // false, since a finished load leaves that flag alone.
    EXPECT_TRUE(preload->IsSuccess());
    EXPECT_THAT(package.begun, ElementsAre("preload", "load"));
}

TEST(PackageController, ALoadFollowsAnyPreload) {
    Package package;
    package.Load()->Stop();
    package.Succeed();
    package.is_preloaded = false;
    package.PreLoad();
    const auto load = package.Load();
    package.Succeed();
    EXPECT_TRUE(load->IsProcess());
    package.Succeed();
    EXPECT_TRUE(load->IsSuccess());
}

TEST(PackageController, RaisesAnEventForEveryChangeOfACommand) {
    Package package;
    std::string told;
    const auto changes =
        package.EventChangeState.Subscribe([&](const PackageController&, DataAction command, TaskState state) {
            if (!IsProcess(state) || state == TaskState::Start)
                told += engine::ToText(command) + " " + engine::ToText(state) + "\n";
            // The error thrown on each event must not keep later events from coming, nor the
            // commands from going on.
            throw engine::StateError("stumbled");
        });
    package.Load();
    package.Succeed();
    package.Succeed();
    package.Unload();
    package.Succeed();
    package.Load();
    // LoadInMemory tells its Start only when it begins again after its Dispose; the first Start of
    // a command does not show up here.
    EXPECT_EQ(told,
              "LoadOnDevice Success\nLoadInMemory Success\nLoadInMemory Dispose\nUnloadFromMemory Success\n"
              "LoadInMemory Start\n");
    EXPECT_EQ(package.ToString(),
              "Package_MainState(LoadInMemory)_StatePreLoad(Success)_StateLoad(Start)_StateUnload(Success)_StateRemove("
              "Dispose)");
}

TEST(PackageController, StoppingOneCommandLeavesTheWorkOfOthers) {
    Package package;
    const auto load = package.Load();
    load->Stop();
    // The preload is a command of its own and goes on, but no load follows it.
    EXPECT_TRUE(package.work->IsProcess());
    package.Succeed();
    EXPECT_THAT(package.begun, ElementsAre("preload"));
    package.Load()->Stop();
    // Now the load's own work is running with nobody else waiting for it, so it is stopped too.
    EXPECT_TRUE(package.work->IsStopped());
    package.Load();
    EXPECT_THAT(package.begun, ElementsAre("preload", "load", "load"));
}

TEST(PackageController, RemovesOnlyWhatIsNotInUse) {
    Package package;
    package.Load();
    EXPECT_EQ(package.Remove()->GetReason().As<std::string>(), "Can't remove because in state(LoadOnDevice)");
    package.Succeed();
    package.Succeed();
    const auto remove = package.Remove();
    // Until the removal ends the package counts as preloaded; afterwards PreLoad begins anew.
    EXPECT_EQ(package.PreLoad()->State(), TaskState::Success);
    package.Succeed();
    EXPECT_TRUE(remove->IsSuccess());
    EXPECT_TRUE(package.PreLoad()->IsProcess());
}

} // namespace
} // namespace bundles::control
