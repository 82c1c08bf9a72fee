#pragma once

#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

namespace screens::win {

// Activates the star objects one after another. Their template animates each one.
class ArrivingStars final : public engine::scene::Component {
public:
    // Shows `count` stars, but not more than the template has.
    void Show(int count);
    void Hide();

    static void Describe(auto& type) {
        type.Field("stars", &ArrivingStars::stars_);
        type.Field("first_star_delay", &ArrivingStars::first_star_delay_);
        type.Field("star_show_delay", &ArrivingStars::star_show_delay_);
    }

private:
    engine::Routine Arrive(int count);

    std::vector<engine::Ref<engine::scene::SceneObject>> stars_;
    float first_star_delay_ = 0, star_show_delay_ = 0.5f; // seconds
};

} // namespace screens::win
