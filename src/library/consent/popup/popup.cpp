/*
 * Fills the labels of the consent popup and turns clicks on its buttons into the events of the
 * view. Initialize activates the object and sets the texts; Show and Hide then each report one
 * change of is_showed_. A part that the template lacks is passed over: a missing button is not
 * subscribed to, a missing label is only named in the result of ShowTexts.
 */
#include "library/consent/popup/popup.h"

#include "engine/base/text.h"
#include "engine/scene/scene_object.h"
#include "library/consent/popup/view_texts.h"

namespace consent::popup {

void PersonalDataConsentPopup::Awake() {
    if (agree_button_) clicks_ += agree_button_->onClick.Subscribe([this] { StatusChoosePressed.RaiseToEach(true); });
    if (learn_more_button_)
        clicks_ += learn_more_button_->onClick.Subscribe([this] { LearnMorePressed.RaiseToEach(); });
    OnAwake();
}

void PersonalDataConsentPopup::Initialize(const LocalizedViewData* given) {
    const LocalizedViewData texts = given ? *given : LocalizedViewData::Default();
    GetObject().SetActive(true);
    ShowTexts(texts);
    OnInitialized(texts);
}

std::vector<std::string> PersonalDataConsentPopup::ShowTexts(const LocalizedViewData& texts) {
    std::vector<std::string> missing;
    const auto show = [&](const engine::Ref<engine::ui::Text>& label, const char* name, const std::string& text) {
        // A blank after the bracket keeps a server's text from being read as tags, which could hide or blow it up.
        if (label)
            label->SetText(engine::Replaced(text, "<", "< "));
        else
            missing.push_back(name);
    };
    show(header_, "_header", texts.header);
    show(body_, "_body", texts.body);
    show(learn_more_text_, "_learnMoreText", texts.learn_more);
    show(agree_button_text_, "_agreeButtonText", texts.button_yes);
    return missing;
}

void PersonalDataConsentPopup::Show() {
    if (std::exchange(is_showed_, true)) return;
    OnShowed();
    ShowPopupEvent.RaiseToEach();
}

void PersonalDataConsentPopup::Hide() {
    // The flag falls first, so a second Hide, or one without a Show, ends here and neither
    // destroys the object nor raises HidePopupEvent.
    if (!std::exchange(is_showed_, false)) return;
    OnHided();
    GetObject().Destroy();
    HidePopupEvent.RaiseToEach();
}

} // namespace consent::popup
