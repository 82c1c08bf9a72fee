#pragma once

#include "library/consent/popup/popup.h"

namespace ads::personal_data {

// The view of the resource "GDPRPopup". It does not activate its object: the template must be active.
class CustomGdprPopupController final : public consent::popup::PersonalDataConsentPopup {
public:
    void Initialize(const consent::popup::LocalizedViewData* texts) override;
    void Update(float seconds) override;

    static void Describe(auto& type) { type.template Base<PersonalDataConsentPopup>(); }

private:
    void OnHided() override;
};

} // namespace ads::personal_data
