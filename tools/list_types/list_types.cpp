/*
 * Describes the registered types as JSON: their kinds, fields, operations and what fits into each
 * field. `Lister` does all its work in the constructor, and `ListTypes` writes out the result with
 * the configs. It first creates an example object of each type that allows it, because `Shape`
 * finds the fitting types by trying these objects on a field.
 */
#include "tools/list_types/list_types.h"

#include "engine/assets/kinds.h"
#include "engine/data/json.h"
#include "engine/scene/world.h"

namespace list_types {

using namespace engine;

namespace {

struct Example {
    std::string name;
    std::string_view kind;
    std::shared_ptr<Object> object;
};

class Lister {
public:
    explicit Lister(const TypeList& types) {
        for (const auto& [name, type] : types.All()) {
            const auto* const component = dynamic_cast<const scene::ComponentType*>(type);
            Example example{name, "record", nullptr};
            // Types that can't be created keep a null object. They are still listed, but are never
            // offered as fitting by way of an example.
            if (component && component->create) example.object.reset(component->create());
            if (!component && type->share) example.object = type->share();
            if (component)
                example.kind = "component";
            else if (dynamic_cast<Asset*>(example.object.get()))
                example.kind = "asset";
            examples_.push_back(std::move(example));
        }
        for (const auto& [name, type] : types.All()) Add(name, *type);
        // `Add` enters every type as a record, so the real kind is set last. Records that were
        // reached only through a field keep "record".
        for (const Example& example : examples_) listed_[example.name].Entries()["kind"] = std::string(example.kind);
    }

    Dictionary listed_;

private:
    void Add(const std::string& name, const Type& type) {
        // The entry is made before the fields are read, so a record that contains itself, for
        // instance in a list, ends here instead of recursing forever.
        if (listed_.Has(name)) return;
        listed_[name] = Dictionary{{"kind", "record"}};
        Dictionary fields, operations;
        for (const Field& field : type.fields) fields[field.name] = Shape(*field.type);
        for (const Operation& operation : type.operations)
            operations[operation.name] = operation.argument ? Value(Shape(*operation.argument)) : Value();
        // The entry is looked up anew, since `Shape` may have added other types to `listed_` in
        // the meantime.
        listed_[name].Entries()["fields"] = fields;
        listed_[name].Entries()["operations"] = operations;
    }

    Dictionary Shape(const FieldType& type) {
        Dictionary shape{{"form", ToText(type.form)}};
        if (type.element) shape["element"] = Shape(*type.element);
        if (type.enumeration) {
            Dictionary numbers;
            for (const auto& [name, number] : type.enumeration->Values()) numbers[name] = number;
            shape["numbers"] = numbers;
        }
        List fitting;
        if (type.record) {
            // Describes the record as well, in case it is known only through this field.
            Add(type.record().name, type.record());
            fitting.push_back(type.record().name);
        }
        for (const Example& example : examples_)
            if (example.object && Fits(type, *example.object)) fitting.push_back(example.name);
        if (type.form == FieldForm::ObjectReference && IsAny(type, typeid(scene::SceneObject), typeid(Object)))
            fitting.insert(fitting.begin(), "scene.SceneObject");
        if (type.form == FieldForm::Asset || type.form == FieldForm::AssetGuid)
            for (const assets::Kind& kind : assets::Kinds())
                if (IsAny(type, *kind.type, typeid(Asset))) fitting.push_back(std::string(kind.name));
        if (!fitting.empty()) shape["types"] = fitting;
        return shape;
    }

    static bool IsAny(const FieldType& type, const std::type_info& exact, const std::type_info& all) {
        // Without a target nothing matches. A target that is the common base stands for any type
        // below it.
        return type.target && (*type.target == exact || *type.target == all);
    }
    static bool Fits(const FieldType& type, Object& object) {
        // The field's own test decides when there is one. Without it only a GUID field can match,
        // by the object's exact class or by `Asset`.
        if (type.accepts) return type.accepts(object);
        return type.form == FieldForm::AssetGuid && dynamic_cast<Asset*>(&object) &&
               IsAny(type, typeid(object), typeid(Asset));
    }

    std::vector<Example> examples_;
};

} // namespace

std::string ListTypes(const TypeList& types, Dictionary configs) {
    return WriteJson(Dictionary{{"types", Lister(types).listed_}, {"configs", std::move(configs)}}, {.indent = 1});
}

} // namespace list_types
