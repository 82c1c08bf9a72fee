#include "engine/graphics/screen.h"

#include <SDL.h>
#include <fmt/format.h>

#include <future>

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "engine/graphics/driver/painter.h"

// The header of X11 defines macros such as `None` and `Bool`.
using XErrorHandler = int (*)(void* display, void* error);
extern "C" XErrorHandler XSetErrorHandler(XErrorHandler handler);

namespace engine::graphics {

// No window system tells it before the window is open.
static constexpr int title_bar_height = 40;

// Another window may have covered ours.
static int ShowAgain(void* painter, SDL_Event* event) {
    if (event->type == SDL_WINDOWEVENT) static_cast<Painter*>(painter)->ShowAgain();
    return 0;
}

static bool Failed(std::string_view what, std::string_view why = SDL_GetError()) {
    LogError("graphics.Screen", fmt::format("{}: {}", what, why));
    return false;
}

// When the display is lost, the window system's library calls `exit` on the thread that loads the driver, which would
// take everything static from under the running game. `exit` ends that thread's locals first, so this one can end the
// program before anything static is touched.
struct ExitGuard {
    bool is_loading = true;
    ~ExitGuard() {
        if (is_loading) std::_Exit(1);
    }
};

// Answers with what went wrong, if anything. The driver stays loaded: opening another window is then much quicker, and
// it keeps track of its memory.
static const std::shared_future<std::optional<std::string>>& LoadDriver() {
    const auto load = [] {
        thread_local ExitGuard guard;
        std::optional<std::string> trouble;
        // By itself, X11's library ends the program when the request of a broken driver is refused. SDL finds another
        // one, or tells what is wrong.
        const XErrorHandler earlier = XSetErrorHandler([](void*, void*) { return 0; });
        if (SDL_GL_LoadLibrary(nullptr) != 0) trouble = SDL_GetError();
        XSetErrorHandler(earlier);
        guard.is_loading = false;
        // By itself SDL tidies up only after threads of its own.
        SDL_TLSCleanup();
        return trouble;
    };
    static const auto loading = std::async(std::launch::async, load).share();
    return loading;
}

Screen::Screen(scene::World& world)
    : presents_(world.On(scene::Phase::Present).Subscribe([this](const FrameTime&) { Present(); })) {}

Screen::~Screen() {
    // The program must not end under a driver that is half loaded.
    if (is_window_coming_) LoadDriver().wait();
    if (!window_) return;
    SDL_DelEventWatch(ShowAgain, painter_.get());
    painter_.reset();
    driver::ClosedWindow();
    SDL_GL_DeleteContext(context_);
    SDL_DestroyWindow(window_);
    // The next window must not hear that this one has gone.
    SDL_FlushEvent(SDL_WINDOWEVENT);
}

bool Screen::PrepareWindow() {
    if (window_ || is_window_coming_) return true;
    if (driver::CurrentWindow()) throw StateError("there is another window");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return Failed("No display");
    // On its quickest path the software renderer mixes up the numbers that a shader reads, and is no quicker.
    SDL_setenv("LP_PERF", "no_rast_linear", 0);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    LoadDriver();
    return is_window_coming_ = true;
}

bool Screen::WaitForDriver(std::chrono::milliseconds longest) const {
    return !is_window_coming_ || LoadDriver().wait_for(longest) == std::future_status::ready;
}

bool Screen::OpenWindow(const std::string& title, int width, int height) {
    if (window_) return true;
    if (!PrepareWindow()) return false;
    is_window_coming_ = false;
    if (const auto& trouble = LoadDriver().get()) return Failed("No graphics driver", *trouble);
    int x = SDL_WINDOWPOS_CENTERED, y = SDL_WINDOWPOS_CENTERED;
    SDL_Rect room;
    if (!width && SDL_GetDisplayUsableBounds(0, &room) == 0) {
        room.h -= title_bar_height;
        const float fit =
            std::min({1.f, 0.95f * float(room.w) / float(width_), 0.95f * float(room.h) / float(height_)});
        width = int(float(width_) * fit), height = int(float(height_) * fit);
        // The place of the window together with its title bar. By itself SDL takes the middle of the whole display.
        x = room.x + (room.w - width) / 2, y = room.y + (room.h - height) / 2;
    }
    window_ = SDL_CreateWindow(title.c_str(), x, y, width, height,
                               SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    context_ = window_ ? SDL_GL_CreateContext(window_) : nullptr;
    if (!context_) {
        if (window_) SDL_DestroyWindow(window_);
        window_ = nullptr;
        return Failed("No window to draw in");
    }
    // At a third of its size the smallest text can still be read.
    SDL_SetWindowMinimumSize(window_, std::min(width, width_ / 3), std::min(height, height_ / 3));
    SDL_GL_SetSwapInterval(1);
    driver::OpenedWindow();
    painter_ = std::make_unique<Painter>(width_, height_);
    SDL_AddEventWatch(ShowAgain, painter_.get());
    return true;
}

void Screen::SetPhone(int width, int height, float density) {
    density_ = density;
    safe_area_ = {0, 0, float(width), float(height)};
    Resize(width, height);
}

void Screen::SetResolution(int width, int height) {
    const float x = float(width) / float(width_), y = float(height) / float(height_);
    density_ *= x;
    safe_area_ = {safe_area_.x * x, safe_area_.y * y, safe_area_.width * x, safe_area_.height * y};
    Resize(width, height);
}

void Screen::SetSafeArea(const Rectangle& area) {
    safe_area_ = area;
    Changed.RaiseToEach();
}

void Screen::Resize(int width, int height) {
    width_ = width, height_ = height;
    if (painter_) painter_->ResizeFrame(width, height);
    Changed.RaiseToEach();
}

Rectangle Screen::Shown() const {
    int width = width_, height = height_;
    if (window_) SDL_GL_GetDrawableSize(window_, &width, &height);
    const float fit = std::min(float(width) / float(width_), float(height) / float(height_));
    const Vector2 size{std::round(float(width_) * fit), std::round(float(height_) * fit)};
    return {std::floor((float(width) - size.x) / 2), std::floor((float(height) - size.y) / 2), size.x, size.y};
}

Vector2 Screen::FromWindow(Vector2 place) const {
    if (!window_) return {place.x, float(height_) - place.y};
    int points_wide = 0, points_high = 0, width = 0, height = 0;
    SDL_GetWindowSize(window_, &points_wide, &points_high);
    SDL_GL_GetDrawableSize(window_, &width, &height);
    const Rectangle shown = Shown();
    const Vector2 pixel{place.x * float(width) / float(points_wide),
                        float(height) - place.y * float(height) / float(points_high)};
    return {(pixel.x - shown.x) * float(width_) / shown.width, (pixel.y - shown.y) * float(height_) / shown.height};
}

void Screen::Present() {
    if (!window_ || !is_drawn) return;
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window_, &width, &height);
    const Rectangle part = Shown();
    if (painter_->Show({int(part.x), int(part.y), int(part.width), int(part.height)}, width, height))
        SDL_GL_SwapWindow(window_);
}

Image Screen::Picture() const { return painter_ ? painter_->Read(*painter_->Frame()) : Image{}; }

bool Screen::SavePicture(const std::filesystem::path& png) const {
    const std::vector<std::uint8_t> bytes = WritePng(Picture());
    const std::string_view content(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    return !bytes.empty() && files::WriteFile(png, content) == files::Result::Done;
}

} // namespace engine::graphics
