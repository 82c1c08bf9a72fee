/*
 * Looks through the system fonts that fontconfig lists and returns the path of the first whose
 * file name matches exactly.
 */
#include <fontconfig/fontconfig.h>

#include "tools/bake_font/bake_font.h"

namespace bake_font {

std::filesystem::path FindFont(const std::string& file_name) {
    const std::unique_ptr<FcConfig, decltype(&FcConfigDestroy)> config(FcInitLoadConfigAndFonts(), FcConfigDestroy);
    const FcFontSet* const installed = config ? FcConfigGetFonts(config.get(), FcSetSystem) : nullptr;
    for (int i = 0; installed && i < installed->nfont; ++i) {
        FcChar8* file = nullptr;
        if (FcPatternGetString(installed->fonts[i], FC_FILE, 0, &file) != FcResultMatch) continue;
        // The string belongs to the pattern, so it is copied into a path before the configuration
        // is destroyed on return.
        const std::filesystem::path path(reinterpret_cast<const char*>(file));
        if (path.filename() == file_name) return path;
    }
    throw std::runtime_error("the font " + file_name + " is not installed");
}

} // namespace bake_font
