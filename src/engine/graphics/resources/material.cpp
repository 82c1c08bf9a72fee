/*
 * Turns value names into numbers and keeps values in short lists that are searched in order. A
 * name's number is its place in one list shared by the whole program, and that list only grows, so
 * a number keeps its meaning.
 */
#include "engine/graphics/resources/material.h"

namespace engine::graphics {

namespace {

std::vector<std::string>& Names() {
    static std::vector<std::string> names;
    return names;
}

// A new name gets the next number: the first is 0, the second 1.
int Number(std::string_view name) {
    auto& names = Names();
    const auto found = std::find(names.begin(), names.end(), name);
    if (found != names.end()) return int(found - names.begin());
    names.emplace_back(name);
    return int(names.size()) - 1;
}

} // namespace

ValueName::ValueName(std::string_view name) : number_(Number(name)) {}
const std::string& ValueName::Text() const { return Names()[size_t(number_)]; }

const ShaderValue* Values::Find(ValueName name) const {
    for (const auto& [known, value] : values_)
        if (known == name) return &value;
    return nullptr;
}

void Values::Set(ValueName name, ShaderValue value) {
    for (auto& [known, old] : values_)
        if (known == name) {
            old = std::move(value);
            return;
        }
    values_.emplace_back(name, std::move(value));
}

void Values::Remove(ValueName name) {
    std::erase_if(values_, [&](const auto& entry) { return entry.first == name; });
}

Values& GlobalValues() {
    static Values values;
    return values;
}

std::vector<std::string>& GlobalKeywords() {
    static std::vector<std::string> keywords;
    return keywords;
}

// The copy has its own lists, but shares the shader and the textures.
std::shared_ptr<Material> Material::Copy() const {
    auto copy = std::make_shared<Material>(shader);
    copy->name = name;
    copy->values = values;
    copy->keywords = keywords;
    return copy;
}

} // namespace engine::graphics
