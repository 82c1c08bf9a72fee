/*
 * Runs the offers facade through activation, expiry, purchase, restart and presentation in the
 * menu, on a clock that the tests move by hand. A test edits a few models, starts the facade with
 * them and reads back a string of events: "+id" for a begin, "$id" for a purchase, "-id:reason"
 * for an end. A second start within a test acts as a restart of the program, since the facade is
 * built anew from the profile text saved so far. Reading the string empties it, so a check covers
 * just what came after the previous one.
 */
#include "game/economy/offers/offers_facade.h"
#include "game/economy/offers/purchase_listener.h"
#include "game/sudoku/campaign/campaign.h"
#include "tests/game/economy/bare_economy.h"
#include "tests/game/economy/small_shop.h"
#include "tests/game/sudoku/campaign/campaign_progress.h"

namespace economy::offers {
namespace {

using engine::TimeSpan;

// An offer that begins whenever it is tried, and lasts a minute.
OfferModel Offer(std::string id) {
    // Group and store product are the same for all offers made here, so counts by group add up
    // over different offers, and one sold product matches several of them.
    return {.offer_id = id,
            .group_id = "group",
            .store_product_id = "pack",
            .max_purchase_count_in_active_period = 1,
            .availability_condition_model = {.expression = {"true"}},
            .activation_condition_model = {.expression = {"true"}},
            .duration_model = {.duration_expression = {"60"}},
            .force_deactivation_condition_model = {.expression = {"false"}},
            .visual_model = {.reset_main_menu_presentation_in_new_session = false}};
}

struct Offers : BareEconomy {
    Offers() { campaign.Initialize({.levels = {{.id = "a"}, {.id = "b"}, {.id = "c"}, {.id = "d"}}}); }

    // Starts the offers as the program does, with the data that the last run has saved.
    void Start(std::vector<OfferModel> models) {
        // Copied first, because the recorder that holds this text is itself replaced a few lines
        // below.
        const std::string profile = saved ? saved->text : "{}";
        offers.emplace(evaluator, clock, ticks, campaign);
        offers->SetMemento(Json(profile));
        offers->Run();
        // The new recorder takes over the old text, so a further start goes on from the same
        // profile even if nothing has been saved in between.
        saved.emplace(*offers).text = profile;
        // The subscriptions come before Initialize, which can already end an offer whose time ran
        // out while the program was closed.
        listening += offers->OfferActivated.Subscribe(
            [this](const auto& args) { told += "+" + args.offer_model.offer_id + " "; });
        listening += offers->OfferPurchased.Subscribe(
            [this](const auto& args) { told += "$" + args.offer_model.offer_id + " "; });
        listening += offers->OfferDeactivated.Subscribe([this](const auto& args) {
            told += "-" + args.offer_model.offer_id + ":" + engine::ToText(args.reason) + " ";
        });
        offers->Initialize({.offer_models = models});
    }
    std::string Told() { return std::exchange(told, {}); }

    sudoku::campaign::CampaignProgress progress;
    sudoku::campaign::CampaignGameModeUserDataProvider campaign_data;
    sudoku::campaign::CampaignGameModeFacade campaign{campaign_data, progress};
    std::optional<OffersFacade> offers;
    std::optional<Saved> saved;
    std::string told;
};

TEST_F(Offers, BeginByTheirConditionsAndEndByTheirTimers) {
    std::vector models{Offer("a"), Offer("unavailable"), Offer("inactive"), Offer("short"), Offer("endless")};
    models[1].availability_condition_model = {.expression = {"false"}};
    // This expression is malformed on purpose: were it evaluated despite the false availability,
    // an error would be logged and the count of zero below would fail.
    models[1].activation_condition_model = {.expression = {"never asked ("}};
    models[2].activation_condition_model = {.expression = {"false"}};
    // The expression yields 60 seconds, one less than this minimum, so the offer does not begin.
    models[3].duration_model.min_duration = 61;
    models[4].duration_model = {.is_duration_unlimited = true};
    Start(models);
    offers->TryActivateOffers();
    Play(59);
    offers->TryActivateOffers();
    EXPECT_EQ(Told(), "+a +endless ");
    Play(1);
    offers->TryActivateOffers();
    EXPECT_EQ(Told(), "-a:Expiration +a ");
    // Two activations of "a" and one of "endless" make 3.
    EXPECT_EQ(offers->GetOfferFromGroupActivationCount("group"), 3);
    EXPECT_THAT(saved->text, testing::HasSubstr(R"("expiration_date":"31.12.9999 23:59:59")"));
    EXPECT_EQ(Errors(), 0);

    models[4].force_deactivation_condition_model = {.expression = {"true"}};
    Start(models);
    offers->TryActivateOffers();
    EXPECT_EQ(Told(), "-endless:ForceDeactivation ");
}

TEST_F(Offers, GoOnAfterARestartWithTheTimeThatIsLeft) {
    Start({Offer("a")});
    offers->TryActivateOffers();
    const engine::DateTime end = now + TimeSpan::Seconds(60);

    now = now + TimeSpan::Seconds(20);
    Start({Offer("a")});
    // A restored offer has no running timer until the first attempt to activate offers.
    EXPECT_FALSE(offers->GetOfferTimerController("a").IsActive());
    offers->TryActivateOffers();
    EXPECT_EQ(offers->GetOfferTimerController("a").TimeLeftToken().Value(), TimeSpan::Seconds(40));

    now = now + TimeSpan::Days(2);
    Start({Offer("a")});
    EXPECT_EQ(Told(), "+a -a:Expiration ");
    // The recorded date is the moment at which the minute was over, not the moment two days later
    // when the restart noticed it.
    EXPECT_EQ(offers->GetOfferLastDeactivationDate("a"), end);
}

TEST_F(Offers, CountTheTimeInWhichTheDeviceSleeps) {
    const auto visit_menu = [&] {
        offers->TryActivateOffers();
        return offers->GetOfferTimerController("a").TimeLeftToken().Value();
    };
    Start({Offer("a")});
    visit_menu();
    Pass(TimeSpan::Seconds(40));
    EXPECT_EQ(visit_menu(), TimeSpan::Seconds(20));
    // Only the date moves here and no time passes, so the 20 seconds left must stay as they are.
    now = now + TimeSpan::Seconds(-30);
    EXPECT_EQ(visit_menu(), TimeSpan::Seconds(20)) << "the clock was set back";

    Pass(TimeSpan::Hours(8));
    // The time is long over, yet the visit itself does not end the offer; that happens while the
    // game plays on.
    visit_menu();
    EXPECT_EQ(Told(), "+a ");
    Play(2);
    EXPECT_EQ(Told(), "-a:Expiration ");
}

TEST_F(Offers, ThatBeganWhileTheClockWasAYearAheadLastNoLongerThanOthers) {
    const std::vector models{Offer("a")};
    now = now + TimeSpan::Days(365);
    Start(models);
    offers->TryActivateOffers();
    now = now + TimeSpan::Days(-365);
    Start(models);
    offers->TryActivateOffers();
    EXPECT_EQ(offers->GetOfferTimerController("a").TimeLeftToken().Value(), TimeSpan::Seconds(60));
    // The activation date lay a year in the future after the clock was corrected, and is brought
    // back to the present.
    EXPECT_EQ(offers->GetOfferLastActivationDate("a"), now);
}

TEST_F(Offers, DropTheTimersOfAProfileThatIsReplaced) {
    Start({Offer("a"), Offer("b")});
    offers->TryActivateOffers();
    offers->Stop();
    offers->SetMemento(Json(R"({"offers_user_data": {"active_offer_user_data_models": [
        {"offer_id": "b", "expiration_date": "01.06.2026 10:05:00"}]}})"));
    offers->Run();
    // Longer than the first minute of both offers: a timer left over from the old profile would
    // report an expiration here.
    Play(100);
    EXPECT_EQ(Told(), "+a +b ");
    ticks.EngineUpdate.Raise(0);
    // The new profile does not know "a", which therefore begins afresh, while "b" goes on without
    // a second begin.
    EXPECT_EQ(Told(), "+a ");
    EXPECT_EQ(offers->GetOfferTimerController("b").TimeLeftToken().Value(), TimeSpan::Seconds(200));
}

