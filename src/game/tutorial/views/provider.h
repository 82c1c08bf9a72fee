// Loads the tutorial's templates, once, and hands out copies from the pool. They are not initialised yet.
#pragma once

#include "engine/scene/world.h"
#include "game/render/api/render_manager.h"
#include "game/tutorial/views/configs.h"
#include "library/bundles/references/references.h"

namespace tutorial::views {

using bundles::references::SceneObjectReference;

// clang-format off
NAMED_ENUM(TutorialGraphViewElementType, std::int32_t, Undefined = 0,
    StepView = 10, MaskSquareView, MaskCircleView, MaskSquareRoundedView, MaskSquareRoundedSmallView,
    HandView = 20, ArrowView,
    MessageBoxView = 30, MessageBoxWithButtonView,
    ClickTargetView = 40, PointerEventHandlerTargetView,
    ElementProxyView = 50,
    TapToContinue = 60, ButtonSkip,
    CharactersView = 100)
// clang-format on

struct TutorialGraphViewElementsConfig final : engine::Asset {
    // Keyed by the name of the element type, by the name of the orientation, or by the id of the character.
    using Templates = std::map<std::string, SceneObjectReference>;
    Templates elements_references, bubbles, character_bubbles, characters_references;

    // Throws `KeyError` when the config has no template for the type.
    const SceneObjectReference& GetElementReference(TutorialGraphViewElementType type) const;

    static void Describe(auto& type) {
        using Self = TutorialGraphViewElementsConfig;
        type.Field("elements_references", &Self::elements_references);
        type.Field("bubbles", &Self::bubbles);
        type.Field("character_bubbles", &Self::character_bubbles);
        type.Field("characters_references", &Self::characters_references);
    }
};

class HandView;
class MaskElementView;
class MessageBoxView;
class TutorialGraphBubbleView;
class TutorialGraphButtonSkipView;
class TutorialGraphCharacterBubbleView;
class TutorialGraphCharactersView;
class TutorialGraphCharacterView;
class TutorialGraphClickTargetView;
class TutorialGraphElementProxyView;
class TutorialGraphPointerEventHandlerTargetView;
class TutorialGraphStepView;
class TutorialGraphTapToContinueView;

// The side of its element on which a bubble lies.
enum class BubbleSide { Top, Bottom };

class TutorialGraphViewsProvider {
public:
    TutorialGraphViewsProvider(TutorialGraphViewElementsConfig& config, render::IGameRenderManager& cameras)
        : config_(config), cameras_(cameras) {}
    virtual ~TutorialGraphViewsProvider() = default;

    // A template that can't be loaded is an error in the log, and keeps nobody waiting.
    virtual engine::Task<> LoadViewElements();
    bool IsResourceLoaded() const { return loading_ && loading_->IsDone(); }
    bool ResourcesLoadingInProgress() const { return loading_ && !loading_->IsDone(); }

    // --- these throw when their template is not there ---
    TutorialGraphStepView& GetStepView();
    MaskElementView& GetHardMaskElement(MaskElementShape shape);
    HandView& GetHand(TutorialGraphHandVisualType type);
    MessageBoxView& GetMessageBox(MessageBoxType type);
    // The bubble for the third of the screen in which the position lies.
    TutorialGraphBubbleView& GetBubbleView(Vector3 world_position, BubbleSide side);
    TutorialGraphClickTargetView& GetTutorialClickTargetElement();
    TutorialGraphPointerEventHandlerTargetView& GetTutorialPointerEventHandleTargetElement();
    TutorialGraphElementProxyView& GetTutorialElementProxy();
    TutorialGraphTapToContinueView& GetTutorialTapToContinueView();
    TutorialGraphButtonSkipView& GetTutorialButtonSkipView();
    TutorialGraphCharactersView& GetTutorialCharactersView();
    TutorialGraphCharacterView& GetTutorialCharacterView(const std::string& template_id);
    TutorialGraphCharacterBubbleView& GetTutorialCharacterBubbleView(BubbleOrientation orientation);

private:
    using Loaded = std::map<std::string, std::shared_ptr<engine::scene::Template>>;
    engine::Task<> LoadAll();
    template <class View>
    View& GetElement(TutorialGraphViewElementType type);

    TutorialGraphViewElementsConfig& config_;
    render::IGameRenderManager& cameras_;
    std::optional<engine::Task<>> loading_;
    Loaded elements_, bubbles_, character_bubbles_, characters_;
};

} // namespace tutorial::views
