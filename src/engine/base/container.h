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

// A reference to a service that the container looks up at each use, not in the constructor that takes it.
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

// Converts to whatever service a constructor's parameter asks for. It refuses to become a `Made`, since the copy
// constructor would accept that.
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
    // Destroys the services in the reverse order of their making.
    ~Container();

    // Lets one service be found under further types: `.As<IFirst>().As<ISecond>()`.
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

    // Registers T, to be made from other services when it is first needed.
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
    // Registers a T that needs more than services: `make` creates it.
    template <class T>
    Registration<T> Add(std::function<std::unique_ptr<T>(Container&)> make) {
        return Register<T>([make = std::move(make)](Container& container) -> std::shared_ptr<void> {
            return std::shared_ptr<T>(make(container));
        });
    }
    // Registers an object that exists already and outlives the container.
    template <class T>
    Registration<T> AddExisting(T& object) {
        return Register<T>([&object](Container&) { return std::shared_ptr<void>(&object, [](void*) {}); });
    }
    template <class T>
    Registration<T> AddShared(std::shared_ptr<T> object) {
        return Register<T>([object](Container&) -> std::shared_ptr<void> { return object; });
    }

    // `call` runs in `Build`, when every service has been registered.
    void WhenBuilt(std::function<void(Container&)> call) { when_built_.push_back(std::move(call)); }
    // Call it once every service has been registered.
    void Build();

    // The T that was registered last. Throws `StateError` when there is none, or when making it needs the T itself; the
    // error's text names the chain of services that led there.
    template <class T>
    T& Get() {
        return *static_cast<T*>(Find(typeid(T), Missing::Throw));
    }
    template <class T>
    T* TryGet() {
        return static_cast<T*>(Find(typeid(T), Missing::Null));
    }
    // Every T, in the order of registration. What is registered after the first call is missing in it.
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
    // Wraps two plain functions, which cost the compiler a fraction of what a lambda for each service would.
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
