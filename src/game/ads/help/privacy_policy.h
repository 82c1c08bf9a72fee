/*
 * Opens the address of the privacy policy that an asset supplies. The manager only refers to the
 * asset, which must therefore outlive it, and reads the address anew on each call.
 */
#pragma once

#include "engine/data/type.h"
#include "engine/device/device.h"
#include "game/ads/api/privacy_policy.h"

namespace ads::help {

struct PrivacyPolicyDataProvider final : engine::Asset {
    std::string url;
    static void Describe(auto& type) { type.Field("url", &PrivacyPolicyDataProvider::url); }
};

class PrivacyPolicyManager final : public privacy_policy::IPrivacyPolicyManager {
public:
    explicit PrivacyPolicyManager(PrivacyPolicyDataProvider& data) : data_(data) {}

    std::string Url() const override { return data_.url; }
    void Show() override { engine::device::OpenAddress(Url()); }

private:
    const PrivacyPolicyDataProvider& data_;
};

} // namespace ads::help
