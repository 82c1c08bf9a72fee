// The kinds of member that `type.Field` takes. Included by type.h; a room adds a kind by specialising `FieldTraits`.
#pragma once

#include "engine/data/type.h"

namespace engine {

[[noreturn]] void ThrowNotA(std::string_view wanted, const Value& value);

namespace detail {
// Assigns and does not construct, so `to` has to hold a live T already. Nothing here checks that
// the pointers lead to one.
template <class T>
void CopyMember(const void* from, void* to) {
    *static_cast<T*>(to) = *static_cast<const T*>(from);
}
// Hides T behind a plain function, so that code holding just an Object can ask whether a member
// would take it. T may also be an interface that does not derive from Object.
template <class T>
bool Accepts(Object& object) {
    return dynamic_cast<T*>(&object) != nullptr;
}
// Reads a list such as [1, 2.5] into `numbers`, of which a shorter list leaves the last ones as they are.
void ReadNumbers(const Value& value, std::span<float> numbers, std::string_view wanted);
Value WriteNumbers(std::span<const float> numbers);
Color ReadColor(const Value& value);
} // namespace detail

template <class T>
    requires std::is_arithmetic_v<T>
struct FieldTraits<T> {
    static FieldType Make() {
        // Integers are sorted by size and sign: a short has the form Int32, an unsigned char
        // UInt32, and an unsigned type of 8 bytes UInt64.
        constexpr FieldForm form = std::is_same_v<T, bool>     ? FieldForm::Flag
                                   : std::is_same_v<T, float>  ? FieldForm::Float
                                   : std::is_same_v<T, double> ? FieldForm::Double
                                   : sizeof(T) <= 4 ? (std::is_signed_v<T> ? FieldForm::Int32 : FieldForm::UInt32)
                                                    : (std::is_signed_v<T> ? FieldForm::Int64 : FieldForm::UInt64);
        return {.form = form, .copy = detail::CopyMember<T>, .write = Write, .read = Read};
    }
    static Value Write(const void* field) {
        const T value = *static_cast<const T*>(field);
        // Integers under 4 bytes, signed or not, fit in a signed one of 32 bits: 65535 in an
        // unsigned short stays 65535. long long can be a distinct type from std::int64_t despite
        // its equal size, so it is converted to the fixed-width one.
        if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool> && sizeof(T) < 4)
            return std::int32_t(value);
        else if constexpr (std::is_same_v<T, long long> || std::is_same_v<T, unsigned long long>)
            return std::conditional_t<std::is_signed_v<T>, std::int64_t, std::uint64_t>(value);
        else
            return value;
    }
    static void Read(const Value& value, void* field, ReferenceSource*) {
        T& to = *static_cast<T*>(field);
        if constexpr (std::is_same_v<T, bool>) {
            // A number counts as true unless it is 0, so 0.5 gives true. Anything but a flag or
            // number throws.
            const bool* flag = value.If<bool>();
            if (!flag && !value.IsNumber()) ThrowNotA("flag", value);
            to = flag ? *flag : value.ToDouble() != 0;
        } else {
            if (!value.IsNumber()) ThrowNotA("number", value);
            // Unsigned 64-bit values have a path of their own, as those above 9223372036854775807
            // do not fit in a signed 64-bit number.
            if constexpr (std::is_integral_v<T>)
                to =
                    value.If<std::uint64_t>() ? Saturated<T>(value.As<std::uint64_t>()) : Saturated<T>(value.ToInt64());
            else
                to = T(value.ToDouble());
        }
    }
};

template <>
struct FieldTraits<std::string> {
    static FieldType Make() {
        return {.form = FieldForm::Text, .copy = detail::CopyMember<std::string>, .write = Write, .read = Read};
    }
    static Value Write(const void* field) { return *static_cast<const std::string*>(field); }
    static void Read(const Value& value, void* field, ReferenceSource*) {
        if (!value.IsText() && !value.IsNull()) ThrowNotA("text", value);
        *static_cast<std::string*>(field) = value.IsNull() ? "" : value.As<std::string>();
    }
};

