#include "game/window_layer/infrastructure/ui_block_time_controller.h"

namespace window_layer {

void UiBlockTimeController::Block(float seconds) {
    seconds_left_ = seconds;
    if (!updates_) updates_ = frames_.EngineUpdate.Subscribe(this, &UiBlockTimeController::Update);
    BlockCurrentWindow();
}

void UiBlockTimeController::Unlock() {
    updates_ = {};
    // A window that was covered meanwhile is unblocked when it is on top again.
    if (const auto window = windows_.CurrentWindow()) window->Unblock();
}

void UiBlockTimeController::Update(float seconds) {
    seconds_left_ -= seconds;
    seconds_left_ > 0 ? BlockCurrentWindow() : Unlock();
}

void UiBlockTimeController::BlockCurrentWindow() {
    if (const auto window = windows_.CurrentWindow()) window->Block();
}

} // namespace window_layer
