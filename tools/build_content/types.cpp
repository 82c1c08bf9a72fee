/*
 * Reads the description of the engine's types from JSON and answers questions about it by name.
 * The constructor fills the table once, and ReadShape turns each description of a field or
 * argument into a Shape. Find, FindClass and FindField return null for an unknown name, while Need
 * and NeedField refuse it with a hint, for names that come from a text.
 */
#include "tools/build_content/types.h"

#include "engine/data/json.h"

namespace build_content {

using engine::Dictionary;
using engine::Value;

namespace {

// Calls itself for the element of a list-like shape. `form` must be there and known, or `value()`
// throws; the other keys are optional.
Shape ReadShape(const Value& json) {
    const auto& data = json.As<Dictionary>();
    Shape shape;
    shape.form = engine::ParseEnum<engine::FieldForm>(data.Find("form")->As<std::string>()).value();
    if (const Value* element = data.Find("element")) shape.element = std::make_shared<Shape>(ReadShape(*element));
    if (const Value* numbers = data.Find("numbers"))
        for (const auto& [name, number] : numbers->As<Dictionary>()) shape.numbers[name] = number.ToInt64();
    if (const Value* types = data.Find("types"))
        for (const Value& name : types->As<engine::List>()) shape.types.push_back(name.As<std::string>());
    return shape;
}

} // namespace

const Shape* TypeDescription::FindField(std::string_view field) const {
    for (const auto& [field_name, shape] : fields)
        if (field_name == field) return &shape;
    return nullptr;
}

// `configs` and the descriptions are copies, as the parsed JSON ends with this constructor.
Types::Types(const std::string& json) {
    const Value read = engine::ReadJson(json);
    configs = read.As<Dictionary>().Find("configs")->As<Dictionary>();
    for (const auto& [name, value] : read.As<Dictionary>().Find("types")->As<Dictionary>()) {
        const auto& data = value.As<Dictionary>();
        TypeDescription& type = types_[name];
        type.name = name;
        const std::string& kind = data.Find("kind")->As<std::string>();
        // Any other word for the kind counts as a record.
        type.kind = kind == "component" ? TypeDescription::Component
                    : kind == "asset"   ? TypeDescription::DataAsset
                                        : TypeDescription::Record;
        for (const auto& [field, shape] : data.Find("fields")->As<Dictionary>())
            type.fields.emplace_back(field, ReadShape(shape));
        // A null argument stands for an operation that takes none, which is how a call with a
        // needless argument is noticed.
        if (const Value* operations = data.Find("operations"))
            for (const auto& [operation, argument] : operations->As<Dictionary>())
                type.operations.emplace_back(operation,
                                             argument.IsNull() ? std::nullopt : std::optional(ReadShape(argument)));
    }
}

const TypeDescription* Types::Find(std::string_view name) const {
    const auto found = types_.find(name);
    return found == types_.end() ? nullptr : &found->second;
}

const TypeDescription* Types::FindClass(std::string_view class_name) const {
    // Compares what follows the last dot, so `Image` finds `ui.Image`; a name without a dot is
    // compared whole, since npos + 1 is 0. The first match wins.
    for (const auto& [name, type] : types_)
        if (name.substr(name.rfind('.') + 1) == class_name) return &type;
    return nullptr;
}

const TypeDescription& Types::Need(const Line& line, const std::string& name, TypeDescription::Kind kind) const {
    const TypeDescription* type = Find(name);
    // A known name of another kind is refused like an unknown one, and the hint offers only names
    // of the wanted kind.
    if (type && type->kind == kind) return *type;
    std::vector<std::string> names;
    for (const auto& [other, described] : types_)
        if (described.kind == kind) names.push_back(other);
    const std::string_view what = kind == TypeDescription::Component   ? "component"
                                  : kind == TypeDescription::DataAsset ? "type of data asset"
                                                                       : "record";
    Refuse(line, "there is no " + std::string(what) + " " + name + Hint(name, names));
}

const Shape& NeedField(const Line& line, const TypeDescription& type, const std::string& field) {
    if (const Shape* shape = type.FindField(field)) return *shape;
    std::vector<std::string> names;
    for (const auto& [name, shape] : type.fields) names.push_back(name);
    Refuse(line, type.name + " has no field " + field + Hint(field, names));
}

} // namespace build_content
