#include "game/ads/personal_data/popup.h"

#include "engine/input/input.h"
#include "engine/scene/world.h"
#include "game/game_foundation/logger/project_logger.h"
#include "library/consent/popup/view_texts.h"

namespace ads::personal_data {

using consent::popup::LocalizedViewData;
using game_foundation::logger::ProjectLogger;

void CustomGdprPopupController::Initialize(const LocalizedViewData* texts) {
    if (!texts)
        ProjectLogger::LogError(
            "CustomGdprPopupController: gdpr view data is null on Initialize, use default values..");
    for (const std::string& label : ShowTexts(texts ? *texts : LocalizedViewData::Default()))
        ProjectLogger::LogWarning("CustomGdprPopupController: " + label + " is null on Initialize");
}

// The back key would open windows under the popup, where nobody can tap them. It is captured in every frame because a
// dialog over the popup releases it when it closes.
void CustomGdprPopupController::Update(float) {
    if (IsShowed()) GetWorld().Part<engine::input::Input>().SetCaptured(true);
}

void CustomGdprPopupController::OnHided() { GetWorld().Part<engine::input::Input>().SetCaptured(false); }

} // namespace ads::personal_data
