#include "engine/assets/packed.h"

namespace engine::assets {

void Packer::AddText(std::string_view text) {
    Add(std::uint32_t(text.size()));
    bytes += text;
}

void Packer::AddValue(const Value& value) {
    Add(std::uint8_t(value.Kind()));
    switch (value.Kind()) {
        case ValueKind::Null:
            break;
        case ValueKind::Flag:
            Add(std::uint8_t(value.As<bool>()));
            break;
        case ValueKind::Int32:
            Add(value.As<std::int32_t>());
            break;
        case ValueKind::Int64:
            Add(value.As<std::int64_t>());
            break;
        case ValueKind::UInt32:
            Add(value.As<std::uint32_t>());
            break;
        case ValueKind::UInt64:
            Add(value.As<std::uint64_t>());
            break;
        case ValueKind::Float:
            Add(value.As<float>());
            break;
        case ValueKind::Double:
            Add(value.As<double>());
            break;
        case ValueKind::Text:
            AddText(value.As<std::string>());
            break;
        case ValueKind::List:
            Add(std::uint32_t(value.As<List>().size()));
            for (const Value& item : value.As<List>()) AddValue(item);
            break;
        case ValueKind::Dictionary:
            Add(std::uint32_t(value.As<Dictionary>().size()));
            for (const auto& [key, entry] : value.As<Dictionary>()) {
                AddText(key);
                AddValue(entry);
            }
            break;
        case ValueKind::Object:
            throw ArgumentError("an object can't be stored");
    }
}

std::string_view Unpacker::TakeBytes(std::size_t count) {
    if (count > rest_.size()) throw FormatError("the stored data ends too early");
    const std::string_view taken = rest_.substr(0, count);
    rest_.remove_prefix(count);
    return taken;
}

std::size_t Unpacker::TakeCount() {
    const auto count = Take<std::uint32_t>();
    if (count > rest_.size()) throw FormatError("the stored data ends too early");
    return count;
}

Value Unpacker::TakeValue(int deepest) {
    if (deepest == 0) throw FormatError("the stored data is nested too deeply");
    switch (ValueKind(Take<std::uint8_t>())) {
        case ValueKind::Null:
            return {};
        case ValueKind::Flag:
            return Take<std::uint8_t>() != 0;
        case ValueKind::Int32:
            return Take<std::int32_t>();
        case ValueKind::Int64:
            return Take<std::int64_t>();
        case ValueKind::UInt32:
            return Take<std::uint32_t>();
        case ValueKind::UInt64:
            return Take<std::uint64_t>();
        case ValueKind::Float:
            return Take<float>();
        case ValueKind::Double:
            return Take<double>();
        case ValueKind::Text:
            return TakeText();
        case ValueKind::List: {
            // It grows with what is really there: every list inside may claim all the bytes that are left.
            List list;
            for (std::size_t left = TakeCount(); left > 0; --left) list.push_back(TakeValue(deepest - 1));
            return list;
        }
        case ValueKind::Dictionary: {
            Dictionary dictionary;
            for (std::size_t left = TakeCount(); left > 0; --left) {
                const std::string_view key = TakeText();
                if (dictionary.Has(key)) throw FormatError("the stored data has a key twice");
                dictionary.Append(std::string(key), TakeValue(deepest - 1));
            }
            return dictionary;
        }
        case ValueKind::Object:
            break;
    }
    throw FormatError("the stored data is damaged");
}

} // namespace engine::assets