template <NamedEnum T>
struct FieldTraits<T> {
    static FieldType Make() {
        return {.form = FieldForm::Enum,
                .enumeration = &EnumerationOf<T>(),
                .copy = detail::CopyMember<T>,
                .write = Write,
                .read = Read};
    }
    static Value Write(const void* field) { return std::int32_t(*static_cast<const T*>(field)); }
    static void Read(const Value& value, void* field, ReferenceSource*) {
        if (!value.IsText() && !value.IsNumber()) ThrowNotA(EnumerationOf<T>().Name(), value);
        // A number is cast as it is and makes an optional that is never empty, so the check below
        // turns away unknown names and no numbers.
        const auto parsed = value.IsText() ? ParseEnum<T>(value.As<std::string>()) : T(value.ToInt64());
        if (!parsed) ThrowNotA(EnumerationOf<T>().Name(), value);
        *static_cast<T*>(field) = *parsed;
    }
};

// Views T as a row of floats, counted by its size: a T of 12 bytes gives 3 numbers. T therefore
// has to consist of floats alone, with no padding or other member.
template <class T, FieldForm form_>
struct NumbersTraits {
    static FieldType Make() { return {.form = form_, .copy = detail::CopyMember<T>, .write = Write, .read = Read}; }
    static Value Write(const void* field) {
        return detail::WriteNumbers({static_cast<const float*>(field), sizeof(T) / sizeof(float)});
    }
    static void Read(const Value& value, void* field, ReferenceSource*) {
        detail::ReadNumbers(value, {static_cast<float*>(field), sizeof(T) / sizeof(float)}, engine::ToText(form_));
    }
};
template <>
struct FieldTraits<Vector2> : NumbersTraits<Vector2, FieldForm::Vector2> {};
template <>
struct FieldTraits<Vector3> : NumbersTraits<Vector3, FieldForm::Vector3> {};
template <>
struct FieldTraits<Vector4> : NumbersTraits<Vector4, FieldForm::Vector4> {};
template <>
struct FieldTraits<Rectangle> : NumbersTraits<Rectangle, FieldForm::Rectangle> {};
template <>
struct FieldTraits<Color> : NumbersTraits<Color, FieldForm::Color> {
    // Keeps the copier and writer of the number types, so a color is written as a list of its
    // floats; the reader alone is replaced.
    static FieldType Make() {
        FieldType type = NumbersTraits::Make();
        type.read = [](const Value& value, void* field, ReferenceSource*) {
            *static_cast<Color*>(field) = detail::ReadColor(value);
        };
        return type;
    }
};

template <>
struct FieldTraits<Value> {
    static FieldType Make() {
        return {.form = FieldForm::Any,
                .copy = detail::CopyMember<Value>,
                .write = [](const void* field) { return *static_cast<const Value*>(field); },
                .read = [](const Value& value, void* field, ReferenceSource*) { *static_cast<Value*>(field) = value; }};
    }
};

// A map of values of any kind, in the order in which they were written.
template <>
struct FieldTraits<Dictionary> {
    static FieldType Make() {
        return {.form = FieldForm::Map,
                .element = &FieldTypeOf<Value>(),
                .copy = detail::CopyMember<Dictionary>,
                .write = [](const void* field) -> Value { return *static_cast<const Dictionary*>(field); },
                .read = Read};
    }
    static void Read(const Value& value, void* field, ReferenceSource*) {
        if (!value.IsDictionary() && !value.IsNull()) ThrowNotA("dictionary", value);
        *static_cast<Dictionary*>(field) = value.IsNull() ? Dictionary() : value.As<Dictionary>();
    }
};

template <class T>
struct FieldTraits<std::vector<T>> {
    static FieldType Make() {
        return {.form = FieldForm::List, .element = &FieldTypeOf<T>(), .copy = Copy, .write = Write, .read = Read};
    }
    // Goes item by item because the copier of an item can do more than assign: a Ref may be led to
    // the copied object.
    static void Copy(const void* from, void* to) {
        const auto& source = *static_cast<const std::vector<T>*>(from);
        auto& items = *static_cast<std::vector<T>*>(to);
        // Plain numbers need no such step. std::vector<bool> has to come this way too, as its
        // items are packed and have no address to hand to a copier.
        if constexpr (std::is_trivially_copyable_v<T> && std::is_arithmetic_v<T>) {
            items = source;
        } else {
            items.resize(source.size());
            for (std::size_t i = 0; i < source.size(); ++i) FieldTypeOf<T>().copy(&source[i], &items[i]);
        }
    }
    static Value Write(const void* field) {
        List list;
        for (const T& item : *static_cast<const std::vector<T>*>(field)) list.push_back(ToValue<T>(item));
        return list;
    }
    // Old items go first, so null gives an empty list, and a value of the wrong kind throws with
    // the list already empty.
    static void Read(const Value& value, void* field, ReferenceSource* references) {
        auto& items = *static_cast<std::vector<T>*>(field);
        items.clear();
        if (value.IsNull()) return;
        const List* list = value.If<List>();
        if (!list) ThrowNotA("list", value);
        items.reserve(list->size());
        for (const Value& item : *list) {
            // An item is read into a local and moved in when complete. If it throws, the items
            // before it stay and this one is not added.
            T read{};
            FieldTypeOf<T>().read(item, &read, references);
            items.push_back(std::move(read));
        }
    }
};

