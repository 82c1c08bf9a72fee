// The kinds of asset that are more than the fields of a described type.
#pragma once

#include "engine/data/type.h"

namespace engine::assets {

struct Kind {
    std::string_view name;
    const std::type_info* type;
    // Throws `FormatError` when the bytes are damaged.
    std::shared_ptr<Asset> (*read)(std::string bytes, ReferenceSource& assets);
};

std::span<const Kind> Kinds();

} // namespace engine::assets
