/*
 * Checks how a local and an external copy of a config are combined, and when a controller lets
 * readers see the result. A table drives HybridConfigData directly through the merge types,
 * including missing and non-object copies. The controller tests then change the local data step by
 * step and watch what one config handle shows, so their statements depend on the order in which
 * they stand.
 */
#include "engine/files/files.h"
#include "library/remote_configs/configs/config_controller.h"
#include "tests/engine/files/temporary_folder.h"

namespace remote_configs {
namespace {

// A null argument stands for a missing copy, which the table keeps apart from a copy that exists
// but has empty text.
ConfigDataProvider::Pointer Copy(const char* json) { return json ? ConfigDataProvider::FromText(json) : nullptr; }

TEST(ConfigMerging, FollowsTheMergeType) {
    using enum MergeType;
    constexpr const char *local = R"({"a":1,"b":{"x":1},"c":[1,2]})", *external = R"({"b":{"y":2},"c":[3],"d":4})";
    // Merging is by top-level key only: the external b replaces the local b whole, so x is lost.
    // Union writes the external keys first and then the local ones that are left, giving b, c, d,
    // a. Override keeps the local key order and drops d, which the local copy lacks. When the
    // external copy is a list, Union takes its text while the local keys are still found.
    const struct {
        MergeType rule;
        const char *local, *external, *text, *keys_found;
    } cases[]{
        {Default, local, external, external, "bcd"},
        {Union, local, external, R"({"b":{"y":2},"c":[3],"d":4,"a":1})", "abcd"},
        {Override, local, external, R"({"a":1,"b":{"y":2},"c":[3]})", "abc"},
        {OnlyLocal, local, external, local, "abc"},
        {Default, local, "", local, ""},
        {Default, local, nullptr, local, "abc"},
        {Union, nullptr, external, external, "bcd"},
        {Override, nullptr, external, "", ""},
        {OnlyLocal, nullptr, external, "", ""},
        {Union, local, "[5]", "[5]", "abc"},
        {Override, local, "[5]", local, "abc"},
        {Override, "[4]", "[5]", "[5]", ""},
    };
    for (const auto& row : cases) {
        // The row is a reference into the array, so the pointer difference is its index, and a
        // failure names the row.
        SCOPED_TRACE(&row - cases);
        const HybridConfigData merged(Copy(row.local), Copy(row.external), row.rule);
        EXPECT_EQ(merged.AsString(), row.text);
        // Writing the parsed content again must give the same text, so the two views of the merge
        // cannot drift apart. Rows with no text are left out.
        if (*row.text) EXPECT_EQ(engine::WriteJson(merged.Content()), row.text);
        std::string found;
        for (const char* const key : {"a", "b", "c", "d"})
            if (merged.Exists(key)) found += key;
        EXPECT_EQ(found, row.keys_found);
    }
}

TEST(ConfigControllers, KeepWhatReadersHaveSeenUnlessToldOtherwise) {
    const auto controller = std::make_shared<ConfigController>("prices", nullptr, nullptr);
    controller->SetLocalData(Copy(""));
    const auto config = controller->GetConfig();
    EXPECT_FALSE(config->IsReady());
    EXPECT_EQ(config->Name(), "");

    controller->SetLocalData(Copy(R"({"hint":1})"));
    // SetLocalData only stores the copy; the merge happens in GetConfig, which fills the handle
    // that readers already hold.
    EXPECT_FALSE(controller->IsReady()) << "asking does not merge";
    EXPECT_EQ(controller->GetConfig(), config);
    controller->SetLocalData(Copy(R"({"hint":2})"));
    EXPECT_EQ(controller->GetConfig()->Data().Get<int>("hint"), 1);

    // Until this is set, a merged config stays at 1 although the stored copy says 2. Afterwards
    // the next GetConfig merges again.
    controller->SetUpdateConfigInMemory(true);
    EXPECT_EQ(controller->GetConfig()->Data().Get<int>("hint"), 2);
    controller->SetAutoUpdateConfig(true);
    int changes = 0;
    // The listener calls GetConfig from inside the notification, and the count of 1 shows that
    // this does not set off another.
    const auto reading = config->Changed.Subscribe([&](const auto&) {
        ++changes;
        controller->GetConfig();
    });
    // With automatic updates on, clearing the data reaches the handle without a GetConfig call in
    // between.
    controller->ClearLocalData();
    EXPECT_FALSE(config->IsReady());
    EXPECT_EQ(changes, 1);
}

TEST(ConfigControllers, TakeTheirLocalCopyFromAFile) {
    const TemporaryFolder folder;
    const auto info = ConfigsInfo::Local("prices", folder.path / "prices.json", TypeLocalLoad::FileFullPath);
    const auto controller = std::make_shared<ConfigController>("prices", nullptr, nullptr);
    controller->Init(info);
    EXPECT_FALSE(controller->IsExistLocalData());
    engine::files::WriteFile(info.local_config_path, R"({"hint":3})");
    // The first Init found no file and left no local data, so the same controller can be
    // initialised again once the file exists.
    controller->Init(info);
    EXPECT_EQ(controller->GetConfig()->Data().Get<int>("hint"), 3);
    EXPECT_EQ(controller->GetConfig()->Info().type, ConfigLoadType::FromLocal);
}

} // namespace
} // namespace remote_configs
