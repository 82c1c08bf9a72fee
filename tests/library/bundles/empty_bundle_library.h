/*
 * Answers requests for bundles and assets with nothing: null operations, an empty guid and null
 * details. Code under test that uses such a result needs an override for it.
 */
#pragma once

#include "library/bundles/references/bundle_library.h"

// A bundle library without any bundle or asset. A test overrides the functions that it needs.
struct EmptyBundleLibrary : bundles::references::IBundleResourcesManager {
    using Operation = std::shared_ptr<core::tasks::IOperation>;

    Operation LoadBundle(const bundles::references::BundleOptions&) override { return nullptr; }
    Operation UnloadBundle(const bundles::references::BundleOptions&) override { return nullptr; }
    Operation LoadResource(const bundles::references::ResourceOptions&) override { return nullptr; }
    Operation UnloadResource(const bundles::references::ResourceOptions&) override { return nullptr; }
    std::string GetMainBundleByAssetGuid(const std::string&) const override { return {}; }
    const bundles::references::BundleBuildDetails* GetBundleDetails(const std::string&) const override {
        return nullptr;
    }
    // With true for whatever is asked, nothing looks as if it still had to be downloaded.
    bool IsCached(const bundles::references::BundleBuildDetails&) const override { return true; }
};
