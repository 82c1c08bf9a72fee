#pragma once

#include "engine/data/type.h"

namespace engine::texts {

// What a text is called in content/texts: "Store/Free". The content build refuses one that is not there.
struct Term {
    std::string key;
};

} // namespace engine::texts

namespace engine {

template <>
struct FieldTraits<texts::Term> {
    static FieldType Make() {
        static_assert(sizeof(texts::Term) == sizeof(std::string));
        FieldType type = FieldTypeOf<std::string>();
        type.form = FieldForm::Term;
        return type;
    }
};

} // namespace engine
