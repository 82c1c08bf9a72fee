#include <fontconfig/fontconfig.h>

#include "tools/bake_font/bake_font.h"

namespace bake_font {

std::filesystem::path FindFont(const std::string& file_name) {
    const FcFontSet* const installed = FcConfigGetFonts(nullptr, FcSetSystem);
    for (int i = 0; installed && i < installed->nfont; ++i) {
        FcChar8* file = nullptr;
        if (FcPatternGetString(installed->fonts[i], FC_FILE, 0, &file) != FcResultMatch) continue;
        const std::filesystem::path path(reinterpret_cast<const char*>(file));
        if (path.filename() == file_name) return path;
    }
    throw std::runtime_error("the font " + file_name + " is not installed");
}

} // namespace bake_font
