/*
 * Builds the map in two phases and hands it out behind a controller. `Create` loads both templates
 * and checks every queued location, then `Build` copies the templates into the scene without
 * waiting or testing again. The facade keeps the finished controller and lets callers share one
 * running creation. Each request for an existing map also sizes the camera again.
 */
#include "game/sudoku/level_map/facade.h"

#include "engine/graphics/screen.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/render/api/location_camera.h"
#include "game/render/api/render_manager.h"
#include "game/social/api/facebook.h"
#include "game/sudoku/level_map/map_view.h"
#include "library/bundles/references/loading.h"
#include "library/core/runtime/texts.h"
#include "library/ui_framework/windows/ui_config.h"

namespace sudoku::level_map {

using engine::Task;
using engine::Vector2;
using engine::scene::Template;

namespace {

// Outlives its view without harm to callers: they may still hold the controller after the map's
// object is destroyed, so each call tests the reference first and otherwise does nothing.
class SagaMapController final : public ISagaMapController {
public:
    // The subscription captures `this`, so the controller must stay at one address. `Build`
    // therefore constructs it in place with `make_shared`.
    explicit SagaMapController(SagaMapView& view)
        : view_(view),
          clicks_(
              view.LevelButtonClicked.Subscribe([this](int level_index) { LevelButtonClicked.Raise(level_index); })) {}

