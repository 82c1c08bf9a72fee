/*
 * Draws six debug menu pages, each holding references to the services that it shows or changes.
 * Draw asks those services again on each call and keeps no copy, so a page follows their present
 * state. Buttons act within the same call: a true result from DrawButton means that its action is
 * to run now. AddDebugPages registers the pages under the common interface of the menu.
 */
#include "game/app/debug/pages.h"

#include "engine/base/numbers.h"
#include "engine/device/device.h"
#include "engine/scene/world.h"
#include "game/app/api/choose_progress.h"
#include "game/app/api/deep_links.h"
#include "game/app/api/library_modules.h"
#include "game/app/api/localization.h"
#include "game/app/api/migration.h"
#include "game/app/api/project_config.h"
#include "game/app/api/versions.h"
#include "game/debug_menu/api/blocks.h"
#include "game/debug_menu/api/debug_menu.h"
#include "game/economy/api/deferred_rewards.h"
#include "game/game_analytics/api/attribution.h"
#include "game/sudoku/api/campaign.h"
#include "library/core/runtime/texts.h"

namespace app {
namespace {

using namespace debug_menu;

// Shows the clock and edits the time scale of the world directly, so a change applies to the whole
// scene and not just to the menu.
class TimeDebugMenu final : public BaseDebugMenu {
public:
    TimeDebugMenu(IDebugMenuHolder& holder, game_foundation::clock::ITimeProvider& time, engine::scene::World& world)
        : BaseDebugMenu(holder, "Time"), time_(time), world_(world) {}

    void Draw() override {
        DrawDebugClock(time_);
        gui::Space(FontSize());
        const float scale = gui::DrawFloatFieldWithIncDecButtons(world_.time_scale, "TimeScale",
                                                                 gui::ScreenWidth() * 0.2f, {-0.1f, 0.1f});
        // At a higher time scale a frame has more fixed steps than it has time for, and the menu could not be used to
        // undo it.
        constexpr float fastest = 100;
        // An entry of 0 or less is dropped and the former scale stays. Others are capped: 250
        // becomes 100, while 0.5 is kept as it is.
        if (scale > 0) world_.time_scale = std::min(scale, fastest);
    }

private:
    game_foundation::clock::ITimeProvider& time_;
    engine::scene::World& world_;
};

class LocalizationDebugMenu final : public BaseDebugMenu {
public:
    LocalizationDebugMenu(IDebugMenuHolder& holder, localization::ILocalizationModuleFacade& texts)
        : BaseDebugMenu(holder, "Localization"), texts_(texts) {}

    void Draw() override {
        // The current language carries an asterisk, such as "*en" beside "de". A press is handled
        // in the middle of the loop, so buttons drawn before it keep their old mark until the next
        // Draw.
        for (const std::string& language : texts_.AvailableLanguages())
            if (gui::DrawButton((language == texts_.CurrentLanguage().Value() ? "*" : "") + language))
                texts_.SetLanguage(language);
    }

private:
    localization::ILocalizationModuleFacade& texts_;
};

// Shows the ids, build number, region and attribution data of this player and device. An optional
// id that is absent is drawn as empty text, just like one that is empty.
class UserInfoDebugMenu final : public BaseDebugMenu {
public:
    UserInfoDebugMenu(IDebugMenuHolder& holder, versions::IVersionManager& versions, library_modules::IIdsManager& ids,
                      migration::ICocosMigrationManager& migration,
                      game_analytics::attribution::IAppsFlyerDataProvider& attribution)
        : BaseDebugMenu(holder, "UserInfo"),
          versions_(versions),
          ids_(ids),
          migration_(migration),
          attribution_(attribution) {}

    void Draw() override {
        DrawId("Dynamic device id", ids_.SharingDeviceId().value_or(""));
        DrawId("Static device id", ids_.StaticDeviceId().value_or(""));
        gui::Space(FontSize());
        DrawFact("Build version", versions_.CiBuildNumber());
        gui::Space(FontSize());
        DrawId("Global User Id", ids_.UserId().value_or(""));
        DrawId("Server Sid", ids_.ServerSid(), Shown::Masked);
        gui::Space(FontSize());
        DrawId("Debug Uid", migration_.DebugId());
        gui::Space(FontSize());
        DrawId("PT Uid", migration_.PtUid());
        DrawId("PT FB Uid", migration_.FbUid());
        gui::Space(FontSize());
        DrawFact("Region Code", engine::device::Region());
        gui::Space(FontSize());
        gui::DrawLabelField("Apps Flyer Conversation Data:");
        // Absent data becomes an empty dictionary, so both cases draw the "<Empty>" line and skip
        // the loop.
        const auto conversion = attribution_.AppsFlyerConversionData().value_or(engine::Dictionary());
        if (conversion.empty()) gui::DrawLabelField("<Empty>");
        // Null is spelled out here rather than passed to ToText, so that a key without a value can
        // be told from one with empty text.
        for (const auto& [key, value] : conversion)
            gui::DrawLabelField(key + " : " + (value.IsNull() ? "value is null" : core::runtime::ToText(value)));
    }

private:
    // Ids that sign the player in are masked, as testers share screenshots of this page.
    enum class Shown { Plainly, Masked };

