// Registers the windows of a room. The list names the scenario of each window, its view, and the views of its elements:
//
//     using Windows = window_layer::WindowList<QuitGameWindowScenario,
//                                              ShopWindowScenario, ShopWindowView, ShopCardView>;
//
//     void RegisterTypes(engine::TypeList& types) { Windows::RegisterTypes(types); }
//     void RegisterServices(engine::Container& services) { Windows::RegisterServices(services); }
#pragma once

#include "engine/base/container.h"
#include "engine/scene/component.h"
#include "library/ui_framework/navigation/scenario.h"

namespace window_layer {

template <class... Parts>
class WindowList {
    using BaseScenario = ui_framework::navigation::BaseScenario;

public:
    static void RegisterTypes(engine::TypeList& types) { (AddType<Parts>(types), ...); }
    static void RegisterServices(engine::Container& services) { (AddService<Parts>(services), ...); }

private:
    template <class Part>
    static void AddType(engine::TypeList& types) {
        if constexpr (!std::derived_from<Part, BaseScenario>) types.Add<Part>();
    }
    template <class Part>
    static void AddService(engine::Container& services) {
        if constexpr (std::derived_from<Part, BaseScenario>) services.Add<Part>().template As<BaseScenario>();
    }
};

} // namespace window_layer
