/*
 * Builds one page from copies of the template's parts and gathers the player's answer. The
 * constructor fills in texts, buttons and rows; after that `Update` advances the clock, refreshes
 * the buttons and fits the sheet to the screen each frame. Taps arrive between these calls through
 * the subscriptions in `taps_` and change `answer_`. Once `Finish` has set `is_answered_`, the
 * answer no longer changes, and the owner can read it and destroy the view.
 */
#include "stand_ins/panel/view.h"

#include "engine/assets/assets.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/texts/texts.h"
#include "engine/ui/canvas.h"
#include "engine/ui/control.h"
#include "engine/ui/image.h"
#include "engine/ui/layout_groups.h"
#include "engine/ui/scroll.h"
#include "engine/ui/text.h"

namespace stand_ins::panel {

namespace ui = engine::ui;
using engine::Vector2;
using engine::scene::SceneObject;

namespace {

// In canvas units.
constexpr float screen_margin = 80, highest_picture = 480, wheel_step = 120;
constexpr float faint_alpha = 0.5f;

SceneObject& Below(const SceneObject& parent, std::string_view path) {
    SceneObject* const child = parent.FindChild(path);
    return child ? *child : throw engine::StateError("the stand-ins' panel has no " + std::string(path));
}

float HeightOf(const SceneObject& object) { return object.Get<ui::RectTransform>()->Size().y; }

// `FitToScreen` calls this every frame, so differences below half a unit are ignored to spare the
// layout needless changes.
void SetHeight(const SceneObject& object, float height) {
    ui::LayoutElement& element = *object.Get<ui::LayoutElement>();
    if (std::abs(element.preferred.y - height) < 0.5f) return;
    element.minimum.y = element.preferred.y = height;
    element.MarkChanged();
}

} // namespace

View::View(engine::scene::World& world, engine::assets::Assets& assets, const Page& page)
    : world_(world), assets_(assets), page_(page) {
    const auto pattern = assets.Resource<engine::scene::Template>("StandIns/Panel");
    if (!pattern) throw engine::StateError("the stand-ins' panel has no template");
    root_ = world.Copy(*pattern);
    root_->name = "StandInPanel";
    root_->KeepAcrossScenes();

    ShowText(Part("Mark/Service"), page.service);
    ShowText(Part("Head/Title"), page.title);
    ShowText(Part("Window/Content/Words/Text"), page.text);
    Part("Window/Content/Words").SetActive(!page.text.empty());
    SceneObject& picture = Part("Window/Content/Picture");
    ShowPicture(picture, page.picture);
    if (picture.IsActiveSelf()) SetHeight(picture, std::min(picture.Get<ui::Image>()->NativeSize().y, highest_picture));
    // Buttons come before rows: a row that is ticked at first calls `ShowButtons`, which expects
    // an object for each button of the page.
    for (const Button& button : page.buttons) AddButton(button);
    for (int number = 0; const Row& row : page.rows) AddRow(row, number++);
    // The same steps as in `Update`, so that the page is complete before its first frame.
    ShowButtons();
    FitToScreen();
    Scroll(0);
}

View::~View() {
    if (root_) root_->Destroy();
}

void View::Update(float seconds) {
    const engine::input::Keys& keys = world_.Part<engine::input::Input>().CapturedKeys();
    if (std::ranges::count(keys.down, engine::input::Key::Back) > 0) Finish("");
    // A tap may have answered since the last frame. The time must then stay as it was.
    if (is_answered_) return;
    answer_.seconds += seconds;
    ShowButtons();
    FitToScreen();
    Scroll(keys.wheel.y);
}

// --- parts ---

SceneObject& View::Part(std::string_view path) const { return Below(Below(*root_, "Safe/Sheet"), path); }

SceneObject& View::AddCopy(std::string_view pattern, SceneObject& parent, std::string name) {
    SceneObject& copy = world_.Copy(Below(Below(*root_, "Patterns"), pattern), &parent);
    copy.name = std::move(name);
    return copy;
}

// An empty text hides its label. The text is filled twice: first a term becomes its text, then the
// gap in that text gets its number, so "Wait {seconds}" with 3 becomes "Wait 3".
void View::ShowText(SceneObject& label, const std::string& text, int seconds) const {
    const auto& texts = world_.Part<engine::texts::Texts>();
    // As the value of a gap, a term stands for its text and any other text for itself.
    const std::string said = texts.Fill("{text}", {{"text", text}});
    label.Get<ui::Text>()->SetText(texts.Fill(said, {{"seconds", std::to_string(seconds)}}));
    label.SetActive(!text.empty());
}

void View::ShowPicture(SceneObject& image, const std::string& name) const {
    std::shared_ptr<engine::graphics::Sprite> sprite;
    for (const char* const folder : {"art/stand_ins/", "art/"})
        if (!sprite && !name.empty())
            sprite = std::dynamic_pointer_cast<engine::graphics::Sprite>(assets_.FindByPath(folder + name));
    if (!sprite && !name.empty()) engine::LogError("panel.View", "there is no picture " + name);
    image.SetActive(sprite != nullptr);
    image.Get<ui::Image>()->SetSprite(std::move(sprite));
}

// --- rows and buttons ---

void View::AddRow(const Row& row, int number) {
    SceneObject& object = AddCopy("Row", Part("Window/Content"), "Row" + std::to_string(number));
    ShowPicture(Below(object, "Portrait"), row.picture);
    ShowText(Below(object, "Words/Heading"), row.title);
    ShowText(Below(object, "Words/Detail"), row.text);
    ShowText(Below(object, "Aside"), row.aside);
    if (row.is_faint) object.Get<ui::CanvasGroup>()->alpha = faint_alpha;
    Below(object, "Fold").SetActive(page_.kind_of_rows == Rows::Folded);
    Below(object, "Box").SetActive(page_.kind_of_rows == Rows::ToChoose);
    // `Choose` toggles, so a row has to start without its tick.
    Below(object, "Box/Tick").SetActive(false);
    if (page_.kind_of_rows == Rows::Plain) return;

    const auto tap = [this, &object, number] {
        page_.kind_of_rows == Rows::Folded ? Fold(object) : Choose(object, number);
    };
    // The first tap is made here: it folds away a text that has just been shown, or ticks a row
    // that is chosen from the start.
    if (page_.kind_of_rows == Rows::Folded || row.is_chosen) tap();
    ui::Button& button = *object.Get<ui::Button>();
    button.SetEnabled(true);
    taps_ += button.onClick.Subscribe(tap);
}

// Or unfolds it.
void View::Fold(SceneObject& row) const {
    SceneObject& detail = Below(row, "Words/Detail");
    detail.SetActive(!detail.IsActiveSelf());
    ShowPicture(Below(row, "Fold"), detail.IsActiveSelf() ? "icons/minus" : "icons/plus");
}

// Or takes the choice back.
void View::Choose(SceneObject& row, int number) {
    if (is_answered_) return;
    // Nothing erased means that the row was not ticked. Inserting at the lower bound keeps the
    // numbers ascending: with 0 and 3 chosen, a tap on row 2 gives 0, 2, 3, and another tap gives
    // 0, 3 again.
    const bool is_chosen = std::erase(answer_.chosen, number) == 0;
    if (is_chosen) answer_.chosen.insert(std::ranges::lower_bound(answer_.chosen, number), number);
    Below(row, "Box/Tick").SetActive(is_chosen);
    ShowButtons();
}

void View::AddButton(const Button& button) {
    SceneObject& object = AddCopy(button.role == Role::Main ? "MainButton" : "Button", Part("Buttons"), button.name);
    // `button` is an element of the page, not a copy, which is one reason why the page must
    // outlive the view.
    taps_ += object.Get<ui::Button>()->onClick.Subscribe([this, &button] { Finish(button.name); });
}

void View::ShowButtons() {
    const bool lacks_choice = page_.kind_of_rows == Rows::ToChoose && answer_.chosen.empty();
    for (std::size_t i = 0; i < page_.buttons.size(); ++i) {
        const Button& button = page_.buttons[i];
        // Matched by position, so "Buttons" may hold nothing ahead of the copies, and their order
        // must stay that of the page.
        SceneObject& object = *Part("Buttons").Children()[i];
        const float seconds_left = button.until_seconds - answer_.seconds;
        // The start counts and the end does not. If one button lasts until 5 and another comes
        // from 5, they change places at 5 seconds without a gap or an overlap.
        object.SetActive(answer_.seconds >= button.from_seconds && (button.until_seconds == 0 || seconds_left > 0));
        object.Get<ui::Button>()->SetInteractable(button.role != Role::Main || !lacks_choice);
        // Rounded up, so a button that is still there never counts 0: with 1.8 seconds left it
        // says 2.
        ShowText(Below(object, "Label"), button.text, int(std::ceil(seconds_left)));
    }
}

// Of two fingers in one frame, the first counts.
void View::Finish(std::string button) {
    if (!std::exchange(is_answered_, true)) answer_.button = std::move(button);
}

// --- its size ---

// The sheet is as high as what it shows, until the safe area ends; from there on its window scrolls.
void View::FitToScreen() {
    const auto& screen = world_.Part<engine::graphics::Screen>();
    const engine::Rectangle& area = screen.SafeArea();
    SceneObject& safe = Below(*root_, "Safe");
    // Anchors are shares of the screen. On a screen 2000 high, a safe area from 100 to 1900 gives
    // 0.05 and 0.95.
    safe.Get<ui::RectTransform>()->SetAnchors({area.x / screen.Size().x, area.y / screen.Size().y},
                                              {area.Right() / screen.Size().x, area.Top() / screen.Size().y});
    // The heights read below are only right after a layout with the present texts and anchors.
    ui::Layout::Run(world_);
    // What the sheet needs besides its window. With a safe height of 1800, a sheet of 1000 and a
    // window of 600, the frame is 400 and the room 1800 - 160 - 400 = 1240. Content of 900 is then
    // shown whole, and content of 1500 scrolls.
    const float frame = HeightOf(Below(safe, "Sheet")) - HeightOf(Part("Window"));
    const float room = std::max(0.f, HeightOf(safe) - 2 * screen_margin - frame);
    SetHeight(Part("Window"), std::min(HeightOf(Part("Window/Content")), room));
    // Applies the new height at once, since `Scroll` measures the window next.
    ui::Layout::Run(world_);
}

void View::Scroll(float wheel_turns) {
    const float seen = HeightOf(Part("Window")), all = HeightOf(Part("Window/Content"));
    SceneObject& thumb = Part("Window/Thumb");
    thumb.SetActive(all > seen + 1);
    if (!thumb.IsActiveSelf()) return;
    ui::ScrollRect& scroll = *Part("Window").Get<ui::ScrollRect>();
    // The position is a share of the hidden height, so the step is divided by it: with 600 of 1000
    // units seen, one turn moves it by 120 / 400 = 0.3. The return above keeps the divisor above
    // 1.
    if (wheel_turns != 0) scroll.SetPosition(scroll.Position() + Vector2{0, wheel_turns * wheel_step / (all - seen)});
    // With 600 of 1000 seen, the thumb is 0.6 long and its lower end runs from 0 to 0.4. The clamp
    // keeps it on its track when the content is pulled past an end.
    const float length = seen / all, bottom = std::clamp(scroll.Position().y, 0.f, 1.f) * (1 - length);
    thumb.Get<ui::RectTransform>()->SetAnchors({1, bottom}, {1, bottom + length});
}

} // namespace stand_ins::panel
