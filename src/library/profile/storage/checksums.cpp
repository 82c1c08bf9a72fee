/*
 * Keeps a checksum for each named text and tells whether a text still matches it; the table is
 * stored as its own checksum, a blank and JSON, so that damage to the table itself shows when it
 * is read back.
 */
#include "library/profile/storage/checksums.h"

#include <bit>
#include <cstring>

#include "engine/data/json.h"

namespace profile {

// Eight bytes at a time: a CRC of the document and of a long queue would take a quarter of what a save may cost.
std::int64_t ChecksumOf(std::string_view text) {
    std::uint64_t sum = text.size(), word;
    const auto add = [&sum](std::uint64_t bits) { sum = std::rotl(sum ^ bits, 29) * 0x9E3779B97F4A7C15; };
    for (; text.size() >= sizeof word; text.remove_prefix(sizeof word)) {
        std::memcpy(&word, text.data(), sizeof word);
        add(word);
    }
    for (const unsigned char byte : text) add(byte);
    // The shift clears the top bit, so the sum is never negative.
    return std::int64_t(sum >> 1);
}

Checksums::Checksums(std::string_view text) {
    // Without a blank, `npos + 1` wraps to 0 and the whole text is taken for the JSON too. An
    // empty text is turned down as well, as "0" differs from "", and `sums_` stays empty.
    const std::size_t blank = text.find(' ');
    const std::string_view json = text.substr(blank + 1);
    if (text.substr(0, blank) != std::to_string(ChecksumOf(json))) return;
    if (auto sums = engine::TryReadJson(json); sums && sums->IsDictionary()) sums_ = std::move(sums->Entries());
}

std::string Checksums::ToString() const {
    const std::string json = engine::WriteJson(sums_);
    return std::to_string(ChecksumOf(json)) + ' ' + json;
}

bool Checksums::Note(const std::string& name, std::string_view text) {
    const std::int64_t sum = ChecksumOf(text);
    // A new name has a null entry here, which counts as a change.
    const engine::Value before = std::exchange(sums_[name], sum);
    return before.IsNull() || before.ToInt64() != sum;
}

bool Checksums::Contradicts(const std::string& name, std::string_view text) const {
    const engine::Value* const sum = sums_.Find(name);
    return sum && sum->ToInt64() != ChecksumOf(text);
}

} // namespace profile
