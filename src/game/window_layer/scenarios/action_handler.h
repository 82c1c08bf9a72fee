#pragma once

#include "library/ui_framework/navigation/actions_storage.h"

namespace window_layer {

// The handler of an action: a function without parameters, or one that takes the data which the view has sent.
//
//     [this] { Play(); }
//     [this](const ICustomObject& data) { Buy(data.GetValue<std::string>()); }
struct ActionHandler : ui_framework::navigation::Action {
    template <class Function>
        requires(std::invocable<Function&> ||
                 std::invocable<Function&, const ui_framework::custom_objects::ICustomObject&>)
    ActionHandler(Function function)
        : ui_framework::navigation::Action([function = std::move(function)](const auto& action) mutable {
              if constexpr (std::invocable<Function&>)
                  function();
              else
                  function(action.data);
          }) {}
};

} // namespace window_layer
