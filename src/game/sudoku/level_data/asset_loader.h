// Assets that are loaded when they are wanted, not together with what names them.
#pragma once

#include "engine/base/task.h"
#include "engine/base/type.h"

namespace sudoku::level_data {

template <class T>
struct AssetReference {
    std::string guid;
};

class IAssetLoader {
public:
    struct Result {
        std::shared_ptr<engine::Asset> asset;
        std::string failure; // why there is none
    };

    virtual ~IAssetLoader() = default;
    virtual engine::Task<Result> LoadResource(std::string guid) = 0;
};

} // namespace sudoku::level_data

namespace engine {

template <class T>
struct FieldTraits<sudoku::level_data::AssetReference<T>> {
    using Reference = sudoku::level_data::AssetReference<T>;
    static FieldType Make() {
        return {.form = FieldForm::AssetGuid,
                .target = &typeid(T),
                .copy = detail::CopyMember<Reference>,
                .write = [](const void* field) -> Value { return static_cast<const Reference*>(field)->guid; },
                .read = [](const Value& value, void* field,
                           ReferenceSource*) { ReadValue(value, static_cast<Reference*>(field)->guid); }};
    }
};

} // namespace engine
