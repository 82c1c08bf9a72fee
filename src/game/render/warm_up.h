// The graphics driver compiles a shader when it is first drawn with, which takes several frames. So a sample of each is
// drawn while the start window waits for the player.
#pragma once

#include "engine/scene/world.h"
#include "game/app/api/startup.h"
#include "library/bundles/references/references.h"

namespace render {

struct ShaderWarmUpSettings final : engine::Asset {
    // A template whose children are the samples, all inactive.
    bundles::references::SceneObjectReference samples;

    const engine::Type* DescribedType() const override { return &engine::TypeOf<ShaderWarmUpSettings>(); }
    static void Describe(auto& type) { type.Field("samples", &ShaderWarmUpSettings::samples); }
};

class ShaderWarmUp {
public:
    ShaderWarmUp(engine::scene::World& world, ShaderWarmUpSettings& settings) : world_(world), settings_(settings) {}

    // Draws the samples after the last entry of the start, so that the first tap does not wait for them.
    void RunAfter(app::startup::IGameInitializer& start);

private:
    engine::Task<> DrawSamples();

    engine::scene::World& world_;
    const ShaderWarmUpSettings& settings_;
    engine::Subscription start_;
};

} // namespace render
