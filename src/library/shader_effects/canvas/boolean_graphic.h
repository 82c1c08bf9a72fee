#pragma once

#include "engine/ui/graphic.h"
#include "library/shader_effects/shared/vocabulary.h"

namespace shader_effects {

// Covers its parent but for its own rectangle: a shade with a hole.
class BooleanGraphic final : public engine::ui::Graphic {
public:
    void LateUpdate(float) override;

private:
    void FillMesh(Mesh& mesh) override;
    bool IsColorInMesh() const override { return true; }
    // The parent's rectangle in the coordinates of this graphic.
    Rectangle ParentRectangle() const;

    Rectangle covered_;
};

} // namespace shader_effects
