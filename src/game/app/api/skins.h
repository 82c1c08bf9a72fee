#pragma once

#include "engine/scene/world.h"

namespace app::skins {

struct SkinNotFoundException : engine::KeyError {
    using KeyError::KeyError;
};

// A data asset: the looks of one view by name, such as those of an offer's icon.
class SkinsProvider final : public engine::Asset {
public:
    struct SkinModel {
        std::string skin_name;
        std::shared_ptr<engine::scene::Template> view_template;

        static void Describe(auto& type) {
            type.Field("skin_name", &SkinModel::skin_name);
            type.Field("template", &SkinModel::view_template);
        }
    };
    std::vector<SkinModel> skins;
    std::shared_ptr<engine::scene::Template> default_template;

    // The default one for an unknown name; throws when there is none.
    std::shared_ptr<engine::scene::Template> GetTemplate(std::string_view skin_name) const;

    static void Describe(auto& type) {
        type.Field("skins", &SkinsProvider::skins);
        type.Field("default_template", &SkinsProvider::default_template);
    }
};
using ISkinsProvider = SkinsProvider;

} // namespace app::skins
