/*
 * Finds the object for the consent popup and raises OnPopupCreatedEvent with it before
 * ProvidePopup returns. Choose tries the object, the function and the path in turn and skips a
 * source whose object carries no view; the default resource comes last and is taken without that
 * condition.
 */
#include "library/consent/popup/provider.h"

#include "engine/scene/world.h"
#include "library/consent/popup/view.h"

namespace consent::popup {

bool PopupProvider::ProvidePopup() {
    SceneObject* const chosen = Choose();
    engine::scene::World* const world = engine::scene::World::Current();
    if (!chosen || !world) return false;
    // An object that already stands in the world is used itself; a copy would leave two of it.
    const bool is_template = !chosen->IsInWorld();
    SceneObject& popup = is_template ? world->Copy(*chosen) : *chosen;
    popup.KeepAcrossScenes();
    core::logging::LogBuilder(core::logging::IsInfo(logger_.get(), this)).AddNode("IsCopy", is_template).Build();
    OnPopupCreatedEvent.RaiseToEach(&popup);
    return true;
}

SceneObject* PopupProvider::Choose() {
    if (sources_.object && CarriesView(&*sources_.object, "object")) return &*sources_.object;
    if (sources_.function)
        if (SceneObject* const made = sources_.function(); CarriesView(made, "function")) return made;
    if (!sources_.resource_path.empty())
        if (SceneObject* const loaded = Load(sources_.resource_path); CarriesView(loaded, "path")) return loaded;
    return Load(default_popup_path);
}

SceneObject* PopupProvider::Load(const std::string& path) {
    const auto pattern = resources_ ? resources_->Resource<engine::scene::Template>(path) : nullptr;
    core::logging::LogBuilder(core::logging::IsDebug(logger_.get(), this)).AddNode(path, pattern != nullptr).Build();
    // Keeps the template alive while its root is in use, since the local pointer gives up its
    // share at the return. The next load replaces it.
    loaded_ = pattern;
    return pattern ? pattern->Root() : nullptr;
}

bool PopupProvider::CarriesView(const SceneObject* object, const char* source) const {
    const bool has_view = object && object->Get<IPersonalDataConsentView>();
    core::logging::LogBuilder(core::logging::IsDebug(logger_.get(), this, source))
        .AddNode("Object", object != nullptr)
        .AddNode("View", has_view)
        .Build();
    return has_view;
}

} // namespace consent::popup
