/*
 * Finds a skin's template by name: the first match wins, an unknown name gets the default, and
 * without a default an exception is thrown.
 */
#include "game/app/api/skins.h"

namespace app::skins {

std::shared_ptr<engine::scene::Template> SkinsProvider::GetTemplate(std::string_view skin_name) const {
    const auto found = std::ranges::find(skins, skin_name, &SkinModel::skin_name);
    if (found != skins.end()) return found->view_template;
    if (default_template) return default_template;
    throw SkinNotFoundException("Skin '" + std::string(skin_name) + "' was not found in config " + name + ".");
}

} // namespace app::skins
