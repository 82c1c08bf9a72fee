#pragma once

#include "engine/animation/tween.h"
#include "engine/ui/image.h"
#include "game/window_layer/views/bound_view.h"

namespace window_layer::bars {

struct VfxProgressImageViewModel final : IViewModelMarkup {
    enum class Filling { AtOnce, Animated };
    VfxProgressImageViewModel(float limit, float progress, Filling filling)
        : limit(limit), progress(progress), filling(filling) {}

    // A limit below 1 counts as 1.
    const float limit, progress;
    const Filling filling;
};

// An image whose filled part shows a progress.
class VfxProgressImageView final : public BaseSpecificUiElementView<VfxProgressImageViewModel> {
public:
    Ref<engine::ui::Image> progress_image;
    float duration = 0; // seconds
    engine::animation::Curve curve;
    // Whether a smaller progress is shown at once, without an animation.
    bool only_up_progress = false;

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("progress_image", &VfxProgressImageView::progress_image);
        type.Field("duration", &VfxProgressImageView::duration);
        type.Field("curve", &VfxProgressImageView::curve);
        type.Field("only_up_progress", &VfxProgressImageView::only_up_progress);
    }

private:
    void OnModelResolve() override;

    engine::animation::Tween filling_;
};

} // namespace window_layer::bars
