// Whoever has played on this device until now, when somebody else logs in.
#pragma once

#include "game/app/api/library_modules.h"
#include "game/app/api/saving.h"
#include "game/economy/api/ungiven_rewards.h"

namespace social::authorization {

class LastPlayer {
public:
    LastPlayer(app::saving::ISaveProgress& saves,
               economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade& ungiven_rewards,
               app::library_modules::IMasterModuleController& modules)
        : saves_(saves), ungiven_rewards_(ungiven_rewards), modules_(modules) {}

    // Grants what he has paid for. Without this call it waits for the windows of the main menu.
    void HandOutPurchases();
    // What he has paid for can't be handed out before the platform's store has started, which may never happen. Then it
    // waits on this device until he comes back, as the profile notes who has begun a purchase.
    enum class Store { WaitedFor, GivenUp };
    // Whether he has got all that he has paid for, and the server has all his changes. The disk must have them, too:
    // with an older profile, a device that is killed could take the next player's for his.
    bool IsFinished(Store store) const;

private:
    bool HasPurchases(Store store) const;

    app::saving::ISaveProgress& saves_;
    economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade& ungiven_rewards_;
    app::library_modules::IMasterModuleController& modules_;
};

} // namespace social::authorization
