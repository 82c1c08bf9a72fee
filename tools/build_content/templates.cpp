/*
 * Turns the short text of a template into packed bytes, in two passes. A Planner first lays the
 * text over the templates that it uses, which gives a tree of PlannedObjects; a TemplateWriter
 * then numbers this tree and writes it. The plan keeps its values as pointers into the Yaml and
 * the Vocabulary, so both must outlive it. Numbers are given out before anything is written,
 * because a reference may name an object further down. PackTemplate runs both passes,
 * RootComponents the first alone.
 */
#include "tools/build_content/templates.h"

#include "engine/assets/packed.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "engine/scene/scene_object.h"

namespace build_content {

using engine::Dictionary;
using engine::FieldForm;
using engine::List;
using engine::Value;

namespace {

constexpr const char* rectangle = "ui.RectTransform";
// `use` stands here only for the hints, since Apply deals with it before it searches this list.
const std::vector<std::string> own_keys{"use",   "active", "layer", "tag",    "at",    "rotation",
                                        "scale", "behind", "size",  "anchor", "pivot", "stretch"};

// `fields` holds what is written under the name of the component, not yet read; `values` holds
// numbers already worked out from keys of the object, such as `size`. Both may name the same
// field.
struct PlannedComponent {
    const TypeDescription* type;
    Line line;
    std::vector<std::pair<std::string, const Yaml*>> fields;
    std::vector<std::pair<std::string, Value>> values; // what short forms of the object say
    // Null means enabled. It is kept apart from the fields because the packed tree has a flag of
    // its own for it.
    const Yaml* enabled = nullptr;
};

// An object as all its templates together want it.
struct PlannedObject {
    std::string name;
    Line line;
    // Null for the root. It stays right when lists of children grow or change their order, since
    // each child lives behind a unique_ptr; the root itself must not move once it has children.
    PlannedObject* parent = nullptr;
    // Holds the newest value of each key, so a later text replaces what a used template said.
    std::map<std::string, const Yaml*, std::less<>> own;
    std::vector<PlannedComponent> components;
    std::vector<std::unique_ptr<PlannedObject>> children;
    engine::Vector2 moved; // by its margins, from the authored place
    int position = 0;      // among objects
    // An object takes one number and its components the next ones: a root with two components is
    // 0, these are 1 and 2, and its first child is 3.
    int number = 0;        // among objects and components

    const Yaml* Own(std::string_view key) const {
        const auto found = own.find(key);
        return found == own.end() ? nullptr : found->second;
    }
    // Finds just the first one of its type. The pointer is good until a component is added or
    // removed.
    PlannedComponent* FindComponent(std::string_view type) {
        const auto found = std::ranges::find(components, type, [](const auto& one) { return one.type->name; });
        return found == components.end() ? nullptr : &*found;
    }
    auto FindChild(std::string_view child) {
        return std::ranges::find(children, child, [](const auto& one) { return std::string_view(one->name); });
    }
    std::vector<std::string> ChildNames() const {
        std::vector<std::string> names;
        for (const auto& child : children) names.push_back(child->name);
        return names;
    }
};

// ---- putting templates together

class Planner {
public:
    explicit Planner(const Vocabulary& words) : words_(words) {}

