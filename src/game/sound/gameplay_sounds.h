// Sounds for the moments of a puzzle whose pieces are dragged. The sudoku has its own in its templates.
#pragma once

#include "game/game_foundation/random/random.h"
#include "game/sound/api/sound_model.h"

namespace sound {

class GameplaySoundsDataProvider final : public engine::Asset {
public:
    const SoundModel& GetPieceStartDragSound() const { return piece_start_drag_; }
    // A random one of several sounds.
    SoundModel GetPieceMatchSound() { return chance_.GetRandomItem(piece_match_); }
    const SoundModel& GetLayerCompletedSound() const { return layer_completed_; }
    const SoundModel& GetLevelCompletedSound() const { return level_completed_; }
    const SoundModel& GetLevelBecameAnimatedSound() const { return level_became_animated_; }

    static void Describe(auto& type) {
        type.Field("piece_start_drag", &GameplaySoundsDataProvider::piece_start_drag_);
        type.Field("piece_match", &GameplaySoundsDataProvider::piece_match_);
        type.Field("layer_completed", &GameplaySoundsDataProvider::layer_completed_);
        type.Field("level_completed", &GameplaySoundsDataProvider::level_completed_);
        type.Field("level_became_animated", &GameplaySoundsDataProvider::level_became_animated_);
    }

private:
    SoundModel piece_start_drag_, layer_completed_, level_completed_, level_became_animated_;
    std::vector<SoundModel> piece_match_;
    game_foundation::random::RandomProvider chance_;
};

} // namespace sound
