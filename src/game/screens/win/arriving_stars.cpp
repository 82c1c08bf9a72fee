/*
 * Lights the stars from a delayed routine. Show goes through Hide, which stops a routine still
 * running before it switches the stars off; otherwise the old one would go on lighting them.
 */
#include "game/screens/win/arriving_stars.h"

#include "engine/scene/world.h"

namespace screens::win {

void ArrivingStars::Show(int count) {
    Hide();
    StartRoutine(Arrive(std::min(count, int(stars_.size()))));
}

void ArrivingStars::Hide() {
    StopAllRoutines();
    for (const auto& star : stars_) star->SetActive(false);
}

engine::Routine ArrivingStars::Arrive(int count) {
    if (first_star_delay_ > 0) co_await engine::Seconds(first_star_delay_);
    for (int star = 0; star < count; ++star) {
        stars_[star]->SetActive(true);
        co_await engine::Seconds(star_show_delay_);
    }
}

} // namespace screens::win