    // Lays one text over what the object already has. It runs on the same object once for each
    // template in a chain of `use`, the innermost first, and the text that began the chain comes
    // last and wins.
    void Apply(const Yaml& text, PlannedObject& object) {
        if (text.kind != Yaml::Mapping && text.kind != Yaml::Nothing) Refuse(text, "an object is written as its parts");
        // This goes first wherever `use` stands among the keys, so that all other keys can change
        // what the template brought.
        if (const Yaml* use = text.Find("use")) Use(*use, object);
        // Margins and a size of its own replace each other.
        const Yaml* stretch = text.Find("stretch");
        // Dropping the older choice keeps `stretch` from standing beside `size` or `anchor` in
        // `own`, so PlaceRectangle sets no field twice. A template with `size: 800 960` that is
        // used with `stretch: 10` ends up with the stretch alone.
        for (const char* other : {"size", "anchor"}) {
            if (stretch && text.Find(other))
                Refuse(*stretch, "what is stretched over its parent has no " + std::string(other));
            if (stretch) object.own.erase(other);
            if (text.Find(other)) object.own.erase("stretch");
        }
        for (const auto& [key, value] : text.entries) {
            if (key == "use") continue;
            // The casts are needed because these functions are undefined for a negative char. The
            // first letter decides before the dot does, so a key with a capital and a dot is a
            // child.
            const bool is_child =
                std::isupper(static_cast<unsigned char>(key[0])) || std::isdigit(static_cast<unsigned char>(key[0]));
            if (is_child)
                ApplyChild(key, value, object);
            else if (key.find('.') != key.npos)
                ApplyComponents(key, value, object);
            else if (std::ranges::find(own_keys, key) != own_keys.end())
                object.own[key] = &value;
            else
                Refuse(value, "an object has no " + key + Hint(key, own_keys) +
                                  "; children begin with a capital letter, components have a dot");
        }
    }

private:
    void Use(const Yaml& use, PlannedObject& object) {
        const auto found = use.kind == Yaml::Text ? words_.templates.find(use.text) : words_.templates.end();
        if (found == words_.templates.end()) {
            std::vector<std::string> names;
            for (const auto& [name, text] : words_.templates) names.push_back(name);
            Refuse(use, "there is no template " + use.text + Hint(use.text, names));
        }
        // `open_` holds the templates that are being applied right now, not the finished ones. So
        // two children may use the same template, while a circle is refused instead of recursing
        // without end.
        if (std::ranges::find(open_, &found->second) != open_.end()) Refuse(use, use.text + " would use itself");
        open_.push_back(&found->second);
        Apply(found->second, object);
        open_.pop_back();
    }

    // Changes a child that is already there, or adds a new one at the end of the list.
    void ApplyChild(const std::string& name, const Yaml& text, PlannedObject& object) {
        auto place = object.FindChild(name);
        if (text.IsText("remove")) {
            if (place == object.children.end())
                Refuse(text, "there is no " + name + " to remove" + Hint(name, object.ChildNames()));
            object.children.erase(place);
            return;
        }
        if (place == object.children.end()) {
            object.children.push_back(std::make_unique<PlannedObject>());
            place = object.children.end() - 1;
            (*place)->name = name;
            (*place)->parent = &object;
        }
        (*place)->line = text.line;
        // This changes only what is below the child, not the list that it stands in, so `place`
        // stays valid.
        Apply(text, **place);
        // Only a `behind` in this very text moves the child, not one at the top of a template that
        // it uses. The child goes right before its sibling, and so is written earlier: with A, B
        // and C, `behind: A` on C gives C, A, B.
        if (const Yaml* behind = text.Find("behind")) {
            auto child = std::move(*place);
            // The child is taken out before the search, since erasing would make the sibling's
            // iterator invalid. It also means that a child can't be found as its own sibling.
            object.children.erase(place);
            const auto sibling = object.FindChild(behind->text);
            if (sibling == object.children.end())
                Refuse(*behind, "there is no " + behind->text + " beside it" + Hint(behind->text, object.ChildNames()));
            object.children.insert(sibling, std::move(child));
        }
    }

    // One component, or a list of several of the same type.
    void ApplyComponents(const std::string& name, const Yaml& text, PlannedObject& object) {
        // Need refuses an unknown name, and from here on the address of the description stands for
        // the type.
        const TypeDescription& type = words_.types.Need(text.line, name, TypeDescription::Component);
        if (text.IsText("remove")) {
            if (!object.FindComponent(name)) Refuse(text, "there is no " + name + " to remove");
            // All components of the type go, not just the first.
            std::erase_if(object.components, [&](const auto& one) { return one.type == &type; });
            return;
        }
        const auto each = text.kind == Yaml::List ? std::span(text.items) : std::span(&text, 1);
        // `at` walks through the components once, so each entry changes the next one of this type,
        // and entries left over add new ones. With Image, Text, Image, a list of three for Image
        // changes those at 0 and 2 and adds one at 3. A single mapping changes the first.
        std::size_t at = 0;
        for (const Yaml& fields : each) {
            while (at < object.components.size() && object.components[at].type != &type) ++at;
            if (at == object.components.size()) object.components.push_back({&type, fields.line, {}, {}, nullptr});
            ApplyFields(fields, object.components[at++]);
        }
    }

