// Soft shapes that drift behind all that a camera shows, in one draw.
#pragma once

#include "library/shader_effects/cameras/blur_shape.h"

namespace shader_effects {

struct BlurShapesSettings final : engine::Asset {
    Color background_color;
    MaterialPointer material;
    std::vector<BlurShapeSettings> shapes;

    const engine::Type* DescribedType() const override { return &engine::TypeOf<BlurShapesSettings>(); }
    static void Describe(auto& type) {
        type.Field("background_color", &BlurShapesSettings::background_color);
        type.Field("material", &BlurShapesSettings::material);
        type.Field("shapes", &BlurShapesSettings::shapes);
    }
};

struct BlurShapesSettingsCollection final : engine::Asset {
    std::vector<std::shared_ptr<BlurShapesSettings>> collection;

    // The first settings with this name; null when there are none.
    std::shared_ptr<BlurShapesSettings> FindSettings(std::string_view settings_name) const;

    const engine::Type* DescribedType() const override { return &engine::TypeOf<BlurShapesSettingsCollection>(); }
    static void Describe(auto& type) { type.Field("collection", &BlurShapesSettingsCollection::collection); }
};

// For a camera that looks at the world's origin. Draws nothing until it has settings.
class BlurShapesBackground final : public Component {
public:
    // When unset, the camera on the same object.
    Ref<engine::graphics::Camera> camera;

    // The background takes the "Default" of the collection when it has no settings yet.
    void SetSettingsCollection(std::shared_ptr<BlurShapesSettingsCollection> collection);
    bool IsSettingsCollectionInit() const { return collection_ != nullptr; }
    // All shapes start anew. A name that the collection lacks changes nothing.
    void SetSettings(std::string_view name);
    void SetSettings(std::shared_ptr<BlurShapesSettings> settings);
    const std::vector<BlurShape>& Shapes() const { return shapes_; }

    void OnEnable() override { Initialize(); }
    void OnDisable() override;
    void Update(float seconds) override;

    static void Describe(auto& type) {
        type.Field("settings", &BlurShapesBackground::settings_);
        type.Field("camera", &BlurShapesBackground::camera);
        type.Field("settings_collection", &BlurShapesBackground::collection_);
    }

private:
    void Initialize();
    Vector2 Area() const;
    void CombineShapes();

    std::shared_ptr<BlurShapesSettings> settings_;
    std::shared_ptr<BlurShapesSettingsCollection> collection_;
    std::vector<BlurShape> shapes_;
    std::shared_ptr<Mesh> mesh_ = std::make_shared<Mesh>();
    std::shared_ptr<engine::graphics::CommandBuffer> commands_ = std::make_shared<engine::graphics::CommandBuffer>();
};

} // namespace shader_effects
