/*
 * Builds one visual step out of separate parts over a window, and takes it down when it is
 * completed or removed. AddStep claims `step_`, waits for the templates, takes a view, starts the
 * parts and waits for them to end. CompleteStep and RemoveStep can come at any point in between,
 * so the code looks again after a wait: AddStep compares its step with `step_`, and a part tests
 * `view_`. Clicks and the continue token lead back to the owner's CompleteStep, which passes their
 * source on to the bus.
 */
#include "game/tutorial/steps/visual_controller.h"

#include "game/game_foundation/logger/project_logger.h"
#include "game/tutorial/views/step_view.h"

namespace tutorial::steps {

using namespace ui_framework::windows;
using engine::Ref;
using engine::Seconds;
using engine::Task;
using game_foundation::logger::ProjectLogger;

// One visual step, from its request to its removal. `AddStep` keeps it alive until all its parts have ended.
class TutorialGraphVisualController::Step {
public:
    Step(TutorialGraphVisualController& owner, std::string window_token, views::TutorialVisualStepConfig config)
        : owner_(owner), views_(owner.views_), window_token_(std::move(window_token)), config_(std::move(config)) {}

    bool IsShown() const { return is_shown_; }

    void TakeView(const Ref<engine::scene::SceneObject>& parent) {
        // Stored before Initialize, so that if that throws, the RemoveStep in AddStep still finds
        // the view and destroys it.
        view_ = views_.GetStepView();
        view_->Initialize({owner_.cameras_.UiCamera(), parent, config_, continue_token_});
    }

    // Starts the parts and returns them for AddStep to wait on. The braced list fixes their order,
    // as its elements are evaluated from left to right; arguments of an ordinary call would have
    // no such order.
    std::vector<Task<>> Show() {
        // The proxies come first, because the other parts can refer to them by their ids.
        std::vector parts{AddElementProxies(), AddHand(),       AddMessageBox(), AddBubble(),
                          AddTapToContinue(),  AddSkipButton(), AddMasks(),      AddHighlights()};
        // Kept in `ways_on_`, which Remove clears. Otherwise a late change of this token would
        // complete whichever step the owner has by then.
        ways_on_ +=
            continue_token_->Changed.Subscribe([&owner = owner_](const auto& source) { owner.CompleteStep(source); });
        parts.push_back(AddClickTargets());
        parts.push_back(AddPointerTargets());
        // Set once the parts are started, not when they have ended, so StepInProgress is already
        // true while their delays run.
        is_shown_ = true;
        return parts;
    }

    // The ways on go first, so that nothing can complete the step while its view is destroyed.
    // Emptying `view_` is also the sign by which parts still in their delay give up.
    void Remove() {
        ways_on_ = {};
        if (const auto view = std::exchange(view_, nullptr)) views::DestroyViewElement(*view);
    }

private:
    // Null, with an error in the log, when the window has no element with this id.
    Ref<RegisteredUiElement> Find(const std::string& id, std::string_view what = "element") const {
        RegisteredUiElement* const element = owner_.elements_.TryGetElement(window_token_, id);
        if (!element) ProjectLogger::LogError("Can't find " + std::string(what) + " with id: " + id);
        return element;
    }
    template <class Kind>
    Kind* FindTarget(const std::string& id, std::string_view what, const std::string& kind) const {
        const auto element = Find(id, what);
        // The cast of a null pointer gives null, so an unknown id passes through without a second
        // error. Only an element of the wrong kind is logged here.
        auto* const target = dynamic_cast<Kind*>(element.Get());
        if (element && !target) ProjectLogger::LogError("Element with id: " + id + " is not " + kind);
        return target;
    }

    // --- the parts; after its delay each looks whether the step is still there ---

    Task<> AddElementProxies() {
        for (const auto& proxy : config_.element_proxies) {
            const auto parent = Find(proxy.parent_element_id);
            // Ends the whole part: if the second of three proxies has no parent, the first stays
            // and the third is not tried.
            if (!parent) co_return;
            view_->AddElementProxy(views_.GetTutorialElementProxy(), *parent, owner_.elements_, owner_.cameras_, proxy,
                                   window_token_);
        }
    }

