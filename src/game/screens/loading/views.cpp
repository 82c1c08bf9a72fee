/*
 * Prepares the update window by connecting its buttons and choosing its text.
 */
#include "game/screens/loading/views.h"

namespace screens::loading {

void LoadingScreenForceUpdateWindowView::Initialize(app::force_update::IForceUpdateManager& updates) {
    using enum app::force_update::ForceUpdateStates;
    close_ = close_button_->onClick.Subscribe([this] { CloseButtonClicked.Raise(); });
    // Holds the manager by reference, so the manager must outlive this subscription.
    update_ = update_button_->onClick.Subscribe([&updates] { updates.OpenUpdatePage(); });
    close_button_->GetObject().SetActive(updates.ForceUpdateState() == NeedUpdate);
    // Every state other than NeedForceUpdate gets the text of the recommended update.
    const auto& description = updates.ForceUpdateState() == NeedForceUpdate ? updates.ForceUpdateDescription()
                                                                            : updates.RecommendedUpdateDescription();
    description_label_->SetTerm(description.localization_text_key);
}

} // namespace screens::loading
