/*
 * Computes fast checksums that reveal damaged or changed texts, but give no protection against
 * deliberate edits. A text can carry its sum in front, as "sum text", and Checksums keeps a table
 * of sums by name, which is itself written in that form.
 */
#include "library/core/io/checksums.h"

#include <bit>
#include <cstring>

#include "engine/data/json.h"

namespace core::io {

// Eight bytes at a time: a CRC of the document and of a long queue would take a quarter of what a save may cost.
std::int64_t ChecksumOf(std::string_view text) {
    std::uint64_t sum = text.size(), word;
    // The rotation and the multiplication make the order of the words count; the unsigned product
    // simply wraps.
    const auto add = [&sum](std::uint64_t bits) { sum = std::rotl(sum ^ bits, 29) * 0x9E3779B97F4A7C15; };
    for (; text.size() >= sizeof word; text.remove_prefix(sizeof word)) {
        std::memcpy(&word, text.data(), sizeof word);
        add(word);
    }
    // Takes the up to seven bytes left over: 19 bytes are two words and three single bytes.
    for (const unsigned char byte : text) add(byte);
    // Dropping the lowest bit keeps the result from being negative as a signed number.
    return std::int64_t(sum >> 1);
}

std::string WithChecksum(std::string_view text) { return (std::to_string(ChecksumOf(text)) + ' ').append(text); }

// Gives an empty view when the sum does not match, which looks the same as an intact empty text.
std::string_view WithoutChecksum(std::string_view checked) {
    const std::size_t blank = checked.find(' ');
    const std::string_view text = checked.substr(blank + 1);
    return checked.substr(0, blank) == std::to_string(ChecksumOf(text)) ? text : std::string_view();
}

Checksums::Checksums(std::string_view text) {
    // Damaged text, or text that is no dictionary, leaves the table empty.
    if (auto sums = engine::TryReadJson(WithoutChecksum(text)); sums && sums->IsDictionary())
        sums_ = std::move(sums->Entries());
}

std::string Checksums::ToString() const { return WithChecksum(engine::WriteJson(sums_)); }

// Stores the new sum in any case, and is true if the name was new or its sum has changed.
bool Checksums::Note(const std::string& name, std::string_view text) {
    const std::int64_t sum = ChecksumOf(text);
    const engine::Value before = std::exchange(sums_[name], sum);
    return before.IsNull() || before.ToInt64() != sum;
}

// A name without a noted sum contradicts nothing.
bool Checksums::Contradicts(const std::string& name, std::string_view text) const {
    const engine::Value* const sum = sums_.Find(name);
    return sum && sum->ToInt64() != ChecksumOf(text);
}

} // namespace core::io
