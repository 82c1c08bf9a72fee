#include "engine/application/playtest.h"

#include <unistd.h>

#include <mutex>

#include "engine/application/looking.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/files/lasting.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/ui/text.h"

namespace engine::application {

static constexpr float step = 1 / 64.f;

// A server that a test runs on another thread asks for the time, too.
static std::mutex clock_lock;

Playtest::Playtest(Begin begin)
    : begin_(std::move(begin)),
      folder_(std::filesystem::temp_directory_path() / ("number_grove_playtest_" + std::to_string(getpid()))),
      now_(DateTime::From(2026, 6, 1, 10, 0, 0, TimeZone::Utc).value()) {
    std::filesystem::remove_all(folder_);
    files::SetDataFolder(folder_);
    Clock::Set([this] {
        const std::scoped_lock lock(clock_lock);
        return now_;
    });
    Waits::SetJobs(Waits::Jobs::Inline);
    device::SetReachability(device::Reachability::LocalNetwork);
    device::SetAddressOpener([](const std::string&) { return true; });
    Start();
}

Playtest::~Playtest() {
    Kill();
    device::SetAddressOpener({});
    device::SetReachability({});
    Waits::SetJobs(Waits::Jobs::OnThreads);
    Clock::Set({});
    files::SetDataFolder({});
    std::filesystem::remove_all(folder_);
}

void Playtest::Step() {
    {
        const std::scoped_lock lock(clock_lock);
        now_ = now_ + TimeSpan(std::int64_t(TimeSpan::ticks_per_second * step));
    }
    program_->world.Step(step);
}

void Playtest::Run(float seconds) {
    for (float passed = 0; passed < seconds; passed += step) Step();
}

bool Playtest::RunUntil(const std::function<bool()>& condition, float longest) {
    for (float passed = 0; !condition(); passed += step) {
        if (passed >= longest) return false;
        Step();
    }
    return true;
}

void Playtest::Tap(Vector2 place) { Hold(place, 0.1f); }

void Playtest::TapOn(std::string_view path) {
    if (!RunUntil([&] { return Sees(path); }, 10)) throw KeyError("there is no " + std::string(path) + " to tap");
    // No finger comes up exactly where it went down.
    const Vector2 place = PlaceOf(*Find(path));
    Drag(place, place + Vector2{9, -9}, 0.1f);
}

void Playtest::Hold(Vector2 place, float seconds) { Drag(place, place, seconds); }

void Playtest::Drag(Vector2 from, Vector2 to, float seconds) {
    auto& input = program_->world.Part<input::Input>();
    input.Press(from);
    Step();
    for (float passed = step; passed < seconds; passed += step) {
        input.Move(Lerp(from, to, passed / seconds));
        Step();
    }
    input.Move(to);
    input.Release();
    // The last move, the end, and what the game makes of it.
    for (int i = 0; i < 3; ++i) Step();
}

void Playtest::TurnWheel(Vector2 place, float turns) {
    auto& input = program_->world.Part<input::Input>();
    input.Move(place);
    input.TurnWheel({0, turns});
    Step();
}

void Playtest::PressBack() {
    auto& input = program_->world.Part<input::Input>();
    input.PressKey(input::Key::Back);
    input.ReleaseKey(input::Key::Back);
    Step();
}

void Playtest::Type(std::string_view text) {
    program_->world.Part<input::Input>().Type(text);
    Step();
}

void Playtest::LeaveFor(TimeSpan time) {
    program_->SetPaused(true);
    now_ = now_ + time;
    program_->world.Step(float(time.TotalSeconds()));
    program_->SetFocus(true);
    Step();
}

scene::SceneObject* Playtest::Find(std::string_view path) { return FindActive(World(), path); }

Vector2 Playtest::PlaceOf(const scene::SceneObject& object) { return PlaceOnScreen(World(), object); }

std::string Playtest::TextOf(std::string_view path) {
    std::vector<std::string> texts;
    if (const scene::SceneObject* const object = Find(path)) {
        for (const auto* const label : object->FindAll<ui::Text>()) texts.push_back(label->Content());
        for (const auto* const label : object->FindAll<graphics::TextRenderer>()) texts.push_back(label->text);
    }
    std::erase(texts, "");
    return Joined(texts, " ");
}

bool Playtest::TakePicture(const std::filesystem::path& png) {
    auto& screen = program_->world.Part<graphics::Screen>();
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    if (!screen.OpenWindow("Playtest", screen.Width(), screen.Height())) return false;
    // Drawing costs more than all the rest: only frames that somebody looks at are drawn.
    screen.is_drawn = true;
    Step();
    screen.is_drawn = false;
    return png.empty() || screen.SavePicture(png);
}

void Playtest::Close() {
    program_->Close();
    Kill();
}
void Playtest::Kill() {
    program_ = nullptr;
    files::FinishLastingWrites();
}
void Playtest::Start() {
    Kill();
    program_ = std::make_unique<Application>();
    begin_(*program_);
}

} // namespace engine::application
