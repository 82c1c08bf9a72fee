/*
 * Repairs saved data in two independent ways. MendProfile compares a profile with a model and
 * takes over the model's value where the kind differs; Salvaged rebuilds one feature's data piece
 * by piece, asking a callback after each step whether the whole can still be read. PutAside writes
 * data to a file and changes nothing in it.
 */
#include "game/app/saving/mending.h"

#include "engine/data/json.h"
#include "engine/files/files.h"
#include "library/core/serialize/change_type.h"

namespace app::saving {
namespace {

using core::serialize::ChangeType;
using engine::Dictionary;
using engine::List;
using engine::Value;

// Earlier editions wrote some numbers and flags as texts, and null for an empty text.
bool IsOfKind(const Value& value, const Value& model) {
    if (model.IsDictionary()) return value.IsDictionary();
    if (model.IsList()) return value.IsList();
    // For a model of 5 the text "12" passes, as it can be converted, while "abc" does not. The
    // text itself is left as it is.
    if (model.IsNumber()) return value.IsNumber() || (value.IsText() && ChangeType<double>(value));
    if (model.If<bool>()) return value.If<bool>() || (value.IsText() && ChangeType<bool>(value));
    // What remains is a model that is null, which accepts anything, or a text, which accepts all
    // but dictionaries and lists.
    return model.IsNull() || !(value.IsDictionary() || value.IsList());
}

// Builds the data anew, piece by piece, and asks after each piece whether it is still readable.
class Salvage {
public:
    explicit Salvage(const IsReadable& is_readable) : is_readable_(is_readable) {}

    std::optional<Value> Of(const Value& data, const List& copies) {
        return Fill(whole_, data, copies) ? std::optional(whole_) : std::nullopt;
    }

private:
    // False when nothing fits the place, which is then to be removed.
    bool Fill(Value& place, const Value& value, const List& copies) {
        // The value is tried whole first, so sound data needs a single check and is taken apart no
        // further.
        if (Try(place, value)) return true;
        // The empty dictionary has to be readable before entries go in. From then on a failure can
        // be blamed on the entry just added.
        if (value.IsDictionary() && Try(place, Dictionary())) {
            FillEntries(place.Entries(), value.As<Dictionary>(), copies);
            return true;
        }
        if (value.IsList() && Try(place, List())) {
            FillItems(place.Items(), value.As<List>(), copies);
            return true;
        }
        // Stops at the first copy that fits, which Try has already put in place. If none fits, the
        // last one tried is still there, so the caller must remove the place.
        return std::ranges::any_of(copies, [&](const Value& copy) { return Try(place, copy); });
    }
    void FillEntries(Dictionary& entries, const Dictionary& values, const List& copies) {
        for (const auto& [key, value] : values) {
            // The copies are narrowed to the same key at each level, so a substitute comes from
            // the same path as the value it replaces.
            List members;
            for (const Value& copy : copies)
                if (const Value* const member = copy.IsDictionary() ? copy.As<Dictionary>().Find(key) : nullptr)
                    members.push_back(*member);
            if (!Fill(entries[key], value, members)) entries.Remove(key);
        }
    }
    void FillItems(List& items, const List& values, const List& copies) {
        // Copies are matched by the index in the old list, even after an item was dropped: if item
        // 1 of three is lost, item 2 becomes the second of the new list but is still compared with
        // item 2 of the copies.
        for (std::size_t index = 0; index < values.size(); ++index) {
            List members;
            for (const Value& copy : copies)
                if (copy.IsList() && index < copy.As<List>().size()) members.push_back(copy.As<List>()[index]);
            if (!Fill(items.emplace_back(), values[index], members)) items.pop_back();
        }
    }
    bool Try(Value& place, Value value) {
        place = std::move(value);
        // The question is put for the whole data, since a feature can't judge a piece alone.
        // `place` must therefore lie within `whole_`.
        return is_readable_(whole_);
    }

    const IsReadable& is_readable_;
    Value whole_;
};

} // namespace

// Keys that the model lacks stay untouched, and keys that the document lacks are not added. Lists
// are compared by kind alone, not item by item.
static bool MendKinds(Dictionary& document, const Dictionary& model) {
    bool is_mended = false;
    for (auto& [key, value] : document) {
        const Value* const models_value = model.Find(key);
        if (!models_value) continue;
        if (!IsOfKind(value, *models_value)) {
            value = *models_value;
            is_mended = true;
        } else if (models_value->IsDictionary()) {
            is_mended |= MendKinds(value.Entries(), models_value->As<Dictionary>());
        }
    }
    return is_mended;
}

bool MendProfile(Dictionary& profile, const Dictionary& model) {
    // This has to come first: afterwards whatever has a dictionary in the model is a dictionary
    // here too, which the calls of Entries below rely on.
    bool is_mended = MendKinds(profile, model);
    for (auto& [name, data] : profile) {
        const Value* const models_data = model.Find(name);
        if (!models_data || !models_data->IsDictionary()) continue;
        const Dictionary& known = models_data->As<Dictionary>();
        const auto is_known = [&](const auto& entry) { return known.Has(entry.first); };
        // With a model of {"level": 1}, data of {"lvl": 7} shares no key and is replaced. Empty
        // data is kept, and one known key is enough to keep the rest.
        if (known.empty() || data.Entries().empty() || std::ranges::any_of(data.Entries(), is_known)) continue;
        data = *models_data;
        is_mended = true;
    }
    return is_mended;
}

void PutAside(const std::string& name, const Value& data) {
    const std::filesystem::path folder = engine::files::DataFolder() / "Damaged";
    std::error_code told_by_the_write;
    // With the error code the call does not throw when the folder can't be made; the code is not
    // looked at here.
    std::filesystem::create_directories(folder, told_by_the_write);
    engine::files::WriteFile(folder / (name + ".json"), engine::WriteJson(data));
}

std::optional<Value> Salvaged(const Value& data, const List& copies, const IsReadable& is_readable) {
    return Salvage(is_readable).Of(data, copies);
}

} // namespace app::saving
