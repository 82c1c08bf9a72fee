// The form in which content is stored: values one after another, read without parsing text.
#pragma once

#include <cstring>
#include <string>
#include <string_view>

#include "engine/data/value.h"

namespace engine::assets {

class Packer {
public:
    std::string bytes;

    template <class T>
        requires std::is_arithmetic_v<T>
    void Add(T number) {
        bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
    }
    void AddText(std::string_view text);
    void AddValue(const Value& value);
};

// Stored bytes may be damaged: what can't be read throws `FormatError`.
class Unpacker {
public:
    explicit Unpacker(std::string_view bytes) : rest_(bytes) {}

    template <class T>
        requires std::is_arithmetic_v<T>
    T Take() {
        T number;
        std::memcpy(&number, TakeBytes(sizeof number).data(), sizeof number);
        return number;
    }
    std::string_view TakeText() { return TakeBytes(Take<std::uint32_t>()); }
    Value TakeValue(int deepest = 64);
    // A number of items that follow. Throws `FormatError` for more items than there are bytes left.
    std::size_t TakeCount();
    bool IsAtEnd() const { return rest_.empty(); }

private:
    std::string_view TakeBytes(std::size_t count);

    std::string_view rest_;
};

} // namespace engine::assets