    Task<> Show() override { return view_ ? view_->Show() : Task<>(); }
    void Hide() override {
        if (view_) view_->Hide();
    }
    void Destroy() override {
        if (view_) view_->GetObject().Destroy();
    }
    void Block(const void* blocker) override {
        if (view_) view_->Block(blocker);
    }
    void Unblock(const void* blocker) override {
        if (view_) view_->Unblock(blocker);
    }
    void ClearBlockers() override {
        if (view_) view_->ClearBlockers();
    }

private:
    Ref<SagaMapView> view_;
    engine::Subscription clicks_;
};

void LogFailure(const std::string& reason) {
    game_foundation::logger::ProjectLogger::LogError("SagaMapControllerFactory SagaMap build failed: " + reason);
}

// Returns null and logs an error when the template can't be loaded or lacks the component `View`.
template <class View>
Task<std::shared_ptr<Template>> LoadTemplate(SceneObjectReference reference, std::string name) {
    // `reference` and `name` are parameters by value, so they live in the coroutine's frame across
    // the wait, even if the caller passed a temporary.
    const auto loading = bundles::references::LoadResource(reference);
    const auto end = co_await core::tasks::WaitDataTask(*loading);
    // The cast gives null for a failed load and also for an asset of another type, so one test
    // covers both.
    const auto loaded = std::dynamic_pointer_cast<Template>(end.Result.Object<engine::Asset>());
    if (loaded && loaded->Root() && loaded->Root()->Get<View>()) co_return loaded;
    LogFailure("Failed to load " + name + " template. Error: " +
               (loaded ? "it has no " + engine::NameOf(typeid(View)) : core::runtime::ToText(end.Result)));
    co_return nullptr;
}

// Must be called whenever the map is shown, because the puzzle screen changes the same camera.
void SizeCameraForMap(render::IGameRenderManager& render) {
    // `GetOrAdd` makes repeated calls possible: the camera keeps one such component, which gets a
    // new strategy each time.
    render.LocationCamera().GetObject().GetOrAdd<render::LocationCameraView>().Initialize(
        std::make_unique<render::LocationCameraSizeSagaMapStrategy>());
}

} // namespace

// Everything that can fail is done before the first scene object is created.
Task<std::shared_ptr<ISagaMapController>> SagaMapControllerFactory::Create() {
    const auto map_template = co_await LoadTemplate<SagaMapView>(config_.saga_map_template_reference, "saga map");
    if (!map_template) co_return nullptr;
    const auto slot_template = co_await LoadTemplate<SagaMapLocationFlyweightView>(
        config_.saga_map_location_flyweight_template_reference, "saga map location flyweight");
    if (!slot_template) co_return nullptr;
    // Lets `Build` dereference the result of the same lookup without a test. `GetLocationData`
    // logs a missing id too, so one bad id leaves two entries in the log.
    for (const std::string& id : config_.locations_queue) {
        if (config_.GetLocationData(id)) continue;
        LogFailure("Location data for ID " + id + " not found.");
        co_return nullptr;
    }
    co_return Build(*map_template, *slot_template);
}

// Relies on the checks in `Create`: both templates carry their component and each queued id has
// data.
std::shared_ptr<ISagaMapController> SagaMapControllerFactory::Build(const Template& map_template,
                                                                    const Template& slot_template) {
    SceneObject& map = *world_.Copy(map_template);
    map.name = "SagaMap";

    // The map is as wide as the screen; a taller screen sees more of it.
    SizeCameraForMap(render_);
    const Vector2 screen = world_.Part<engine::graphics::Screen>().Size();
    const Vector2 reference = ui_config_.window_canvas_config.reference_resolution;
    // Compares the proportions of the screen with those of the reference. For a reference of 1000
    // x 2000 and a screen of 1000 x 2500 this is 0.4 / 0.5 = 0.8.
    const float root_scale = (screen.x / screen.y) / (reference.x / reference.y);
    // The height of the view in map units, before `root_scale` is applied. The camera has to be
    // sized before this, because its size enters here. In the same example, an orthographic size
    // of 10 gives 1.25 * 10 * 2 = 25, and 25 * 0.8 is again the 20 world units that the camera
    // sees.
    const float screen_size =
        (screen.y / screen.x) / (reference.y / reference.x) * render_.LocationCamera().orthographic_size * 2;

    std::vector<SagaMapView::Slot> slots;
    int first_level_index = 0;
    for (const std::string& id : config_.locations_queue) {
        const SagaMapLocationDataModel& location = *config_.GetLocationData(id);
        SceneObject& object = *world_.Copy(slot_template);
        object.name = std::to_string(slots.size()) + ". Location_flyweight_" + id;
        auto& slot = *object.Get<SagaMapLocationFlyweightView>();
        // The slot gets its height in world units, but `SagaMapView::Initialize` stacks the slots
        // by the unscaled `location_height`.
        slot.Initialize(campaign_, location, root_scale * location.location_height, facebook_.Avatar());
        slot.InitLevelIndexes(first_level_index);
        // Levels are numbered through the whole queue: locations with 10 and 15 levels start at 0
        // and 10, and the next one at 25.
        first_level_index += location.levels_count;
        slots.emplace_back(slot);
    }

    auto& view = *map.Get<SagaMapView>();
    view.Initialize(campaign_, config_.locations_preload_distance, screen_size, root_scale, std::move(slots));
    return std::make_shared<SagaMapController>(view);
}

Task<std::shared_ptr<ISagaMapController>> SagaMapModuleFacade::GetOrCreateSagaMapController() {
    if (controller_) {
        SizeCameraForMap(render_);
        co_return controller_;
    }
    // A task that is done while there is no controller means that nothing was started yet, that
    // the last attempt failed, or that the map was destroyed. In each case a new attempt begins;
    // otherwise the caller joins the running one.
    if (creation_.IsDone()) creation_ = CreateController();
    co_await creation_;
    // `Create` reports failure with null, which becomes an exception here, so callers never
    // receive a null controller.
    if (!controller_) throw engine::StateError("Failed to create saga map controller.");
    co_return controller_;
}

Task<> SagaMapModuleFacade::CreateController() { controller_ = co_await factory_.Create(); }

void SagaMapModuleFacade::DestroySagaMapController() {
    // The member is emptied before the map is destroyed, so the next request builds a new map
    // instead of returning the old controller.
    if (const auto controller = std::exchange(controller_, nullptr)) controller->Destroy();
}

} // namespace sudoku::level_map
