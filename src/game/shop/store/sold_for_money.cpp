/*
 * Keeps a file on the device that maps each price in money to the product it buys, so that
 * products which have left the config can still be found. The packaged config, the file and the
 * current config are merged in this order, with later entries replacing earlier ones of the same
 * price type. The merged list is written back, and what the current config does not sell is
 * returned.
 */
#include "game/shop/store/sold_for_money.h"

#include <algorithm>

#include "engine/data/json.h"
#include "engine/files/lasting.h"
#include "game/shop/prices/iap_price.h"
#include "library/core/io/checksums.h"

namespace shop {
namespace {

using core::serialize::DataRepository;

std::filesystem::path Path() { return engine::files::DataFolder() / "SoldForMoney"; }

// Empty when it is missing or damaged.
std::string TextOnDisk() {
    const auto checked = engine::files::ReadLastingFile(Path());
    return std::string(core::io::WithoutChecksum(checked.value_or("")));
}

// Text that is no JSON dictionary, such as that of a missing file, gives a config without
// products.
StoreConfigModel ConfigIn(const std::string& text) {
    StoreConfigModel config;
    if (const auto json = engine::TryReadJson(text); json && json->IsDictionary())
        config.DeSerialize(DataRepository(json->SharedEntries()));
    return config;
}

// Calls `use` with each price in money, and the product that it buys.
void ForEachPriceInMoney(const StoreConfigModel& config, const auto& use) {
    for (const StoreProductModel& product : config.products) {
        std::vector<PriceModel> prices = product.extra_price_variants;
        prices.push_back(product.price);
        for (const PriceModel& price : prices)
            if (price.price_type.starts_with(IapPriceController::PriceTypeOf(""))) use(price, product);
    }
}

void Forget(const PriceModel& price, StoreConfigModel& sold) {
    std::erase_if(sold.products,
                  [&](const StoreProductModel& known) { return known.price.price_type == price.price_type; });
}

void Remember(const StoreConfigModel& config, StoreConfigModel& sold) {
    // Takes the product by value because it is cut down to one price. A product with two prices in
    // money becomes two entries.
    ForEachPriceInMoney(config, [&sold](const PriceModel& price, StoreProductModel product) {
        // Leaves one entry per price type; the amount plays no part in the match.
        Forget(price, sold);
        product.price = price;
        product.extra_price_variants.clear();
        sold.products.push_back(std::move(product));
    });
}

} // namespace

std::vector<StoreProductModel> RememberSoldForMoney(const StoreConfigModel& config, const StoreConfigModel& packaged) {
    const std::string before = TextOnDisk();
    StoreConfigModel sold;
    for (const StoreConfigModel& each : {packaged, ConfigIn(before), config}) Remember(each, sold);
    const std::string now = engine::WriteJson(DataRepository::Of(sold).GetRawDictionary());
    if (now != before) engine::files::WriteLastingFile(Path(), core::io::WithChecksum(now));

    // Must follow the writing: the file has to keep what is on sale now, or a later config that
    // drops it would leave no trace of it.
    ForEachPriceInMoney(config, [&sold](const PriceModel& price, const auto&) { Forget(price, sold); });
    // A member of a local variable is not moved by itself on return, so without this the list
    // would be copied.
    return std::move(sold.products);
}

} // namespace shop
