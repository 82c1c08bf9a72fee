// The world owns all scene objects and runs the frame.
#pragma once

#include "engine/base/event.h"
#include "engine/scene/scene_object.h"

namespace engine::scene {

// The steps of a frame in which other rooms take part, in this order. The start and the updates of components, and the
// waits that are due, come between `Touches` and `Animate`.
enum class Phase {
    Window,  // quit, pause, focus
    Touches, // to the UI, then to objects in the world
    Tick,    // before the updates of components
    Animate, // animators, tweens, particles
    Layout,  // after the late updates
    Draw,    // cameras by depth, then overlay canvases
    Present, // after the end-of-frame waits; destroyed objects are freed already
    Count
};

// A tree of objects to copy from. It belongs to no world, and nothing in it is ever active.
class Template : public Asset {
public:
    explicit Template(std::unique_ptr<SceneObject> root) : root_(std::move(root)) {}
    ~Template() override;
    // Null once the template was unloaded.
    SceneObject* Root() const { return root_.get(); }
    // Assets that the tree uses and that must live as long as it does.
    std::vector<std::shared_ptr<Asset>> uses;

protected:
    void Empty() override;

private:
    std::unique_ptr<SceneObject> root_;
};

class World {
public:
    World();
    // Destroys the tasks that still wait before the objects that they work on.
    ~World();
    World(const World&) = delete;
    World& operator=(const World&) = delete;
    // The world of the running program, for code that has no other way to it. Null before the program starts and after
    // it has ended.
    static World* Current();

    // --- objects ---
    SceneObject& New(std::string name, SceneObject* parent = nullptr);
    // A copy of the whole tree with the fields of its components. References inside the tree lead into the copy, others
    // stay; local place and own active flag are kept. Works for templates and for objects in the world alike.
    // An `Asleep` copy is inactive: none of its components is called before somebody activates it.
    enum class Made { AsOriginal, Asleep };
    SceneObject& Copy(const SceneObject& original, SceneObject* parent = nullptr, Made made = Made::AsOriginal);
    SceneObject* Copy(const Template& original, SceneObject* parent = nullptr) {
        return original.Root() ? &Copy(*original.Root(), parent) : nullptr;
    }
    // An object outside of any world, to build a template from.
    static std::unique_ptr<SceneObject> NewPattern(std::string name);
    std::span<SceneObject* const> Roots() const { return roots_; }
    SceneObject* FindRoot(std::string_view name) const;
    // The first active component of a type anywhere; slow, for tools.
    template <class T>
    T* FindAnywhere() const {
        for (SceneObject* const root : roots_)
            if (T* const found = root->Find<T>()) return found;
        return nullptr;
    }
    // Destroys everything that is not kept across scenes.
    void Clear();

    // --- the frame ---
    // One whole frame. Real time comes from the window's loop, invented time from tests.
    void Step(float seconds);
    Event<const FrameTime&>& On(Phase phase) { return phases_[std::size_t(phase)]; }

    // Since the world began. Scaled time follows the time scale and stands still while the game is away; real time also
    // counts the steps in which no frame runs.
    float Time() const { return float(time_); }
    float RealTime() const { return float(real_time_); }
    const FrameTime& LastStep() const { return step_; }
    std::int64_t FrameCount() const { return frame_; }
    // How fast game time passes. At 0 the tick and every wait in game time stand still; waits in real time go on.
    float time_scale = 1;
    float fixed_step = 0.02f;

    // --- the application's life ---
    // No frames run without focus, unless `runs_without_focus` is set. Components are told every value, also one that
    // is no change.
    void SetFocus(bool has_focus);
    void SetPaused(bool is_paused);
    void Quit();
    bool HasFocus() const { return has_focus_; }
    bool IsPaused() const { return is_paused_; }
    bool IsQuitting() const { return is_quitting_; }
    bool runs_without_focus = false;
    Event<bool> FocusChanged;
    Event<bool> PauseChanged;
    Event<> Quitting;

    // Calls `OnGui` of every component that has one; for the room that draws the debug controls.
    void RunGui();
    bool HasGui() const { return !audiences_[std::size_t(Callback::OnGui)].members.empty(); }

    // An object that another room keeps for this world, such as `Input` for its touches. Created when it is first asked
    // for, and destroyed after the world's objects.
    template <class T>
    T& Part() {
        static const std::size_t number = NextPartNumber();
        if (number >= parts_.size()) parts_.resize(number + 1);
        if (!parts_[number]) parts_[number] = std::make_shared<T>(*this);
        return *static_cast<T*>(parts_[number].get());
    }

private:
    friend class SceneObject;
    friend class Component;

    // The components that want one kind of call-back. A component that is removed while they are being called leaves a
    // null until that is over. A call-back may have all of them called again.
    struct Audience {
        std::vector<Component*> members;
        int rounds = 0;
        bool has_holes = false;
    };
    void Enter(Component& component);
    void Leave(Component& component);
    template <class Call>
    void ForAll(Callback callback, Call call);
    void StartNew();
    void FreeDestroyed();
    static std::size_t NextPartNumber();

    std::vector<SceneObject*> roots_;
    std::vector<std::unique_ptr<SceneObject>> destroyed_;
    std::vector<std::unique_ptr<Component>> removed_;
    std::array<Audience, std::size_t(Callback::Count)> audiences_;
    std::vector<Ref<Component>> unstarted_;
    std::array<Event<const FrameTime&>, std::size_t(Phase::Count)> phases_;
    FrameTime step_;
    // Sums of the steps so far. They are doubles, since a float would lose such small steps after some hours.
    double time_ = 0, real_time_ = 0;
    float fixed_time_ = 0;
    std::int64_t frame_ = 0;
    bool has_focus_ = true, is_paused_ = false, is_quitting_ = false;
    bool is_first_after_pause_ = false;
    std::vector<std::shared_ptr<void>> parts_;
};

} // namespace engine::scene
