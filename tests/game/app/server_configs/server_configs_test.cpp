/*
 * Reads the configs from the real content folder and checks that the listed ones have entries,
 * while an unknown name gives an empty dictionary and one logged exception.
 */
#include <gmock/gmock.h>

#include "engine/base/log.h"
#include "game/app/server_configs/local_configs_provider.h"
#include "game/composition/composition.h"

namespace app::server_configs {
namespace {

TEST(LocalConfigs, ArePackagedWithTheGame) {
    engine::LogCapture log;
    composition::RegisterTypes();
    engine::assets::Assets assets(CONTENT_FOLDER);
    const LocalConfigsProvider configs(assets);
    const auto names = configs.ConfigNames();
    EXPECT_THAT(names, testing::Contains("campaign_config"));
    for (const std::string& name : names) EXPECT_FALSE(configs.GetLocalConfig(name).Keys().empty()) << name;
    // Checked before the unknown name is requested, because that request is meant to log.
    EXPECT_EQ(log.Lines().size(), 0u);

    EXPECT_THAT(configs.GetLocalConfig("no_config").Keys(), testing::IsEmpty());
    EXPECT_EQ(
        log.Count(engine::LogChannel::Exception, R"(Config(no_config) not exist by path(ExternalConfigs\no_config))"),
        1);
}

} // namespace
} // namespace app::server_configs
