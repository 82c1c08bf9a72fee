/*
 * Checks single data assets against things the program looks up by value. CheckRules picks a check
 * by the end of the type name, and the check reads lists out of the fields and refuses the asset
 * at the given line on the first problem. Left-out numbers count as 0 throughout, which matters
 * for the checks on duplicates and on required values.
 */
#include "tools/build_content/rules.h"

#include "tools/build_content/templates.h"

namespace build_content {

using engine::Dictionary;
using engine::List;
using engine::Value;

namespace {

// A missing field reads as an empty list. That list is static, so the returned reference stays
// valid.
const List& Entries(const Dictionary& fields, std::string_view field) {
    static const List none;
    const Value* value = fields.Find(field);
    return value ? value->As<List>() : none;
}

// Of each entry of the list; 0 where it is left out.
std::vector<std::int64_t> Numbers(const List& entries, std::string_view field) {
    std::vector<std::int64_t> numbers;
    for (const Value& entry : entries) {
        const Value* number = entry.As<Dictionary>().Find(field);
        numbers.push_back(number ? number->ToInt64() : 0);
    }
    return numbers;
}

// Takes the numbers by value because it sorts them, which brings equal ones side by side: 3, 1, 3
// is refused for 3. Two entries that both leave the number out are refused, too, as 0 twice.
void NeedDifferent(std::vector<std::int64_t> numbers, const std::string& what, const Line& line) {
    std::ranges::sort(numbers);
    const auto twice = std::ranges::adjacent_find(numbers);
    if (twice != numbers.end()) Refuse(line, what + " " + std::to_string(*twice) + " is listed twice");
}

void CheckWindows(const Dictionary& fields, const Line& line) {
    NeedDifferent(Numbers(Entries(fields, "window_references_array"), "type"), "window type", line);
    const auto canvases = Numbers(Entries(fields, "canvas_references_array"), "canvas_type");
    NeedDifferent(canvases, "canvas type", line);
    // The Default canvas is number 0, so an entry without a canvas_type counts as one.
    if (std::ranges::find(canvases, 0) == canvases.end()) Refuse(line, "the Default canvas is missing");
}

// The reward windows let coins and gems fly.
void CheckFlights(const Vocabulary& words, const Dictionary& fields, const Line& line) {
    for (const std::string id : {"profile.coins", "profile.gems"}) {
        const List& effects = Entries(fields, "particles_data_models");
        const auto effect = std::ranges::find_if(effects, [&](const Value& entry) {
            const Value* own = entry.As<Dictionary>().Find("id");
            return own && *own == Value(id);
        });
        // This must come before `need` is called, which reads the fields of the effect found here.
        if (effect == effects.end()) Refuse(line, "the effect " + id + " is missing");
        const auto need = [&](std::string_view field, std::string_view component) {
            const Value* guid = effect->As<Dictionary>().Find(field);
            // A field that is missing, is no text or names nothing in the catalogue ends in the
            // same refusal.
            const auto* entry = guid && guid->IsText() ? words.catalogue.FindGuid(guid->As<std::string>()) : nullptr;
            if (!entry) Refuse(line, id + " needs its " + std::string(field));
            // One fitting component at the root is enough. Just the end of the type name is
            // compared, so its namespace does not matter.
            for (const RootComponent& own : RootComponents(entry->path, words))
                if (own.type->name.ends_with(component)) return;
            Refuse(line, entry->path + " needs a component ..." + std::string(component) + " for " + id);
        };
        need("object_reference", "ParticlesComponent");
        need("amount_reference", "AmountComponent");
    }
}

// The game finds its cameras by the layers that they draw.
void CheckCameras(const Dictionary& fields, const Line& line) {
    const auto masks = Numbers(Entries(fields, "camera_contexts"), "culling");
    // The whole mask must be equal: a camera that draws one layer more does not count. A camera
    // without a culling number has mask 0 and so passes as the one for screenshots.
    for (const auto& [mask, camera] : {std::pair(257, "the board and the map"), {32, "the UI"}, {0, "screenshots"}})
        if (std::ranges::find(masks, mask) == masks.end())
            Refuse(line, "the camera for " + std::string(camera) + " is missing: Culling " + std::to_string(mask));
}

} // namespace

// The dot in front makes the last part of the name match as a whole. A type that fits none of the
// three passes without a check.
void CheckRules(const Vocabulary& words, const std::string& type, const Dictionary& fields, const Line& line) {
    if (type.ends_with(".WindowsBundlesBundlesConfig")) CheckWindows(fields, line);
    if (type.ends_with(".UiParticlesDataProvider")) CheckFlights(words, fields, line);
    if (type.ends_with(".RenderPipelineObject")) CheckCameras(fields, line);
}

} // namespace build_content
