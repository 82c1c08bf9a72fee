// The game's cameras, and which of them draw.
#pragma once

#include "engine/graphics/camera.h"

namespace render {

using engine::graphics::Camera;

class IRenderManager {
public:
    virtual ~IRenderManager() = default;
    // Makes the cameras. To be called once, before any other function of the cameras.
    virtual void Initialize() = 0;
};

class IGameRenderManager {
public:
    virtual ~IGameRenderManager() = default;

    // Shows the board and the level map.
    virtual Camera& LocationCamera() = 0;
    virtual Camera& UiCamera() = 0;

    // --- drawing less ---
    // Switches the location camera off after the delay. Without a delay that is done at once, without the call-back.
    virtual void RenderOnlyUiDeferred(float delay, std::function<void()> when_modified) = 0;
    // Draws with another camera as well, until that one is disabled, inactive or gone.
    enum class Others { OnlyUi, All };
    virtual void OverrideRender(Camera& camera, Others others) = 0;
    // Every camera draws again.
    virtual void RestorePipeline() = 0;

    // --- a still picture, behind which the next screen is prepared ---
    // Calls back as soon as the present frame is complete and stands still, or when `EnableRendering` comes first.
    virtual void DisableRendering(std::function<void()> callback) = 0;
    virtual void EnableRendering() = 0;
};

} // namespace render
