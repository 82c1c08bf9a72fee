// Holes in the blackout. Hard ones are objects that follow their control; soft ones are drawn by a shader, and stay
// where they were put.
#pragma once

#include "engine/graphics/camera.h"
#include "engine/ui/graphic.h"
#include "game/tutorial/views/configs.h"
#include "game/tutorial/views/view_element.h"

namespace tutorial::views {

struct TutorialMaskData {
    Ref<RectTransform> element;
    TutorialMaskConfig config;
};

// --- hard ---

struct MaskElementViewModel {
    Ref<SceneObject> parent;
    TutorialMaskData mask;
};

// One hole. It is the rectangle of this view, with round corners.
class MaskElementView : public TutorialGraphSpecificViewElement<MaskElementViewModel> {
public:
    // The points around the hole, in world coordinates.
    std::vector<Vector3> Outline() const;

    void LateUpdate(float) override;
    static void Describe(auto& type) { type.Field("corner_radius", &MaskElementView::corner_radius_); }

protected:
    // Where the hole lies, given where a square one would.
    virtual RectPlace Shaped(RectPlace square) const = 0;

private:
    void OnInitialize() override;
    void UpdateView();

    float corner_radius_ = 0;
    RectPlace target_place_;
};

class SquareMaskElementView final : public MaskElementView {
    RectPlace Shaped(RectPlace square) const override { return square; }
};

class CircleMaskElementView final : public MaskElementView {
    RectPlace Shaped(RectPlace square) const override;
};

// Covers its rectangle but for the masks below its object. The holes are left out of the mesh, so it costs no more than
// the shade behind a window.
class HardMaskBlackout final : public engine::ui::Graphic {
public:
    void OnChildrenChanged() override { MarkMeshChanged(); }

private:
    void FillMesh(engine::graphics::Mesh& mesh) override;
    std::shared_ptr<const engine::graphics::Material> RenderingMaterial() override;
};

// --- soft ---

struct TutorialGraphSoftMaskViewModel {
    Ref<engine::graphics::Camera> ui_camera;
    std::vector<TutorialMaskData> masks_data;
};

// All circles have one size, and so have all squares: that of the last.
class TutorialGraphSoftMaskView final : public TutorialGraphSpecificViewElement<TutorialGraphSoftMaskViewModel> {
    using Self = TutorialGraphSoftMaskView;

public:
    // The size of a hole that is as wide as the screen.
    static constexpr float HoleEqualScreenWidthSize = 50;

    bool AutoReturnToPool() const override { return false; }

    static void Describe(auto& type) {
        type.Field("renderer", &Self::renderer_);
        type.Field("circle_hole_min_alpha_factor", &Self::circle_hole_min_alpha_factor_);
        type.Field("circle_hole_max_alpha_factor", &Self::circle_hole_max_alpha_factor_);
        type.Field("square_hole_min_alpha_factor", &Self::square_hole_min_alpha_factor_);
        type.Field("square_hole_max_alpha_factor", &Self::square_hole_max_alpha_factor_);
        type.Field("masks_max_count", &Self::masks_max_count_);
    }

private:
    void OnInitialize() override;
    void UpdateHoleSize(engine::graphics::Values& values, const TutorialMaskData& mask) const;

    Ref<engine::ui::Graphic> renderer_;
    // The dark begins at the first part of the hole's size, and is whole at the second.
    float circle_hole_min_alpha_factor_ = 1, circle_hole_max_alpha_factor_ = 1;
    float square_hole_min_alpha_factor_ = 1, square_hole_max_alpha_factor_ = 1;
    int masks_max_count_ = 0;
};

struct SoftMaskViewData {
    int masks_count = 0;
    Ref<TutorialGraphSoftMaskView> mask_view;

    static void Describe(auto& type) {
        type.Field("masks_count", &SoftMaskViewData::masks_count);
        type.Field("mask_view", &SoftMaskViewData::mask_view);
    }
};

// Shows the one of its views that was made for the number of holes in the step.
class TutorialGraphSoftMaskHolderView final : public TutorialGraphSpecificViewElement<TutorialGraphSoftMaskViewModel> {
public:
    bool AutoReturnToPool() const override { return false; }
    // The view for exactly that number of holes, or else the first for more. Throws `ArgumentError` when there is none.
    TutorialGraphSoftMaskView& GetMaskView(int masks_count) const;
    void Clear() override;

    static void Describe(auto& type) {
        type.Field("soft_masks_view_data", &TutorialGraphSoftMaskHolderView::soft_masks_view_data_);
    }

private:
    void OnInitialize() override;

    std::vector<SoftMaskViewData> soft_masks_view_data_;
};

} // namespace tutorial::views
