/*
 * Rebuilds a template in three passes over one Unpacker: the types with their fields, the objects
 * with their components, and last the values. Values wait until everything is made because a
 * reference may point to an object further on. Unknown types and fields keep their places as null,
 * so later positions still fit. The bytes are read strictly in sequence, so even what gets dropped
 * must be taken.
 */
#include "engine/assets/template_reader.h"

#include "engine/assets/packed.h"
#include "engine/base/log.h"

namespace engine::assets {

namespace {

struct UsedType {
    const scene::ComponentType* type;
    std::vector<const Field*> fields;
};

struct References final : ReferenceSource {
    explicit References(ReferenceSource& assets) : assets(assets) {}

    Object* FindObject(const Value& number) override {
        // A negative number turns into a huge position and gives null, like one past the end.
        const auto position = std::size_t(number.ToInt64());
        return position < made.size() ? made[position] : nullptr;
    }
    std::shared_ptr<Asset> FindAsset(const Value& guid) override { return assets.FindAsset(guid); }

    ReferenceSource& assets;
    std::vector<Object*> made;
};

UsedType TakeType(Unpacker& in) {
    const std::string_view name = in.TakeText();
    // A name that belongs to some other kind of type gives null too, as if it were unknown.
    UsedType used{dynamic_cast<const scene::ComponentType*>(TypeList::Common().Find(name)), {}};
    if (!used.type) LogError("assets.Template", "there is no component " + std::string(name));
    for (std::size_t left = in.TakeCount(); left > 0; --left) {
        const std::string_view field = in.TakeText();
        used.fields.push_back(used.type ? used.type->FindField(field) : nullptr);
        if (used.type && !used.fields.back())
            LogError("assets.Template", used.type->name + " has no field " + std::string(field));
    }
    return used;
}

Vector3 TakeVector(Unpacker& in) {
    // Declared one after another, these are read in order; arguments of a function call could be
    // read in any order.
    const float x = in.Take<float>(), y = in.Take<float>(), z = in.Take<float>();
    return {x, y, z};
}

template <class T>
T& At(std::vector<T>& list, std::uint32_t position) {
    if (position >= list.size()) throw FormatError("the stored template is damaged");
    return list[position];
}

} // namespace

std::shared_ptr<scene::Template> ReadTemplate(std::string_view bytes, ReferenceSource& assets) {
    Unpacker in(bytes);
    std::vector<UsedType> types;
    for (std::size_t left = in.TakeCount(); left > 0; --left) types.push_back(TakeType(in));

    References references(assets);
    std::unique_ptr<scene::SceneObject> root;
    std::vector<scene::SceneObject*> objects;
    std::vector<std::pair<scene::Component*, UsedType*>> components;
    for (std::size_t left = in.TakeCount(); left > 0; --left) {
        const auto parent = in.Take<std::int32_t>();
        const std::string name(in.TakeText());
        if (!root) root = scene::World::NewPattern(name);
        // A parent must have been read already: a first object with parent 0 finds the list empty,
        // and At throws.
        scene::SceneObject& object = parent < 0 ? *root : At(objects, std::uint32_t(parent))->NewChild(name);
        objects.push_back(&object);
        references.made.push_back(&object);
        object.tag = in.TakeText();
        object.SetLayer(in.Take<std::int32_t>());
        object.SetActive(in.Take<std::uint8_t>() != 0);
        object.SetLocalPosition(TakeVector(in));
        const Vector3 turn = TakeVector(in);
        object.SetLocalRotation({turn.x, turn.y, turn.z, in.Take<float>()});
        object.SetLocalScale(TakeVector(in));
        for (std::size_t more = in.TakeCount(); more > 0; --more) {
            UsedType& used = At(types, in.Take<std::uint32_t>());
            const bool is_enabled = in.Take<std::uint8_t>() != 0;
            scene::Component* const component = used.type ? &object.Add(*used.type) : nullptr;
            if (component) component->SetEnabled(is_enabled);
            // Listed even when null, since its values are still in the bytes and have to be
            // stepped over. The pointer stays good because `types` no longer grows.
            components.emplace_back(component, &used);
            // Null takes a number as well. A root with two components is 0, they are 1 and 2, and
            // the next object is 3.
            references.made.push_back(component);
        }
    }
    if (!root) throw FormatError("the stored template is empty");

    for (const auto& [component, used] : components) {
        for (std::size_t left = in.TakeCount(); left > 0; --left) {
            const Field* const field = At(used->fields, in.Take<std::uint32_t>());
            // Taken before the check below, or the next value would be read from the wrong place.
            const Value value = in.TakeValue();
            if (!component || !field) continue;
            try {
                // The cast to void* gives the start of the whole object, not of its Component
                // part. A value that doesn't suit its field costs only that field, while damage
                // found by `in` is thrown outside this try and ends the reading.
                field->type->read(value, field->In(dynamic_cast<void*>(component)), &references);
            } catch (const FormatError& error) {
                LogError("assets.Template", used->type->name + "." + field->name + ": " + error.what());
            }
        }
    }
    return std::make_shared<scene::Template>(std::move(root));
}

} // namespace engine::assets
