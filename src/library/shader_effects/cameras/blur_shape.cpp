#include "library/shader_effects/cameras/blur_shape.h"

#include "library/shader_effects/meshes/baker.h"
#include "library/shader_effects/shared/helpers.h"

namespace shader_effects {

using Utilites::RandomBetween;

BlurShape::BlurShape(const BlurShapeSettings& settings, Vector2 area)
    : settings_(settings), area_(area), position_{RandomBetween(-area.x, area.x), RandomBetween(-area.y, area.y)} {
    Initialize();
}

void BlurShape::Initialize() {
    constexpr float pi = std::numbers::pi_v<float>;
    mesh_ = settings_.sprite ? SpriteMeshBaker::GenerateMeshFromSprite(*settings_.sprite, settings_.color) : Mesh();
    angle_ = settings_.start_direct == StartDirectType::Random ? RandomBetween(-pi, pi)
                                                               : std::atan2(settings_.direct.y, settings_.direct.x);
    DrawAngularSpeed();
}

void BlurShape::DrawAngularSpeed() {
    angular_speed_ = RandomBetween(settings_.min_angular_speed, settings_.max_angular_speed) * engine::radians_a_degree;
}

void BlurShape::Update(float seconds) {
    UpdateBoost(seconds);
    if (RandomBetween(0, 1) < settings_.change_angular_speed_probability) DrawAngularSpeed();
    angle_ += angular_speed_ * seconds;
    const Vector2 heading{std::cos(angle_), std::sin(angle_)};
    position_ += heading * ((settings_.speed + boost_) * seconds);
    settings_.start_direct == StartDirectType::Constant ? Wrap() : Bounce(heading);
}

void BlurShape::UpdateBoost(float seconds) {
    const bool is_calm = boost_ <= 0 && boost_seconds_left_ <= 0;
    if (is_calm && settings_.speed_boost > 0 && RandomBetween(0, 1) < settings_.speed_boost_probability)
        boost_seconds_left_ = settings_.speed_boost_time;
    const float change = settings_.speed_boost_acceleration * seconds;
    boost_ =
        boost_seconds_left_ > 0 ? std::min(boost_ + change, settings_.speed_boost) : std::max(boost_ - change, 0.f);
    boost_seconds_left_ = std::max(boost_seconds_left_ - seconds, 0.f);
}

void BlurShape::Wrap() {
    const Vector2 out_of_sight =
        area_ + (settings_.sprite ? settings_.sprite->Size() * (settings_.size / 2) : Vector2());
    const auto wrapped = [](float place, float limit) {
        return place >= limit ? -limit : place <= -limit ? limit : place;
    };
    position_ = {wrapped(position_.x, out_of_sight.x), wrapped(position_.y, out_of_sight.y)};
}

void BlurShape::Bounce(Vector2 heading) {
    const auto inward = [](float way, float place, float limit) {
        return std::abs(place) < limit ? way : std::copysign(way, -place);
    };
    angle_ = std::atan2(inward(heading.y, position_.y, area_.y), inward(heading.x, position_.x, area_.x));
}

void BlurShape::UpdateBounds(Vector2 area) {
    if (area_.x != 0 && area_.y != 0) position_ = position_ * Vector2{area.x / area_.x, area.y / area_.y};
    area_ = area;
}

void BlurShape::CheckSettingsUpdate(const BlurShapeSettings& settings) {
    if (std::exchange(settings_, settings) != settings) Initialize();
}

void BlurShape::AddTo(Mesh& all) const {
    all.Add(mesh_, Matrix::Placed(position_, {}, {settings_.size, settings_.size, settings_.size}));
}

} // namespace shader_effects
