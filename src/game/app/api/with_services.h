// Calls a function as the container calls a constructor: each parameter is a service, or a list of all of one kind.
#pragma once

#include "engine/base/container.h"
#include "engine/waiting/task.h"

namespace app {

template <class Asked>
Asked ServiceFor(engine::Container& services) {
    using Plain = std::remove_cvref_t<Asked>;
    if constexpr (std::is_same_v<Plain, engine::Container>)
        return services;
    else if constexpr (requires { requires std::is_pointer_v<typename Plain::value_type>; })
        return services.GetAll<std::remove_pointer_t<typename Plain::value_type>>();
    else
        return services.Get<Plain>();
}

// The task of a function that answers with nothing has ended already.
template <class Result, class... Asked>
engine::Task<> TaskWithServices(engine::Container& services, const std::function<Result(Asked...)>& function) {
    if constexpr (std::is_void_v<Result>) {
        function(ServiceFor<Asked>(services)...);
        return {};
    } else {
        return function(ServiceFor<Asked>(services)...);
    }
}

} // namespace app
