// What conditions may ask about the shop.
#pragma once

#include "game/shop/api/free_products.h"

namespace shop {

// Whether the player must wait for the next unit. The subgroup is the id of the free product.
inline bool IsFreeProductTakenDynamicProperty(IFreeProductsModuleFacade& free_products, std::string_view subgroup) {
    const IFreeProductController* const product = free_products.GetFreeProductController(subgroup);
    return product && !product->HasFreeProduct();
}

} // namespace shop
