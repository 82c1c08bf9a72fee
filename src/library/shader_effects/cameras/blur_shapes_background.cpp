/*
 * Keeps a set of soft shapes moving behind what a camera shows. Choosing settings rebuilds the
 * shapes and records a single draw of one shared mesh into a command buffer that is attached to
 * the camera. After that, each frame only moves the shapes and refills the same mesh, so the
 * recorded draw stays as it is.
 */
#include "library/shader_effects/cameras/blur_shapes_background.h"

namespace shader_effects {

using engine::graphics::CameraStep;

std::shared_ptr<BlurShapesSettings> BlurShapesSettingsCollection::FindSettings(std::string_view settings_name) const {
    for (const auto& settings : collection)
        if (settings && settings->name == settings_name) return settings;
    return nullptr;
}

void BlurShapesBackground::SetSettingsCollection(std::shared_ptr<BlurShapesSettingsCollection> collection) {
    collection_ = std::move(collection);
    // Settings that were chosen earlier win over the "Default" of a new collection.
    if (!settings_) SetSettings("Default");
}

void BlurShapesBackground::SetSettings(std::string_view name) {
    if (collection_) SetSettings(collection_->FindSettings(name));
}

void BlurShapesBackground::SetSettings(std::shared_ptr<BlurShapesSettings> settings) {
    if (!settings) return;
    settings_ = std::move(settings);
    // While the component is disabled the settings are only stored, and `OnEnable` builds the
    // shapes from them later.
    if (IsActiveAndEnabled()) Initialize();
}

void BlurShapesBackground::Initialize() {
    if (!camera) camera = GetObject().Get<engine::graphics::Camera>();
    // `Area` reads the camera without a check, so this must come before the shapes are made.
    if (!settings_ || !camera) return;
    camera->background = settings_->background_color;
    shapes_.clear();
    for (const BlurShapeSettings& shape : settings_->shapes) shapes_.emplace_back(shape, Area());
    CombineShapes();

    // All shapes lie in one atlas, so that one draw with one texture is enough.
    const MaterialPointer material = settings_->material ? settings_->material->Copy() : std::make_shared<Material>();
    if (!settings_->shapes.empty() && settings_->shapes[0].sprite)
        material->values.Set("_MainTex", PlacedTexture{settings_->shapes[0].sprite->Picture()});
    // Without this, a second call would add another draw to the one recorded before.
    commands_->Clear();
    commands_->DrawMesh(mesh_, {}, material);
    camera->Attach(CameraStep::BeforeOpaque, commands_);
}

void BlurShapesBackground::OnDisable() {
    if (camera) camera->Detach(CameraStep::BeforeOpaque, commands_);
}

Vector2 BlurShapesBackground::Area() const { return camera->ViewportToWorld({1, 1}).XY(); }

void BlurShapesBackground::Update(float seconds) {
    if (!camera) return;
    const Vector2 area = Area();
    for (BlurShape& shape : shapes_) {
        // The area follows the camera's present view before the shape moves in it.
        shape.UpdateBounds(area);
        shape.Update(seconds);
    }
    CombineShapes();
}

void BlurShapesBackground::CombineShapes() {
    mesh_->Clear();
    for (const BlurShape& shape : shapes_) shape.AddTo(*mesh_);
}

} // namespace shader_effects
