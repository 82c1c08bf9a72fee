// Where the object of the consent popup comes from.
#pragma once

#include "engine/assets/assets.h"
#include "engine/base/event.h"
#include "engine/scene/scene_object.h"
#include "library/core/logging/logging.h"

namespace consent::popup {

using engine::scene::SceneObject;

constexpr const char* default_popup_path = "GDPRPopup";

class IPopupProvider {
public:
    virtual ~IPopupProvider() = default;

    // False when there is no popup. Otherwise the event is raised, now or later.
    virtual bool ProvidePopup() = 0;
    // Raised with an object in the world, or with null when there is no popup after all.
    engine::Event<SceneObject*> OnPopupCreatedEvent;
};

// Takes the first of its sources whose object carries a view, else the resource "GDPRPopup". A template is copied.
class PopupProvider final : public IPopupProvider {
public:
    struct Sources {
        engine::Ref<SceneObject> object;
        std::function<SceneObject*()> function;
        std::string resource_path;
    };
    explicit PopupProvider(Sources sources) : sources_(std::move(sources)) {}

    void SetLogger(std::shared_ptr<core::logging::ILogging> logger) { logger_ = std::move(logger); }
    // Popups are loaded from these resources. Without them no path is found.
    void SetResources(std::shared_ptr<engine::assets::Assets> resources) { resources_ = std::move(resources); }
    bool ProvidePopup() override;

private:
    SceneObject* Choose();
    SceneObject* Load(const std::string& path);
    bool CarriesView(const SceneObject* object, const char* source) const;

    const Sources sources_;
    std::shared_ptr<core::logging::ILogging> logger_;
    std::shared_ptr<engine::assets::Assets> resources_;
    std::shared_ptr<engine::Asset> loaded_;
};

} // namespace consent::popup
