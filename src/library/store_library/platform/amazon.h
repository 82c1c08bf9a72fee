// What only a build for Amazon's store needs.
#pragma once

#include "engine/files/files.h"
#include "engine/outside/purchasing.h"

namespace store_library {

// In Amazon's store, each term of a subscription is a SKU of its own, and is bought through its parent.
struct AmazonSubscriptionRelation {
    std::string parent;
    std::vector<std::string> children;
};

class IAmazonSubscriptionRelationsProvider {
public:
    virtual ~IAmazonSubscriptionRelationsProvider() = default;
    virtual std::optional<std::vector<AmazonSubscriptionRelation>> SubscriptionRelations() const = 0;
};

class IAmazonSandboxJsonProvider {
public:
    virtual ~IAmazonSandboxJsonProvider() = default;
    virtual std::string Json() const = 0;
};

// Writes the catalogue for the store's test tool: the provider's, or without one the platform's own.
inline void GenerateSandboxJson(engine::outside::IPurchasing& purchasing,
                                const std::vector<engine::outside::ProductDefinition>& products,
                                const IAmazonSandboxJsonProvider* provider,
                                const std::filesystem::path& file = "/mnt/sdcard/amazon.sdktester.json") {
    if (!provider) return purchasing.WriteAmazonSandboxJson(products);
    if (const std::string json = provider->Json(); !json.empty()) engine::files::WriteFile(file, json);
}

} // namespace store_library
