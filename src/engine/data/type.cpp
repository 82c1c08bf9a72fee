/*
 * Moves the described fields of an object from and to a dictionary, and keeps the list by which
 * data names types. Reading and writing walk the fields in order and leave each member to its
 * field type. Number lists and colours share one way of refusing a value, a `FormatError` that
 * tells what was wanted and what was found.
 */
#include "engine/data/type.h"

#include <cstdlib>

#include "engine/base/text.h"

namespace engine {

const Field* Type::FindField(std::string_view field_name) const {
    for (const Field& field : fields)
        if (field.name == field_name) return &field;
    return nullptr;
}
const Operation* Type::FindOperation(std::string_view operation_name) const {
    for (const Operation& operation : operations)
        if (operation.name == operation_name) return &operation;
    return nullptr;
}

// A value that can't be read ends the loop: the fields before it stay filled, and `loaded` isn't
// called.
void Type::Read(const Dictionary& data, void* object, ReferenceSource* references) const {
    for (const Field& field : fields) {
        const Value* value = data.Find(field.name);
        if (!value) continue;
        try {
            field.type->read(*value, field.In(object), references);
        } catch (const FormatError& error) {
            // When reading nests, each level puts its own name in front, so the message begins
            // with the outermost field.
            throw FormatError(field.name + ": " + error.what());
        }
    }
    if (loaded) loaded(object);
}

Dictionary Type::Write(const void* object) const {
    Dictionary data;
    for (const Field& field : fields) data.Append(field.name, field.type->write(field.In(object)));
    return data;
}

static std::string NameInData(const std::type_info& type) {
    std::string name = Replaced(NameOf(type), "(anonymous namespace)::", "");
    if (const std::size_t open = name.find('<'); open != name.npos)
        name = name.substr(open + 1, name.rfind('>') - open - 1);
    const std::size_t last = name.rfind("::");
    if (last == name.npos) return name;
    // `engine::ui::Text` becomes `engine::ui.Text`, then loses all up to its last colon. With no
    // colon left, `npos + 1` wraps to 0 and the whole name stays.
    name.replace(last, 2, ".");
    return name.substr(name.rfind(':') + 1);
}

void TypeList::Add(Type& type) {
    std::string name = NameInData(*type.id);
    const auto [place, is_new] = types_.emplace(name, &type);
    // The same type may be added again. Another type under that name throws before `type.name` is
    // changed.
    if (!is_new && place->second != &type) throw ArgumentError("two types are called " + name);
    type.name = std::move(name);
}
const Type* TypeList::Find(std::string_view name) const {
    const auto found = types_.find(name);
    return found == types_.end() ? nullptr : found->second;
}
TypeList& TypeList::Common() {
    static TypeList list;
    return list;
}

void ThrowNotA(std::string_view wanted, const Value& value) {
    std::string found(NameOf(value.Kind()));
    if (value.IsText()) found = "\"" + value.As<std::string>() + "\"";
    if (value.IsNumber()) found = ToText(value.ToDouble());
    throw FormatError(std::string(wanted) + " expected, found " + found);
}

namespace detail {

// A shorter list leaves the rest as they were: two items for four numbers set the first two. A
// longer one is refused before anything is written.
void ReadNumbers(const Value& value, std::span<float> numbers, std::string_view wanted) {
    const List* list = value.If<List>();
    if (!list || list->size() > numbers.size()) ThrowNotA(wanted, value);
    for (std::size_t i = 0; i < list->size(); ++i) {
        if (!(*list)[i].IsNumber()) ThrowNotA("number", (*list)[i]);
        numbers[i] = float((*list)[i].ToDouble());
    }
}

Value WriteNumbers(std::span<const float> numbers) { return List(numbers.begin(), numbers.end()); }

Color ReadColor(const Value& value) {
    if (!value.IsText()) {
        Color color;
        ReadNumbers(value, {&color.r, 4}, "colour");
        return color;
    }
    const auto color = Color::Parse(value.As<std::string>());
    if (!color) ThrowNotA("colour", value);
    return *color;
}

} // namespace detail
} // namespace engine
