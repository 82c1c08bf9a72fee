// A short film, played with a camera of its own.
#pragma once

#include "engine/animation/clip_player.h"
#include "engine/graphics/camera.h"

namespace window_layer::helpers {

// Stands beside the camera.
struct CartoonCameraView final : engine::scene::Component {
    // Lets it see all of the usual picture on this screen, but no more than was drawn.
    void Initialize();
};

class CartoonControllerView : public engine::scene::Component {
public:
    engine::Ref<CartoonCameraView> camera;
    engine::Ref<engine::animation::ClipPlayer> timeline_player;
    // Once after each `Initialize`, when the player stops.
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

} // namespace window_layer::helpers
