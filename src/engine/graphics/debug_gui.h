// The window system of the debug tools: `world.Part<DebugGui>()`. It comes to life with the first component that has
// `OnGui`, where it draws by calling ImGui.
#pragma once

#include "engine/graphics/resources/draw_list.h"
#include "engine/input/input.h"

struct ImGuiContext;

namespace engine::graphics {

class Screen;

// What the debug tools write with: `world.Part<DebugFont>()`. It counts if it is set before the first `OnGui`.
struct DebugFont {
    explicit DebugFont(scene::World&) {}
    // A TrueType file. When it is empty, there are only Latin letters.
    std::string bytes;
};

class DebugGui {
public:
    explicit DebugGui(scene::World& world);
    ~DebugGui();
    DebugGui(const DebugGui&) = delete;

    // Calls every `OnGui` once.
    void Run();
    // Over everything. A unit is a pixel of the screen.
    void Draw(DrawList& list);

    // One of its windows is there: a touch is for nobody else.
    bool Covers(Vector2 position) const;

private:
    scene::World& world_;
    const Screen& screen_;
    const input::Input& input_;
    ImGuiContext* context_;
    std::shared_ptr<Texture> letters_;
    std::vector<Mesh> meshes_;
};

} // namespace engine::graphics
