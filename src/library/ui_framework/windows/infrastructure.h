// The services that all views share.
#pragma once

#include "library/ui_framework/windows/element_view.h"
#include "library/ui_framework/windows/safe_area.h"

namespace ui_framework::windows {

class RegisteredUiElementsStorage;

// A game can derive a class with more services.
struct BaseViewInfrastructure {
    BaseViewInfrastructure(CanvasSafeAreaHelper& safe_area_helper, RegisteredUiElementsStorage& registered_elements)
        : safe_area_helper(safe_area_helper), registered_elements(registered_elements) {}
    virtual ~BaseViewInfrastructure() = default;

    CanvasSafeAreaHelper& safe_area_helper;
    RegisteredUiElementsStorage& registered_elements;
};

// A component of a view that needs the services. T is the class that the game derived.
template <class T>
struct IInfrastructureResolver {
    virtual ~IInfrastructureResolver() = default;
    virtual void ResolveInfrastructure(T& infrastructure) = 0;
};

struct IInfrastructureHolder {
    virtual ~IInfrastructureHolder() = default;
    virtual BaseViewInfrastructure& Infrastructure() const = 0;
    // Passes the services to the component on this object that needs them, if there is one.
    virtual void Resolve(const SceneObject& view) const = 0;
};

template <std::derived_from<BaseViewInfrastructure> T>
class InfrastructureHolder final : public IInfrastructureHolder {
public:
    explicit InfrastructureHolder(T& infrastructure) : infrastructure_(infrastructure) {}
    T& Infrastructure() const override { return infrastructure_; }
    void Resolve(const SceneObject& view) const override {
        if (auto* const resolver = view.Get<IInfrastructureResolver<T>>())
            resolver->ResolveInfrastructure(infrastructure_);
    }

private:
    T& infrastructure_;
};

} // namespace ui_framework::windows
