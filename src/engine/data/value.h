// One value of any kind: what data files, saved models, events and authored calls carry.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <variant>
#include <vector>

#include "engine/base/errors.h"

namespace engine {

class Value;
class Dictionary;
using List = std::vector<Value>;
struct Null {
    bool operator==(const Null&) const = default;
};
// A shared object of any other type.
struct AnyObject {
    std::shared_ptr<void> pointer;
    const std::type_info* type = nullptr;
    bool operator==(const AnyObject& other) const { return pointer == other.pointer; }
};

enum class ValueKind { Null, Flag, Int32, Int64, UInt32, UInt64, Float, Double, Text, List, Dictionary, Object };

// Numbers keep their width. Lists and dictionaries are shared: a copy of the value is the same list.
class Value {
public:
    Value() noexcept;
    Value(std::nullptr_t);
    Value(bool v);
    Value(std::int32_t v);
    Value(std::int64_t v);
    Value(std::uint32_t v);
    Value(std::uint64_t v);
    Value(float v);
    Value(double v);
    Value(std::string v);
    Value(std::string_view v);
    Value(const char* v);
    Value(List v);
    Value(Dictionary v);
    Value(std::shared_ptr<List> v);
    Value(std::shared_ptr<Dictionary> v);
    template <class T>
        requires(!std::is_same_v<T, List> && !std::is_same_v<T, Dictionary> && !std::is_const_v<T>)
    Value(std::shared_ptr<T> object) : Value(std::static_pointer_cast<void>(object), typeid(T)) {}

    // These are not inline, as the variant's would cost each source file that includes this header half a second.
    Value(const Value& other);
    Value(Value&& other) noexcept;
    Value& operator=(const Value& other);
    Value& operator=(Value&& other) noexcept;
    ~Value();

    ValueKind Kind() const { return ValueKind(data_.index()); }
    bool IsNull() const { return Kind() == ValueKind::Null; }
    bool IsNumber() const { return Kind() >= ValueKind::Int32 && Kind() <= ValueKind::Double; }
    bool IsInteger() const { return Kind() >= ValueKind::Int32 && Kind() <= ValueKind::UInt64; }
    bool IsText() const { return Kind() == ValueKind::Text; }
    bool IsList() const { return Kind() == ValueKind::List; }
    bool IsDictionary() const { return Kind() == ValueKind::Dictionary; }

    // The value when it is of exactly this kind, else null.
    template <class T>
    const T* If() const {
        if constexpr (std::is_same_v<T, engine::List> || std::is_same_v<T, engine::Dictionary>) {
            const auto* shared = std::get_if<std::shared_ptr<T>>(&data_);
            return shared ? shared->get() : nullptr;
        } else {
            return std::get_if<T>(&data_);
        }
    }
    // The value, which must be of exactly this kind; throws `CastError`.
    template <class T>
    const T& As() const {
        if (const T* value = If<T>()) return *value;
        ThrowKind(typeid(T));
    }
    // An object of exactly this type, else null.
    template <class T>
    std::shared_ptr<T> Object() const {
        const auto* object = std::get_if<AnyObject>(&data_);
        return object && *object->type == typeid(T) ? std::static_pointer_cast<T>(object->pointer) : nullptr;
    }

    // What a dictionary has under this key. Null when it has nothing there, and for a value that is no dictionary.
    Value Member(std::string_view key) const;
    // The list or dictionary itself, to be changed. These throw `CastError` for a value of another kind.
    engine::List& Items();
    engine::Dictionary& Entries();
    std::shared_ptr<engine::Dictionary> SharedEntries() const;

    // Convert any number, and give 0 for a value that is none. Real numbers are rounded toward zero, and numbers out of
    // range become the nearest int64.
    double ToDouble() const;
    std::int64_t ToInt64() const;

    // Equal values are of the same kind. Lists and dictionaries are compared by their contents.
    bool operator==(const Value& other) const;

private:
    Value(std::shared_ptr<void> object, const std::type_info& type);
    [[noreturn]] void ThrowKind(const std::type_info& wanted) const;

    std::variant<Null, bool, std::int32_t, std::int64_t, std::uint32_t, std::uint64_t, float, double, std::string,
                 std::shared_ptr<engine::List>, std::shared_ptr<engine::Dictionary>, AnyObject>
        data_;
};

std::string_view NameOf(ValueKind kind);

// A map from strings to values that keeps the order in which its keys were added.
class Dictionary {
public:
    using Entry = std::pair<std::string, Value>;

    Dictionary() = default;
    Dictionary(std::initializer_list<Entry> entries);

    // A null pointer when there is no such key. A key whose value is null does exist.
    const Value* Find(std::string_view key) const;
    Value* Find(std::string_view key);
    bool Has(std::string_view key) const { return Find(key) != nullptr; }
    // Adds a null value when the key is new.
    Value& operator[](std::string_view key);
    // Adds an entry whose key is known to be new.
    void Append(std::string key, Value value);
    bool Remove(std::string_view key);
    void Clear();

    std::size_t size() const { return entries_.size(); }
    bool empty() const { return entries_.empty(); }
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }
    auto begin() { return entries_.begin(); }
    auto end() { return entries_.end(); }

    // Compares the entries, whatever their order.
    bool operator==(const Dictionary& other) const;

private:
    std::size_t Position(std::string_view key) const;
    void AddToIndex(std::size_t position);
    void Reindex();

    std::vector<Entry> entries_;
    // A hash table of positions, with open addressing. Empty while there are so few keys that searching them all is
    // quicker.
    std::vector<std::uint32_t> index_;
};

} // namespace engine
