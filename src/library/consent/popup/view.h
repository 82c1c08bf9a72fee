// The popup that asks for consent. Accepting is the only answer that it offers.
#pragma once

#include "engine/base/event.h"

namespace consent::popup {

struct LocalizedViewData;

class IPersonalDataConsentViewInfo {
public:
    virtual ~IPersonalDataConsentViewInfo() = default;

    virtual bool IsShowed() const = 0;
    engine::Event<> ShowPopupEvent, HidePopupEvent;
    // Raised with true for "accept", while the popup is still shown.
    engine::Event<bool> StatusChoosePressed;
    engine::Event<> LearnMorePressed;
};

// A component on the popup's object.
class IPersonalDataConsentView : public IPersonalDataConsentViewInfo {
public:
    // Without texts, a null pointer, the popup shows the built-in ones.
    virtual void Initialize(const LocalizedViewData* texts) = 0;
    virtual void Show() = 0;
    // Destroys its object.
    virtual void Hide() = 0;
};

} // namespace consent::popup
