// Stands in for purchases for money until they are built: the store is never ready.
#pragma once

#include "game/shop/api/in_app_manager.h"

namespace not_yet {

class InApps final : public shop::IInAppManager {
public:
    void RestoreTransactions() override {}
};

} // namespace not_yet
