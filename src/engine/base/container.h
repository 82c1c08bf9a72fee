// Services: objects that live as long as the application and know each other by reference.
//
//     container.Add<CampaignFacade>().As<ICampaignFacade>().As<IMementoController>();
//
// What a class needs is written once, as the parameters of its constructor: `T&` is the service T, and
// `const std::vector<T*>&` is everything registered as T, in the order of registration. Where two need each other, one
// takes a `Later<T>`. Nothing is made before it is first asked for. A constructor stores its references and does
// nothing else: half the services exist before any of them was started.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/base/errors.h"

namespace engine {

class Container;

// A service that is looked for when it is used.
template <class T>
class Later {
public:
    explicit Later(Container& container) : container_(&container) {}
    T* operator->() const;
    T& operator*() const { return *operator->(); }

private:
    Container* container_;
};

namespace detail {

// Turns into whatever a constructor's parameter asks for. `Made` itself is refused, or it would be its own copy.
template <class Made>
struct Parameter {
    Container& container;
    template <class T>
        requires(!std::is_same_v<std::remove_cv_t<T>, Made>)
    operator T&() const;
    template <class T>
    operator Later<T>() const {
        return Later<T>(container);
    }
};

template <class T, class... Parameters>
constexpr std::size_t CountParameters() {
    static_assert(sizeof...(Parameters) <= 30, "this class can't be made from services alone; give a function");
    if constexpr (requires { T(std::declval<Parameters>()...); } && sizeof...(Parameters) > 0)
        return sizeof...(Parameters);
    else if constexpr (sizeof...(Parameters) == 0 && std::is_default_constructible_v<T>)
        return 0;
    else
        return CountParameters<T, Parameters..., Parameter<T>>();
}

} // namespace detail

class Container {
public:
    Container() = default;
    Container(const Container&) = delete;
    Container& operator=(const Container&) = delete;
    // What was made last ends first.
    ~Container();

    // One object under as many types as wanted.
    template <class Made>
    class Registration {
    public:
        template <class T>
        Registration& As() {
            container_.AddUnder(typeid(T), place_,
                                [](void* object) -> void* { return static_cast<T*>(static_cast<Made*>(object)); });
            return *this;
        }

    private:
        friend class Container;
        Registration(Container& container, std::size_t place) : container_(container), place_(place) {}
        Container& container_;
        std::size_t place_;
    };

    // Made from other services when first needed, also known under its own type.
    template <class T>
    Registration<T> Add() {
        // A service that shares itself needs an owner that knows its type.
        if constexpr (requires(T& service) { service.weak_from_this(); }) {
            return Add<T>([](Container& container) { return Make<T>(container); });
        } else {
            const auto make = [](Container& container) -> void* { return Make<T>(container).release(); };
            const auto end = [](void* object) { delete static_cast<T*>(object); };
            return Register<T>(Maker(make, end));
        }
    }
    // Made by a function, for classes that need more than services.
    template <class T>
    Registration<T> Add(std::function<std::unique_ptr<T>(Container&)> make) {
        return Register<T>([make = std::move(make)](Container& container) -> std::shared_ptr<void> {
            return std::shared_ptr<T>(make(container));
        });
    }
    // An object that is there already and lives longer than the container.
    template <class T>
    Registration<T> AddExisting(T& object) {
        return Register<T>([&object](Container&) { return std::shared_ptr<void>(&object, [](void*) {}); });
    }
    template <class T>
    Registration<T> AddShared(std::shared_ptr<T> object) {
        return Register<T>([object](Container&) -> std::shared_ptr<void> { return object; });
    }

    // What has to be set up as soon as everything is registered.
    void WhenBuilt(std::function<void(Container&)> call) { when_built_.push_back(std::move(call)); }
    // Everything is registered.
    void Build();

    // Throws `StateError` when nobody registered a T, or when making one needs itself; the text names the chain. Of
    // several, the last one registered.
    template <class T>
    T& Get() {
        return *static_cast<T*>(Find(typeid(T), Missing::Throw));
    }
    template <class T>
    T* TryGet() {
        return static_cast<T*>(Find(typeid(T), Missing::Null));
    }
    // In the order of registration. Nobody can join them afterwards.
    template <class T>
    const std::vector<T*>& GetAll() {
        auto& all = lists_[typeid(T)];
        if (!all) {
            auto list = std::make_shared<std::vector<T*>>();
            for (void* const object : FindAll(typeid(T))) list->push_back(static_cast<T*>(object));
            all = list;
        }
        return *std::static_pointer_cast<std::vector<T*>>(all);
    }

    // A new object from the services that its constructor names; the caller owns it.
    template <class T>
    static std::unique_ptr<T> Make(Container& container) {
        return MakeWith<T>(container, std::make_index_sequence<detail::CountParameters<T>()>());
    }

private:
    struct Service {
        std::string name;
        std::function<std::shared_ptr<void>(Container&)> make;
        std::shared_ptr<void> object;
        bool is_being_made = false;
    };
    struct Face {
        std::size_t place;
        void* (*cast)(void*);
    };
    enum class Missing { Throw, Null };
    class Link;

    template <class T, std::size_t... I>
    static std::unique_ptr<T> MakeWith(Container& container, std::index_sequence<I...>) {
        return std::make_unique<T>((void(I), detail::Parameter<T>{container})...);
    }
    template <class T>
    Registration<T> Register(std::function<std::shared_ptr<void>(Container&)> make) {
        Registration<T> registration(*this, AddService(typeid(T), std::move(make)));
        registration.template As<T>();
        return registration;
    }
    // For the usual service. With plain functions it costs the compiler a fraction of what closures do.
    static std::function<std::shared_ptr<void>(Container&)> Maker(void* (*make)(Container&), void (*end)(void*));
    std::size_t AddService(const std::type_info& type, std::function<std::shared_ptr<void>(Container&)> make);
    void AddUnder(const std::type_info& type, std::size_t place, void* (*cast)(void*));
    void* Find(const std::type_info& type, Missing missing);
    std::vector<void*> FindAll(const std::type_info& type);
    void* Made(const Face& face);

    std::vector<std::unique_ptr<Service>> services_;
    std::unordered_map<std::type_index, std::vector<Face>> faces_;
    std::unordered_map<std::type_index, std::shared_ptr<void>> lists_;
    std::vector<Service*> order_made_;
    std::vector<std::function<void(Container&)>> when_built_;
    std::vector<std::string> chain_;
};

template <class T>
T* Later<T>::operator->() const {
    return &container_->Get<T>();
}

template <class Made>
template <class T>
    requires(!std::is_same_v<std::remove_cv_t<T>, Made>)
detail::Parameter<Made>::operator T&() const {
    using Plain = std::remove_const_t<T>;
    if constexpr (requires {
                      typename Plain::value_type;
                      requires std::is_pointer_v<typename Plain::value_type>;
                  })
        return const_cast<Plain&>(container.GetAll<std::remove_pointer_t<typename Plain::value_type>>());
    else if constexpr (std::is_same_v<Plain, Container>)
        return container;
    else
        return container.Get<Plain>();
}

} // namespace engine
