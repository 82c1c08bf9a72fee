// The kinds of asset that are stored in a form of their own, such as pictures and fonts. All others are the fields of a
// described type.
#pragma once

#include <functional>

#include "engine/data/type.h"

namespace engine::assets {

// Throws `FormatError` when the file is damaged.
using FileReader = std::function<std::string()>;

struct Kind {
    std::string_view name;
    const std::type_info* type;
    // Throws `FormatError` when the file is damaged. The reader may be kept and used later.
    std::shared_ptr<Asset> (*read)(FileReader file, ReferenceSource& assets);
};

std::span<const Kind> Kinds();

} // namespace engine::assets