template <class T>
struct FieldTraits<std::map<std::string, T>> {
    using Map = std::map<std::string, T>;
    static FieldType Make() {
        return {.form = FieldForm::Map, .element = &FieldTypeOf<T>(), .copy = Copy, .write = Write, .read = Read};
    }
    static void Copy(const void* from, void* to) {
        auto& map = *static_cast<Map*>(to);
        map.clear();
        for (const auto& [key, item] : *static_cast<const Map*>(from)) FieldTypeOf<T>().copy(&item, &map[key]);
    }
    static Value Write(const void* field) {
        Dictionary dictionary;
        for (const auto& [key, item] : *static_cast<const Map*>(field)) dictionary.Append(key, ToValue<T>(item));
        return dictionary;
    }
    static void Read(const Value& value, void* field, ReferenceSource* references) {
        auto& map = *static_cast<Map*>(field);
        map.clear();
        if (value.IsNull()) return;
        const Dictionary* dictionary = value.If<Dictionary>();
        if (!dictionary) ThrowNotA("dictionary", value);
        // The item is made before it is read, so one that throws stays in the map, unlike in a
        // list.
        for (const auto& [key, item] : *dictionary) FieldTypeOf<T>().read(item, &map[key], references);
    }
};

// A member that is itself a described struct.
template <Described T>
    requires(!std::is_base_of_v<Object, T>)
struct FieldTraits<T> {
    // Stores a function that fetches the description and does not call it here. A struct with a
    // list of its own type can thus be described without asking for a description that is still
    // being built.
    static FieldType Make() {
        return {.form = FieldForm::Record,
                .target = &typeid(T),
                .record = []() -> const Type& { return TypeOf<T>(); },
                .copy = Copy,
                .write = [](const void* field) -> Value { return TypeOf<T>().Write(field); },
                .read = Read};
    }
    // Where the type has a `loaded` hook, it runs on the copy after the fields are in place, so it
    // can rely on them.
    static void Copy(const void* from, void* to) {
        const Type& type = TypeOf<T>();
        type.CopyFields(from, to);
        if (type.loaded) type.loaded(to);
    }
    static void Read(const Value& value, void* field, ReferenceSource* references) {
        // Null leaves the struct as it is, unlike texts, lists and maps, which null empties.
        if (value.IsNull()) return;
        const Dictionary* data = value.If<Dictionary>();
        if (!data) ThrowNotA(TypeOf<T>().name, value);
        TypeOf<T>().Read(*data, field, references);
    }
};