    // Merges field by field: one that is set again keeps its place in the order, and those not
    // named here stay as they were. An empty text is fine and sets nothing.
    static void ApplyFields(const Yaml& text, PlannedComponent& component) {
        if (text.kind != Yaml::Mapping && text.kind != Yaml::Nothing)
            Refuse(text, component.type->name + " is written as { field: value }");
        for (const auto& [key, value] : text.entries) {
            // A type that has a field of this name gets it as a normal field; otherwise the word
            // is about the component as a whole.
            if (key == "enabled" && !component.type->FindField(key)) {
                component.enabled = &value;
                continue;
            }
            // Checked here, so that WriteValues can use the result of FindField without asking
            // whether it is null.
            NeedField(value.line, *component.type, key);
            const auto old = std::ranges::find(component.fields, key, [](const auto& one) { return one.first; });
            if (old == component.fields.end())
                component.fields.emplace_back(key, &value);
            else
                old->second = &value;
        }
    }

    const Vocabulary& words_;
    std::vector<const Yaml*> open_;
};

// ---- writing them

class TemplateWriter final : public ValueReader {
public:
    using ValueReader::ValueReader;

    std::string Write(PlannedObject& root) {
        // Numbers the whole tree first, as a value in an early object may refer to a late one.
        Place(root);
        for (PlannedObject* object : objects_) {
            // Reading a value may follow a path, and Find begins at `at_`, so it must be set
            // before each object is read, here and in the loop below.
            at_ = object;
            WriteObject(*object);
        }
        for (PlannedObject* object : objects_) {
            at_ = object;
            for (const auto& component : object->components) WriteValues(component);
        }
        // The table of types and fields stands first in the bytes but is built last, since `used_`
        // is only complete once all objects and values are written.
        engine::assets::Packer out;
        out.Add(std::uint32_t(used_.size()));
        for (const auto& [type, fields] : used_) {
            out.AddText(type->name);
            out.Add(std::uint32_t(fields.size()));
            for (const auto& field : fields) out.AddText(field);
        }
        out.Add(std::uint32_t(objects_.size()));
        return out.bytes + tree_.bytes + values_.bytes;
    }

private:
    // Objects below one with a rectangle have one, too.
    void Place(PlannedObject& object) {
        // A parent is placed before its children, so a rectangle that is added here passes on down
        // the tree.
        const bool is_flat = object.Own("size") || object.Own("anchor") || object.Own("pivot") ||
                             object.Own("stretch") || (object.parent && object.parent->FindComponent(rectangle));
        if (is_flat && !object.FindComponent(rectangle))
            object.components.insert(
                object.components.begin(),
                {&words_.types.Need(object.line, rectangle, TypeDescription::Component), object.line, {}, {}, nullptr});
        if (PlannedComponent* place = object.FindComponent(rectangle)) PlaceRectangle(object, *place);

        // The list of components must be final by now: one added later would get the number of the
        // next object.
        object.position = int(objects_.size());
        object.number = next_number_;
        next_number_ += 1 + int(object.components.size());
        // Parents enter before their children, so the parent's position in the bytes points
        // backwards.
        objects_.push_back(&object);
        for (const auto& child : object.children) Place(*child);
    }

    // Turns the plain keys of the object into fields of its rectangle. `at_` is not set yet, so
    // only shapes without references may be read here.
    void PlaceRectangle(PlannedObject& object, PlannedComponent& place) {
        const auto set = [&](const std::string& field, List numbers) {
            NeedField(place.line, *place.type, field);
            place.values.emplace_back(field, std::move(numbers));
        };
        // Comes before the margins, because their offset depends on it.
        std::array<float, 2> pivot{0.5f, 0.5f};
        if (const Yaml* text = object.Own("pivot")) {
            const auto read = Point(*text);
            pivot = {read[0], read[1]};
            set("pivot", {pivot[0], pivot[1]});
        }
        if (const Yaml* text = object.Own("anchor")) {
            const auto read = Point(*text);
            // Two numbers, or words, give one point for both corners; four numbers give the lower
            // corner and then the upper one.
            const std::size_t upper = read.size() == 4 ? 2 : 0;
            set("minimum_anchor", {read[0], read[1]});
            set("maximum_anchor", {read[upper], read[upper + 1]});
        }
        if (const Yaml* text = object.Own("stretch")) {
            const auto margin = Margins(*text);
            const float top = margin[0], right = margin[1], bottom = margin[2], left = margin[3];
            set("minimum_anchor", {0.f, 0.f});
            set("maximum_anchor", {1.f, 1.f});
            set("size", {-left - right, -bottom - top});
            // With margins 10 20 30 40 the size is -60, -40, and a central pivot moves the object
            // by 40 - 30 = 10 and 30 - 20 = 10. AddVector adds this to what `at` says. Equal
            // margins and a central pivot give no offset.
            object.moved = {left - pivot[0] * (left + right), bottom - pivot[1] * (bottom + top)};
        }
        if (const Yaml* text = object.Own("size")) set("size", Read(*text, Shape{FieldForm::Vector2}).As<List>());
    }

