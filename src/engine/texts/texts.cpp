/*
 * Keeps the table of texts for one language and turns terms into finished strings. `Load` comes
 * first, since it notes the assets and the language names that `SetLanguage` needs to swap the
 * table. `Find` reads the raw text and `Fill` closes its gaps.
 */
#include "engine/texts/texts.h"

#include "engine/base/log.h"
#include "engine/device/device.h"

namespace engine::texts {

static constexpr std::string_view folder = "Texts";

// Hands every part of the text on: what is between gaps, and the names in them.
template <class Plain, class Gap>
static void ForEachPart(std::string_view text, Plain plain, Gap gap) {
    // "Level {number}!" gives the plain "Level ", the gap "number" and the plain "!". A brace that
    // is never closed stays plain text.
    for (std::size_t open = text.find('{'), close; open != text.npos; open = text.find('{')) {
        close = text.find('}', open);
        if (close == text.npos) break;
        plain(text.substr(0, open));
        gap(text.substr(open + 1, close - open - 1));
        text.remove_prefix(close + 1);
    }
    plain(text);
}

std::vector<std::string> GapsOf(std::string_view text) {
    std::vector<std::string> gaps;
    ForEachPart(text, [](auto) {}, [&](std::string_view name) { gaps.emplace_back(name); });
    return gaps;
}

void Texts::Load(assets::Assets& assets) {
    assets_ = &assets;
    languages_ = assets.ResourceNames(folder);
    if (!SetLanguage(ToText(device::SystemLanguage()))) SetLanguage("English");
}

bool Texts::SetLanguage(const std::string& language) {
    // The list is empty before `Load`, so this also keeps a null `assets_` from being used.
    if (std::ranges::count(languages_, language) == 0) return false;
    if (language == language_) return true;
    auto table = assets_->Resource<assets::TableAsset>(std::string(folder) + "/" + language);
    if (!table) return false;
    // Replaced only once the new table is there, and before the event, because listeners read it
    // at once.
    table_ = std::move(table);
    language_ = language;
    Changed.RaiseToEach();
    return true;
}

std::string Texts::Find(std::string_view term) const {
    const Value* const text = table_ ? table_->entries.Find(term) : nullptr;
    // `missed_` outlives a change of language, so a term is logged once in all.
    if (!text && missed_.emplace(term).second) LogWarning("texts.Texts", "there is no text " + std::string(term));
    return text ? text->As<std::string>() : "";
}

std::string Texts::Fill(std::string_view text, const Values& values) const {
    std::string filled;
    ForEachPart(
        text, [&](std::string_view plain) { filled += plain; },
        [&](std::string_view name) {
            // A term's text put in here is not filled again: its own gaps stay open.
            const auto value = values.find(name);
            if (value == values.end())
                filled.append("{").append(name).append("}");
            else if (table_ && table_->entries.Has(value->second))
                filled += Find(value->second);
            else
                filled += value->second;
        });
    return filled;
}

} // namespace engine::texts
