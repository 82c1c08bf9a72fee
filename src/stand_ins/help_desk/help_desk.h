// The game's questions and answers and its privacy policy, on the common panel and in the player's language. The words
// are in `content/texts/`: keep them true when the game changes.
#pragma once

#include "engine/outside/help_desk.h"
#include "stand_ins/common/own_files.h"
#include "stand_ins/panel/panel.h"

namespace stand_ins::help_desk {

// The help desk. What the game tells it about the player is sent to nobody.
class HelpDesk final : public engine::outside::IHelpDeskSdk, public engine::outside::IHelpDesk {
public:
    explicit HelpDesk(panel::Panel& panel) : panel_(panel) {}

    struct Behaviour {
        bool is_missing = false;
        static void Describe(auto& type) { type.Field("is_missing", &Behaviour::is_missing); }
    };
    Behaviour behaviour = ReadBehaviour<Behaviour>("HelpDesk");

    // --- what it was told ---
    std::string app_id, domain;
    int logins = 0;
    engine::Dictionary user_data, last_config;

    IHelpDesk* GetInstance() override { return behaviour.is_missing ? nullptr : this; }
    void Install(std::string id, std::string host, engine::Dictionary config) override;
    void Login(engine::Dictionary user) override;
    void ShowFaqs(engine::Dictionary config) override;

private:
    panel::Panel& panel_;
};

// The privacy policy, which the game opens as "privacy" on its own site.
panel::Page PrivacyPolicyPage();

} // namespace stand_ins::help_desk
