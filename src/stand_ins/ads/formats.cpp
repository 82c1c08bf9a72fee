/*
 * Plays an ad network that shows tips instead of advertisements. Network simulates the loading and
 * hands out the tips, while the formats keep their own state and raise the events. A full-screen
 * unit goes from None through Loading to Ready, and showing it uses it up, so each Show needs a
 * Load before it. The banner stays up instead, and every successful load changes its tip. Delayed
 * answers hold pointers to the network and the formats, which therefore have to outlive them.
 */
#include "stand_ins/ads/formats.h"

#include "engine/assets/assets.h"
#include "engine/device/device.h"
#include "engine/graphics/screen.h"
#include "engine/texts/localized_text.h"
#include "engine/ui/control.h"
#include "engine/ui/image.h"
#include "stand_ins/common/answer_later.h"

namespace stand_ins::ads {

using engine::outside::AdErrorCode;

// In US dollars, and as made up as the rest.
constexpr double banner_revenue = 0.0001, interstitial_revenue = 0.005, rewarded_revenue = 0.01;

void Network::Load(engine::outside::IAdFormat& format, std::string unit, std::function<void(bool)> ended) {
    const auto answer = [this, &format, unit, ended] {
        const bool is_offline = engine::device::NetworkReachability() == engine::device::Reachability::None;
        // Starts the same load again, so it stays pending without an event and ends once the
        // device is online and the behaviour, read afresh each round, allows it.
        if (is_offline || behaviour_.load == Outcome::NeverAnswers) return Load(format, unit, ended);
        const bool has_loaded = behaviour_.load == Outcome::Succeeds;
        // Comes before LoadFailed, so that the format has already left its loading state and a
        // listener may call Load again at once.
        ended(has_loaded);
        if (!has_loaded) format.LoadFailed.Raise(unit, {AdErrorCode::NoFill, "the stand-in was told to fail"});
    };
    AnswerLater(answer, behaviour_.seconds_of_loading);
}

Tip Network::NextTip() {
    // Counted as unsigned so that the step past 2147483647 is no signed overflow. The first tip is
    // number 0, and 1 is then saved for the next.
    const unsigned number = kept_->tips_shown;
    kept_->tips_shown = int(number + 1);
    kept_.Save();
    return TipNumber(number);
}

AdInfo Network::InfoOf(const std::string& unit, double revenue) {
    return {"Stand-in", "solving_tips", "tip", revenue, unit};
}

// --- interstitials and rewarded advertisements ---

void FullScreenAds::Load(const std::string& unit) {
    if (stock_[unit] != Stock::None) return;
    stock_[unit] = Stock::Loading;
    network_.Load(*this, unit, [this, unit](bool has_loaded) {
        stock_[unit] = has_loaded ? Stock::Ready : Stock::None;
        if (has_loaded) Loaded.Raise(unit, InfoOf(unit));
    });
}

bool FullScreenAds::IsReady(const std::string& unit) const {
    const auto found = stock_.find(unit);
    return found != stock_.end() && found->second == Stock::Ready;
}

void FullScreenAds::Show(const std::string& unit) {
    const bool was_ready = IsReady(unit);
    // Used up before the outcome is known, so a show that fails or never answers costs the loaded
    // ad too.
    if (was_ready) stock_[unit] = Stock::None;
    const Outcome outcome = network_.OutcomeOfShow();
    if (was_ready && (outcome == Outcome::Succeeds || outcome == Outcome::NeverEnds))
        return Present(unit, outcome).Detach();
    // Only a ready ad can stay silent. One that was not loaded gets its AdNotReady below whatever
    // the outcome is set to.
    if (was_ready && outcome == Outcome::NeverAnswers) return;
    AnswerLater([this, unit, was_ready] {
        const auto code = was_ready ? AdErrorCode::AdDisplayFailed : AdErrorCode::AdNotReady;
        DisplayFailed.Raise(unit, {code, "the stand-in shows nothing"}, InfoOf(unit));
    });
}

AdInfo FullScreenAds::InfoOf(const std::string& unit) const {
    return Network::InfoOf(unit, kind_ == Kind::Rewarded ? rewarded_revenue : interstitial_revenue);
}

panel::Page FullScreenAds::PageOf(const Tip& tip) const {
    panel::Page page{.service = "StandInAds/Service", .title = tip.title, .picture = tip.picture, .text = tip.text};
    if (kind_ == Kind::Interstitial)
        page.buttons = {{"Close", "StandIns/Close", panel::Role::Main}};
    else
        page.buttons = {{.name = "Leave",
                         .text = "StandInAds/Leave",
                         .from_seconds = seconds_until_leave,
                         .until_seconds = seconds_until_reward},
                        {"Close", "StandInAds/Collect", panel::Role::Main, seconds_until_reward}};
    return page;
}

engine::Task<> FullScreenAds::Present(std::string unit, Outcome outcome) {
    // The reward comes after its seconds, or with the closing when that is quicker in the same frame.
    const auto is_reward_due = std::make_shared<bool>(kind_ == Kind::Rewarded && outcome != Outcome::NeverEnds);
    // Called by the timer and again after the closing; the exchange lets only the first call pay.
    const auto reward = [this, unit, is_reward_due] {
        if (std::exchange(*is_reward_due, false)) ReceivedReward.RaiseToEach(unit, {"reward", 1}, InfoOf(unit));
    };
    panel::Page page = PageOf(network_.NextTip());
    page.on_shown = [this, unit, reward] {
        Displayed.RaiseToEach(unit, InfoOf(unit));
        RevenuePaid.RaiseToEach(unit, InfoOf(unit));
        AnswerLater(reward, seconds_until_reward);
    };
    const panel::Answer answer = co_await panel_.Show(std::move(page));
    // If the page was closed sooner, the flag is cleared below, and the timer that started with
    // the page then finds no reward due.
    if (answer.seconds >= seconds_until_reward) reward();
    *is_reward_due = false;
    if (outcome == Outcome::NeverEnds) co_return;
    Hidden.RaiseToEach(unit, InfoOf(unit));
}

// --- the banner ---

void Banners::Load(const std::string& unit) {
    // One flag serves all units: while a load is pending, another is dropped, whichever unit it
    // names.
    if (std::exchange(is_loading_, true)) return;
    network_.Load(*this, unit, [this, unit](bool has_loaded) {
        is_loading_ = false;
        if (!has_loaded) return;
        if (root_) ShowNextTip(unit);
        Loaded.Raise(unit, Network::InfoOf(unit, banner_revenue));
    });
}

void Banners::StartAutoRefresh(const std::string& unit) {
    refresh_ = Refresh(unit);
    refresh_.Start();
}

engine::Routine Banners::Refresh(std::string unit) {
    while (true) {
        // The wait comes first, as the caller loads the first tip himself. Rounds that fall into a
        // pending load are dropped by Load, so nothing piles up while the device is offline.
        co_await engine::RealSeconds(seconds_between_tips);
        Load(unit);
    }
}

void Banners::Show(const std::string& unit) {
    if (root_) return;
    const auto pattern = assets_.Resource<engine::scene::Template>("StandIns/Banner");
    if (!pattern) throw engine::StateError("the stand-in's banner has no template");
    root_ = world_.Copy(*pattern);
    root_->name = "StandInBanner";
    root_->KeepAcrossScenes();

    const engine::scene::SceneObject& strip = *root_->FindChild("Strip");
    const auto& screen = world_.Part<engine::graphics::Screen>();
    const bool is_at_top = position_ == Position::TopCenter;
    // As a fraction of the screen's height: with a height of 2000, a safe area from 100 to 1900
    // gives 0.95 at the top and 0.05 at the bottom. Both anchors share it, so the strip spans the
    // full width.
    const float edge = (is_at_top ? screen.SafeArea().Top() : screen.SafeArea().y) / screen.Size().y;
    auto& place = *strip.Get<engine::ui::RectTransform>();
    place.SetAnchors({0, edge}, {1, edge});
    // At the top the strip moves down by its own height, for example by 120 for a height of 120;
    // at the bottom it stays on the edge.
    place.SetAnchoredPosition({0, is_at_top ? -place.Size().y : 0});
    strip.Get<engine::ui::Image>()->color = background_;
    taps_ = strip.Get<engine::ui::Button>()->onClick.Subscribe(
        [this, unit] { Clicked.Raise(unit, Network::InfoOf(unit, banner_revenue)); });
    ShowNextTip(unit);
}

void Banners::Hide(const std::string&) {
    // The refresh is left running, so loads go on while the banner is hidden.
    if (root_) root_->Destroy();
}

void Banners::ShowNextTip(const std::string& unit) {
    root_->FindChild("Strip/Tip")->Get<engine::texts::LocalizedText>()->SetTerm(network_.NextTip().text);
    // Each tip pays, also one that a refresh brings: ten tips report 0.001 in all.
    AnswerLater([this, unit] { RevenuePaid.Raise(unit, Network::InfoOf(unit, banner_revenue)); });
}

} // namespace stand_ins::ads
