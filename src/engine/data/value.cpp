/*
 * Holds a value of one of twelve kinds, and the ordered dictionary made of such values. Lists and
 * dictionaries sit behind shared pointers, so the code has to look through these to compare or
 * change the contents. A dictionary keeps its entries in a vector and searches it from the start
 * while it is small; later a hash table of positions stands beside it. The two must agree, so
 * entries are added and removed through the dictionary's own methods, which update both.
 */
#include "engine/data/value.h"

#include <cmath>
#include <functional>

#include "engine/base/numbers.h"

namespace engine {

// Marks a free slot in the table and also stands for a key that wasn't found, so it can't be a
// real position.
static constexpr std::uint32_t no_position = UINT32_MAX;
static constexpr std::size_t indexed_from = 12;

Value::Value() noexcept = default;
Value::Value(std::nullptr_t) {}
Value::Value(bool v) : data_(v) {}
Value::Value(std::int32_t v) : data_(v) {}
Value::Value(std::int64_t v) : data_(v) {}
Value::Value(std::uint32_t v) : data_(v) {}
Value::Value(std::uint64_t v) : data_(v) {}
Value::Value(float v) : data_(v) {}
Value::Value(double v) : data_(v) {}
Value::Value(std::string v) : data_(std::move(v)) {}
Value::Value(std::string_view v) : data_(std::string(v)) {}
Value::Value(const char* v) : data_(std::string(v)) {}
Value::Value(engine::List v) : data_(std::make_shared<engine::List>(std::move(v))) {}
Value::Value(engine::Dictionary v) : data_(std::make_shared<engine::Dictionary>(std::move(v))) {}
// A null pointer leaves the value Null, not a list with nothing behind it.
Value::Value(std::shared_ptr<engine::List> v) {
    if (v) data_ = std::move(v);
}
Value::Value(std::shared_ptr<engine::Dictionary> v) {
    if (v) data_ = std::move(v);
}
Value::Value(std::shared_ptr<void> object, const std::type_info& type) {
    if (object) data_ = AnyObject{std::move(object), &type};
}

Value::Value(const Value& other) = default;
Value::Value(Value&& other) noexcept = default;
Value& Value::operator=(const Value& other) = default;
Value& Value::operator=(Value&& other) noexcept = default;
Value::~Value() = default;

Value Value::Member(std::string_view key) const {
    const auto* const entries = If<engine::Dictionary>();
    const Value* const member = entries ? entries->Find(key) : nullptr;
    return member ? *member : Value();
}
// A change made through this reference shows in each value that shares the list.
engine::List& Value::Items() { return const_cast<engine::List&>(As<engine::List>()); }
engine::Dictionary& Value::Entries() { return const_cast<engine::Dictionary&>(As<engine::Dictionary>()); }
std::shared_ptr<engine::Dictionary> Value::SharedEntries() const {
    // `As` is called for its check alone: another kind throws `CastError` before `std::get` could
    // throw an exception of its own.
    return As<engine::Dictionary>(), std::get<std::shared_ptr<engine::Dictionary>>(data_);
}

double Value::ToDouble() const {
    return std::visit(
        [](const auto& v) -> double {
            // A flag is arithmetic too, so true gives 1. Text isn't parsed: "12" gives 0.
            if constexpr (std::is_arithmetic_v<std::decay_t<decltype(v)>>) return double(v);
            return 0;
        },
        data_);
}

std::int64_t Value::ToInt64() const {
    return std::visit(
        [](const auto& v) -> std::int64_t {
            using T = std::decay_t<decltype(v)>;
            if constexpr (std::is_arithmetic_v<T>) return Saturated<std::int64_t>(v);
            return 0;
        },
        data_);
}

// Kinds are compared first, so an int32 1 differs from an int64 1. For lists and dictionaries,
// comparing `data_` would only ask whether both share one pointer.
bool Value::operator==(const Value& other) const {
    if (data_.index() != other.data_.index()) return false;
    if (IsList()) return As<engine::List>() == other.As<engine::List>();
    if (IsDictionary()) return As<engine::Dictionary>() == other.As<engine::Dictionary>();
    return data_ == other.data_;
}

void Value::ThrowKind(const std::type_info& wanted) const {
    static const std::pair<const std::type_info*, ValueKind> kinds[] = {
        {&typeid(Null), ValueKind::Null},
        {&typeid(bool), ValueKind::Flag},
        {&typeid(std::int32_t), ValueKind::Int32},
        {&typeid(std::int64_t), ValueKind::Int64},
        {&typeid(std::uint32_t), ValueKind::UInt32},
        {&typeid(std::uint64_t), ValueKind::UInt64},
        {&typeid(float), ValueKind::Float},
        {&typeid(double), ValueKind::Double},
        {&typeid(std::string), ValueKind::Text},
        {&typeid(engine::List), ValueKind::List},
        {&typeid(engine::Dictionary), ValueKind::Dictionary}};
    // Stays for a wanted type that the table doesn't have.
    std::string name = "object";
    for (const auto& [type, kind] : kinds)
        if (*type == wanted) name = NameOf(kind);
    throw CastError("a value of kind " + std::string(NameOf(Kind())) + " was read as " + name);
}

std::string_view NameOf(ValueKind kind) {
    // In the order of `ValueKind`, which must itself follow the variant's alternatives, as `Kind`
    // casts their index.
    static constexpr std::string_view names[] = {"null",  "flag",   "int32", "int64", "uint32",     "uint64",
                                                 "float", "double", "text",  "list",  "dictionary", "object"};
    return names[int(kind)];
}

Dictionary::Dictionary(std::initializer_list<Entry> entries) {
    // A repeated key keeps its first place and takes the last value.
    for (const auto& [key, value] : entries) (*this)[key] = value;
}

std::size_t Dictionary::Position(std::string_view key) const {
    if (index_.empty()) {
        for (std::size_t i = 0; i < entries_.size(); ++i)
            if (entries_[i].first == key) return i;
        return no_position;
    }
    const std::size_t mask = index_.size() - 1;
    // The size is a power of two, so the mask wraps the last slot round to 0. The search ends at a
    // free slot, and there is one because `Append` keeps the table at most half full.
    for (std::size_t i = std::hash<std::string_view>{}(key)&mask;; i = (i + 1) & mask) {
        if (index_[i] == no_position) return no_position;
        if (entries_[index_[i]].first == key) return index_[i];
    }
}

const Value* Dictionary::Find(std::string_view key) const {
    const std::size_t position = Position(key);
    return position == no_position ? nullptr : &entries_[position].second;
}
Value* Dictionary::Find(std::string_view key) { return const_cast<Value*>(std::as_const(*this).Find(key)); }

// The reference leads into the vector, so adding or removing a key may invalidate it.
Value& Dictionary::operator[](std::string_view key) {
    if (Value* value = Find(key)) return *value;
    Append(std::string(key), {});
    return entries_.back().second;
}

// The key isn't looked up here. A second entry with the same key would count in `size`, while
// `Find` went on giving the first.
void Dictionary::Append(std::string key, Value value) {
    entries_.emplace_back(std::move(key), std::move(value));
    // The 13th entry makes the table, with 64 slots. At the 33rd, 66 exceeds 64 and it is built
    // anew.
    if (entries_.size() > indexed_from && entries_.size() * 2 > index_.size())
        Reindex();
    else if (!index_.empty())
        AddToIndex(entries_.size() - 1);
}

bool Dictionary::Remove(std::string_view key) {
    const std::size_t position = Position(key);
    if (position == no_position) return false;
    entries_.erase(entries_.begin() + std::ptrdiff_t(position));
    // Later entries have moved down by one, so the positions in the table no longer hold.
    if (!index_.empty()) Reindex();
    return true;
}

void Dictionary::Clear() {
    entries_.clear();
    index_.clear();
}

// Needs a table with a free slot, or the loop wouldn't end.
void Dictionary::AddToIndex(std::size_t position) {
    const std::size_t mask = index_.size() - 1;
    std::size_t i = std::hash<std::string_view>{}(entries_[position].first) & mask;
    while (index_[i] != no_position) i = (i + 1) & mask;
    index_[i] = std::uint32_t(position);
}

void Dictionary::Reindex() {
    // For 33 entries at least 132 slots are wanted, and doubling from 64 stops at 256.
    std::size_t size = 64;
    while (size < entries_.size() * 4) size *= 2;
    index_.assign(size, no_position);
    for (std::size_t i = 0; i < entries_.size(); ++i) AddToIndex(i);
}

bool Dictionary::operator==(const Dictionary& other) const {
    if (size() != other.size()) return false;
    // With equal sizes and distinct keys, finding each entry in the other is enough, and no pass
    // the other way is needed.
    for (const auto& [key, value] : entries_) {
        const Value* same = other.Find(key);
        if (!same || !(*same == value)) return false;
    }
    return true;
}

} // namespace engine
