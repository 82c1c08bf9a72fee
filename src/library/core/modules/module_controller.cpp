/*
 * Runs the creation of a module as a task that others can wait for. Initialize makes the task if
 * there is none and starts it; its loading step launches the CreateModule coroutine, which stores
 * the module, lets the subclass publish what it offers and then ends the task.
 */
#include "library/core/modules/module_controller.h"

namespace core::modules {

class IModuleController::InitTask final : public tasks::TemplateDataSource<> {
public:
    explicit InitTask(std::weak_ptr<IModuleController> controller) : controller_(std::move(controller)) {}
    Value GetData() const override { return controller_.lock(); }

private:
    void OnLoadData() override {
        const auto controller = controller_.lock();
        if (!controller) return TaskFail("the controller is gone");
        // The task holds the controller only weakly, so the detached coroutine gets a shared_ptr
        // of its own that keeps the controller alive until it ends.
        controller->CreateModule(controller).Detach();
        // A failure before this line is logged as "TryCreateModule", one after it as
        // "TrySetModule".
        controller->is_created_late_ = true;
    }
    void OnStopLoadData() override {}

    // Weak, because the controller holds this task.
    std::weak_ptr<IModuleController> controller_;
};

std::shared_ptr<tasks::IDataSourceReadonly<>> IModuleController::GetInitTask() {
    if (!init_task_) init_task_ = std::make_shared<InitTask>(weak_from_this());
    return init_task_;
}

std::shared_ptr<tasks::IDataSourceReadonly<>> IModuleController::Initialize() {
    const auto task = GetInitTask();
    init_task_->Start();
    return task;
}

bool IModuleController::IsInitCompletedOrInProcess() {
    return init_task_ && (init_task_->IsProcess() || init_task_->IsCompleted());
}

engine::Task<> IModuleController::CreateModule(std::shared_ptr<IModuleController> kept) {
    try {
        module_ = co_await CreateModuleObject();
        // PostInitModule may dereference the module, so null has to end the task before it.
        if (module_.IsNull()) co_return init_task_->TaskFail("StartProcessCreateModule return null");
        // Comes before TaskSuccess, so that what the module publishes is there when the task
        // completes. An exception here fails the task as well.
        PostInitModule();
        init_task_->TaskSuccess();
    } catch (...) {
        const std::string reason = logging::LogBuilder()
                                       .AddNode("Fail build module")
                                       .AddNewLine()
                                       .AddNode("module", Id())
                                       .AddNewLine()
                                       .AddNode("methodName", is_created_late_ ? "TrySetModule" : "TryCreateModule")
                                       .AddNewLine()
                                       .AddNode("reason", std::current_exception())
                                       .ToString();
        logging::StaticLogger::Log(logging::TypeLog::Exception, this, "CallWithTryCatch", reason);
        init_task_->TaskFail(reason);
    }
}

} // namespace core::modules
