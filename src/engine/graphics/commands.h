// A list of drawing commands. Runs at once, or whenever a camera draws.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/base/enumeration.h"
#include "engine/base/geometry.h"

namespace engine::graphics {

struct Mesh;
class Material;
class Painter;
class Renderer;
class RenderTarget;

// When a camera runs commands: before everything it shows, or after it. The first two differ only in their order.
NAMED_ENUM(CameraStep, int, BeforeOpaque, BeforeTransparent, AfterTransparent)

class CommandBuffer {
public:
    explicit CommandBuffer(std::string name = {}) : name(std::move(name)) {}
    std::string name;

    // The target of the commands that follow. Null returns to the target from before the buffer ran.
    void SetTarget(std::shared_ptr<RenderTarget> target);
    // The copied picture is resized to fit.
    void CopyTargetTo(std::shared_ptr<RenderTarget> target);
    void CopyToTarget(std::shared_ptr<RenderTarget> source);
    void ClearColor(Color color);
    void ClearDepth();
    // The view for the commands that follow. A camera's commands begin with the view of that camera.
    void SetView(const Matrix& from_world, const Matrix& projection);
    void DrawMesh(std::shared_ptr<const Mesh> mesh, const Matrix& placement, std::shared_ptr<const Material> material);
    // Draws a renderer with its own material, also when the renderer is disabled.
    void DrawRenderer(Renderer& renderer);
    void Clear() { steps_.clear(); }

    void Run(Painter& painter, const Matrix& to_screen = {}) const;

private:
    struct State;
    std::vector<std::function<void(State&)>> steps_;
};

} // namespace engine::graphics