TEST_F(Offers, AreCreditedWithWhatTheShopSells) {
    std::vector models{Offer("a"), Offer("b")};
    models[0].max_purchase_count_in_active_period = 2;
    Start(models);
    SmallShop shop;
    OffersPurchaseListener listener(shop, *offers);
    listener.Initialize();
    shop.Open();
    offers->TryActivateOffers();

    for (const bool is_success : {false, true, true, true})
        shop.PurchaseDone.Raise({*shop.product, {}, *shop.method, is_success});
    Play(60);
    // The failed purchase leaves no trace. The second successful one reaches the limit of 2, and
    // the end is told before the purchase. The third is still credited to "a" although it is no
    // longer active, and "b" gets nothing for the same product.
    EXPECT_EQ(Told(), "+a +b $a -a:Purchase $a $a -b:Expiration ");
    EXPECT_EQ(offers->GetOfferPurchasedCount("a"), 3);
    EXPECT_THROW(offers->GetActiveOfferUserDataModel("a"), engine::ArgumentError);
    EXPECT_THROW(offers->ProcessOfferPurchased("c"), engine::ArgumentError);
}

TEST_F(Offers, ArePresentedNewestFirstAndAgainWhenTheirConfigSaysSo) {
    std::vector models{Offer("old"), Offer("new"), Offer("twin"), Offer("quiet")};
    models[0].visual_model = Read<OfferVisualModel>(R"({"show_main_menu_reset": 2})");
    models[1].visual_model = Read<OfferVisualModel>(R"({"reset_main_menu_reset": true})");
    models[3].visual_model = Read<OfferVisualModel>(R"({"show_in_menu": false})");
    const auto present_all = [&] {
        std::string presented;
        // The loop ends only because an offer that is reported as presented stops being the next
        // one.
        for (std::string id; !(id = offers->GetNextOfferToPresentInMenu()).empty(); presented += id + " ")
            offers->ProcessOfferPresentedInMenu(id);
        return presented;
    };
    Start({models[0]});
    offers->TryActivateOffers();
    Play(1);
    Start(models);
    offers->TryActivateOffers();
    // "old" began a second earlier and comes last; "new" and "twin" began together and keep the
    // order of the config.
    EXPECT_EQ(present_all(), "new twin old ");

    Start(models);
    campaign.CompleteCurrentLevel(1, 1, 1);
    EXPECT_EQ(present_all(), "new ");
    campaign.CompleteCurrentLevel(1, 1, 1);
    EXPECT_EQ(present_all(), "old ");
}

TEST_F(Offers, SurviveABrokenConfig) {
    std::vector models{Offer("a"), Offer("a")};
    models[0].duration_model = {};
    Start(models);
    offers->TryActivateOffers();
    Play(1);
    EXPECT_EQ(Told(), "+a -a:Expiration ");
    EXPECT_EQ(Errors("Repeated offer id: a"), 1);
    // The zero shows that the first of the two models with the same id is the one in use, as the
    // second would last 60 seconds.
    EXPECT_EQ(Errors("Invalid offer duration value: 0"), 1);
}

} // namespace
} // namespace economy::offers