    Task<> AddHand() {
        if (!config_.show_hand) co_return;
        const auto from = Find(config_.hand_config.touch_element_id, "touch element");
        // Without a move, `to` is the touch element itself, so one null check covers both cases.
        // If the touch element is not found, the second lookup is skipped and only one error is
        // logged.
        const auto to = from && config_.move_hand ? Find(config_.move_config.to_element_id, "move to element") : from;
        if (!to) co_return;
        co_await Seconds(config_.hand_config.delay);
        // The elements were looked up before the delay and may have been destroyed during it, so
        // the references are tested again.
        if (view_ && from && to)
            view_->AddHand(views_.GetHand(config_.hand_config.visual_type), views::RectOf(*from), views::RectOf(*to),
                           config_.hand_config, config_.move_hand ? std::optional(config_.move_config) : std::nullopt);
    }

    Task<> AddMessageBox() {
        if (!config_.show_message_box) co_return;
        // A reference into `config_` holds across the delay, because AddStep keeps the step alive
        // until its parts have ended, even after the removal.
        const views::TutorialMessageBoxConfig& box = config_.message_box_config;
        co_await Seconds(box.delay);
        if (!view_) co_return;
        // An empty id gives a box without a parent. Otherwise the lookup comes after the delay,
        // unlike for the hand and the bubble, so an element registered in the meantime is found.
        if (box.parent_element_id.empty())
            view_->AddMessageBox(views_.GetMessageBox(box.message_box_type), nullptr, box);
        else if (const auto parent = Find(box.parent_element_id))
            view_->AddMessageBox(views_.GetMessageBox(box.message_box_type), &parent->GetObject(), box);
    }

    Task<> AddBubble() {
        const views::TutorialBubbleConfig& bubble = config_.bubble_config;
        // With the bubble switched off there is no lookup and so no error, and the null parent
        // ends the part just the same.
        const auto parent = config_.show_bubble ? Find(bubble.parent_element_id) : nullptr;
        if (!parent) co_return;
        co_await Seconds(bubble.delay);
        if (!view_ || !parent) co_return;
        const auto side = bubble.is_top_forced ? views::BubbleSide::Top : views::BubbleSide::Bottom;
        // The position is read after the delay, so an element that has moved meanwhile gets its
        // bubble at the new place.
        view_->AddBubble(views_.GetBubbleView(parent->GetObject().Position(), side), parent->GetObject(), bubble);
    }

    Task<> AddTapToContinue() {
        if (!config_.tap_to_continue) co_return;
        co_await Seconds(config_.tap_to_continue_config.delay);
        if (view_) view_->AddTapToContinueView(views_.GetTutorialTapToContinueView(), config_.tap_to_continue_config);
    }

    Task<> AddSkipButton() {
        if (!config_.skip_steps) co_return;
        co_await Seconds(config_.button_skip_config.delay);
        if (view_) view_->AddButtonSkipView(views_.GetTutorialButtonSkipView());
    }

    Task<> AddMasks() {
        if (!config_.blackout) co_return;
        co_await Seconds(config_.mask_delay);
        if (!view_) co_return;
        // Gathered in full before anything is drawn, so one element that is not found costs the
        // whole blackout. With the third of three not found no mask is added, while AddHighlights
        // would keep its first two.
        std::vector<views::TutorialMaskData> masks;
        for (const auto& mask : config_.masked_elements) {
            const auto element = Find(mask.masked_element_id, "mask element");
            if (!element) co_return;
            masks.push_back({views::RectOf(*element), mask});
        }
        // The soft mask takes all the elements in one call and is added even for an empty list;
        // hard masks are added one by one, so an empty list gives none.
        if (config_.mask_type == views::TutorialGraphMaskType::Soft) co_return view_->AddSoftMask(std::move(masks));
        for (const auto& mask : masks)
            view_->AddHardMaskElement(views_.GetHardMaskElement(mask.config.mask_type), mask);
    }

    Task<> AddHighlights() {
        for (const auto& highlighted : config_.highlighted_elements) {
            const auto element = Find(highlighted.element_id, "highlighted element");
            if (!element) co_return;
            view_->AddElementHighlightedEffect(element->GetObject());
        }
    }

