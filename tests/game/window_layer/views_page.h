// The gallery's page of views, in a game that was put together but not started. Its views get their models one by one
// and are driven as the elements of a window are.
#pragma once

#include <gmock/gmock.h>

#include "game/window_layer/views/bound_view.h"
#include "library/bundles/references/bundle_library.h"
#include "library/ui_framework/bindings/binding_controller.h"
#include "library/ui_framework/pool/pool_manager.h"
#include "tests/game/played_game.h"

namespace window_layer {

class ViewsPage : public testing::Test, public WatchedLog, public engine::application::Playtest {
protected:
    ViewsPage();
    ~ViewsPage() override;
    using Playtest::Run;

    // Also what sleeps, by the end of its path.
    SceneObject& At(std::string_view path);
    template <class T>
    T& At(std::string_view path) {
        return *At(path).Get<T>();
    }
    template <class Model, class... Arguments>
    std::shared_ptr<Model> Show(std::string_view path, Arguments&&... arguments) {
        auto model = std::make_shared<Model>(std::forward<Arguments>(arguments)...);
        Show(At(path), ICustomObject(model));
        return model;
    }
    void Show(SceneObject& view, const ICustomObject& model);
    void Hide(std::string_view path);
    // One that does not stand on this page; its name is that of its file.
    SceneObject& AddLook(const std::string& name);

    // What a scenario would hear, without the actions that every view sends.
    std::vector<ui_framework::custom_objects::CustomObjectTokenArgs> actions;
    // While it is set, loads wait here; each call lets one end.
    std::optional<std::vector<std::function<void()>>> slow_loads;

private:
    struct Library;
    struct Element {
        std::shared_ptr<ui_framework::windows::IElementView> view;
        engine::Subscription actions;
    };
    void StartElement(SceneObject& object);
    void EndElement(std::int32_t id);

    std::shared_ptr<Library> library_;
    ui_framework::pool::PoolManager pool_;
    ui_framework::bindings::BindingController bindings_;
    std::map<std::int32_t, Element> elements_;
    std::vector<Ref<SceneObject>> shown_;
    engine::Subscriptions nested_;
    Ref<SceneObject> page_;
};

} // namespace window_layer
