// The whole game, with an ear at its speaker.
#pragma once

#include <gmock/gmock.h>

#include "engine/audio/output.h"
#include "game/sound/api/sound_manager.h"
#include "tests/game/played_game.h"

namespace sound {

// What came out of the speaker during some stretch of time.
struct Hearing {
    // The names of the clips that played.
    std::set<std::string> names;
    // The loudness of each frame in decibels; `silence` when nothing was heard.
    std::vector<float> levels;
    float peak = 0;

    static constexpr float silence = -120;
    float Loudest() const { return levels.empty() ? silence : std::ranges::max(levels); }
    float Quietest() const { return levels.empty() ? silence : std::ranges::min(levels); }
};

struct HeardGame : testing::Test {
    ISoundManager& Sound() { return game.Get<ISoundManager>(); }

    // Listens while the player does something, and for some seconds more.
    Hearing During(const std::function<void()>& doing, float seconds = 0.25f) {
        Hearing hearing;
        const auto listening = game.World().On(engine::scene::Phase::Present).Subscribe([&](const auto&) {
            for (const auto* const source : Playing()) hearing.names.insert(source->GetClip()->name);
            const auto samples = game.World().Part<engine::audio::Output>().Heard();
            float sum = 0;
            for (const float sample : samples) {
                sum += sample * sample;
                hearing.peak = std::max(hearing.peak, std::abs(sample));
            }
            hearing.levels.push_back(sum > 0 ? 10 * std::log10(sum / float(samples.size())) : Hearing::silence);
        });
        doing();
        game.Run(seconds);
        return hearing;
    }
    Hearing For(float seconds) {
        return During([] {}, seconds);
    }

    std::vector<engine::audio::Source*> Playing() {
        const auto* const holder = game.World().FindRoot("AudioSourceHolder");
        auto sources = holder ? holder->GetAll<engine::audio::Source>() : std::vector<engine::audio::Source*>();
        std::erase_if(sources, [](const auto* source) { return !source->IsPlaying(); });
        return sources;
    }
    // Plays the loaded clip with this name.
    SoundModel Model(const std::string& name) {
        SoundModel model;
        for (const auto& [guid, entry] : Sound().AudioClipLoadState())
            if (entry.clip && entry.clip->name == name) model.clip.SetGuid(guid);
        EXPECT_NE(model.clip.Guid(), "") << name;
        return model;
    }
    // Stops the music. With its switch off it would go on unheard.
    void EndTheMusic() {
        game.Run(1.1f);
        for (const char* track : {"MusicA", "MusicB"}) Sound().StopGroup(track);
    }

    PlayedGame game{[](engine::application::Application& application) {
        application.world.Part<engine::audio::Output>().Listen();
    }};
};

template <class... Names>
auto Are(Names... names) {
    return testing::Field(&Hearing::names, testing::UnorderedElementsAre(names...));
}

} // namespace sound
