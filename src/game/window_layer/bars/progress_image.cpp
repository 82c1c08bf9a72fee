/*
 * Fills an image to the model's share of its limit, at once or by an animation, whenever a model
 * is resolved.
 */
#include "game/window_layer/bars/progress_image.h"

namespace window_layer::bars {

void VfxProgressImageView::OnModelResolve() {
    // A running animation would go on writing its own amounts over the new one.
    filling_.Kill();
    engine::ui::Image* const image = progress_image.Get();
    // Progress 30 of 40 gives 0.75, and 50 of 40 is cut to 1.
    const float target = std::min(ViewModel().progress / std::max(ViewModel().limit, 1.f), 1.f);
    const bool jumps_down = only_up_progress && target < image->FillAmount();
    if (jumps_down || ViewModel().filling == VfxProgressImageViewModel::Filling::AtOnce)
        return image->SetFillAmount(target);
    filling_ = engine::animation::Change(
        image, [image] { return image->FillAmount(); }, [image](float now) { image->SetFillAmount(now); }, target,
        duration);
    filling_.With(curve);
}

} // namespace window_layer::bars
