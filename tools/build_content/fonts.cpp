/*
 * Bakes a font from a recipe and keeps the result in the cache under a digest of what went into
 * it: the baking sources, the bytes of the font files and the letters. Whatever changes the result
 * has to go into `key`, or an outdated font would be found again.
 */
#include "tools/build_content/fonts.h"

#include "engine/base/text.h"
#include "tools/bake_font/bake_font.h"

namespace build_content {

std::string BakeFont(const Yaml& recipe, std::set<char32_t> letters, const fs::path& cache) {
    const std::vector<std::string> keys{"fonts", "letters"};
    for (const auto& [key, value] : recipe.entries)
        if (std::ranges::find(keys, key) == keys.end()) Refuse(value, "a font has no " + key + Hint(key, keys));

    // Who changes how letters are baked changes the cached ones, too.
    std::string key;
    for (const char* source : {"tools/bake_font/bake_font.cpp", "src/engine/graphics/resources/font_file.cpp"})
        key += ReadFile(fs::path(SOURCE_FOLDER) / source);
    bake_font::Recipe baked;
    if (const Yaml* fonts = recipe.Find("fonts")) {
        for (const Yaml& font : fonts->items) {
            try {
                baked.fonts.push_back(bake_font::FindFont(font.text));
            } catch (const std::runtime_error& missing) {
                Refuse(font, missing.what());
            }
            key += ReadFile(baked.fonts.back());
        }
    }
    if (baked.fonts.empty()) Refuse(recipe, "a font needs \"fonts\": the files that give it letters");
    if (const Yaml* ranges = recipe.Find("letters")) {
        for (const Yaml& range : ranges->items) {
            std::string_view text = range.text;
            // "az" gives a and z and leaves nothing over. An empty text becomes 1 and 0, and "a"
            // becomes a and 0, so both fail as first > last; "abc" fails because c is left.
            const char32_t first = text.empty() ? 1 : engine::TakeCharacter(text);
            const char32_t last = text.empty() ? 0 : engine::TakeCharacter(text);
            if (first > last || !text.empty())
                Refuse(range, "letters are named by the first and the last, such as \"az\"");
            for (char32_t letter = first; letter <= last; ++letter) letters.insert(letter);
        }
    }
    // The set is sorted and without duplicates, so overlapping or reordered ranges lead to the
    // same key.
    for (const char32_t letter : letters) {
        baked.characters += letter;
        engine::AppendCharacter(key, letter);
    }

    const fs::path cached = cache / Md5(key);
    if (!fs::exists(cached)) {
        const auto bytes = engine::graphics::WriteFont(bake_font::Bake(baked));
        WriteFile(cached, {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    }
    return ReadFile(cached);
}

} // namespace build_content
