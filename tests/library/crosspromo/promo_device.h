// A device with the cross-promotion, including the magic bonus, and with the stand-in backend.
#pragma once

#include "library/crosspromo/module.h"
#include "tests/library/server/client/test_client.h"

namespace cross_promo {

using server::Fault;

class PromoDevice : public server::TestClient {
public:
    PromoDevice() { BuildPromo(); }

    // Kills the program and starts it again.
    void Restart() {
        promo.reset();
        Kill();
        Start();
        BuildPromo();
    }
    template <class T>
    T ResultOf(const engine::Task<T>& task) {
        EXPECT_TRUE(RunUntil([&] { return task.IsDone(); }, 60));
        return task.Result();
    }

    bool is_other_game_installed = false;
    std::shared_ptr<ICrossPromo> promo;

private:
    void BuildPromo() {
        CrossPromoBuilder builder;
        builder.SetRlvManager(&Client()).SetProjectUid("grove").SetAppsFlyerAppId("attributed").SetDataCrypt(false);
        builder.SetLogger(log).SetLoggerFilter(core::logging::FilterState::Full);
        builder.SetAppInstallationChecker([this](const std::string&) { return is_other_game_installed; });
        promo = builder.InitializeMagicBonus()
                    .SetProjectName("number_grove")
                    .SetCollectedActionId("acorns")
                    .Apply()
                    .Build();
    }
};

} // namespace cross_promo
