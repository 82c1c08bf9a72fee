// What the game says, in the player's language: `world.Part<Texts>()`.
//
//     texts.Fill(texts.Find("Levels/Number"), {{"number", "14"}})
#pragma once

#include "engine/assets/assets.h"
#include "engine/base/event.h"
#include "engine/scene/world.h"

namespace engine::texts {

// What stands in the gaps of a text, such as {number}.
using Values = std::map<std::string, std::string, std::less<>>;
std::vector<std::string> GapsOf(std::string_view text);

class Texts {
public:
    explicit Texts(scene::World&) {}

    // Begins in the language of the device, or in English when the content lacks it.
    void Load(assets::Assets& assets);

    // The names of all languages, such as "German".
    const std::vector<std::string>& Languages() const { return languages_; }
    // Empty before the texts are loaded.
    const std::string& Language() const { return language_; }
    // False when there is no such language.
    bool SetLanguage(const std::string& language);
    // Raised when the language has changed: every text on the screen must be set again.
    Event<> Changed;

    // The text of a term, with its gaps still open. Empty, with one line in the log, when there is no such term.
    std::string Find(std::string_view term) const;
    // Fills the gaps of a text. A value that is the name of a term is replaced by that term's text. Gaps without a
    // value stay open.
    std::string Fill(std::string_view text, const Values& values) const;

private:
    assets::Assets* assets_ = nullptr;
    std::vector<std::string> languages_;
    std::string language_;
    std::shared_ptr<assets::TableAsset> table_;
    mutable std::set<std::string> missed_;
};

} // namespace engine::texts
