// The page of the debug menu that lights and clears badges.
#pragma once

#include "game/debug_menu/api/debug_menu.h"
#include "game/debug_menu/api/gui_layout_helper.h"
#include "game/window_layer/badges/notifications.h"

namespace window_layer::badges {

class NotificationsDebugMenu final : public debug_menu::BaseDebugMenu {
public:
    NotificationsDebugMenu(debug_menu::IDebugMenuHolder& holder, INotificationsManager& badges)
        : BaseDebugMenu(holder, "Notifications"), badges_(badges) {}

    void Draw() override {
        // Iterates over a copy, as a press changes the set.
        for (const std::string& id : std::set(badges_.Notifications()))
            if (gui::DrawButton("Remove: " + id)) badges_.ClearNotification(id);
        new_id_ = gui::DrawTextField(new_id_, gui::full_width);
        if (gui::DrawButton("Add Notification") && !new_id_.empty()) badges_.AddNotification(new_id_);
    }

private:
    INotificationsManager& badges_;
    std::string new_id_;
};

} // namespace window_layer::badges
