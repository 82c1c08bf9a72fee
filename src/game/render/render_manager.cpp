/*
 * Makes a camera for each entry of the pipeline data and keeps a depth-ordered list of those that
 * draw, from which it derives what each one clears. Restoring, excluding and overriding rebuild
 * that list from the made cameras, so Initialize has to run first. On top of this,
 * GameRenderManager can cut drawing down to the UI, put an overriding camera into the pipeline
 * until it is disabled or destroyed, or show a still picture of the last frame in place of the UI.
 * Routines carry out the steps that have to wait.
 */
#include "game/render/render_manager.h"

#include "engine/graphics/driver/painter.h"
#include "engine/graphics/screen.h"
#include "game/game_foundation/logger/project_logger.h"

namespace render {

using engine::Ref;
using engine::Routine;
using engine::graphics::CameraClear;
using engine::graphics::CameraStep;
using engine::graphics::RenderTarget;

// --- the cameras that draw ---

void RenderManager::Initialize() {
    for (const CameraContext& context : contexts_) InstantiateCamera(context);
}

void RenderManager::InstantiateCamera(const CameraContext& context) {
    engine::scene::SceneObject& object = world_.New(context.name);
    object.KeepAcrossScenes();
    auto& camera = object.Add<Camera>();
    camera.background = context.color;
    camera.depth = context.depth;
    camera.is_orthographic = context.is_orthographic;
    camera.orthographic_size = context.size;
    camera.culling_mask = context.culling;
    camera.near_plane = context.near_clip_plane;
    camera.far_plane = context.far_clip_plane;
    camera.clear = CameraClear::Nothing;
    camera.SetEnabled(context.enable_on_awake);
    // Recorded before AddToPipeline, because ApplyPipeline looks up the context here. The pointer
    // leads into the pipeline object's own list, which must stay alive and must not be resized.
    made_.push_back({camera, &context});
    if (context.culling != 0) AddToPipeline(camera);
}

std::vector<Camera*> RenderManager::MadeCameras() const {
    std::vector<Camera*> cameras;
    for (const Made& made : made_)
        if (made.camera) cameras.push_back(made.camera.Get());
    return cameras;
}

void RenderManager::AddToPipeline(Camera& camera) {
    if (std::ranges::count(active_, &camera, &Ref<Camera>::Get) > 0) return;
    // Goes in before the first camera of greater depth, so equal depths keep the order of adding:
    // 5 put into 0, 5, 10 lands between the old 5 and the 10.
    const auto later = std::ranges::find_if(
        active_, [&](const Ref<Camera>& active) { return active && active->depth > camera.depth; });
    active_.insert(later, camera);
    ApplyPipeline();
}

void RenderManager::RemoveFromPipeline(Camera& camera) {
    std::erase_if(active_, [&](const Ref<Camera>& active) { return active.Get() == &camera; });
    ApplyPipeline();
}

void RenderManager::ApplyPipeline() {
    std::erase_if(active_, [](const Ref<Camera>& camera) { return !camera; });
    for (const Ref<Camera>& camera : active_) {
        const auto made = std::ranges::find(made_, camera, &Made::camera);
        const bool clears_nothing = made != made_.end() && made->context->clear_depth_in_render_stack;
        // With three cameras in the list and the flag set on the second, they get Color, Nothing
        // and Depth. A camera from outside, which OverrideRender may add, has no entry in made_
        // and gets Depth unless it is first.
        camera->clear = camera == active_.front() ? CameraClear::Color
                        : clears_nothing          ? CameraClear::Nothing
                                                  : CameraClear::Depth;
    }
}

// Cameras without layers are neither enabled nor added. The others are enabled even if their data
// lets them start disabled. A camera from outside drops out with the clearing.
void RenderManager::RestoreDefaultPipeline() {
    active_.clear();
    for (Camera* const camera : MadeCameras()) {
        if (camera->culling_mask == 0) continue;
        camera->SetEnabled(true);
        AddToPipeline(*camera);
    }
}

void RenderManager::DisableRenderExclude(Layers kept) {
    active_.clear();
    for (Camera* const camera : MadeCameras()) {
        // With kept 0 every mask passes, so nothing is disabled and all made cameras join.
        if (CompareLayerMask(camera->culling_mask, kept))
            AddToPipeline(*camera);
        else
            camera->SetEnabled(false);
    }
}

Camera* RenderManager::GetCamera(Layers layers) const {
    const auto cameras = MadeCameras();
    const auto found = std::ranges::find(cameras, layers, &Camera::culling_mask);
    return found == cameras.end() ? nullptr : *found;
}

std::vector<Camera*> RenderManager::GetCamerasBy(int layer) const {
    auto cameras = MadeCameras();
    std::erase_if(cameras, [&](const Camera* camera) {
        return !camera->Shows(layer) && !(layer == 0 && camera->culling_mask == 0);
    });
    return cameras;
}

// True for an empty pipeline too. A camera may show more than these layers: mask 6 passes for
// layers 2, mask 4 does not.
bool RenderManager::IsEnableRenderOnlyFor(Layers layers) const {
    return std::ranges::all_of(
        active_, [&](const Ref<Camera>& camera) { return !camera || CompareLayerMask(camera->culling_mask, layers); });
}

Camera* RenderManager::GetLastDepthCamera() const { return active_.empty() ? nullptr : active_.back().Get(); }

// --- drawing less ---

Camera& GameRenderManager::ResolveCamera(Layers layers) {
    Camera* const camera = GetCamera(layers);
    if (!camera) throw engine::StateError("Camera with layer culling mask not found");
    return *camera;
}

void GameRenderManager::RenderOnlyUiDeferred(float delay, std::function<void()> when_modified) {
    if (!(delay > 0)) return DisableRenderExclude(ui_layers);
    deferred_ = RenderOnlyUi(delay, std::move(when_modified));
    deferred_.Start();
}

Routine GameRenderManager::RenderOnlyUi(float delay, std::function<void()> when_modified) {
    co_await engine::Seconds(delay);
    DisableRenderExclude(ui_layers);
    if (when_modified) when_modified();
}

void GameRenderManager::OverrideRender(Camera& camera, Others others) {
    // A repeated call for the same camera keeps the first choice of others, and a different camera
    // is refused while the first holds the place.
    if (overriding_.Get() == &camera) return;
    if (overriding_)
        return game_foundation::logger::ProjectLogger::LogError(
            "Render is overriden by camera " + overriding_->GetObject().name +
            " now. Please disable or destroy the camera for override stopping");
    overriding_ = camera;
    // Has to come before AddToPipeline, since it empties the list. Others::All passes 0, which
    // keeps all made cameras.
    DisableRenderExclude(others == Others::All ? 0 : ui_layers);
    AddToPipeline(camera);
    watch_ = WhileCameraLiving();
    watch_.Start();
}

Routine GameRenderManager::WhileCameraLiving() {
    while (overriding_ && overriding_->IsActiveAndEnabled()) co_await engine::NextFrame();
    overriding_ = nullptr;
    RestoreDefaultPipeline();
}

void GameRenderManager::RestorePipeline() {
    overriding_ = nullptr;
    RestoreDefaultPipeline();
    // Gives up the waiting routines, as a pending switch to the UI alone would take the restored
    // cameras out again.
    watch_ = {};
    deferred_ = {};
}

// --- a still picture ---

void GameRenderManager::DisableRendering(std::function<void()> callback) {
    if (std::exchange(last_capture_frame_, world_.FrameCount()) == world_.FrameCount()) {
        if (callback) callback();
        return;
    }
    // The call-backs of an earlier picture that was never taken are kept, and called with this one.
    if (callback) callbacks_.push_back(std::move(callback));
    capture_ = MakeScreenshot();
    capture_.Start();
}

Routine GameRenderManager::MakeScreenshot() {
    // The picture is copied from the finished frame, before the UI camera is switched off below.
    co_await engine::EndOfFrame();
    if (auto* const painter = world_.Part<engine::graphics::Screen>().GetPainter()) {
        const RenderTarget& frame = *painter->Frame();
        const auto picture = painter->TakeTarget(frame.Width(), frame.Height(), engine::graphics::PixelFormat::Color,
                                                 RenderTarget::Rows::HighestFirst);
        painter->Copy(frame, *picture);
        screenshot_->Clear();
        screenshot_->CopyToTarget(picture);
        ScreenCamera().Attach(CameraStep::AfterTransparent, screenshot_);
    }
    UiCamera().SetEnabled(false);
    ScreenCamera().SetEnabled(true);
    CallBack();
}

void GameRenderManager::EnableRendering() {
    // Gives up a capture that still waits for the end of the frame. Its callbacks are called below
    // all the same.
    capture_ = {};
    RestorePipeline();
    ScreenCamera().Detach(CameraStep::AfterTransparent, screenshot_);
    screenshot_->Clear();
    UiCamera().SetEnabled(true);
    ScreenCamera().SetEnabled(false);
    CallBack();
}

void GameRenderManager::CallBack() {
    // The list is emptied before the calls, so a callback that asks for another picture adds to a
    // fresh list and not to the one being walked.
    for (const auto& callback : std::exchange(callbacks_, {})) callback();
}

} // namespace render
