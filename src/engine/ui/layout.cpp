/*
 * Collects the objects whose layout is out of date and lays them out once a frame, in the world's
 * Layout phase. Mark climbs to the topmost controller that a change can affect and queues it. Run
 * then takes each queued object through Measure and Arrange, first across and then down, so
 * heights can follow from finished widths. WishOf and Collect answer what controllers ask about
 * their children.
 */
#include "engine/ui/layout.h"

#include "engine/base/log.h"
#include "engine/scene/world.h"

namespace engine::ui {

using scene::SceneObject;

namespace {

struct Queue {
    explicit Queue(scene::World& world)
        : frame(world.On(scene::Phase::Layout).Subscribe([&world](const FrameTime&) { Layout::Run(world); })) {}
    std::vector<Ref<SceneObject>> marked;
    // Only compared and never followed, so it needs no Ref.
    const SceneObject* laid_out_now = nullptr;
    Subscription frame;
};

// Controllers that undo each other's work must not hold up the frame.
constexpr std::size_t most_in_a_frame = 5000;

template <class T, class Call>
void ForEach(const SceneObject& object, Call call) {
    for (const auto& component : object.Components())
        if (T* const found = scene::AsActive<T>(*component)) call(*found);
}

// Children come before their parent, whose own measure may build on theirs. Arrange goes the other
// way, because a parent sets the space that its children divide.
void Measure(const SceneObject& object, Axis axis) {
    if (!object.IsActive()) return;
    if (object.GetActive<ILayoutController>())
        for (const SceneObject* const child : object.Children()) Measure(*child, axis);
    ForEach<ILayoutElement>(object, [&](ILayoutElement& element) { element.Measure(axis); });
    ForEach<ISelfController>(object, [&](ISelfController& controller) { controller.Fit(axis); });
}

void Arrange(const SceneObject& object, Axis axis) {
    if (!object.IsActive() || !object.GetActive<ILayoutController>()) return;
    ForEach<ILayoutController>(object, [&](ILayoutController& controller) { controller.Arrange(axis); });
    for (const SceneObject* const child : object.Children()) Arrange(*child, axis);
}

// A root has depth 1. An object that is gone has 0, so it sorts to the front, where Run skips it.
int Depth(const Ref<SceneObject>& object) {
    int depth = 0;
    for (const SceneObject* above = object.Get(); above; above = above->Parent()) ++depth;
    return depth;
}

} // namespace

void Layout::Mark(const SceneObject& object) {
    if (!object.IsActive()) return;
    const SceneObject* top =
        object.GetActive<ILayoutController>() || object.GetActive<ISelfController>() ? &object : nullptr;
    // Climbs only while the chain of controllers is unbroken, since a parent without one passes no
    // change upwards.
    for (const SceneObject* above = object.Parent(); above && above->GetActive<ILayoutController>();
         above = above->Parent())
        top = above;
    if (!top) return;
    auto& [marked, laid_out_now, frame] = object.GetWorld().Part<Queue>();
    // The layout in progress changes its own objects, and must not queue itself again for that.
    if (top == laid_out_now) return;
    const Ref<SceneObject> reference(const_cast<SceneObject*>(top));
    if (std::ranges::find(marked, reference) == marked.end()) marked.push_back(reference);
}

void Layout::MarkParent(const SceneObject& object) {
    if (object.Parent()) Mark(*object.Parent());
}

void Layout::Run(scene::World& world) {
    auto& [marked, laid_out_now, frame] = world.Part<Queue>();
    if (marked.empty() || laid_out_now) return;
    // From the outside in: what an outer one changes marks the inner ones, which are still to come.
    std::ranges::sort(marked, {}, Depth);
    // Counts by index because controllers may mark more objects meanwhile, which grows the list.
    // Those are laid out in this same run.
    for (std::size_t i = 0; i < marked.size() && i < most_in_a_frame; ++i) {
        // Emptying the entry lets Mark queue the same object again later in the run.
        const SceneObject* const object = std::exchange(marked[i], nullptr).Get();
        if (!object) continue;
        laid_out_now = object;
        // A controller that throws costs only its own tree the rest of its layout.
        try {
            for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
                Measure(*object, axis);
                Arrange(*object, axis);
            }
        } catch (...) {
            LogCurrentException("ui.Layout");
        }
    }
    laid_out_now = nullptr;
    if (marked.size() > most_in_a_frame) LogError("ui.Layout", "controllers keep changing each other's layout");
    marked.clear();
}

bool Layout::IsRunning(scene::World& world) { return world.Part<Queue>().laid_out_now; }

LayoutWish Layout::WishOf(const SceneObject& object, Axis axis) {
    LayoutWish wish{0, 0, 0};
    int minimum_priority = INT_MIN, preferred_priority = INT_MIN, flexible_priority = INT_MIN;
    ForEach<ILayoutElement>(object, [&](const ILayoutElement& element) {
        const LayoutWish own = element.Wish(axis);
        const int priority = element.LayoutPriority();
        // The highest priority wins for each of the three values separately, and equals take the
        // larger. Preferred sizes of 100 at priority 0 and 60 at priority 1 give 60; at the same
        // priority they give 100. A negative value leaves the others standing.
        const auto hear = [&](float value, float& heard, int& heard_priority) {
            if (value < 0 || priority < heard_priority) return;
            heard = priority == heard_priority ? std::max(heard, value) : value;
            heard_priority = priority;
        };
        hear(own.minimum, wish.minimum, minimum_priority);
        hear(own.preferred, wish.preferred, preferred_priority);
        hear(own.flexible, wish.flexible, flexible_priority);
    });
    wish.preferred = std::max(wish.preferred, wish.minimum);
    return wish;
}

void Layout::Collect(const SceneObject& parent, std::vector<RectTransform*>& children) {
    children.clear();
    for (const SceneObject* const child : parent.Children()) {
        RectTransform* const rect = child->IsActive() ? child->Get<RectTransform>() : nullptr;
        if (!rect) continue;
        bool is_ignored = false, has_ignorer = false;
        ForEach<ILayoutIgnorer>(*child, [&](const ILayoutIgnorer& ignorer) {
            // A child is left out only if all its active ignorers say so; a single no keeps it in.
            is_ignored = (is_ignored || !has_ignorer) && ignorer.IsIgnoredByLayout();
            has_ignorer = true;
        });
        if (!is_ignored) children.push_back(rect);
    }
}

} // namespace engine::ui
