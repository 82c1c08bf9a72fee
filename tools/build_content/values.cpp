/*
 * Resolves the names that content uses and turns parsed YAML into engine values, led by the
 * `Shape` of each field. `ValueReader::Read` picks a converter by the form, and lists, maps and
 * records lead back into it for their parts. The `Vocabulary` has to be filled before reading,
 * since a name that is not in it yet is refused. What doesn't fit ends in `Refuse`, which throws,
 * so a caller gets a whole value or none. Along the way the GUIDs of directly held assets pile up
 * in `uses`.
 */
#include "tools/build_content/values.h"

#include "engine/base/numbers.h"

namespace build_content {

using engine::Dictionary;
using engine::FieldForm;
using engine::List;
using engine::Value;

// Only the path before the first # is hashed, and the rest is appended as it stands, so the parts
// of one asset share the start of their GUID: "skins/winter#board" gives the hash of
// "asset:skins/winter" and then "#board". Without a # the whole path is hashed, because `min`
// brings npos down to the size.
std::string AssetGuid(const std::string& path) {
    const std::size_t part = std::min(path.find('#'), path.size());
    return Md5("asset:" + path.substr(0, part)) + path.substr(part);
}
std::string BundleGuid(const std::string& name) { return Md5("bundle:" + name); }

// ---- what can be referred to

namespace {

// Where each kind of asset lies.
const std::map<std::string, std::string, std::less<>> folders{
    {"graphics.Sprite", "art/"},         {"graphics.Font", "fonts/"}, {"graphics.Shader", "shaders/"},
    {"graphics.Material", "materials/"}, {"audio.Clip", "sounds/"},   {"scene.Template", "templates/"}};

} // namespace

// The maps hold positions in `entries_` instead of pointers, since the vector may move its entries
// as it grows. For the same reason a pointer from `Find` or `FindGuid` must not be kept across a
// later `Add`.
void Catalogue::Add(std::string path, std::string type, const Line& line) {
    const auto [place, is_new] = by_path_.emplace(path, entries_.size());
    if (!is_new) Refuse(line, path + " is already the name of " + entries_[place->second].line.Text());
    std::string guid = AssetGuid(path);
    // The GUID is copied into the index first, because the next line moves it away.
    by_guid_.emplace(guid, entries_.size());
    entries_.push_back({std::move(path), std::move(type), std::move(guid), "", line});
}

const Catalogue::Entry* Catalogue::Find(const std::string& path) const {
    const auto found = by_path_.find(path);
    return found == by_path_.end() ? nullptr : &entries_[found->second];
}
const Catalogue::Entry* Catalogue::FindGuid(const std::string& guid) const {
    const auto found = by_guid_.find(guid);
    return found == by_guid_.end() ? nullptr : &entries_[found->second];
}

// Tries the path as written, then below the folder of each wanted type in turn: with
// graphics.Sprite wanted, "icons/star" is looked up as such and then as "art/icons/star". An entry
// of another type is passed over and doesn't end the search.
const Catalogue::Entry& Catalogue::Need(const Yaml& path, const std::vector<std::string>& types) const {
    const auto fits = [&](const Entry& entry) { return std::ranges::find(types, entry.type) != types.end(); };
    if (path.kind != Yaml::Text) Refuse(path, "an asset is named by its path");
    if (const Entry* entry = Find(path.text); entry && fits(*entry)) return *entry;
    for (const auto& type : types)
        if (const auto folder = folders.find(type); folder != folders.end())
            if (const Entry* entry = Find(folder->second + path.text); entry && fits(*entry)) return *entry;

    // From here on only the message is put together. Names lose the folder that a writer may leave
    // out, so that the hint compares like with like: "art/icons/star" is offered as "icons/star".
    std::vector<std::string> names;
    for (const auto& entry : entries_) {
        if (!fits(entry)) continue;
        const auto folder = folders.find(entry.type);
        const bool is_inside = folder != folders.end() && entry.path.starts_with(folder->second);
        names.push_back(is_inside ? entry.path.substr(folder->second.size()) : entry.path);
    }
    if (const Entry* other = Find(path.text))
        Refuse(path, path.text + " is a " + other->type + ", which does not fit here");
    const std::string what = types.size() == 1 ? types[0] : "asset of a fitting type";
    Refuse(path, "there is no " + what + " " + path.text + Hint(path.text, names));
}

// ---- values

namespace {

[[noreturn]] void RefuseKind(const Yaml& text, std::string_view wanted) {
    const std::string found = text.kind == Yaml::Text      ? "\"" + text.text + "\""
                              : text.kind == Yaml::List    ? "a list"
                              : text.kind == Yaml::Mapping ? "fields"
                                                           : "nothing";
    Refuse(text, std::string(wanted) + " expected, found " + found);
}

std::optional<bool> Flag(std::string_view text) {
    if (text == "yes" || text == "true" || text == "on") return true;
    if (text == "no" || text == "false" || text == "off") return false;
    return std::nullopt;
}

template <class T>
Value Number(const Yaml& text, std::string_view wanted) {
    const auto number = text.kind == Yaml::Text ? engine::ParseNumber<T>(text.text) : std::nullopt;
    if (!number) RefuseKind(text, wanted);
    return *number;
}

// One number is meant for all of them.
Value Numbers(const Yaml& text, std::size_t count) {
    // A single number is repeated: 2 for three places gives 2, 2, 2. Nothing and mappings yield no
    // words, so the count refuses them.
    const std::vector<Yaml> words = Words(text);
    if (words.size() == 1) return List(count, Number<float>(words[0], "a number"));
    if (words.size() != count) RefuseKind(text, std::to_string(count) + " numbers");
    List numbers;
    for (const Yaml& word : words) numbers.push_back(Number<float>(word, "a number"));
    return numbers;
}

} // namespace

// Each case returns or refuses, and a form without a case leaves the switch and is refused at the
// end. `element` must be set for lists and maps, and the type names of records must be known to
// `Types`, because both are dereferenced here.
Value ValueReader::Read(const Yaml& text, const Shape& shape) {
    switch (shape.form) {
        case FieldForm::Flag:
            if (const auto flag = text.kind == Yaml::Text ? Flag(text.text) : std::nullopt) return *flag;
            RefuseKind(text, "yes or no");
        case FieldForm::Int32:
            return Number<std::int32_t>(text, "a whole number");
        case FieldForm::Int64:
            return Number<std::int64_t>(text, "a whole number");
        case FieldForm::UInt32:
            return Number<std::uint32_t>(text, "a whole number from 0");
        case FieldForm::UInt64:
            return Number<std::uint64_t>(text, "a whole number from 0");
        case FieldForm::Float:
            return Number<float>(text, "a number");
        case FieldForm::Double:
            return Number<double>(text, "a number");
        case FieldForm::Text:
            if (text.kind == Yaml::Nothing) return "";
            if (text.kind != Yaml::Text) RefuseKind(text, "a text");
            return text.text;
        case FieldForm::Term:
            if (text.kind == Yaml::Nothing) return "";
            if (text.kind != Yaml::Text) RefuseKind(text, "the name of a text");
            if (std::ranges::find(words_.terms, text.text) == words_.terms.end())
                Refuse(text, "there is no text " + text.text + Hint(text.text, words_.terms));
            return text.text;
        case FieldForm::Enum: {
            if (text.kind != Yaml::Text) RefuseKind(text, "a name");
            if (const auto number = shape.numbers.find(text.text); number != shape.numbers.end())
                return std::int32_t(number->second);
            // Numbers without a name are kept: flags that are set together, and values that only data knows.
            if (const auto number = engine::ParseNumber<std::int32_t>(text.text)) return *number;
            std::vector<std::string> names;
            for (const auto& [name, number] : shape.numbers) names.push_back(name);
            Refuse(text, "there is no value " + text.text + Hint(text.text, names));
        }
        case FieldForm::Vector2:
            return Numbers(text, 2);
        case FieldForm::Vector3:
            return Numbers(text, 3);
        case FieldForm::Vector4:
        case FieldForm::Rectangle:
            return Numbers(text, 4);
        case FieldForm::Color:
            return ReadColour(text);
        case FieldForm::Any:
            return ReadAny(text);
        case FieldForm::List:
        case FieldForm::Calls: {
            // One item needs no brackets.
            const auto read = [&](const Yaml& item) {
                return shape.form == FieldForm::Calls ? ReadCall(item) : Read(item, *shape.element);
            };
            // Nothing gives an empty list. A mapping counts as one item, which lets a single
            // record or call stand without brackets.
            List list;
            if (text.kind == Yaml::List)
                for (const Yaml& item : text.items) list.push_back(read(item));
            else if (text.kind != Yaml::Nothing)
                list.push_back(read(text));
            return list;
        }
        case FieldForm::Map: {
            if (text.kind != Yaml::Mapping && text.kind != Yaml::Nothing) RefuseKind(text, "names with values");
            Dictionary map;
            for (const auto& [key, value] : text.entries) map.Append(key, Read(value, *shape.element));
            return map;
        }
        case FieldForm::Record:
            return ReadFields(text, *words_.types.Find(shape.types.at(0)));
        case FieldForm::SharedRecord: {
            if (text.kind == Yaml::Nothing) return {};
            if (text.kind != Yaml::Mapping) RefuseKind(text, "fields");
            // With a single possible type the key may be left out, and then the result has no
            // "type" either. In the other cases the result carries it.
            if (shape.types.size() == 1 && !text.Find("type"))
                return ReadFields(text, *words_.types.Find(shape.types[0]));
            const Yaml* type = text.Find("type");
            if (!type) Refuse(text, "\"type\" is missing");
            if (std::ranges::find(shape.types, type->text) == shape.types.end())
                Refuse(*type, type->text + " does not fit here" + Hint(type->text, shape.types));
            // The name of the type is entered before the fields, so a type that has a field called
            // "type" itself replaces the name with that field's value.
            Dictionary data{{"type", type->text}};
            for (const auto& [key, value] : ReadFields(text, *words_.types.Find(type->text))) data[key] = value;
            return data;
        }
        case FieldForm::ObjectReference:
            return text.kind == Yaml::Nothing ? Value() : ReadObject(text, shape);
        case FieldForm::Asset:
        case FieldForm::AssetGuid:
            return text.kind == Yaml::Nothing ? Value() : ReadAsset(text, shape);
    }
    Refuse(text, "this kind of field can't be written here");
}

// "plum", "plum 0.5" or digits.
Value ValueReader::ReadColour(const Yaml& text) {
    if (text.kind != Yaml::Text) return Numbers(text, 4);
    const std::size_t blank = text.text.find(' ');
    std::string colour = text.text.substr(0, blank);
    if (const auto named = words_.colours.find(colour); named != words_.colours.end()) colour = named->second;
    // The check comes after the lookup, so it covers digits written in place and those that the
    // vocabulary gives for a name.
    if (!engine::Color::Parse(colour)) {
        std::vector<std::string> names;
        for (const auto& [name, digits] : words_.colours) names.push_back(name);
        Refuse(text, "there is no colour " + text.text + Hint(colour, names));
    }
    if (blank == text.text.npos) return colour;
    const auto alpha = engine::ParseNumber<float>(text.text.substr(blank));
    if (!alpha || *alpha < 0 || *alpha > 1) Refuse(text, "after a colour stands how much it covers, from 0 to 1");
    // The share becomes two hex digits: 0.5 * 255 is 127.5, which rounds to 128 and prints as 80.
    // The highest share gives 255, or FF, so two digits and the closing zero fill the array.
    char digits[3];
    std::snprintf(digits, sizeof digits, "%02X", int(std::lround(*alpha * 255)));
    // The first seven characters are taken as # and six digits, so #112233 becomes #11223380.
    // Digits behind them give way to the new ones.
    return colour.substr(0, 7) + digits;
}

Value ValueReader::ReadAsset(const Yaml& path, const Shape& shape) {
    // An identity of nothing in particular is a bundle's.
    if (shape.form == FieldForm::AssetGuid && shape.types.empty()) {
        if (std::ranges::find(words_.bundles, path.text) != words_.bundles.end()) return BundleGuid(path.text);
        Refuse(path, "there is no bundle " + path.text + Hint(path.text, words_.bundles));
    }
    const std::string& guid = words_.catalogue.Need(path, shape.types).guid;
    // What only the identity is kept of may be loaded later, from a bundle that is not there yet.
    if (shape.form == FieldForm::Asset) uses.insert(guid);
    return guid;
}

Dictionary ValueReader::ReadFields(const Yaml& mapping, const TypeDescription& type) {
    if (mapping.kind != Yaml::Mapping && mapping.kind != Yaml::Nothing) RefuseKind(mapping, "fields");
    Dictionary fields;
    // The keys "type" and "parts" are skipped unless the type has a field of that name. Other
    // unknown keys go on to `NeedField`, which refuses them. Fields that aren't written stay out
    // of the result; no default is filled in.
    for (const auto& [key, value] : mapping.entries)
        if (type.FindField(key) || (key != "type" && key != "parts"))
            fields.Append(key, Read(value, NeedField(value.line, type, key)));
    return fields;
}

// The shader and the pictures are read with the form `Asset`, so their GUIDs also end up in
// `uses`. The result has "values" even when none are written.
Dictionary ValueReader::ReadMaterial(const Yaml& mapping) {
    const auto read = [&](const Yaml& text) -> Value {
        if (text.kind == Yaml::List) return ReadAny(text);
        // The order decides: a number wins over a colour, and a colour over a picture. So 0.5 is a
        // number, "plum 0.5" a colour if the vocabulary has plum, and "icons/star" a picture.
        if (const auto number = engine::ParseNumber<float>(text.text)) return *number;
        const std::string name = text.text.substr(0, text.text.find(' '));
        if (name.starts_with('#') || words_.colours.contains(name)) return ReadColour(text);
        return ReadAsset(text, Shape{FieldForm::Asset, nullptr, {}, {"graphics.Sprite"}});
    };
    Dictionary material, values;
    for (const auto& [key, value] : mapping.entries) {
        if (key == "shader")
            material[key] = ReadAsset(value, Shape{FieldForm::Asset, nullptr, {}, {"graphics.Shader"}});
        else if (key == "keywords")
            material[key] = ReadAny(value);
        else if (key.starts_with('_'))
            values[key] = read(value);
        else
            Refuse(value, "a material has a shader, keywords and values that begin with _");
    }
    material["values"] = values;
    return material;
}

Value ValueReader::ReadAny(const Yaml& text) {
    switch (text.kind) {
        case Yaml::Nothing:
            return {};
        case Yaml::List: {
            List list;
            for (const Yaml& item : text.items) list.push_back(ReadAny(item));
            return list;
        }
        case Yaml::Mapping: {
            Dictionary dictionary;
            for (const auto& [key, value] : text.entries) dictionary.Append(key, ReadAny(value));
            return dictionary;
        }
        case Yaml::Text:
            break;
    }
    // Quotes keep a text a text: a quoted "yes" stays a word, while a bare yes becomes true.
    // Numbers go from narrow to wide: 7 is stored with 32 bits, and only what that parse turns
    // down is tried with 64 bits and then as a double.
    if (!text.is_quoted) {
        if (const auto flag = Flag(text.text)) return *flag;
        if (const auto number = engine::ParseNumber<std::int32_t>(text.text)) return *number;
        if (const auto number = engine::ParseNumber<std::int64_t>(text.text)) return *number;
        if (const auto number = engine::ParseNumber<double>(text.text)) return *number;
    }
    return text.text;
}

// A subclass that can resolve scene objects overrides this and `ReadCall`; `Read` then reaches the
// overrides even for references and calls deep inside lists and records.
Value ValueReader::ReadObject(const Yaml& path, const Shape&) {
    Refuse(path, "only templates can refer to scene objects");
}
Value ValueReader::ReadCall(const Yaml& call) { Refuse(call, "only templates can call operations"); }

} // namespace build_content