// A reference to an object. When a tree of objects is copied, a reference within the tree leads to the copy, and any
// other stays as it is.
template <class T>
struct FieldTraits<Ref<T>> {
    // The writer gives null for any reference, so written data does not tell where a Ref leads.
    static FieldType Make() {
        return {.form = FieldForm::ObjectReference,
                .target = &typeid(T),
                .accepts = detail::Accepts<T>,
                .copy = Copy,
                .write = [](const void*) { return Value(); },
                .read = Read};
    }
    // Depends on `Object::copy` being set throughout the tree before members are copied: a target
    // whose `copy` is still null keeps the reference to the original, which is assigned first.
    static void Copy(const void* from, void* to) {
        const auto& source = *static_cast<const Ref<T>*>(from);
        auto& reference = *static_cast<Ref<T>*>(to);
        reference = source;
        T* const target = source.Get();
        if (!target) return;
        Object* object;
        // T may be an interface beside Object. The dynamic cast then finds the Object part, or
        // gives null for a target without one, and the reference stays as assigned.
        if constexpr (std::is_base_of_v<Object, T>)
            object = target;
        else
            object = dynamic_cast<Object*>(target);
        if (!object || !object->copy) return;
        // The copy has the same type, so the part that is a T lies at the same place in it.
        const auto distance = reinterpret_cast<char*>(target) - reinterpret_cast<char*>(object);
        // If the T part lies 16 bytes behind the Object part, the result is the address of the
        // copy's Object part plus 16.
        reference = Ref<T>(reinterpret_cast<T*>(reinterpret_cast<char*>(object->copy) + distance));
    }
    static void Read(const Value& value, void* field, ReferenceSource* references) {
        auto& reference = *static_cast<Ref<T>*>(field);
        // Cleared first, so null data, a missing source or an object that is not found leave an
        // empty reference without an error. An object of the wrong type throws.
        reference = nullptr;
        Object* const object = references && !value.IsNull() ? references->FindObject(value) : nullptr;
        if (!object) return;
        T* const target = dynamic_cast<T*>(object);
        if (!target) ThrowNotA(NameOf(typeid(T)), value);
        reference = Ref<T>(target);
    }
};

// A shared asset; or a shared object of any listed type, which data names under the key "type".
template <class T>
struct FieldTraits<std::shared_ptr<T>> {
    // Chooses among three ways to store: an asset as its guid, another polymorphic object as a
    // dictionary with its type's name, and a plain struct as its own value.
    static constexpr bool is_asset = std::is_base_of_v<Asset, T>;
    static FieldType Make() {
        // CopyMember copies the pointer, so a copied member shares its object with the original.
        FieldType type{.form = is_asset ? FieldForm::Asset : FieldForm::SharedRecord,
                       .target = &typeid(T),
                       .copy = detail::CopyMember<std::shared_ptr<T>>,
                       .write = Write,
                       .read = Read};
        if constexpr (std::is_polymorphic_v<T>)
            type.accepts = detail::Accepts<T>;
        else
            type.record = []() -> const Type& { return TypeOf<T>(); };
        return type;
    }
    static Value Write(const void* field) {
        const auto& shared = *static_cast<const std::shared_ptr<T>*>(field);
        if (!shared) return {};
        if constexpr (is_asset) {
            return shared->guid;
        } else if constexpr (std::is_polymorphic_v<T>) {
            for (const auto& [name, type] : TypeList::Common().All()) {
                // The exact type counts: an object whose own class is not in the list is written
                // as null, even if a base of it is listed.
                if (*type->id != typeid(*shared)) continue;
                Dictionary data{{"type", name}};
                // The cast to void gives the start of the whole object, which the description of
                // its real type works from; the T part may lie further inside.
                for (const auto& [key, value] : type->Write(dynamic_cast<const void*>(shared.get()))) data[key] = value;
                return data;
            }
            return {};
        } else {
            return ToValue<T>(*shared);
        }
    }
    static void Read(const Value& value, void* field, ReferenceSource* references) {
        auto& shared = *static_cast<std::shared_ptr<T>*>(field);
        shared = nullptr;
        if (value.IsNull()) return;
        if constexpr (is_asset) {
            const std::shared_ptr<Asset> asset = references ? references->FindAsset(value) : nullptr;
            shared = std::dynamic_pointer_cast<T>(asset);
            // An asset that is not found leaves null without an error; one of another type throws.
            if (asset && !shared) ThrowNotA(NameOf(typeid(T)), value);
        } else if constexpr (std::is_polymorphic_v<T>) {
            const Dictionary* data = value.If<Dictionary>();
            const Value* name = data ? data->Find("type") : nullptr;
            const Type* type = name && name->IsText() ? TypeList::Common().Find(name->As<std::string>()) : nullptr;
            if (type && type->share) shared = std::dynamic_pointer_cast<T>(type->share());
            // `shared` is set only if the data, the type's name and the type were found, so this
            // one check also covers the pointers used below. It fails as well for a listed type
            // that is no T.
            if (!shared) ThrowNotA(NameOf(typeid(T)), value);
            type->Read(*data, dynamic_cast<void*>(shared.get()), references);
        } else {
            shared = std::make_shared<T>();
            ReadValue(value, *shared, references);
        }
    }
};

} // namespace engine
