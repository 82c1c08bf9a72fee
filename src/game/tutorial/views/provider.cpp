/*
 * Loads the templates named in the config into four maps and makes pooled copies of them on
 * request. LoadViewElements has to finish before the getters can be relied on, since they look in
 * the maps and don't wait. A getter turns its argument into a key, and Instantiate finds the
 * template, checks that it carries the wanted view and takes a copy from the pool. The copy still
 * needs its model, which the step view gives it.
 */
#include "game/tutorial/views/provider.h"

#include "game/tutorial/views/characters.h"
#include "game/tutorial/views/step_view.h"
#include "library/bundles/references/loading.h"
#include "library/ui_framework/pool/pool_manager.h"

namespace tutorial::views {

using ElementType = TutorialGraphViewElementType;

// Looks in the config and not among the loaded templates, so it works before any loading. The
// result refers into the map and holds as long as the entry does.
const SceneObjectReference& TutorialGraphViewElementsConfig::GetElementReference(ElementType type) const {
    const auto found = elements_references.find(engine::ToText(type));
    if (found == elements_references.end()) throw engine::KeyError("Invalid elementType: " + engine::ToText(type));
    return found->second;
}

// --- loading ---

static engine::Task<> LoadTemplate(SceneObjectReference reference, std::shared_ptr<engine::scene::Template>& place) {
    // The coroutine has its own copy of the reference, but place refers to an entry of a std::map.
    // Such entries don't move when others are added, so it stays valid while LoadAll fills the
    // rest.
    place = co_await bundles::references::LoadRequired(reference);
}

// The first call starts the loading. Later calls, during it or after it, get the same task, so
// nothing is loaded twice.
engine::Task<> TutorialGraphViewsProvider::LoadViewElements() {
    if (!loading_) loading_ = LoadAll();
    return *loading_;
}

engine::Task<> TutorialGraphViewsProvider::LoadAll() {
    std::vector<engine::Task<>> loads;
    const auto start = [&](const TutorialGraphViewElementsConfig::Templates& references, Loaded& loaded) {
        // Indexing with loaded[name] makes the entry at once, with an empty pointer that
        // LoadTemplate fills later. A key that is present therefore doesn't prove that its
        // template has arrived.
        for (const auto& [name, reference] : references) loads.push_back(LoadTemplate(reference, loaded[name]));
    };
    start(config_.elements_references, elements_);
    start(config_.bubbles, bubbles_);
    start(config_.characters_references, characters_);
    start(config_.character_bubbles, character_bubbles_);
    // Waiting in turn is enough: the whole is done when the slowest load is.
    for (const engine::Task<>& load : loads) co_await load;
}

// --- copies ---

template <class View>
static View& Instantiate(const auto& templates, const std::string& name, const std::string& when_missing) {
    const auto found = templates.find(name);
    // An unknown key, a template not loaded and a template without a root all end as null here,
    // and so in the same error.
    const SceneObject* const pattern = found != templates.end() && found->second ? found->second->Root() : nullptr;
    // The view is looked for on the pattern, before the pool is asked. A template of the wrong
    // kind thus throws without leaving a stray copy behind, and the copy's view can be
    // dereferenced below.
    if (!pattern || !pattern->Get<View>()) throw engine::KeyError(when_missing);
    return *ui_framework::pool::PoolManager::Current().Instantiate(*pattern).template Get<View>();
}

// The key is the enumerator's name, such as "MaskCircleView", so renaming an enumerator means
// renaming its entry in the config. The template can be defined here because it is private and
// used in this file alone.
template <class View>
View& TutorialGraphViewsProvider::GetElement(ElementType type) {
    return Instantiate<View>(elements_, engine::ToText(type),
                             "Invalid view element with type: " + engine::ToText(type));
}

TutorialGraphStepView& TutorialGraphViewsProvider::GetStepView() {
    return GetElement<TutorialGraphStepView>(ElementType::StepView);
}

MaskElementView& TutorialGraphViewsProvider::GetHardMaskElement(MaskElementShape shape) {
    switch (shape) {
        case MaskElementShape::Undefined:
            throw engine::ArgumentError("Mask type doesn't defined");
        case MaskElementShape::Square:
            return GetElement<MaskElementView>(ElementType::MaskSquareView);
        case MaskElementShape::Circle:
            return GetElement<MaskElementView>(ElementType::MaskCircleView);
        case MaskElementShape::SquareRounded:
            return GetElement<MaskElementView>(ElementType::MaskSquareRoundedView);
        case MaskElementShape::SquareRoundedSmall:
            return GetElement<MaskElementView>(ElementType::MaskSquareRoundedSmallView);
    }
    // Reached only by a value that is none of the enumerators, such as a number cast to the enum.
    throw engine::ArgumentError("ElementType type doesn't defined");
}

// Any type but Hand gets the arrow.
HandView& TutorialGraphViewsProvider::GetHand(TutorialGraphHandVisualType type) {
    return GetElement<HandView>(type == TutorialGraphHandVisualType::Hand ? ElementType::HandView
                                                                          : ElementType::ArrowView);
}

// Any type but Box gets the box with a button.
MessageBoxView& TutorialGraphViewsProvider::GetMessageBox(MessageBoxType type) {
    return GetElement<MessageBoxView>(type == MessageBoxType::Box ? ElementType::MessageBoxView
                                                                  : ElementType::MessageBoxWithButtonView);
}

// Builds the key from side and column. A position at 0.7 of the screen's width with the side Top
// gives "TopRight", 0.5 gives "TopCenter" and 0.2 gives "TopLeft". Positions beyond the left or
// right edge fall into the outer columns, so each one gets a key.
TutorialGraphBubbleView& TutorialGraphViewsProvider::GetBubbleView(Vector3 world_position, BubbleSide side) {
    const float across = cameras_.UiCamera().WorldToViewport({world_position.XY(), 0}).x;
    const std::string column = across > 2.f / 3 ? "Right" : across > 1.f / 3 ? "Center" : "Left";
    const std::string orientation = (side == BubbleSide::Top ? "Top" : "Bottom") + column;
    return Instantiate<TutorialGraphBubbleView>(bubbles_, orientation,
                                                "There is no bubble view for orientation " + orientation + "!");
}

TutorialGraphClickTargetView& TutorialGraphViewsProvider::GetTutorialClickTargetElement() {
    return GetElement<TutorialGraphClickTargetView>(ElementType::ClickTargetView);
}

TutorialGraphPointerEventHandlerTargetView& TutorialGraphViewsProvider::GetTutorialPointerEventHandleTargetElement() {
    return GetElement<TutorialGraphPointerEventHandlerTargetView>(ElementType::PointerEventHandlerTargetView);
}

TutorialGraphElementProxyView& TutorialGraphViewsProvider::GetTutorialElementProxy() {
    return GetElement<TutorialGraphElementProxyView>(ElementType::ElementProxyView);
}

TutorialGraphTapToContinueView& TutorialGraphViewsProvider::GetTutorialTapToContinueView() {
    return GetElement<TutorialGraphTapToContinueView>(ElementType::TapToContinue);
}

TutorialGraphButtonSkipView& TutorialGraphViewsProvider::GetTutorialButtonSkipView() {
    return GetElement<TutorialGraphButtonSkipView>(ElementType::ButtonSkip);
}

TutorialGraphCharactersView& TutorialGraphViewsProvider::GetTutorialCharactersView() {
    return GetElement<TutorialGraphCharactersView>(ElementType::CharactersView);
}

// The id is free text from the caller and not an enumerator, so a misspelt one shows up only here,
// as a KeyError.
TutorialGraphCharacterView& TutorialGraphViewsProvider::GetTutorialCharacterView(const std::string& template_id) {
    return Instantiate<TutorialGraphCharacterView>(characters_, template_id,
                                                   "There is no character view with id " + template_id + "!");
}

// These bubbles have a map of their own, so their keys may equal those of the plain bubbles.
TutorialGraphCharacterBubbleView& TutorialGraphViewsProvider::GetTutorialCharacterBubbleView(
    BubbleOrientation orientation) {
    const std::string name = engine::ToText(orientation);
    return Instantiate<TutorialGraphCharacterBubbleView>(
        character_bubbles_, name, "There is no character bubble view for orientation " + name + "!");
}

} // namespace tutorial::views
