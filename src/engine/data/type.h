// Describes a type once, for templates, data assets, saved JSON and debugging alike:
//
//     struct Spinner : scene::Component {
//         float speed = 90;
//         void Stop();
//
//         static void Describe(auto& type) {
//             type.Field("speed", &Spinner::speed);
//             type.Operation("Stop", &Spinner::Stop);
//         }
//     };
//
// A value that data leaves out keeps what the member begins with. What a type inherits is described by
// `type.template Base<Parent>()`, first. A type that wants to know when its fields were filled has `void OnLoaded()`.
#pragma once

#include <bit>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/base/enumeration.h"
#include "engine/base/geometry.h"
#include "engine/base/numbers.h"
#include "engine/base/object.h"
#include "engine/base/type_name.h"
#include "engine/data/asset.h"
#include "engine/data/value.h"

namespace engine {

class Type;

NAMED_ENUM(FieldForm, int, Flag, Int32, Int64, UInt32, UInt64, Float, Double, Text, Enum, Vector2, Vector3, Vector4,
           Rectangle, Color, Any, List, Map, Record, SharedRecord, ObjectReference, Asset, AssetGuid, Calls, Term)

// Finds what references in data stand for.
class ReferenceSource {
public:
    virtual ~ReferenceSource() = default;
    virtual Object* FindObject(const Value& reference) = 0;
    virtual std::shared_ptr<Asset> FindAsset(const Value& reference) = 0;
};

// How one kind of member is copied, read from data and written to it.
struct FieldType {
    FieldForm form;
    const FieldType* element = nullptr;       // of a list or map
    const Enumeration* enumeration = nullptr; // of an Enum
    const std::type_info* target = nullptr; // what a reference or asset must be; an AssetGuid without it names a bundle
    const Type& (*record)() = nullptr;      // of a Record, and of a shared one that is always of this type
    bool (*accepts)(Object&) = nullptr;     // whether a reference, asset or shared record may be this object

    // References inside a copied tree lead into the copy.
    void (*copy)(const void* from, void* to);
    Value (*write)(const void* field);
    // Throws `FormatError` when the value can't be one of this kind.
    void (*read)(const Value& value, void* field, ReferenceSource* references);
};

struct Field {
    std::string name;
    std::ptrdiff_t offset;
    const FieldType* type;

    void* In(void* object) const { return static_cast<char*>(object) + offset; }
    const void* In(const void* object) const { return static_cast<const char*>(object) + offset; }
};

// A method that data may call. It has one argument at most.
struct Operation {
    std::string name;
    const FieldType* argument; // null when it takes none
    std::function<void(void* object, const Value& argument)> call;
};

class Type {
public:
    virtual ~Type() = default;

    std::string name; // "room.Class" when the type is listed for data, else what the compiler calls it
    const std::type_info* id = nullptr;
    std::vector<Field> fields;
    std::vector<Operation> operations;
    // A new object of a type that derives from `Object`; null for an abstract type.
    std::shared_ptr<Object> (*share)() = nullptr;
    std::function<void(void* object)> loaded;

    const Field* FindField(std::string_view field_name) const;
    const Operation* FindOperation(std::string_view operation_name) const;

    // `object` is always the start of the whole object.
    void CopyFields(const void* from, void* to) const {
        for (const Field& field : fields) field.type->copy(field.In(from), field.In(to));
    }
    // Fills the fields of `object`. Keys that name no field are ignored.
    void Read(const Dictionary& data, void* object, ReferenceSource* references = nullptr) const;
    Dictionary Write(const void* object) const;
};

// The types that data can name. Filled in the open, room by room, by functions called `RegisterTypes`.
class TypeList {
public:
    // Data calls a class by its innermost namespace and its name: `engine::ui::Text` is "ui.Text". A template goes by
    // its argument. Throws `ArgumentError` when that gives two types one name.
    template <class... T>
    void Add();
    const Type* Find(std::string_view name) const;
    const std::map<std::string, const Type*, std::less<>>& All() const { return types_; }

    static TypeList& Common();

private:
    void Add(Type& type);

    std::map<std::string, const Type*, std::less<>> types_;
};

template <class T>
struct FieldTraits;
template <class T>
const FieldType& FieldTypeOf() {
    static const FieldType type = FieldTraits<T>::Make();
    return type;
}

template <class T>
Value ToValue(const T& object) {
    return FieldTypeOf<T>().write(&object);
}
template <class T>
void ReadValue(const Value& value, T& object, ReferenceSource* references = nullptr) {
    FieldTypeOf<T>().read(value, &object, references);
}
template <class T>
T FromValue(const Value& value) {
    T object{};
    ReadValue(value, object);
    return object;
}

template <class T>
class TypeBuilder {
public:
    explicit TypeBuilder(Type& type) : type_(type) {}

    template <class Member, class Owner>
    void Field(std::string name, Member Owner::* member) {
        // A pointer to a data member is its offset, on every platform that we build for.
        const auto offset = std::bit_cast<std::ptrdiff_t>(static_cast<Member T::*>(member));
        type_.fields.push_back({std::move(name), offset, &FieldTypeOf<Member>()});
    }
    template <class Result, class Owner, class... Argument>
        requires(sizeof...(Argument) <= 1)
    void Operation(std::string name, Result (Owner::*method)(Argument...)) {
        const FieldType* argument = nullptr;
        ((argument = &FieldTypeOf<std::decay_t<Argument>>()), ...);
        type_.operations.push_back({std::move(name), argument, [method](void* object, const Value& value) {
                                        (static_cast<T*>(object)->*method)(FromValue<std::decay_t<Argument>>(value)...);
                                    }});
    }
    template <class Parent>
    void Base() {
        Parent::Describe(*this);
    }

private:
    Type& type_;
};

template <class T>
concept Described = requires(TypeBuilder<T>& type) { T::Describe(type); };

template <class T>
void FillType(Type& type) {
    type.id = &typeid(T);
    type.name = NameOf(typeid(T));
    if constexpr (std::is_base_of_v<Object, T> && std::is_default_constructible_v<T>)
        type.share = []() -> std::shared_ptr<Object> { return std::make_shared<T>(); };
    if constexpr (requires(T& object) { object.OnLoaded(); })
        type.loaded = [](void* object) { static_cast<T*>(object)->OnLoaded(); };
    if constexpr (Described<T>) {
        TypeBuilder<T> builder(type);
        T::Describe(builder);
    }
}

// Components have a richer description: see scene/component.h.
template <class T>
Type& MutableTypeOf() {
    if constexpr (requires { T::MutableComponentType(static_cast<T*>(nullptr)); }) {
        return T::MutableComponentType(static_cast<T*>(nullptr));
    } else {
        static Type& type = []() -> Type& {
            Type& made = *new Type;
            FillType<T>(made);
            return made;
        }();
        return type;
    }
}
template <class T>
const Type& TypeOf() {
    return MutableTypeOf<T>();
}

template <class... T>
void TypeList::Add() {
    (Add(MutableTypeOf<T>()), ...);
}

} // namespace engine

#include "engine/data/field_traits.h"