    // "top left", "bottom", "centre", or numbers from 0 to 1.
    std::vector<float> Point(const Yaml& text) {
        const std::vector<Yaml> words = Words(text);
        // The first word decides for the whole text: after a number, words such as `top` no longer
        // count as places.
        if (!words.empty() && engine::ParseNumber<float>(words[0].text))
            return Floats(Read(text, Shape{words.size() == 4 ? FieldForm::Vector4 : FieldForm::Vector2}));
        // Starting in the centre lets one word set one axis: `top` gives 0.5, 1 and `top left`
        // gives 0, 1. If two words are about the same axis, the last one holds.
        std::vector<float> point{0.5f, 0.5f};
        for (const Yaml& word : words) {
            if (word.text == "left" || word.text == "right")
                point[0] = word.text == "right";
            else if (word.text == "top" || word.text == "bottom")
                point[1] = word.text == "top";
            else if (word.text != "centre")
                Refuse(text, "\"" + text.text + "\" is no place" +
                                 Hint(text.text, {"top", "bottom", "left", "right", "centre"}));
        }
        return point;
    }

    // As in CSS: all; top and bottom, sides; top, sides, bottom; top, right, bottom, left.
    std::array<float, 4> Margins(const Yaml& text) {
        std::vector<float> given;
        for (const Yaml& word : Words(text)) given.push_back(Read(word, Shape{FieldForm::Float}).As<float>());
        if (given.empty() || given.size() > 4) Refuse(text, "one to four margins: top right bottom left");
        // What is left out is copied from what is there: `8` gives 8 on all sides, `8 16` gives 8,
        // 16, 8, 16, and `1 2 3` gives 1, 2, 3, 2.
        const float top = given[0], right = given.size() > 1 ? given[1] : top;
        return {top, right, given.size() > 2 ? given[2] : top, given.size() > 3 ? given[3] : right};
    }

    static std::vector<float> Floats(const Value& list) {
        std::vector<float> floats;
        for (const Value& number : list.As<List>()) floats.push_back(number.As<float>());
        return floats;
    }

    // The last part is often left out: [x, y], or one scale for all.
    void AddVector(const Yaml* text, float missing, engine::Vector2 moved = {}) {
        // With no text all three parts are `missing`. Two numbers are filled up with it: `5 6`
        // becomes 5, 6, 0 as a place, but 5, 6, 1 as a scale. The offset never touches the third
        // part.
        std::vector<float> numbers(3, missing);
        if (text && Words(*text).size() == 2) {
            numbers = Floats(Read(*text, Shape{FieldForm::Vector2}));
            numbers.push_back(missing);
        } else if (text) {
            numbers = Floats(Read(*text, Shape{FieldForm::Vector3}));
        }
        tree_.Add(numbers[0] + moved.x);
        tree_.Add(numbers[1] + moved.y);
        tree_.Add(numbers[2]);
    }

    // The order of these writes is the format, so engine/assets/template_reader.h has to change
    // along with it.
    void WriteObject(const PlannedObject& object) {
        // The root has no parent and writes -1.
        tree_.Add(std::int32_t(object.parent ? object.parent->position : -1));
        tree_.AddText(object.name);
        const Yaml* tag = object.Own("tag");
        tree_.AddText(tag ? tag->text : "");
        tree_.Add(Layer(object));
        const Yaml* active = object.Own("active");
        tree_.Add(std::uint8_t(!active || Read(*active, Shape{FieldForm::Flag}).As<bool>()));
        AddVector(object.Own("at"), 0, object.moved);
        const Yaml* turn = object.Own("rotation");
        const auto rotation = engine::Rotation::Degrees(turn ? Read(*turn, Shape{FieldForm::Float}).As<float>() : 0);
        for (const float part : {rotation.x, rotation.y, rotation.z, rotation.w}) tree_.Add(part);
        AddVector(object.Own("scale"), 1);
        tree_.Add(std::uint32_t(object.components.size()));
        for (const auto& component : object.components) {
            tree_.Add(std::uint32_t(Used(*component.type)));
            tree_.Add(std::uint8_t(!component.enabled || Read(*component.enabled, Shape{FieldForm::Flag}).As<bool>()));
        }
    }

