// A fixture that plays a tester: the debug menu is switched on, and its controls are found by their texts and pressed
// with a finger.
#pragma once

#include <gmock/gmock.h>

#include "engine/graphics/screen.h"
#include "game/debug_menu/menu.h"
#include "tests/game/played_game.h"
#include "tests/game/project_config_file.h"

namespace debug_menu {

class Tester : public testing::Test {
protected:
    using Kind = DrawnControl::Kind;

    explicit Tester(PlayedGame::Begin prepare = {})
        : game([prepare](engine::application::Application& program) {
              WriteProjectConfig(R"({"IsDebugMenuEnabled": true})");
              if (prepare) prepare(program);
          }) {}

    MainSceneDebugMenu& Menu() { return game.Get<MainSceneDebugMenu>(); }

    std::vector<std::string> Texts(Kind kind) {
        std::vector<std::string> texts;
        for (const DrawnControl& control : Menu().Drawn())
            if (control.kind == kind) texts.push_back(control.text);
        return texts;
    }
    bool Reads(const std::string& label) { return std::ranges::count(Texts(Kind::Label), label) > 0; }

    // The first control with this text or, if there is none, the first whose text begins with it. Throws when there is
    // no such control.
    DrawnControl Find(Kind kind, const std::string& text) {
        const DrawnControl* found = nullptr;
        for (const DrawnControl& control : Menu().Drawn()) {
            if (control.kind == kind && control.text == text) return control;
            if (control.kind == kind && !found && control.text.starts_with(text)) found = &control;
        }
        return found ? *found : throw engine::KeyError("the menu has no " + text);
    }

    // Scrolls the page until the control is visible.
    void Press(const std::string& text, Kind kind = Kind::Button) {
        const engine::Vector2 middle = game.World().Part<engine::graphics::Screen>().Size() / 2;
        for (int drags = 0; Find(kind, text).is_scrolled_away; ++drags) {
            ASSERT_LT(drags, 50) << text << " is out of reach";
            const float way = Find(kind, text).place.y < middle.y ? 600 : -600;
            game.Drag(middle, middle + engine::Vector2{0, way}, 0.1f);
        }
        game.Tap(Find(kind, text).place);
    }
    // Types into the first text field.
    void Type(const std::string& text) {
        Press("", Kind::Field);
        game.Type(text);
        game.Run(0.1f);
    }

    void OpenPage(const std::string& name) {
        game.Run(0.1f);
        Press(Menu().IsActive() ? "Назад" : " ~ ");
        Press(name);
    }
    void CloseMenu() {
        Press("Назад");
        Press("Закрыть");
    }

    PlayedGame game;
};

} // namespace debug_menu
