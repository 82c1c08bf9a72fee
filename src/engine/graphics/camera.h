// Cameras, and how a world gets onto the screen.
#pragma once

#include "engine/graphics/commands.h"
#include "engine/graphics/resources/draw_list.h"
#include "engine/scene/world.h"

namespace engine::graphics {

class Screen;

NAMED_ENUM(CameraClear, int, Color, Depth, Nothing)

// A camera looks along the z axis of its object.
class Camera final : public scene::Component {
public:
    int depth = 0; // lower ones draw first
    // One bit for each layer, set for those that the camera shows.
    std::uint32_t culling_mask = ~0u;
    CameraClear clear = CameraClear::Color;
    Color background{0, 0, 0, 1};
    bool is_orthographic = true;
    float orthographic_size = 9.6f; // half the height that it shows, in world units
    float field_of_view = 60;       // in degrees, upright; with perspective
    float near_plane = -1000, far_plane = 1000;

    bool Shows(int layer) const { return culling_mask >> (layer & 31) & 1; }

    // Screen places are in pixels. The viewport goes from 0 to 1 in both directions. In both, z is the distance from
    // the camera.
    Vector3 WorldToScreen(Vector3 place) const;
    Vector3 ScreenToWorld(Vector3 place) const;
    Vector3 WorldToViewport(Vector3 place) const;
    Vector3 ViewportToWorld(Vector3 place) const;
    Vector3 ScreenToViewport(Vector3 place) const;
    Vector3 ViewportToScreen(Vector3 place) const;
    Vector3 Forward() const;

    Matrix FromWorld() const; // to the camera's own space
    Matrix Projection() const;
    // How far a place is from the camera, for the order of drawing.
    float Distance(Vector3 place) const;

    // --- commands that run whenever it draws ---
    // Attaching the same commands twice has no effect, and neither has detaching what is not attached.
    void Attach(CameraStep step, std::shared_ptr<CommandBuffer> commands);
    void Detach(CameraStep step, const std::shared_ptr<CommandBuffer>& commands);

    void OnEnable() override;
    void OnDisable() override;

    static void Describe(auto& type) {
        type.Field("depth", &Camera::depth);
        type.Field("culling_mask", &Camera::culling_mask);
        type.Field("clear", &Camera::clear);
        type.Field("background", &Camera::background);
        type.Field("is_orthographic", &Camera::is_orthographic);
        type.Field("orthographic_size", &Camera::orthographic_size);
        type.Field("field_of_view", &Camera::field_of_view);
        type.Field("near_plane", &Camera::near_plane);
        type.Field("far_plane", &Camera::far_plane);
    }

private:
    friend class Stage;
    void Run(CameraStep step, Painter& painter) const;
    float Aspect() const;

    std::vector<std::pair<CameraStep, std::shared_ptr<CommandBuffer>>> commands_;
};

class Renderer;
class SpriteMask;

// Draws the world at the end of each frame: `world.Part<Stage>()`. The first camera, renderer or canvas creates it.
class Stage {
public:
    explicit Stage(scene::World& world);

    // All active cameras, in the order in which they draw.
    std::span<Camera* const> Cameras();
    // The camera that draws first; null when there is none.
    Camera* MainCamera() { return Cameras().empty() ? nullptr : Cameras().front(); }

    // Raised while a camera draws, for things that are no renderers, such as canvases. Listeners add what the camera
    // shows of them.
    Event<const Camera&, DrawList&> CameraDraws;
    // Raised after all cameras: listeners add what lies over everything else. One unit is one pixel of the screen.
    Event<DrawList&> OverlayDraws;

    // All sprite masks as one. Only valid while a camera draws.
    const Mask& SpriteMasks() const { return sprite_mask_; }

private:
    friend class Camera;
    friend class Renderer;
    friend class SpriteMask;

    void DrawFrame();
    void DrawCamera(const Camera& camera, Painter& painter);
    void CollectMasks();
    void TellVisibility();

    scene::World& world_;
    Screen& screen_;
    std::vector<Camera*> cameras_;
    std::vector<Renderer*> renderers_; // in the order of the scene's tree
    std::vector<SpriteMask*> sprite_masks_;
    Mask sprite_mask_;
    DrawList list_;
    Subscription draws_;
};

} // namespace engine::graphics
