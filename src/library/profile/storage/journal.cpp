#include "library/profile/storage/journal.h"

#include "engine/data/json.h"
#include "library/core/io/checksums.h"

namespace profile {
namespace {

using core::io::ChecksumOf;
using engine::Dictionary;
using engine::List;
using engine::Value;

// In bytes. Longer than the record of a level or an operation, which look much like their neighbours.
constexpr std::size_t shortest_stretch = 192;
// The most steps that are kept for one text. So many only gather while the disk refuses to write the files.
constexpr std::size_t most_steps = 64;

// Shortens `length` so that it does not end within a UTF-8 character, half of which would not survive being stored.
std::size_t WholeCharacters(std::string_view text, std::size_t length) {
    while (length > 0 && length < text.size() && (text[length] & 0xC0) == 0x80) --length;
    return std::min(length, text.size());
}

std::size_t CommonLength(std::string_view a, std::string_view b) {
    const std::size_t longest = std::min(a.size(), b.size());
    std::size_t length = 0;
    for (const std::size_t stride : {256, 1})
        while (length + stride <= longest && a.substr(length, stride) == b.substr(length, stride)) length += stride;
    return WholeCharacters(b, length);
}

// Where the two texts part, ever longer pieces are spelled out until what follows is found a little further on in the
// old one. That keeps the time in proportion to their length, also when they have nothing in common.
List PiecesOf(std::string_view before, std::string_view after) {
    List pieces;
    for (std::size_t place = 0; !after.empty();) {
        if (const std::size_t length = CommonLength(before.substr(place), after)) {
            pieces.push_back(List{std::int64_t(place), std::int64_t(length)});
            place += length;
            after.remove_prefix(length);
        }
        std::size_t spelled = 0, found = before.npos;
        for (std::size_t reach = shortest_stretch; found == before.npos && spelled < after.size(); reach *= 2) {
            spelled = WholeCharacters(after, reach);
            if (spelled > 0) found = before.substr(place, 8 * reach).find(after.substr(spelled, shortest_stretch));
        }
        if (spelled == 0) break;
        pieces.push_back(after.substr(0, spelled));
        after.remove_prefix(spelled);
        place += found;
    }
    return pieces;
}

// The text to which this step leads. `nullopt` when the step starts from another text, or is damaged.
std::optional<std::string> TextAfter(const Value& step, std::string_view before) {
    if (!step.IsDictionary()) return std::nullopt;
    const Value *const from = step.As<Dictionary>().Find("from"), *const pieces = step.As<Dictionary>().Find("pieces");
    if (!pieces || !pieces->IsList() || (from && from->ToInt64() != ChecksumOf(before))) return std::nullopt;
    std::string after;
    for (const Value& piece : pieces->As<List>()) {
        if (piece.IsText()) {
            after += piece.As<std::string>();
            continue;
        }
        const List* const stretch = piece.If<List>();
        if (!stretch || stretch->size() != 2) return std::nullopt;
        const auto place = std::size_t(stretch->front().ToInt64()), length = std::size_t(stretch->back().ToInt64());
        if (place > before.size() || length > before.size() - place) return std::nullopt;
        after += before.substr(place, length);
    }
    return after;
}

} // namespace

Journal::Journal(std::string_view text) {
    // Earlier versions wrote no checksum.
    if (!text.starts_with('{')) text = core::io::WithoutChecksum(text);
    if (auto steps = engine::TryReadJson(text); steps && steps->IsDictionary()) steps_ = std::move(steps->Entries());
}

std::string Journal::ToString() const { return core::io::WithChecksum(engine::WriteJson(steps_)); }

void Journal::Add(const std::string& name, std::string_view before, std::string_view after) {
    Value& steps = steps_[name];
    if (!steps.IsList()) steps = List();
    if (steps.Items().size() < most_steps)
        steps.Items().push_back(Dictionary{{"from", ChecksumOf(before)}, {"pieces", PiecesOf(before, after)}});
    else
        steps.Items().assign(1, Dictionary{{"pieces", List{after}}});
}

std::vector<std::string> Journal::Names() const {
    std::vector<std::string> names;
    for (const auto& [name, steps] : steps_) names.push_back(name);
    return names;
}

std::string Journal::Replay(const std::string& name, std::string text) const {
    const Value* const steps = steps_.Find(name);
    if (!steps || !steps->IsList()) return text;
    for (const Value& step : steps->As<List>())
        if (auto after = TextAfter(step, text)) text = std::move(*after);
    return text;
}

} // namespace profile
