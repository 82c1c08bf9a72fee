// Shows one page of the panel for as long as it lives.
#pragma once

#include "engine/scene/world.h"
#include "stand_ins/panel/panel.h"

namespace stand_ins::panel {

class View {
public:
    // The page must outlive the view. Throws `StateError` when the panel's template is missing.
    View(engine::scene::World& world, engine::assets::Assets& assets, const Page& page);
    ~View();
    View(const View&) = delete;

    // Call it once a frame, with the seconds of real time.
    void Update(float seconds);
    bool IsAnswered() const { return is_answered_; }
    const Answer& GetAnswer() const { return answer_; }

private:
    using SceneObject = engine::scene::SceneObject;

    SceneObject& Part(std::string_view path) const;
    SceneObject& AddCopy(std::string_view pattern, SceneObject& parent, std::string name);
    void ShowText(SceneObject& label, const std::string& text, int seconds = 0) const;
    void ShowPicture(SceneObject& image, const std::string& name) const;

    void AddRow(const Row& row, int number);
    void Fold(SceneObject& row) const;
    void Choose(SceneObject& row, int number);
    void AddButton(const Button& button);
    void ShowButtons();
    void Finish(std::string button);

    void FitToScreen();
    void Scroll(float wheel_turns);

    engine::scene::World& world_;
    engine::assets::Assets& assets_;
    const Page& page_;
    engine::Ref<SceneObject> root_;
    engine::Subscriptions taps_;
    Answer answer_;
    bool is_answered_ = false;
};

} // namespace stand_ins::panel