    // Masking changes only what is drawn: a masked "abc" shows as "***", while Copy still puts
    // "abc" on the clipboard. An empty id stays empty even when masked, so the page still tells
    // that there is none.
    static void DrawId(std::string_view name, const std::string& id, Shown shown = Shown::Plainly) {
        DrawFact(name, shown == Shown::Masked && !id.empty() ? "***" : id);
        if (gui::DrawButton("Copy")) gui::CopyToClipboard(id);
    }

    versions::IVersionManager& versions_;
    library_modules::IIdsManager& ids_;
    migration::ICocosMigrationManager& migration_;
    game_analytics::attribution::IAppsFlyerDataProvider& attribution_;
};

class ProjectConfigDebugMenu final : public BaseDebugMenu {
public:
    ProjectConfigDebugMenu(IDebugMenuHolder& holder, project_config::IProjectConfig& config)
        : BaseDebugMenu(holder, "ProjectConfig"), config_(config) {}

    void Draw() override {
        // Names and values come from the config on each Draw, so the page needs no list of known
        // parameters.
        for (const auto& [name, value] : config_.GetAllParametersAsStrings()) DrawFact(name, value);
    }

private:
    project_config::IProjectConfig& config_;
};

class DeepLinksDebugMenu final : public BaseDebugMenu {
public:
    DeepLinksDebugMenu(IDebugMenuHolder& holder, deep_links::IDeepLinksFacade& links)
        : BaseDebugMenu(holder, "DeepLinks"), links_(links) {}

    void Draw() override {
        // The shared pointer keeps this controller alive for the whole drawing, even if a new link
        // replaces the current one meanwhile. DeepLinksFacade starts with an empty controller, so
        // there is one to show before any link has come.
        const auto link = links_.CurrentDeepLinkController();
        gui::DrawLabelField("DeepLinks Current Model");
        DrawFact("Type", link->Type());
        gui::DrawLabelField("Parameters:");
        for (const auto& [key, value] : link->AllParameters()) gui::DrawLabelField(key + " : " + value);
        gui::Space(10);
        DrawFact("Is handled", link->IsHandled());
    }

private:
    deep_links::IDeepLinksFacade& links_;
};

// Lets a tester go through the choice of progress by hand. Once a progress is chosen, the page
// shows the choice and its reward; before that it offers the two choices, provided that choosing
// is available. Reset is offered in each of these states.
class ChooseProgressDebugMenu final : public BaseDebugMenu {
public:
    ChooseProgressDebugMenu(IDebugMenuHolder& holder, choose_progress::IChooseProgressModuleFacade& choice,
                            sudoku::campaign::ICampaignGameModeFacade& campaign,
                            economy::rewards::IRewardDeferredStorage& deferred)
        : BaseDebugMenu(holder, "ChooseProgress"), choice_(choice), campaign_(campaign), deferred_(deferred) {}

    void Draw() override {
        DrawFact("Is Choosing Progress Available", choice_.IsChoosingProgressAvailable());
        DrawFact("Is Progress Chosen", choice_.IsProgressChosen());
        if (choice_.IsProgressChosen())
            DrawChosen();
        else if (choice_.IsChoosingProgressAvailable())
            DrawChoices();
        gui::Space(10);
        if (gui::DrawButton("Reset")) choice_.Reset();
    }

private:
    void DrawChoices() {
        using namespace choose_progress;
        // The index counts from 0 and the label from 1, so an index of 11 reads "Choose Current
        // 12".
        if (gui::DrawButton(fmt::format("Choose Current {}", campaign_.MaxLevelIndex() + 1)))
            choice_.ChooseProgress(ChooseProgressTypes::Current, Chosen::ByPlayer);
        // The saturated sum keeps the largest number where it is, while a plain + 1 would
        // overflow.
        if (gui::DrawButton(fmt::format("Choose Max Ms No {}", engine::SaturatedSum(campaign_.CocosMaxMsNo(), 1))))
            choice_.ChooseProgress(ChooseProgressTypes::MaxMsNo, Chosen::ByPlayer);
    }

    void DrawChosen() {
        DrawFact("Chosen Progress Type", choice_.ChosenProgressType());
        DrawFact("Is Auto", choice_.IsAuto());
        gui::Space(10);
        // A reward that cannot be claimed now gets a label instead of a button, and the label
        // tells one already claimed from one that is not on offer.
        if (!choice_.IsRewardAvailable()) {
            gui::DrawLabelField(choice_.IsRewardClaimed() ? "Reward Claimed" : "Reward Unavailable");
        } else if (gui::DrawButton("Claim Reward")) {
            choice_.ClaimReward();
            // Comes after the claim, so that whatever the claim itself defers is cleared too. It
            // empties the whole storage, including rewards deferred earlier for other reasons.
            deferred_.ClearAll();
        }
    }

    choose_progress::IChooseProgressModuleFacade& choice_;
    sudoku::campaign::ICampaignGameModeFacade& campaign_;
    economy::rewards::IRewardDeferredStorage& deferred_;
};

} // namespace

// A page has to be registered here as an `IDebugMenu`; defining its class alone does not add it to
// the services.
void AddDebugPages(engine::Container& services) {
    services.Add<TimeDebugMenu>().As<IDebugMenu>();
    services.Add<LocalizationDebugMenu>().As<IDebugMenu>();
    services.Add<UserInfoDebugMenu>().As<IDebugMenu>();
    services.Add<ProjectConfigDebugMenu>().As<IDebugMenu>();
    services.Add<DeepLinksDebugMenu>().As<IDebugMenu>();
    services.Add<ChooseProgressDebugMenu>().As<IDebugMenu>();
}

} // namespace app
