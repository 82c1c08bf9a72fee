// What the program understands: its components, data types and enumerations, as `list_types` prints them.
#pragma once

#include <map>
#include <memory>
#include <optional>

#include "engine/data/type.h"
#include "tools/build_content/yaml.h"

namespace build_content {

struct TypeDescription;

// Which values a field or an argument can have.
struct Shape {
    engine::FieldForm form = engine::FieldForm::Any;
    std::shared_ptr<const Shape> element;        // of a list or map
    std::map<std::string, std::int64_t> numbers; // the names of an enumeration
    // Names of types: of the record, of what a shared record may be, of the components that a reference may lead to and
    // of the kinds of asset that fit. An object reference without any leads to the scene object itself.
    std::vector<std::string> types;
};

struct TypeDescription {
    enum Kind { Component, DataAsset, Record };

    std::string name;
    Kind kind = Record;
    std::vector<std::pair<std::string, Shape>> fields;
    std::vector<std::pair<std::string, std::optional<Shape>>> operations; // with their argument

    const Shape* FindField(std::string_view field) const;
};

class Types {
public:
    explicit Types(const std::string& json);

    // Null when there is no such type.
    const TypeDescription* Find(std::string_view name) const;
    // The first type of a class, in whatever room; null when there is none.
    const TypeDescription* FindClass(std::string_view class_name) const;
    // The type of this name and kind. Refuses a name that does not exist, and suggests a similar one.
    const TypeDescription& Need(const Line& line, const std::string& name, TypeDescription::Kind kind) const;

    // What each config may hold: see `CheckConfig`.
    engine::Dictionary configs;

private:
    std::map<std::string, TypeDescription, std::less<>> types_;
};

// The field of this name. Refuses a name that does not exist, and suggests a similar one.
const Shape& NeedField(const Line& line, const TypeDescription& type, const std::string& field);

} // namespace build_content
