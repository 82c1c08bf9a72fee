/*
 * Turns a progress into a place on a bar with uneven marks, by scaling it towards the mark of its
 * interval.
 */
#include "game/window_layer/bars/no_line_slider.h"

namespace window_layer::bars {

std::shared_ptr<UiSliderViewModel> UiSliderNoLineViewModel::SliderModel(std::span<const float> marks) {
    UpdateSliderProgress(marks);
    return std::make_shared<UiSliderViewModel>(place_, CreateSliderProgressTextConverter(progress));
}

float UiSliderNoLineViewModel::PlaceOnBar(std::span<const float> marks) const {
    const int now = progress->Value();
    for (std::size_t i = 0; i < std::min(threshold_intervals.size(), marks.size()); ++i) {
        const auto [from, to] = threshold_intervals[i];
        // Never falls behind the previous mark: for 11 in the interval 10 to 100, with marks 0.26
        // and 0.59, scaling gives 0.0649, so 0.26 is used.
        if (from < now && now <= to) return std::max(i > 0 ? marks[i - 1] : 0, marks[i] * float(now) / float(to));
    }
    // Zero is answered apart, so that a target of 0 doesn't lead to 0 / 0.
    return now == 0 ? 0 : float(now) / float(target_progress);
}

} // namespace window_layer::bars
