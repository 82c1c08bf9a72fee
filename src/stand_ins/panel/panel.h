// The one panel on which every stand-in shows its dialogs. Nobody can take it for the game, or for a real store.
//
//     panel::Page page{.service = "StandIns/Store", .title = product.title, .text = "StandIns/NoMoneyIsTaken"};
//     page.rows = {{.title = "StandIns/Price", .aside = "$1.99"}};
//     page.buttons = {{"Cancel", "StandIns/Cancel"}, {"Buy", "StandIns/Buy", panel::Role::Main}};
//     const panel::Answer answer = co_await panel_.Show(std::move(page));
//     if (answer.button == "Buy") ...
//
// It lies above everything, and it is no scenario. While it is up, no touch and no key reaches the game, and game time
// stands still: whoever waits meanwhile waits in real time.
//
// A test finds its parts under "StandInPanel": "Service", "Title", "Picture", "Text", each button by its name (and its
// "Label"), and the rows as "Row0", "Row1" ... with their "Heading", "Detail" and "Aside".
//
//     EXPECT_EQ(game.TextOf("StandInPanel/Row0/Aside"), "$1.99");
//     game.TapOn("StandInPanel/Buy");
#pragma once

#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "engine/waiting/task.h"

namespace engine::assets {
class Assets;
}
namespace engine::scene {
class World;
}

namespace stand_ins::panel {

// Every text is a term of `content/texts/` or stands as it is. Every picture is the name of a drawing in
// `content/art/stand_ins/`, such as "tips/last_cell", or of one that the game has loaded, "avatars/bear". What is left
// empty takes no room.

struct Row {
    std::string picture;
    std::string title;
    // Under the title, of any length.
    std::string text;
    // At the right edge, and short: a price, a score.
    std::string aside;
    // Drawn faintly, such as an achievement that the player does not have.
    bool is_faint = false;
    // With `Rows::ToChoose`, whether it is ticked at first.
    bool is_chosen = false;
};

enum class Rows {
    Plain,
    // A row shows its text once it is tapped: questions and their answers.
    Folded,
    // A tap ticks a row. The main button can be used while at least one is ticked.
    ToChoose
};

enum class Role { Plain, Main };

// Every button closes the page.
struct Button {
    std::string name;
    std::string text;
    Role role = Role::Plain;
    // For a button that takes the place of another after a while: it is there from and until so many seconds after the
    // page came up; 0 is no limit. The gap {seconds} in its text counts down to `until_seconds`.
    float from_seconds = 0, until_seconds = 0;
};

struct Page {
    // What this is a stand-in for: "Store".
    std::string service;
    std::string title;
    // From here to the rows the page scrolls when it is too long for the screen.
    std::string picture;
    std::string text;
    std::vector<Row> rows;
    Rows kind_of_rows = Rows::Plain;
    // From left to right. A page without any gets "Close".
    std::vector<Button> buttons;
    // Called when the page has its turn, never inside `Show`.
    std::function<void()> on_shown;
};

struct Answer {
    bool IsCancelled() const { return button.empty(); }

    // The name of the button; empty for the back key.
    std::string button;
    // The numbers of the ticked rows, counted from 0.
    std::vector<int> chosen;
    // How long the page was up, without the time that the player was away.
    float seconds = 0;
};

class Panel {
public:
    Panel(engine::scene::World& world, engine::assets::Assets& assets) : world_(world), assets_(assets) {}

    // The page comes up after this call, and after those that were asked for before it. The task ends once the page has
    // gone; when the program ends first, it never does.
    engine::Task<Answer> Show(Page page);
    // Whether a page is up or waits for its turn.
    bool IsBusy() const { return !turns_.empty(); }

private:
    struct Turn {
        Page page;
        engine::Completion<Answer> answered;
    };
    engine::Task<> ShowInTurn();
    engine::Task<Answer> ShowNow(Page page);

    engine::scene::World& world_;
    engine::assets::Assets& assets_;
    std::deque<Turn> turns_;
    bool is_showing_ = false;
};

} // namespace stand_ins::panel
