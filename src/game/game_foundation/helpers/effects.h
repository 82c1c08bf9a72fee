// Small components that templates put on their objects.
#pragma once

#include "engine/animation/animator.h"
#include "engine/graphics/particles.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"

namespace game_foundation::helpers {

class RotationComponent final : public engine::scene::Component {
public:
    float rotation_speed = 10; // degrees a second
    engine::Vector3 direction{0, 0, 1};

    void Update(float seconds) override { GetObject().Rotate(direction, rotation_speed * seconds); }
    static void Describe(auto& type) {
        type.Field("rotation_speed", &RotationComponent::rotation_speed);
        type.Field("direction", &RotationComponent::direction);
    }
};

// How something flies from one place to another.
struct CurveMovement {
    engine::Ref<engine::scene::SceneObject> target;
    engine::Ref<engine::ui::CanvasGroup> canvas_group;
    float delay = 0, duration = 1;                // seconds
    engine::Vector3 start_position, end_position; // in the world
    // The curves run over the time of the movement, from 0 to 1.
    engine::animation::Curve time_curve;
    engine::animation::Curve x_offset_curve{{{0, 0}}}, y_offset_curve{{{0, 0}}};
    engine::animation::Curve scale_curve{{{0, 1}}}, alpha_curve{{{0, 1}}};
    // Mirrors the x offset for an end position on the right, so that the offset leads towards the middle of the world
    // from both sides. Closer to the middle than `center_element_delta` there is no offset.
    bool mirror_x_offset = false;
    float center_element_delta = 0.02f;

    void ShowScaleAndAlpha(float part) const;
    engine::Vector3 PositionAt(float part) const;

    static void Describe(auto& type) {
        type.Field("target", &CurveMovement::target);
        type.Field("canvas_group", &CurveMovement::canvas_group);
        type.Field("delay", &CurveMovement::delay);
        type.Field("duration", &CurveMovement::duration);
        type.Field("start_position", &CurveMovement::start_position);
        type.Field("end_position", &CurveMovement::end_position);
        type.Field("time_curve", &CurveMovement::time_curve);
        type.Field("x_offset_curve", &CurveMovement::x_offset_curve);
        type.Field("y_offset_curve", &CurveMovement::y_offset_curve);
        type.Field("scale_curve", &CurveMovement::scale_curve);
        type.Field("alpha_curve", &CurveMovement::alpha_curve);
        type.Field("mirror_x_offset", &CurveMovement::mirror_x_offset);
        type.Field("center_element_delta", &CurveMovement::center_element_delta);
    }
};

// The object's animator rests while it moves the target.
class ComplexAnimationByCurvesComponent final : public engine::scene::Component, public CurveMovement {
public:
    // Throws `StateError` without a target. What has begun goes on to its end, even when this component is gone; a new
    // movement takes its place.
    void Execute();
    engine::Event<> Stopped;

    void Start() override { LockAnimator(); }
    void OnDisable() override { ShowScaleAndAlpha(1); }
    static void Describe(auto& type) {
        type.template Base<CurveMovement>();
        type.Operation("Execute", &ComplexAnimationByCurvesComponent::Execute);
    }

private:
    static engine::Task<> Move(CurveMovement movement, engine::Ref<ComplexAnimationByCurvesComponent> owner);
    void LockAnimator();

    int movement_ = 0;
};

// One alpha for all renderers of a kind on the object and on what is active below it.
class RendererGroup : public engine::scene::Component {
public:
    // Looks for the renderers again, for when some were added or removed.
    void Init();
    float Alpha() const { return alpha_; }
    // `alpha` is from 0 to 1. The renderers show it in the next frame.
    void SetAlpha(float alpha) { alpha_ = std::clamp(alpha, 0.f, 1.f); }

    void Start() override {
        if (auto_init_on_start_) Init();
    }
    void Update(float) override {
        if (alpha_ != shown_alpha_) Show();
    }
    static void Describe(auto& type) {
        type.Field("auto_init_on_start", &RendererGroup::auto_init_on_start_);
        type.Field("alpha", &RendererGroup::alpha_);
        type.Field("shader_parament_name", &RendererGroup::shader_parameter_);
    }

protected:
    virtual std::vector<engine::graphics::Renderer*> FindRenderers() const = 0;

private:
    void Show();

    std::vector<engine::Ref<engine::graphics::Renderer>> renderers_;
    std::string shader_parameter_ = "_Alpha";
    bool auto_init_on_start_ = true;
    float alpha_ = 1, shown_alpha_ = 1;
};

template <class T>
class BaseRendererGroupComponent : public RendererGroup {
    std::vector<engine::graphics::Renderer*> FindRenderers() const override {
        const std::vector<T*> found = GetObject().template FindAll<T>();
        return {found.begin(), found.end()};
    }
};
class SpriteRendererGroupComponent final : public BaseRendererGroupComponent<engine::graphics::SpriteRenderer> {};
class ParticleSystemRendererGroupComponent final : public BaseRendererGroupComponent<engine::graphics::ParticleSystem> {
};

// A picture that shows only where the masks around it are not.
class InvertedUIMask final : public engine::ui::Image {
protected:
    std::shared_ptr<const engine::graphics::Material> RenderingMaterial() override;

private:
    std::shared_ptr<const engine::graphics::Material> original_;
    std::shared_ptr<engine::graphics::Material> inverted_;
};

// Begins a new trail whenever its object comes back.
class TrailRenderer_ClearOnDisable final : public engine::scene::Component {
public:
    void OnDisable() override {
        if (auto* const trail = GetObject().Get<engine::graphics::TrailRenderer>()) trail->Clear();
    }
};

} // namespace game_foundation::helpers
