// A cartoon: a short animation with a camera of its own.
#pragma once

#include "engine/animation/clip_player.h"
#include "engine/graphics/camera.h"

namespace window_layer::motion {

// Goes on the camera's object.
struct CartoonCameraView final : engine::scene::Component {
    // Sizes the camera for this screen: all of the 1080 x 1920 picture is seen, and at most 1440 x 2520.
    void Initialize();
};

class CartoonControllerView : public engine::scene::Component {
public:
    engine::Ref<CartoonCameraView> camera;
    engine::Ref<engine::animation::ClipPlayer> timeline_player;
    // Raised once after each `Initialize`, when `timeline_player` stops.
    engine::Event<> Completed;

    void Initialize();
    void OnDisable() override { stop_ = {}; }

    static void Describe(auto& type) {
        type.Field("camera", &CartoonControllerView::camera);
        type.Field("timeline_player", &CartoonControllerView::timeline_player);
    }

protected:
    virtual void OnCompleted() { Completed.Raise(); }

private:
    engine::Subscription stop_;
};

} // namespace window_layer::motion
