// Cameras, and how a world gets onto the screen.
#pragma once

#include "engine/graphics/commands.h"
#include "engine/graphics/resources/draw_list.h"
#include "engine/scene/world.h"

namespace engine::graphics {

class Screen;

NAMED_ENUM(CameraClear, int, Color, Depth, Nothing)

// Looks along its object's z axis.
class Camera final : public scene::Component {
public:
    int depth = 0; // lower ones draw first
    // A bit for each layer that it shows.
    std::uint32_t culling_mask = ~0u;
    CameraClear clear = CameraClear::Color;
    Color background{0, 0, 0, 1};
    bool is_orthographic = true;
    float orthographic_size = 9.6f; // half the height that it shows, in world units
    float field_of_view = 60;       // in degrees, upright; with perspective
    float near_plane = -1000, far_plane = 1000;

    bool Shows(int layer) const { return culling_mask >> (layer & 31) & 1; }

    // On the screen and in the viewport, which goes from 0 to 1 both ways, z is the distance from the camera.
    Vector3 WorldToScreen(Vector3 place) const;
    Vector3 ScreenToWorld(Vector3 place) const;
    Vector3 WorldToViewport(Vector3 place) const;
    Vector3 ViewportToWorld(Vector3 place) const;
    Vector3 ScreenToViewport(Vector3 place) const;
    Vector3 ViewportToScreen(Vector3 place) const;
    Vector3 Forward() const;

    Matrix FromWorld() const; // to the camera's own space
    Matrix Projection() const;
    // How far away something is, for the order of drawing.
    float Distance(Vector3 place) const;

    // --- commands that run whenever it draws ---
    // Attaching twice is attaching once; what is not attached can be detached.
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

// Draws the world at the end of each frame: `world.Part<Stage>()`. Works from the first camera, renderer or canvas on.
class Stage {
public:
    explicit Stage(scene::World& world);

    // All that are active, in the order in which they draw.
    std::span<Camera* const> Cameras();
    // The first of them; null when there is none.
    Camera* MainCamera() { return Cameras().empty() ? nullptr : Cameras().front(); }

    // For what is no renderer, such as canvases: add what this camera shows.
    Event<const Camera&, DrawList&> CameraDraws;
    // Over everything that cameras show. A unit is a pixel of the screen.
    Event<DrawList&> OverlayDraws;

    // All sprite masks together, as they are while cameras draw.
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