    Task<> AddClickTargets() {
        for (const std::string& id : config_.target_click_elements) {
            auto* const target =
                FindTarget<RegisteredClickableUiElement>(id, "target click element", "IRegisteredClickableUiElement");
            // Goes on with the next id, where AddHighlights would end: one bad id does not cost
            // the other targets.
            if (!target) continue;
            view_->AddTutorialClickTargetElement(views_.GetTutorialClickTargetElement(), *target);
            target->SetInteractable(true);
            // Each target gets its own subscription. The first click completes the step, and
            // Remove then drops them all.
            ways_on_ += target->Clicked.Subscribe([&owner = owner_](auto& clicked) { owner.CompleteStep(clicked.id); });
        }
        co_return;
    }

    // Only hands the targets to the view; unlike the click targets, nothing is subscribed here
    // that would complete the step.
    Task<> AddPointerTargets() {
        for (const std::string& id : config_.pointer_event_handler_elements)
            if (auto* const target = FindTarget<RegisteredPointerEventHandlerUiElement>(
                    id, "registered element", "IRegisteredPointerEventHandlerUiElement"))
                view_->AddTutorialPointerEventHandlerTargetElement(views_.GetTutorialPointerEventHandleTargetElement(),
                                                                   *target);
        co_return;
    }

    TutorialGraphVisualController& owner_;
    views::TutorialGraphViewsProvider& views_;
    const std::string window_token_;
    const views::TutorialVisualStepConfig config_;
    const std::shared_ptr<views::ContinueToken> continue_token_ = std::make_shared<views::ContinueToken>();
    // Null after the step was removed, or destroyed together with its window.
    Ref<views::TutorialGraphStepView> view_;
    engine::Subscriptions ways_on_;
    bool is_shown_ = false;
};

// False while the templates load, although `step_` is already set and AddStep would refuse another
// step.
bool TutorialGraphVisualController::StepInProgress() const { return step_ && step_->IsShown(); }

Task<> TutorialGraphVisualController::AddStep(window_layer::WindowType window_type,
                                              Ref<engine::scene::SceneObject> parent,
                                              views::TutorialVisualStepConfig config) {
    if (step_) co_return ProjectLogger::LogError("Can't add tutorial step. Another step in progress");
    // Claimed before the wait, so that a second request during the loading is refused.
    const auto step = step_ = std::make_shared<Step>(*this, engine::ToText(window_type), std::move(config));
    co_await views_.LoadViewElements();
    // A test for null would not do: if step A was removed while loading and B was added, `step_`
    // is B, and A must end here without taking a view.
    if (step != step_) co_return;
    try {
        step->TakeView(parent);
    } catch (...) {
        // The graph must not wait for a step that is not shown.
        RemoveStep("");
        throw;
    }
    const std::vector<Task<>> parts = step->Show();
    Started.RaiseSafely();

    // Each part is awaited even after one has failed, because the others still use the step. If
    // the second and the fifth fail, the second's error is thrown after the last part has ended,
    // and the fifth's is dropped. First means first in the list, not in time.
    std::exception_ptr first_error;
    for (const Task<>& part : parts) try {
            co_await part;
        } catch (...) {
            if (!first_error) first_error = std::current_exception();
        }
    if (first_error) std::rethrow_exception(first_error);
}

// Completed is raised while `step_` is still set, so an AddStep from a listener would be refused.
// The source is taken by value, as the element it came from may not outlast the removal.
void TutorialGraphVisualController::CompleteStep(std::string source) {
    Completed.RaiseSafely(source);
    RemoveStep(std::move(source));
}

void TutorialGraphVisualController::RemoveStep(std::string source) {
    // Emptied before the bus is told, so a listener there can add the next step at once. The local
    // pointer keeps the removed step alive until this method ends.
    const auto step = std::exchange(step_, nullptr);
    if (!step) return ProjectLogger::LogError("Can't remove tutorial step. Nothing to remove");
    step->Remove();
    try {
        bus_.ThrowEvent(game_foundation::custom_events::CustomEventTriggerType::TutorialStepRemoved,
                        {{"source", source}});
    } catch (...) {
        // The click that ended the step is still being handled, and must also reach its control.
        engine::LogCurrentException("steps.TutorialGraphVisualController");
    }
}

} // namespace tutorial::steps