    // A layer holds for everything below, until another one is named.
    std::int32_t Layer(const PlannedObject& object) {
        // Climbs to the nearest object that names a layer, and falls back to the default above the
        // root. A layer is given by its name or by its number from 0 to 31; those without a name
        // are left out of the hint.
        const Yaml* text = object.Own("layer");
        if (!text) return object.parent ? Layer(*object.parent) : engine::scene::default_layer;
        std::vector<std::string> names;
        for (int layer = 0; layer < 32; ++layer) {
            if (text->IsText(engine::scene::LayerName(layer)) || text->IsText(std::to_string(layer))) return layer;
            if (const auto name = engine::scene::LayerName(layer); !name.empty()) names.emplace_back(name);
        }
        Refuse(*text, "there is no layer " + text->text + Hint(text->text, names));
    }

    // Writes a count, then a field number and a value for each entry. What is written on the
    // component comes after what the short forms say, also where both name the same field.
    void WriteValues(const PlannedComponent& component) {
        values_.Add(std::uint32_t(component.fields.size() + component.values.size()));
        const auto add = [&](const std::string& field, const Value& value) {
            auto& fields = used_[Used(*component.type)].second;
            // For a new field the search ends at the end of the list, so the distance is already
            // the number that the field is about to get: 1 if one field is known. It has to be
            // taken before push_back, which makes `place` invalid.
            const auto place = std::ranges::find(fields, field);
            values_.Add(std::uint32_t(place - fields.begin()));
            if (place == fields.end()) fields.push_back(field);
            values_.AddValue(value);
        };
        for (const auto& [field, value] : component.values) add(field, value);
        for (const auto& [field, text] : component.fields) add(field, Read(*text, *component.type->FindField(field)));
    }

    // Gives the number of a type and adds the type when it is new. Entries are never removed or
    // sorted, so numbers that are already written stay right.
    std::size_t Used(const TypeDescription& type) {
        const auto place = std::ranges::find(used_, &type, [](const auto& one) { return one.first; });
        if (place != used_.end()) return std::size_t(place - used_.begin());
        used_.push_back({&type, {}});
        return used_.size() - 1;
    }

    // ---- references: "../Stars/First", or with the component when there is a choice: "../Stars ui.Image"

    PlannedObject& Find(const Yaml& text, std::string_view path) {
        // A name steps down to a child and `..` up to the parent. From Title, `../Stars/First`
        // goes to the parent, then to its child Stars, then to First.
        PlannedObject* object = at_;
        for (const std::string_view step : engine::Split(path, '/')) {
            if (step == ".") continue;
            if (step == "..") {
                if (!object->parent) Refuse(text, std::string(path) + " leads out of the template");
                object = object->parent;
                continue;
            }
            const auto child = object->FindChild(step);
            if (child == object->children.end())
                Refuse(text, object->name + " has no " + std::string(step) + Hint(step, object->ChildNames()));
            object = child->get();
        }
        return *object;
    }

    // The index comes from the address, so `component` must be the element in the object's own
    // list, not a copy. The second component of object 3 has the number 3 + 1 + 1 = 5.
    static std::int32_t NumberOf(const PlannedObject& object, const PlannedComponent& component) {
        return object.number + 1 + std::int32_t(&component - object.components.data());
    }

    Value ReadObject(const Yaml& text, const Shape& shape) override {
        if (text.kind != Yaml::Text) Refuse(text, "another object is named by its path");
        const auto words = engine::Split(text.text, ' ');
        const PlannedObject& object = Find(text, words[0]);
        const auto fits = [&](const std::string& type) {
            return std::ranges::find(shape.types, type) != shape.types.end();
        };
        // A path alone means the object itself wherever that fits, even if one of its components
        // would fit, too.
        if (words.size() == 1 && fits("scene.SceneObject")) return object.number;
        // The first component that fits is taken; a second word narrows the choice to one type.
        for (const auto& component : object.components)
            if (fits(component.type->name) && (words.size() == 1 || words[1] == component.type->name))
                return NumberOf(object, component);
        Refuse(text, object.name + " has no component that fits here" +
                         (shape.types.empty() ? "" : ", such as " + shape.types[0]));
    }

