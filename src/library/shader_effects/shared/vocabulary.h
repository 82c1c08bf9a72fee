// The names of the engine that every effect uses.
#pragma once

#include "engine/graphics/renderer.h"

namespace shader_effects {

using engine::Color;
using engine::Matrix;
using engine::Rectangle;
using engine::Ref;
using engine::Vector2;
using engine::Vector3;
using engine::Vector4;
using engine::graphics::Color32;
using engine::graphics::Material;
using engine::graphics::Mesh;
using engine::graphics::MeshRenderer;
using engine::graphics::PlacedTexture;
using engine::graphics::Renderer;
using engine::graphics::Shader;
using engine::graphics::Sprite;
using engine::graphics::SpriteRenderer;
using engine::graphics::Texture;
using engine::scene::Component;
using engine::scene::SceneObject;

using SpritePointer = std::shared_ptr<Sprite>;
using MaterialPointer = std::shared_ptr<Material>;

} // namespace shader_effects
