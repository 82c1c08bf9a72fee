/*
 * Assembles a windows manager from replaceable parts. The constructor creates the manager at once
 * and fills it with defaults, and each With method then overwrites one part in place, so the last
 * call for a part wins. The configuration, templates, load strategy and view callbacks are kept as
 * bare pointers, while the logger is shared. Build gives the finished manager away, after which
 * the builder is spent.
 */
#include "library/ui_framework/windows/windows_manager_builder.h"

#include "engine/scene/world.h"
#include "library/ui_framework/windows/registered_elements.h"
#include "library/ui_framework/windows/synchronous_window_provider.h"
#include "library/ui_framework/windows/ui_config.h"

namespace ui_framework::windows {

using engine::scene::World;

namespace {

// A view without any behaviour.
class FakeElementView final : public IElementView {
public:
    explicit FakeElementView(SceneObject& object) : object_(object) {}
    SceneObject* GetSceneObject() const override { return object_.Get(); }
    IBlockableView* BlockableView() const override { return nullptr; }
    engine::Event<const CustomObjectTokenArgs&>& ActionDone() override { return action_done_; }
    void SetParent(SceneObject& canvas) override { object_->SetParent(&canvas, engine::scene::Placement::KeepLocal); }
    void SetViewInfrastructure(const IInfrastructureHolder&) override {}
    void Initialize() override {}
    void ApplySafeArea(const engine::Rectangle&) override {}
    void UnsubscribeAllActions() override {}
    void Clear() override {}

private:
    engine::Ref<SceneObject> object_;
    engine::Event<const CustomObjectTokenArgs&> action_done_;
};

struct StandardWindowObjectCallbacks final : IWindowObjectCallbacks {
    std::shared_ptr<IElementView> OnWindowObjectCreated(SceneObject& object, engine::ui::Canvas&,
                                                        const std::string&) override {
        return std::make_shared<FakeElementView>(object);
    }
};

// The default parts of a windows manager.
struct StandardParts {
    explicit StandardParts(World& world) : safe_area(world) {}

    UiScriptableConfigProvider config;
    SynchronousWindowProvider templates;
    StandardLoadStrategy loading;
    StandardWindowObjectCallbacks views;
    CanvasSafeAreaHelper safe_area;
    RegisteredUiElementsStorage elements;
    // Has to stay below safe_area and elements: members are initialised in the order of
    // declaration, and this one is built from both.
    BaseViewInfrastructure infrastructure{safe_area, elements};
};

} // namespace

WindowsManagerBuilder::WindowsManagerBuilder() : manager_(new WindowsManager) {
    // The defaults belong to the world and not to the builder, because the manager goes on
    // pointing to them after the builder is gone. A current world is needed even if the caller
    // replaces every part.
    auto& standard = World::Current()->Part<StandardParts>();
    WithCanvasSettings(standard.config);
    WithWindowsConfig(standard.templates);
    WithCustomLoadStrategy(standard.loading);
    WithWindowObjectCallbacks(standard.views);
    WithInfrastructure(standard.infrastructure);
    WithCustomLogger(std::make_shared<logger::FakeLogger>());
}

WindowsManagerBuilder& WindowsManagerBuilder::WithCanvasSettings(const UiScriptableConfigProvider& config) {
    manager_->config_ = &config;
    return *this;
}
WindowsManagerBuilder& WindowsManagerBuilder::WithWindowsConfig(IWindowsProvider& templates) {
    manager_->templates_ = &templates;
    return *this;
}
WindowsManagerBuilder& WindowsManagerBuilder::WithCustomLoadStrategy(ILoadStrategy& loading) {
    manager_->loading_ = &loading;
    return *this;
}
WindowsManagerBuilder& WindowsManagerBuilder::WithWindowObjectCallbacks(IWindowObjectCallbacks& views) {
    manager_->views_ = &views;
    return *this;
}
WindowsManagerBuilder& WindowsManagerBuilder::WithUiCamera(engine::graphics::Camera& camera) {
    // The one part that the constructor gives no default.
    manager_->ui_camera_ = camera;
    return *this;
}
WindowsManagerBuilder& WindowsManagerBuilder::WithCustomLogger(std::shared_ptr<logger::ILogger> logger) {
    manager_->logger_ = std::move(logger);
    return *this;
}

std::unique_ptr<WindowsManager> WindowsManagerBuilder::Build() {
    // Taken before the move, which leaves manager_ null. The address stays valid because only the
    // ownership changes hands. A second Build on the same builder would make the current manager
    // null and return null.
    WindowsManager::current_ = manager_.get();
    return std::move(manager_);
}

} // namespace ui_framework::windows
