/*
 * Checks small helpers that move or remove elements of a page: a model event that fires an
 * animator trigger, delayed actions tied to a host object, delayed returns to the object pool, and
 * the lookup of an animation by action. Time passes only through Step and Run, so each check
 * depends on how far the page was advanced before it.
 */
#include "game/window_layer/motion/animation_trigger.h"
#include "game/window_layer/motion/delays.h"
#include "game/window_layer/motion/element_animations.h"
#include "tests/game/window_layer/views_page.h"

namespace window_layer::motion {
namespace {

using ui_framework::pool::PoolManager;
using SmallMotions = ViewsPage;

TEST_F(SmallMotions, AnEventOfTheModelTriggersTheAnimator) {
    game_foundation::models::DynamicEvent<std::string> trigger;
    auto& animator = At<engine::animation::Animator>("Play");
    At("Buttons").Add<AnimationTriggerView>().animator = animator;
    Show<AnimationTriggerViewModel>("Buttons", trigger);
    trigger.Trigger("PressedDisabled");
    Step();
    EXPECT_EQ(animator.CurrentState(), "Refusing");
}

TEST_F(SmallMotions, DelayedActionsEndWithTheirHost) {
    auto& host = At<engine::ui::RectTransform>("Play");
    std::string done;
    ActionAfterFrame(host, [&] { done += "frame "; });
    // An empty action is accepted and must not be called when its frame comes.
    ActionAfterFrame(host, {});
    DoActionWithDelay(host, 0.5f, [&] { done += "soon "; });
    DoActionWithDelay(host, 2, [&] { done += "late "; });
    EXPECT_EQ(done, "");
    Run(1);
    // One second has passed, so the 0.5 second action has run and the 2 second one is pending.
    // Deactivating the host drops it, although the next Run goes past its time.
    host.GetObject().SetActive(false);
    Run(2);
    EXPECT_EQ(done, "frame soon ");
}

TEST_F(SmallMotions, AnObjectReturnsToItsPoolAfterADelayOrWhenThatIsCancelled) {
    const auto copy = [&]() -> SceneObject& { return PoolManager::Current().Instantiate(At("Text")); };
    SceneObject &timed = copy(), &cancelled = copy(), &at_once = copy(), &gone = copy();
    const auto token = std::make_shared<packs::loading::UniversalCancelToken>();
    DestroyPoolManager(timed, 1);
    DestroyPoolManager(cancelled, 100, token);
    DestroyPoolManager(gone, 1);
    // This copy is back in the pool before its own delay ends, so the timer later meets an object
    // that was already returned.
    PoolManager::Current().Delete(gone);
    at_once.Add<UiDestroyByAnimationComponent>().DestroyPool();
    EXPECT_FALSE(at_once.IsActive());
    // Aborting the token returns the object early instead of keeping it: it is inactive at 0.9
    // seconds, long before its delay of 100.
    token->Abort();
    Run(0.9f);
    EXPECT_TRUE(timed.IsActive() && !cancelled.IsActive());
    // 0.9 + 0.2 = 1.1 seconds, just past the delay of 1.
    Run(0.2f);
    EXPECT_FALSE(timed.IsActive());
}

TEST_F(SmallMotions, AnActionWithoutAnAnimationIsLoggedAsAnError) {
    using enum UiElementActionType;
    // The action is listed twice on purpose; the first entry wins.
    const UiElementAnimationsModel animations{{{OkButton, "nod"}, {OkButton, "bow"}}};
    EXPECT_EQ(animations.GetAnimationByAction(OkButton), "nod");
    EXPECT_FALSE(animations.HasAction(PointerUp));
    ExpectError("There is no animations for action: PointerUp");
    EXPECT_EQ(animations.GetAnimationByAction(PointerUp), "");
}

} // namespace
} // namespace window_layer::motion
