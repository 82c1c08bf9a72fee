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

    // By name, such as "German".
    const std::vector<std::string>& Languages() const { return languages_; }
    // Empty before the texts are loaded.
    const std::string& Language() const { return language_; }
    // False when there is no such language.
    bool SetLanguage(const std::string& language);
    // Whatever is shown has another text now.
    Event<> Changed;

    // With its gaps. Empty when there is no such term, which the log tells the first time.
    std::string Find(std::string_view term) const;
    // A value that is itself a term stands for its text. Gaps without a value stay.
    std::string Fill(std::string_view text, const Values& values) const;

private:
    assets::Assets* assets_ = nullptr;
    std::vector<std::string> languages_;
    std::string language_;
    std::shared_ptr<assets::TableAsset> table_;
    mutable std::set<std::string> missed_;
};

} // namespace engine::texts
