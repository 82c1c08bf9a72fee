/*
 * Declares the lookup of references by name and the factory that builds on it. Both hold plain
 * references to what their constructors receive, so the tables, the assets and the world must
 * outlive them.
 */
#pragma once

#include "engine/assets/assets.h"
#include "game/app/api/resources.h"
#include "game/app/resources/settings.h"

namespace app::resources {

class ResourceManager final : public IResourceManager {
public:
    explicit ResourceManager(TemplateReferencesModel& table) : table_(table) {}
    // Of two entries with the same name, the earlier one counts.
    bundles::references::SceneObjectReference GetResource(std::string_view name) const override;

private:
    TemplateReferencesModel& table_;
};

class TemplateFactory final : public ITemplateFactory {
public:
    TemplateFactory(IResourceManager& references, TemplateFoldersProvider& folders, engine::assets::Assets& assets,
                    engine::scene::World& world)
        : references_(references), folders_(folders), assets_(assets), world_(world) {}

    using ITemplateFactory::Create;
    engine::scene::SceneObject* Create(TemplateType type) override;
    // Null when none of the folders has such a template, as with the overload by type; callers
    // have to check.
    engine::scene::SceneObject* Create(std::string_view name) override;
    // The callback may be empty, and it is not called when the instantiation yields no object. An
    // unknown name throws `ArgumentError`.
    void CreateAsync(std::string_view name, std::function<void(engine::scene::SceneObject&)> on_created) override;

private:
    // `asked_by` is for the log.
    engine::scene::SceneObject* CopyFromFolders(const std::string& name, const std::string& asked_by);

    IResourceManager& references_;
    TemplateFoldersProvider& folders_;
    engine::assets::Assets& assets_;
    engine::scene::World& world_;
};

} // namespace app::resources
