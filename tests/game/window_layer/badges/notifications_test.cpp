/*
 * Tests the bare badge manager first and then the marks that a page shows for it. A pack names
 * groups with their members, and a lit member lights its groups, up through groups of groups.
 * Badges can be added early, but they show up in the manager only once it runs. The view tests
 * therefore start it in their fixture, then bind view models to marks by path and change badges to
 * see the marks follow.
 */
#include "game/window_layer/badges/notification_views.h"
#include "game/window_layer/badges/notifications_manager.h"
#include "tests/game/window_layer/views_page.h"

namespace window_layer::badges {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// `frames` has to stand before `badges`, which takes it when it is built.
struct BadgeRules : testing::Test {
    game_foundation::engine_events::StubEngineEventRaiser frames;
    NotificationsManager badges{frames};
};

TEST_F(BadgeRules, ALitBadgeLightsItsGroupAndTheGroupsAboveThat) {
    const NotificationPackModel top{{{"T", {"G"}}}};
    badges.AddPack({{{"G", {"A", "B"}}}});
    badges.AddPack(top);
    badges.AddNotification("A");
    // The badge is added, but nothing is worked out before Run.
    EXPECT_THAT(badges.Notifications(), IsEmpty());
    badges.Run();
    EXPECT_THAT(badges.Notifications(), ElementsAre("A", "G", "T"));
    badges.RemovePack(top);
    EXPECT_THAT(badges.Notifications(), ElementsAre("A", "G"));
    // G and H now contain each other. The light must still settle, from A to G to H, instead of
    // going round for good.
    badges.AddPack({{{"H", {"G"}}, {"G", {"H"}}}});
    EXPECT_THAT(badges.Notifications(), ElementsAre("A", "G", "H"));
    badges.ClearNotification("A");
    // Once A is out, the two groups of the circle must not keep each other lit.
    EXPECT_THAT(badges.Notifications(), IsEmpty());
}

TEST_F(BadgeRules, EachChangeIsReportedOnceAndGroupsAreNotSaved) {
    badges.AddPack({{{"G", {"A"}}}});
    badges.Run();
    std::string heard;
    const auto saves = badges.MementoChanged.Subscribe([&](auto&) { heard += "save "; });
    const auto changes = badges.Changed.Subscribe([&] { heard += "change "; });
    // Two badges at once make one save and one change. Adding A again, clearing a group or an
    // unknown id, and clearing after Stop add nothing to what is heard.
    badges.AddNotifications({"A", "B"});
    badges.AddNotification("A");
    badges.ClearNotifications({"G", "unknown"});
    badges.Stop();
    badges.ClearNotification("B");
    EXPECT_EQ(heard, "save change ");
    EXPECT_TRUE(badges.HasNotification("B"));

    NotificationsManager next_day(frames);
    // B is lit but belongs to no pack, and G is a group, so neither is saved.
    EXPECT_THAT(badges.GetMemento().Get("items", std::vector<std::string>()), ElementsAre("A"));
    next_day.SetMemento(badges.GetMemento());
    next_day.Run();
    // This manager has no packs, so A comes back without G.
    EXPECT_THAT(next_day.Notifications(), ElementsAre("A"));
}

struct BadgeViews : ViewsPage {
    // The reference is already bound here, as members are set before the body runs.
    BadgeViews() { badges.Run(); }
    INotificationsManager& badges = Get<INotificationsManager>();
};

TEST_F(BadgeViews, AMarkIsShownWhileAnyOfItsBadgesIsLitAndHopsEveryThreeSeconds) {
    std::vector<bool> told;
    // Subscribed before the view model is bound, so that the first change is heard too.
    const auto listening =
        At<NotificationView>("Shop/Badge").ActiveStateChanged.Subscribe([&](bool is_lit) { told.push_back(is_lit); });
    Show<NotificationViewModel>("Shop/Badge", badges, std::vector<std::string>{"offer", "gift"});
    badges.AddNotification("gift");
    badges.AddNotification("offer");
    // The offer is still lit, so the mark stays and no second change is told.
    badges.ClearNotification("gift");
    ASSERT_TRUE(Sees("Shop/Mark"));

    const auto hops = [&] { return At("Shop/Badge/Mark").LocalScale().x > 1.1f; };
    // The first hop falls between 2.9 and 3.2 seconds.
    EXPECT_FALSE(RunUntil(hops, 2.9f));
    EXPECT_TRUE(RunUntil(hops, 0.3f));
    // Lets the hop settle, or the next check would still see the enlarged mark. The 0.5 and 2.3
    // seconds together stay short of the next hop.
    Run(0.5f);
    EXPECT_FALSE(RunUntil(hops, 2.3f));

    badges.ClearNotification("offer");
    EXPECT_FALSE(Sees("Shop/Mark"));
    EXPECT_THAT(told, ElementsAre(true, false));
}

TEST_F(BadgeViews, OnlyTheMostUrgentKindOfMarkIsShown) {
    using enum NotificationViewType;
    auto& settings = At<CompositeNotificationView>("Daily/Badge").settings;
    // Makes a tie between two kinds, which must still not show two marks at once.
    settings[1].priority = settings[0].priority;
    Show<CompositeNotificationViewModel>(
        "Daily/Badge", badges,
        std::vector<NotificationViewTypeModel>{{Info, "news"}, {Check, "done"}, {Attention, "late"}});
    const auto shown = [&] {
        std::string names;
        // Joins the names, so two active marks would give a longer text and fail the comparison.
        for (const auto& mark : settings) names += mark.notificator->IsActive() ? mark.notificator->name : "";
        return names;
    };
    badges.AddNotifications({"news", "done", "late"});
    // Clearing the mark that is shown lets the next in urgency take its place, until none is left.
    for (const auto& [kind, id] : {std::pair{"Attention", "late"}, {"Check", "done"}, {"Info", "news"}}) {
        EXPECT_EQ(shown(), kind);
        badges.ClearNotification(id);
    }
    EXPECT_EQ(shown(), "");
}

} // namespace
} // namespace window_layer::badges
