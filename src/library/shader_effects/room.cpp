/*
 * Announces the effects' components and assets to the engine, and puts the shaders from the
 * content into the world. The types only go into a list, while the services need a container that
 * can already supply the assets and the world. The loaded shaders end in the world's table, where
 * effects look them up by name.
 */
#include "library/shader_effects/room.h"

#include "engine/assets/registration.h"
#include "library/shader_effects/animators/animators.h"
#include "library/shader_effects/cameras/blur_shapes_background.h"
#include "library/shader_effects/cameras/temporary_pass.h"
#include "library/shader_effects/canvas/boolean_graphic.h"
#include "library/shader_effects/canvas/image_effects.h"
#include "library/shader_effects/canvas/radial_layout.h"
#include "library/shader_effects/fills/radial_fill.h"
#include "library/shader_effects/fills/sector_fill.h"
#include "library/shader_effects/fills/sliced_fill.h"
#include "library/shader_effects/groups/crossfade.h"
#include "library/shader_effects/groups/material_groups.h"
#include "library/shader_effects/meshes/baker.h"
#include "library/shader_effects/meshes/quads.h"
#include "library/shader_effects/shared/shaders.h"
#include "library/shader_effects/sheets/sheet_animation.h"
#include "library/shader_effects/sprites/dirty.h"
#include "library/shader_effects/sprites/displacement.h"
#include "library/shader_effects/sprites/wind_sway.h"

namespace shader_effects {

void RegisterTypes(engine::TypeList& types) {
    types.Add<NoiseFireAnimator, MaterialOffsetAnimator, RandomAnimationList, SerializableGradientMaterialObject>();
    types.Add<BlurShapesBackground, BlurShapesSettings, BlurShapesSettingsCollection, TemporaryPass>();
    types.Add<BooleanGraphic, UIRadialLayout, ImageNoiseEffect, ShadowsVectorController,
              FourSliceOutlineBlackAndWhite>();
    types.Add<SectorFillAmount, UIFillAmountSliced, UIFillAmountRadial>();
    types.Add<SpriteRendererGroupCrossfade, CrossfadeEffectTemplate, GraphicGroup, RendererMaterialGroup,
              SpriteRendererGroup>();
    // The abstract SpriteQuad is not listed. Its fields reach both quads through the Base call in
    // their descriptions.
    types.Add<BakeSprites, Sprite2UVQuad, SpriteVolumeLight>();
    types.Add<ShaderCollection, ShaderUnscaledTimeProvider, EnableUIAlphaSplit>();
    types.Add<SpriteSheetAnimation, UISpriteSheetAnimation>();
    types.Add<SpriteRendererOverride, SpriteRectShaderWrapper, SpriteWindSway, SpriteDisplacement, SpriteDirty>();
}

void RegisterServices(engine::Container& services) {
    // This must come first: the collection is fetched from the same container below.
    engine::assets::RegisterDataAssetResource<ShaderCollection>(services, services.Get<engine::assets::Assets>(),
                                                                "Configs/Effects/Shaders");
    // Names in the collection replace equal names that the table set up itself. Until a collection
    // is added, looking up a shader that comes from the content throws KeyError. Building the
    // table also starts the weather clock.
    services.Get<engine::scene::World>().Part<Shaders>().Add(services.Get<ShaderCollection>());
}

} // namespace shader_effects
