/*
 * Records, frame by frame, a command buffer that draws the chosen renderers into a texture fitted
 * to the target's size on the screen, and gives that texture to the target's own material. `Awake`
 * makes the buffer and checks the setup, and `Update` finds the camera, attaches the buffer and
 * fills it. A target out of sight detaches the buffer, and the first update that sees it again
 * attaches it.
 */
#include "library/shader_effects/cameras/temporary_pass.h"

#include "engine/base/log.h"
#include "engine/graphics/driver/painter.h"

namespace shader_effects {

using namespace engine::graphics;

void TemporaryPass::Awake() {
    commands_ = std::make_shared<CommandBuffer>("RenderTemporary_" + GetObject().name);
    const auto refuse = [this](std::string_view why) {
        engine::LogError("shader_effects.TemporaryPass", why);
        has_error_ = true;
    };
    if (temporary_renders.empty()) refuse("Temporary Renders should be more then 0");
    if (!target) refuse("Target render should be assigned");
    // These renderers must not draw themselves on the screen; `Update` draws them through the
    // buffer instead.
    for (const auto& renderer : temporary_renders)
        if (renderer) renderer->SetEnabled(false);
}

void TemporaryPass::AddBuffer() {
    if (!has_error_ && camera && commands_) camera->Attach(CameraStep::BeforeTransparent, commands_);
}

void TemporaryPass::RemoveBuffer() {
    if (camera) camera->Detach(CameraStep::BeforeTransparent, commands_);
}

void TemporaryPass::Update(float) {
    // Looked up here and not in `OnEnable`, as the camera may wake later in the same tree.
    if (!camera) camera = GetWorld().Part<Stage>().MainCamera();
    if (has_error_ || !camera || !target) return SetEnabled(false);
    if (!target->IsVisible()) return RemoveBuffer();
    AddBuffer();

    const auto [low, high] = target->Bounds();
    // The difference of two projected corners is the target's size in pixels.
    FitTexture((camera->WorldToScreen(high) - camera->WorldToScreen(low)).XY());
    static const ValueName temporary("_Temporary");
    // Set in each update, since `FitTexture` may just have replaced the texture.
    target->OwnMaterial().values.Set(temporary, PlacedTexture{texture_->Picture()});

    commands_->Clear();
    commands_->SetTarget(texture_);
    commands_->ClearColor({0, 0, 0, 1});
    // The projection takes its sides from the target's corners, not from the camera's view, so the
    // texture covers just the target.
    commands_->SetView(camera->GetObject().ToWorld() * camera->FromWorld(),
                       Matrix::Orthographic(low.x, high.x, low.y, high.y, camera->near_plane, camera->far_plane));
    for (const auto& renderer : temporary_renders) {
        if (!renderer) continue;
        renderer->SetEnabled(false);
        commands_->DrawRenderer(*renderer);
    }
}

// With a quality of 0.5, 300 pixels become 150 and 10000 become 4096. A length of zero or less
// still gives one pixel. The texture is made anew only when a side changes.
void TemporaryPass::FitTexture(Vector2 size_on_screen) {
    static constexpr int largest = 4096;
    const auto pixels = [this](float length) {
        return std::clamp(engine::Saturated<int>(quality * length), 1, largest);
    };
    const int width = pixels(size_on_screen.x), height = pixels(size_on_screen.y);
    if (!texture_ || texture_->Width() != width || texture_->Height() != height)
        texture_ = std::make_shared<RenderTarget>(width, height, PixelFormat::TwoChannels);
}

} // namespace shader_effects
