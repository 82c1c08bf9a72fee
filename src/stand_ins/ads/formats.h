// How the stand-in loads and shows each format.
#pragma once

#include "engine/outside/mediation.h"
#include "engine/scene/world.h"
#include "stand_ins/ads/tips.h"
#include "stand_ins/common/own_files.h"
#include "stand_ins/panel/panel.h"

namespace stand_ins::ads {

using engine::outside::AdInfo;

// `NeverEnds` is for a show: the advertisement closes, and nobody is told.
NAMED_ENUM(Outcome, int, Succeeds, Fails, NeverAnswers, NeverEnds)

struct Behaviour {
    Outcome start = Outcome::Succeeds, load = Outcome::Succeeds, show = Outcome::Succeeds;
    float seconds_of_loading = 1;

    static void Describe(auto& type) {
        type.Field("start", &Behaviour::start);
        type.Field("load", &Behaviour::load);
        type.Field("show", &Behaviour::show);
        type.Field("seconds_of_loading", &Behaviour::seconds_of_loading);
    }
};

// Delivers advertisements to all formats.
class Network {
public:
    explicit Network(const Behaviour& behaviour) : behaviour_(behaviour) {}

    // Calls `ended`, and after a failure raises `LoadFailed`. While the device has no network, or the behaviour is
    // `NeverAnswers`, the request waits.
    void Load(engine::outside::IAdFormat& format, std::string unit, std::function<void(bool has_loaded)> ended);
    // The tip after the one that was shown last, in this run or an earlier one.
    Tip NextTip();
    // What becomes of a full-screen advertisement that is ready.
    Outcome OutcomeOfShow() const { return behaviour_.show; }
    static AdInfo InfoOf(const std::string& unit, double revenue);

private:
    struct State {
        int tips_shown = 0;
        static void Describe(auto& type) { type.Field("tips_shown", &State::tips_shown); }
    };

    const Behaviour& behaviour_;
    Kept<State> kept_{"Ads"};
};

// Interstitials or rewarded advertisements, on the common panel.
class FullScreenAds final : public engine::outside::IFullScreenAds {
public:
    enum class Kind { Interstitial, Rewarded };
    static constexpr float seconds_until_reward = 5;
    // Until then a second tap, which was meant for the game's button, does not close the advertisement.
    static constexpr float seconds_until_leave = 1.5f;

    FullScreenAds(Kind kind, Network& network, panel::Panel& panel) : kind_(kind), network_(network), panel_(panel) {}

    void Load(const std::string& unit) override;
    bool IsReady(const std::string& unit) const override;
    void Show(const std::string& unit) override;

private:
    enum class Stock { None, Loading, Ready };
    AdInfo InfoOf(const std::string& unit) const;
    panel::Page PageOf(const Tip& tip) const;
    engine::Task<> Present(std::string unit, Outcome outcome);

    const Kind kind_;
    Network& network_;
    panel::Panel& panel_;
    std::map<std::string, Stock> stock_;
};

// The banner: a strip over the game, which lets touches beside it through to the game. All ad units share it.
class Banners final : public engine::outside::IBannerAds {
public:
    static constexpr float seconds_between_tips = 60;

    Banners(Network& network, engine::scene::World& world, engine::assets::Assets& assets)
        : network_(network), world_(world), assets_(assets) {}

    void Create(const std::string&, Position position) override { position_ = position; }
    void SetBackgroundColor(const std::string&, engine::Color color) override { background_ = color; }
    void Load(const std::string& unit) override;
    void StartAutoRefresh(const std::string& unit) override;
    void StopAutoRefresh(const std::string&) override { refresh_ = {}; }
    void Show(const std::string& unit) override;
    void Hide(const std::string& unit) override;

private:
    engine::Routine Refresh(std::string unit);
    void ShowNextTip(const std::string& unit);

    Network& network_;
    engine::scene::World& world_;
    engine::assets::Assets& assets_;
    Position position_ = Position::BottomCenter;
    engine::Color background_;
    bool is_loading_ = false;
    engine::Routine refresh_;
    engine::Ref<engine::scene::SceneObject> root_;
    engine::Subscription taps_;
};

} // namespace stand_ins::ads
