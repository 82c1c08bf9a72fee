#include "game/feature_windows/friends/gifts_models.h"

namespace feature_windows::friends {

void FacebookGiftsAndInviteMessageContentViewModel::HideLine(std::string_view message_id) {
    const auto line = std::ranges::find_if(scroll->message_models, [&](const auto& message) {
        return message->is_show.Value() && message->Line().message_id == message_id;
    });
    if (line != scroll->message_models.end()) (*line)->is_show.SetValue(false);
    UpdateIsEmpty();
}

void FacebookGiftsAndInviteMessageContentViewModel::UpdateIsEmpty() {
    is_empty.SetValue(
        std::ranges::none_of(scroll->message_models, [](const auto& message) { return message->is_show.Value(); }));
}

} // namespace feature_windows::friends
