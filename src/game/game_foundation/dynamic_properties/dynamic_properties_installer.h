/*
 * Turns plain functions and const getters of services into dynamic properties that the container
 * creates. Both public `Add` overloads wrap their argument in a `std::function`, and the private
 * one registers a factory for it. Services are looked up anew whenever a property is asked, not at
 * registration.
 */
#pragma once

#include "engine/base/container.h"
#include "game/game_foundation/dynamic_properties/dynamic_properties.h"

namespace game_foundation::dynamic_properties {

// Registers properties, which are functions of services:
//
//     DynamicPropertiesModuleInstaller properties(services);
//     properties.Add("SessionNumber", &ISessionNumberStorage::SessionNumber);
//     properties.Add("BoostersCount", +[](IBoosterStorageFacade& boosters, std::string_view subgroup) { ... });
//
// One that answers with an empty `std::optional` has no value now.
class DynamicPropertiesModuleInstaller {
public:
    explicit DynamicPropertiesModuleInstaller(engine::Container& services) : services_(services) {}

    template <class Result, class... Asked>
    void Add(const std::string& name, Result (*ask)(Asked...)) {
        Add(name, std::function<Result(Asked...)>(ask));
    }
    template <class Result, class Service, class... Subgroup>
    void Add(const std::string& name, Result (Service::*ask)(Subgroup...) const) {
        Add(name, std::function<Result(Service&, Subgroup...)>(ask));
    }

private:
    // Strips `std::optional`, so that functions returning `int` and `std::optional<int>` both make
    // a property of `int`.
    template <class T>
    struct Optional {
        using Value = T;
    };
    template <class T>
    struct Optional<std::optional<T>> {
        using Value = T;
    };

    // Supplies one argument of the function by its type: a `std::string_view` gets the subgroup,
    // any other type is fetched from the container. A service parameter therefore can't be a
    // `std::string_view`.
    struct Question {
        template <class Asked>
        decltype(auto) Answer() const {
            if constexpr (std::is_same_v<Asked, std::string_view>)
                return std::string_view(subgroup);
            else
                return services.Get<std::remove_cvref_t<Asked>>();
        }
        engine::Container& services;
        std::string_view subgroup;
    };

    template <class Result, class... Asked>
    void Add(const std::string& name, std::function<Result(Asked...)> ask) {
        using Property = analytics::dynamic_properties::GenericDynamicProperty<typename Optional<Result>::Value>;
        services_
            .Add<Property>([name, ask = std::move(ask)](engine::Container& services) {
                // The property keeps a reference to the container, which must outlive it, and its
                // own copy of the function, so the factory can run again.
                return std::make_unique<Property>(name, [&services, ask](std::string_view subgroup) {
                    const Question question{services, subgroup};
                    return ask(question.template Answer<Asked>()...);
                });
            })
            .template As<IDynamicProperty>();
    }
    engine::Container& services_;
};

} // namespace game_foundation::dynamic_properties
