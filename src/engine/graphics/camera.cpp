#include "engine/graphics/camera.h"

#include "engine/graphics/debug_gui.h"
#include "engine/graphics/driver/painter.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/screen.h"

namespace engine::graphics {

using scene::SceneObject;

// --- Camera ---

float Camera::Aspect() const {
    const Vector2 screen = GetWorld().Part<Screen>().Size();
    return screen.x / screen.y;
}

Matrix Camera::FromWorld() const {
    return Matrix::Placed(GetObject().Position(), GetObject().WorldRotation(), {1, 1, 1}).Inverse();
}

Matrix Camera::Projection() const {
    if (is_orthographic) {
        const float up = orthographic_size, across = up * Aspect();
        return Matrix::Orthographic(-across, across, -up, up, near_plane, far_plane);
    }
    const float nearest = std::max(near_plane, 0.01f), depth_range = far_plane - nearest;
    const float scale = 1 / std::tan(field_of_view * (radians_a_degree / 2));
    Matrix projection;
    projection.m[0] = scale / Aspect();
    projection.m[5] = scale;
    projection.m[10] = (far_plane + nearest) / depth_range;
    projection.m[11] = 1;
    projection.m[14] = -2 * far_plane * nearest / depth_range;
    projection.m[15] = 0;
    return projection;
}

// What half the viewport's height shows at this distance.
static float HalfHeight(const Camera& camera, float distance) {
    return camera.is_orthographic ? camera.orthographic_size
                                  : distance * std::tan(camera.field_of_view * (radians_a_degree / 2));
}

Vector3 Camera::WorldToViewport(Vector3 place) const {
    const Vector3 seen = FromWorld() * place;
    const float up = HalfHeight(*this, seen.z), across = up * Aspect();
    return {0.5f + seen.x / (2 * across), 0.5f + seen.y / (2 * up), seen.z};
}

Vector3 Camera::ViewportToWorld(Vector3 place) const {
    const float up = HalfHeight(*this, place.z), across = up * Aspect();
    const Vector3 seen{(place.x * 2 - 1) * across, (place.y * 2 - 1) * up, place.z};
    return GetObject().Position() + GetObject().WorldRotation() * seen;
}

Vector3 Camera::ScreenToViewport(Vector3 place) const {
    const Vector2 screen = GetWorld().Part<Screen>().Size();
    return {place.x / screen.x, place.y / screen.y, place.z};
}

Vector3 Camera::ViewportToScreen(Vector3 place) const {
    const Vector2 screen = GetWorld().Part<Screen>().Size();
    return {place.x * screen.x, place.y * screen.y, place.z};
}

Vector3 Camera::WorldToScreen(Vector3 place) const { return ViewportToScreen(WorldToViewport(place)); }
Vector3 Camera::ScreenToWorld(Vector3 place) const { return ViewportToWorld(ScreenToViewport(place)); }
Vector3 Camera::Forward() const { return GetObject().WorldRotation() * Vector3(0, 0, 1); }

float Camera::Distance(Vector3 place) const {
    const Vector3 way = place - GetObject().Position(), forward = Forward();
    return way.x * forward.x + way.y * forward.y + way.z * forward.z;
}

void Camera::Attach(CameraStep step, std::shared_ptr<CommandBuffer> commands) {
    const std::pair entry(step, std::move(commands));
    if (!std::ranges::count(commands_, entry)) commands_.push_back(entry);
}

void Camera::Detach(CameraStep step, const std::shared_ptr<CommandBuffer>& commands) {
    std::erase(commands_, std::pair(step, commands));
}

void Camera::Run(CameraStep step, Painter& painter) const {
    for (const auto& [when, commands] : commands_)
        if (when == step) commands->Run(painter, Projection() * FromWorld());
}

void Camera::OnEnable() { GetWorld().Part<Stage>().cameras_.push_back(this); }
void Camera::OnDisable() { std::erase(GetWorld().Part<Stage>().cameras_, this); }

// --- Stage ---

namespace {

int DepthInTree(const SceneObject* object) {
    int depth = 0;
    while ((object = object->Parent())) ++depth;
    return depth;
}

// Parents come before their children, and earlier siblings before later ones.
bool IsEarlierInTree(const Renderer* first, const Renderer* second) {
    const SceneObject *a = &first->GetObject(), *b = &second->GetObject();
    if (a == b) {
        for (const auto& component : a->Components())
            if (component.get() == first || component.get() == second) return component.get() == first;
        return false;
    }
    const int depth_a = DepthInTree(a), depth_b = DepthInTree(b);
    for (int i = depth_a; i > depth_b; --i) a = a->Parent();
    for (int i = depth_b; i > depth_a; --i) b = b->Parent();
    if (a == b) return depth_a < depth_b;
    while (a->Parent() != b->Parent()) a = a->Parent(), b = b->Parent();
    const auto siblings = a->Parent() ? a->Parent()->Children() : a->GetWorld().Roots();
    return *std::ranges::find_if(siblings, [&](const SceneObject* sibling) { return sibling == a || sibling == b; }) ==
           a;
}

// Quick for what is in order already, as it is in nearly every frame. Equal ones stay as they are.
template <class T, class Before>
void KeepSorted(std::vector<T>& all, Before before) {
    for (auto next = all.begin(); next != all.end(); ++next)
        if (next != all.begin() && before(*next, *std::prev(next)))
            std::rotate(std::upper_bound(all.begin(), next, *next, before), next, std::next(next));
}

} // namespace

Stage::Stage(scene::World& world)
    : world_(world),
      screen_(world.Part<Screen>()),
      draws_(world.On(scene::Phase::Draw).Subscribe([this](const FrameTime&) { DrawFrame(); })) {}

std::span<Camera* const> Stage::Cameras() {
    KeepSorted(cameras_, [](const Camera* a, const Camera* b) { return a->depth < b->depth; });
    return cameras_;
}

void Stage::DrawFrame() {
    TellVisibility();
    DebugGui* const debug_gui = world_.HasGui() ? &world_.Part<DebugGui>() : nullptr;
    if (debug_gui) debug_gui->Run();
    Painter* const painter = screen_.GetPainter();
    if (!painter || !screen_.is_drawn) return;

    static const ValueName clock("_Time");
    const float time = world_.Time();
    GlobalValues().Set(clock, Vector4{time / 20, time, time * 2, time * 3});
    KeepSorted(renderers_, IsEarlierInTree);
    CollectMasks();
    painter->SetTarget(painter->Frame());
    const std::span<Camera* const> cameras = Cameras();
    if (cameras.empty() || cameras.front()->clear != CameraClear::Color) painter->Clear({0, 0, 0, 1});
    for (const Camera* camera : cameras) DrawCamera(*camera, *painter);

    list_.Clear();
    OverlayDraws.RaiseToEach(list_);
    if (debug_gui) debug_gui->Draw(list_);
    painter->Draw(list_, Matrix::Orthographic(0, float(screen_.Width()), 0, float(screen_.Height()), -1000, 1000));
    painter->FinishFrame();
}

void Stage::DrawCamera(const Camera& camera, Painter& painter) {
    if (camera.clear == CameraClear::Color) painter.Clear(camera.background);
    if (camera.clear != CameraClear::Nothing) painter.ClearDepth();
    camera.Run(CameraStep::BeforeOpaque, painter);
    camera.Run(CameraStep::BeforeTransparent, painter);
    list_.Clear();
    for (Renderer* renderer : renderers_)
        if (camera.Shows(renderer->GetObject().Layer()))
            renderer->Draw(list_, camera.Distance(renderer->GetObject().Position()));
    CameraDraws.RaiseToEach(camera, list_);
    painter.Draw(list_, camera.Projection() * camera.FromWorld());
    camera.Run(CameraStep::AfterTransparent, painter);
}

void Stage::CollectMasks() {
    sprite_mask_.shapes.clear();
    for (const SpriteMask* mask : sprite_masks_)
        if (const Sprite* sprite = mask->sprite.get())
            sprite_mask_.shapes.push_back({&sprite->shape, mask->GetObject().ToWorld(), sprite->Picture().get()});
}

void Stage::TellVisibility() {
    for (size_t i = 0; i < renderers_.size(); ++i) {
        Renderer& renderer = *renderers_[i];
        if (!renderer.VisibilityChanged.HasListeners()) continue;
        const bool is_visible = renderer.IsVisible();
        if (std::exchange(renderer.was_visible_, is_visible) != is_visible)
            renderer.VisibilityChanged.RaiseToEach(is_visible);
    }
}

} // namespace engine::graphics
