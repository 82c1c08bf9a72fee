/*
 * Walks once through the active texts and usable controls of an open window and writes a line for
 * each flaw. All the work is done while the inspection is constructed, and the collected lines are
 * then handed out. Texts are judged by their words and by the letters as they are laid out,
 * controls by the area that takes touches. Both end in the same check against the safe area, for
 * which places are first turned into pixels of the screen.
 */
#include "tests/game/screens/all_windows/inspection.h"

#include <fmt/format.h>

#include <regex>

#include "engine/graphics/screen.h"
#include "engine/texts/localized_text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/control.h"
#include "engine/ui/scroll.h"
#include "engine/ui/text.h"
#include "library/consent/popup/view.h"

namespace screens {
namespace {

using namespace engine;
using scene::SceneObject;

// The first two are in units of the canvas, not in pixels. The tolerance forgives rounding, so a
// target of 95.5 still passes.
constexpr float least_target = 96, least_font_size = 26, tolerance = 0.5f;
// The same in every language.
const std::set<std::string> names{"Number Grove", "Number", "Grove"};

class Inspection {
public:
    // The window must stand under a canvas, whose scale and camera the checks use.
    explicit Inspection(const SceneObject& window) : window_(window), canvas_(*window.FindInParents<ui::Canvas>()) {
        for (const ui::Text* const text : window.FindAll<ui::Text>())
            if (text->IsActiveAndEnabled()) Inspect(*text);
        for (const ui::Control* const control : window.FindAll<ui::Control>())
            if (control->IsActiveAndEnabled() && control->IsInteractable()) Inspect(*control);
    }

    std::vector<std::string> flaws;

private:
    void Inspect(const ui::Text& text) {
        // Three Latin letters in a row make a word, so numbers, times and signs such as 12:30 need
        // no term. A gap is a name in braces that was left in the text.
        static const std::regex tag("<[^>]*>"), word("[A-Za-z]{3}"), gap(R"(\{\w+\})");
        const SceneObject& object = text.GetObject();
        // Tags are taken out for the checks of the words and for the messages. The layout below
        // gets the full content, because tags can change how it is drawn.
        const std::string said = std::regex_replace(text.Content(), tag, "");
        const bool has_term = object.Get<texts::LocalizedText>();
        if (has_term && said.empty()) Note(object, "has a term without a text");
        if (std::regex_search(said, gap)) Note(object, "has a gap that nobody fills: " + said);
        // The words of the consent popup come from the backend.
        const bool needs_term =
            !names.contains(said) && !object.FindInParents<consent::popup::IPersonalDataConsentView>();
        if (!has_term && needs_term && std::regex_search(said, word)) Note(object, "has no term: " + said);
        if (said.empty()) return;

        const Rectangle& place = text.Rect().Rect();
        graphics::Mesh letters;
        const auto extent = graphics::LayOutText(text.Content(), text, place, letters);
        // A single line needs no room between lines.
        const float height = extent.lines == 1 ? extent.font_size : extent.size.y;
        if (extent.size.x > place.width + tolerance || height > place.height + tolerance)
            Note(object, fmt::format("is cut, {:.0f} x {:.0f} in {:.0f} x {:.0f}: {}", extent.size.x, height,
                                     place.width, place.height, said));
        if (extent.font_size < least_font_size - tolerance) Note(object, "is too small to read: " + said);

        std::optional<Rectangle> written;
        // The letters are measured, not the box of the text: a wide box may reach past the safe
        // area as long as nothing is written there.
        for (const Vector3& corner : letters.positions) Widen(written, text.Rect().ToWorld(corner.XY()));
        if (written) InspectPlace(object, *written);
    }

    void Inspect(const ui::Control& control) {
        const SceneObject& object = control.GetObject();
        // The area that takes touches is the union of the control's graphics that take rays. Those
        // that belong to a control nested within it are left to that one.
        std::optional<Rectangle> target;
        for (const ui::Graphic* const graphic : object.FindAll<ui::Graphic>())
            if (graphic->takes_rays && graphic->GetObject().FindInParents<ui::Control>() == &control)
                for (const Vector3& corner : graphic->Rect().WorldCorners()) Widen(target, corner);
        if (!target) return; // it only shows, for now

        // From pixels to units of the canvas: 180 pixels at a scale of 2 are 90 units, too small
        // on any phone.
        const Vector2 size = target->Size() / canvas_.ScaleFactor();
        if (std::min(size.x, size.y) < least_target - tolerance)
            Note(object, fmt::format("is too small to touch, {:.0f} x {:.0f}", size.x, size.y));
        // What fills the screen is there to take a tap anywhere.
        if (target->height < Screen().Size().y - tolerance) InspectPlace(object, *target);
    }

    void InspectPlace(const SceneObject& object, const Rectangle& place) {
        // What scrolls can be brought into view, so its present place says nothing.
        if (object.FindInParents<ui::ScrollRect>()) return;
        // A place that loses width or height when cut to the safe area reaches out of it: of 100
        // pixels with 40 past the edge, 60 are left.
        const Rectangle inside = place.Common(Screen().SafeArea());
        if (inside.width < place.width - tolerance || inside.height < place.height - tolerance)
            Note(object, "reaches out of the safe area");
    }

    // The area is in pixels of the screen.
    void Widen(std::optional<Rectangle>& area, Vector3 in_world) const {
        // On an overlay canvas world positions are pixels already. Any other canvas needs its
        // camera to turn them into pixels.
        const Vector2 pixel = (canvas_.IsOverlay() ? in_world : canvas_.camera->WorldToScreen(in_world)).XY();
        const Rectangle point{pixel.x, pixel.y, 0, 0};
        // The first point starts the area by itself. Starting from an empty rectangle instead
        // would always draw in the corner at 0, 0.
        area = area.value_or(point).Joined(point);
    }
    const graphics::Screen& Screen() const { return window_.GetWorld().Part<graphics::Screen>(); }

    void Note(const SceneObject& object, const std::string& flaw) {
        std::string path = object.name;
        // Climbs to the inspected window, which gives paths such as LoseLevel/Title. The object
        // must be that window or lie below it, or the climb would not stop there.
        for (const SceneObject* above = &object; above != &window_;)
            path = (above = above->Parent())->name + "/" + path;
        flaws.push_back(path + " " + flaw);
    }

    const SceneObject& window_;
    const ui::Canvas& canvas_;
};

} // namespace

std::vector<std::string> FindFlaws(const SceneObject& window) { return Inspection(window).flaws; }

} // namespace screens
