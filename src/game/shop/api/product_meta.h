#pragma once

#include <string>

namespace shop {

// How a product looks on its card.
struct StoreProductMetaModel {
    std::string visual_id;
};

} // namespace shop
