#include "engine/graphics/commands.h"

#include "engine/graphics/driver/painter.h"
#include "engine/graphics/renderer.h"

namespace engine::graphics {

struct CommandBuffer::State {
    Painter& painter;
    Matrix to_screen;
    std::shared_ptr<RenderTarget> first_target;
    DrawList list;

    void Draw() {
        painter.Draw(list, to_screen);
        list.Clear();
    }
};

void CommandBuffer::SetTarget(std::shared_ptr<RenderTarget> target) {
    steps_.push_back(
        [target = std::move(target)](State& state) { state.painter.SetTarget(target ? target : state.first_target); });
}

void CommandBuffer::CopyTargetTo(std::shared_ptr<RenderTarget> target) {
    steps_.push_back(
        [target = std::move(target)](State& state) { state.painter.Copy(*state.painter.Target(), *target); });
}

void CommandBuffer::CopyToTarget(std::shared_ptr<RenderTarget> source) {
    steps_.push_back(
        [source = std::move(source)](State& state) { state.painter.Copy(*source, *state.painter.Target()); });
}

void CommandBuffer::ClearColor(Color color) {
    steps_.push_back([color](State& state) { state.painter.Clear(color); });
}

void CommandBuffer::ClearDepth() {
    steps_.push_back([](State& state) { state.painter.ClearDepth(); });
}

void CommandBuffer::SetView(const Matrix& from_world, const Matrix& projection) {
    steps_.push_back([to_screen = projection * from_world](State& state) { state.to_screen = to_screen; });
}

void CommandBuffer::DrawMesh(std::shared_ptr<const Mesh> mesh, const Matrix& placement,
                             std::shared_ptr<const Material> material) {
    steps_.push_back([mesh = std::move(mesh), placement, material = std::move(material)](State& state) {
        state.list.Add({.mesh = mesh.get(), .matrix = placement, .material = material.get()});
        state.Draw();
    });
}

void CommandBuffer::DrawRenderer(Renderer& renderer) {
    steps_.push_back([reference = Ref<Renderer>(renderer)](State& state) {
        if (!reference) return;
        reference->Draw(state.list, 0);
        state.Draw();
    });
}

void CommandBuffer::Run(Painter& painter, const Matrix& to_screen) const {
    State state{painter, to_screen, painter.Target(), {}};
    for (const auto& step : steps_) step(state);
    painter.SetTarget(state.first_target);
}

} // namespace engine::graphics