    // "path operation argument"; the operation with or without its class.
    Value ReadCall(const Yaml& text) override {
        const auto words = engine::Split(text.text, ' ');
        if (text.kind != Yaml::Text || words.size() < 2)
            Refuse(text, "a call is written as \"path operation argument\"");
        const PlannedObject& object = Find(text, words[0]);
        // The last dot parts the operation from its class: `ui.Image.Show` gives `ui.Image` and
        // `Show`. A plain `Show` leaves the owner empty, and then every type is searched.
        const std::size_t dot = words[1].rfind('.');
        const std::string operation(dot == words[1].npos ? words[1] : words[1].substr(dot + 1));
        const std::string owner(dot == words[1].npos ? "" : words[1].substr(0, dot));

        std::vector<std::string> names;
        // An empty result means that the search goes on. The components are asked in their order
        // and the object itself last, and the first with this operation takes the call. On the way
        // `names` gathers what the hint can offer.
        const auto call = [&](const TypeDescription& type, std::int32_t number) -> std::optional<Value> {
            if (!owner.empty() && owner != type.name) return std::nullopt;
            for (const auto& [name, argument] : type.operations) {
                names.push_back(name);
                if (name == operation) return Call(text, number, operation, argument);
            }
            return std::nullopt;
        };
        for (const auto& component : object.components)
            if (const auto found = call(*component.type, NumberOf(object, component))) return *found;
        if (const TypeDescription* type = words_.types.Find("scene.SceneObject"))
            if (const auto found = call(*type, object.number)) return *found;
        Refuse(text, object.name + " has no operation " + std::string(words[1]) + Hint(operation, names));
    }

    Value Call(const Yaml& text, std::int32_t target, const std::string& operation,
               const std::optional<Shape>& wanted) {
        Dictionary call{{"target", target}, {"operation", operation}};
        // The argument is everything behind the second space, so it may contain spaces: in `Door
        // Move 2 3` it is `2 3`.
        const std::size_t after_path = text.text.find(' ') + 1;
        const std::size_t end = text.text.find(' ', after_path);
        // A call without an argument is let through even if the operation wants one; the entry is
        // then simply absent.
        if (end == text.text.npos) return call;
        if (!wanted) Refuse(text, operation + " takes no argument");
        if (wanted->form == FieldForm::ObjectReference || wanted->form == FieldForm::Asset)
            Refuse(text, operation + " takes an object, which a call can't hand over");
        // The copy keeps the line, so that a refusal of the argument still points to the right
        // place.
        Yaml argument = text;
        argument.text = text.text.substr(end + 1);
        call["argument"] = Read(argument, *wanted);
        return call;
    }

    // In the order of `position`. These point into the plan, which must stay alive and unchanged
    // while it is written.
    std::vector<PlannedObject*> objects_;
    PlannedObject* at_ = nullptr; // paths begin here
    int next_number_ = 0;
    // Places in this list, and in each list of field names, are the numbers that stand for them in
    // the packed bytes.
    std::vector<std::pair<const TypeDescription*, std::vector<std::string>>> used_;
    engine::assets::Packer tree_, values_;
};

} // namespace

std::string PackTemplate(const std::string& name, const Yaml& text, const Vocabulary& words,
                         std::set<std::string>& uses) {
    PlannedObject root;
    root.name = name;
    root.line = text.line;
    Planner(words).Apply(text, root);
    TemplateWriter writer(words);
    std::string bytes = writer.Write(root);
    // Adds to what the caller has gathered, so one set can serve many templates.
    uses.merge(writer.uses);
    return bytes;
}

// An unknown path gives an empty list, not a refusal. The fields point into `words`, which must
// outlive the result. Nothing is placed here, so a rectangle that comes only from keys such as
// `size` is not in the list.
std::vector<RootComponent> RootComponents(const std::string& path, const Vocabulary& words) {
    constexpr std::string_view folder = "templates/";
    const auto text = words.templates.find(path.starts_with(folder) ? path.substr(folder.size()) : path);
    if (text == words.templates.end()) return {};
    PlannedObject root;
    Planner(words).Apply(text->second, root);
    std::vector<RootComponent> components;
    for (const auto& component : root.components)
        components.push_back({component.type, component.line, component.fields});
    return components;
}

} // namespace build_content
