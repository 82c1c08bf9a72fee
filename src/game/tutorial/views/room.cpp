/*
 * Makes the tutorial views known to the engine: their classes go into the type list, their config
 * and provider into the container.
 */
#include "game/tutorial/views/room.h"

#include "engine/assets/registration.h"
#include "game/tutorial/views/characters.h"
#include "game/tutorial/views/provider.h"
#include "game/tutorial/views/step_view.h"

namespace tutorial::views {

// A view class added to the tutorial needs an entry here as well.
void RegisterTypes(engine::TypeList& types) {
    types.Add<TutorialGraphViewElementsConfig, TutorialGraphStepView>();
    types.Add<HardMaskBlackout, SquareMaskElementView, CircleMaskElementView, TutorialGraphSoftMaskHolderView,
              TutorialGraphSoftMaskView>();
    types.Add<HandView, TutorialGraphClickTargetView, TutorialGraphPointerEventHandlerTargetView,
              TutorialGraphElementProxyView>();
    types.Add<MessageBoxView, MessageBoxWithButtonView, TutorialGraphBubbleView, TutorialGraphTapToContinueView,
              TutorialGraphButtonSkipView>();
    types.Add<TutorialGraphCharactersView, TutorialGraphCharacterView, TutorialGraphCharacterBubbleView>();
}

void RegisterServices(engine::Container& services) {
    // The asset store is fetched right here, so it must already be in the container. The
    // provider's constructor takes this config and a render manager, and both must be available
    // when it is built.
    engine::assets::RegisterDataAssetResource<TutorialGraphViewElementsConfig>(
        services, services.Get<engine::assets::Assets>(), "Configs/TutorialGraph/TutorialGraphViewElementsConfig");
    services.Add<TutorialGraphViewsProvider>();
}

} // namespace tutorial::views
