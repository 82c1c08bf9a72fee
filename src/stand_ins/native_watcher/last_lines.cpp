/*
 * Keeps the newest characters of the log in a ring and puts them back in order when they are asked
 * for.
 */
#include "stand_ins/native_watcher/last_lines.h"

namespace stand_ins::native_watcher {

void LastLines::Add(std::string_view lines) {
    while (!lines.empty()) {
        const std::size_t end = added_ % bytes_.size();
        const std::size_t copied = lines.copy(&bytes_[end], bytes_.size() - end);
        added_ += copied;
        lines.remove_prefix(copied);
    }
}

std::string LastLines::Text() const {
    const std::string_view all(bytes_.data(), bytes_.size());
    // Until the ring has wrapped, `added_` is also the length of the text.
    if (added_ <= all.size()) return std::string(all.substr(0, added_));
    const std::size_t end = added_ % all.size();
    std::string text = std::string(all.substr(end)).append(all.substr(0, end));
    const std::size_t first_end = text.find('\n');
    // The oldest line is usually cut, so it is dropped, unless nothing would follow it.
    return first_end < text.size() - 1 ? text.substr(first_end + 1) : text;
}

} // namespace stand_ins::native_watcher
