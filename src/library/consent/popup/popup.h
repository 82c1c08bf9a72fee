// The library's own view of the consent popup, and the base of a game's.
#pragma once

#include "engine/ui/control.h"
#include "engine/ui/text.h"
#include "library/consent/popup/view.h"

namespace consent::popup {

// Any of its parts may be missing.
class PersonalDataConsentPopup : public engine::scene::Component, public IPersonalDataConsentView {
public:
    bool IsShowed() const final { return is_showed_; }
    // Activates its object.
    void Initialize(const LocalizedViewData* texts) override;
    void Show() final;
    void Hide() final;

    void Awake() final;

    static void Describe(auto& type) {
        using Self = PersonalDataConsentPopup;
        type.Field("header", &Self::header_);
        type.Field("body", &Self::body_);
        type.Field("learn_more_text", &Self::learn_more_text_);
        type.Field("learn_more_button", &Self::learn_more_button_);
        type.Field("agree_button", &Self::agree_button_);
        type.Field("agree_button_text", &Self::agree_button_text_);
    }

protected:
    // Answers with the names of the labels that the template lacks.
    std::vector<std::string> ShowTexts(const LocalizedViewData& texts);

    virtual void OnAwake() {}
    virtual void OnShowed() {}
    virtual void OnHided() {}
    virtual void OnInitialized(const LocalizedViewData& texts) {}

private:
    engine::Ref<engine::ui::Text> header_, body_, learn_more_text_, agree_button_text_;
    engine::Ref<engine::ui::Button> learn_more_button_, agree_button_;
    engine::Subscriptions clicks_;
    bool is_showed_ = false;
};

} // namespace consent::popup
