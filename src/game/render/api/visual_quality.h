// The resolution in which the game is drawn.
#pragma once

#include "engine/scene/component.h"
#include "library/core/serialize/saved_record.h"

namespace render {

using engine::Vector2;

// The config "visual_quality_config": how many pixels the screen's smaller side may have.
struct VisualQualityDataModel : core::serialize::SavedRecord<VisualQualityDataModel> {
    int max_screen_smallest_size_phone = 850;
    int max_screen_smallest_size_tab = 1150;

    static void Keys(auto& key, auto& model) {
        key("max_screen_smallest_size_phone", model.max_screen_smallest_size_phone, 840);
        key("max_screen_smallest_size_tab", model.max_screen_smallest_size_tab);
    }
};

class IVisualQualityManager {
public:
    virtual ~IVisualQualityManager() = default;

    // The resolution of the screen before `Initialize` has reduced it. Zero until then.
    virtual Vector2 NativeScreenResolution() const = 0;
    // Reduces the resolution of a screen that is finer than the config allows. To be called once, early in the start.
    virtual void Initialize(const VisualQualityDataModel& quality) = 0;
};

// Shrinks its object where the screen is narrower than the one it was made for.
class SceneObjectWorldScaler final : public engine::scene::Component {
public:
    void Initialize(Vector2 reference_resolution);
    void UpdateScale();
    // The factor by which the object was scaled last.
    float k = 1;

    void Update(float) override {
        if (live_update_) UpdateScale();
    }
    static void Describe(auto& type) { type.Field("live_update", &SceneObjectWorldScaler::live_update_); }

private:
    bool live_update_ = false;
    engine::Vector3 default_scale_;
    std::optional<Vector2> reference_resolution_;
};

} // namespace render
