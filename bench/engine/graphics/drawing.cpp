/*
 * Times the opening of a window up to its first frame, with the engine and with plain SDL, and
 * then the steps of a board that moves and of one that rests. The two start cases do each opening
 * in a forked child, while the two board cases keep one world and one window for the whole loop.
 * The engine's cases draw the same scene: a panel, 81 cells and 729 notes. Allocations are counted
 * through a replaced operator new, and the resting board reports them.
 */
#include <SDL.h>
#include <benchmark/benchmark.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/graphics/driver/painter.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/screen.h"

static long allocations = 0;
// Replaces the allocation function of the whole program, so the engine's allocations count too.
// The default operator new[] calls this one, which brings arrays into the count.
void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
// The memory comes from malloc, so both forms of delete have to hand it to free.
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace engine::graphics {
namespace {

constexpr int width = 1080, height = 1920;

std::shared_ptr<Sprite> Tile() {
    Image image{64, 64};
    for (int i = 0; i < 64 * 64; ++i) {
        // The distance of the pixel from a core that reaches 16 to each side of the middle; within
        // the core it is 0. In column 0 of row 32, x is 15.5 and y is 0, so alpha is 0.5 and the
        // edge is soft. In the corner both are 15.5, the root is about 21.9, and alpha is clamped
        // to 0.
        const float x = std::max(std::abs(float(i % 64) - 31.5f) - 16, 0.f);
        const float y = std::max(std::abs(float(i / 64) - 31.5f) - 16, 0.f);
        const float alpha = std::clamp(16 - std::sqrt(x * x + y * y), 0.f, 1.f);
        // All four channels get the same value, which is white already multiplied by its alpha.
        image.pixels.insert(image.pixels.end(), 4, std::uint8_t(alpha * 255));
    }
    return std::make_shared<Sprite>(std::make_shared<Texture>(image),
                                    SpriteCut{{0, 0, 64, 64}, {32, 32}, {16, 16, 16, 16}});
}

// A board of sudoku with all its notes, on a panel that fills the width.
scene::SceneObject& AddBoard(scene::World& world) {
    world.New("camera").Add<Camera>().background = Color::Hex(0xCDE8E2);
    // Each call makes a texture of its own, so cells and notes do not share one although the
    // pictures are equal.
    const auto tile = Tile(), note = Tile();
    const auto add = [](scene::SceneObject& object, const std::shared_ptr<Sprite>& sprite, Color color, float size) {
        auto& renderer = object.Add<SpriteRenderer>();
        renderer.sprite = sprite;
        renderer.color = color;
        renderer.size = {size, size};
    };
    scene::SceneObject& board = world.New("board");
    add(board, tile, Color::Hex(0xFFFBF3), 10.4f);
    for (int i = 0; i < 81; ++i) {
        scene::SceneObject& cell = board.NewChild("cell");
        // Column 0 lies at -4.4, column 4 at 0 and column 8 at 4.4, which centres the cells on the
        // board. Their size of 1.05 leaves gaps of 0.05.
        cell.SetLocalPosition({float(i % 9) * 1.1f - 4.4f, float(i / 9) * 1.1f - 4.4f});
        add(cell, tile, Color::Hex(0xF4ECDD), 1.05f);
        for (int k = 0; k < 9; ++k) {
            scene::SceneObject& place = cell.NewChild("note");
            place.SetLocalPosition({float(k % 3) * 0.3f - 0.3f, float(k / 3) * 0.3f - 0.3f});
            add(place, note, Color::Hex(0x3A2748), 0.2f);
        }
    }
    return board;
}

// In a process of its own: the second window of a program opens much faster than its first.
template <class Open>
void TimeStart(benchmark::State& state, Open open) {
    for (auto _ : state) {
        const pid_t child = fork();
        if (child == 0) {
            open();
            // Ends the child without the exit handlers and unwritten output that it inherited from
            // the benchmark's process.
            _exit(0);
        }
        waitpid(child, nullptr, 0);
    }
}

// What the first frame is measured against: it may take 2.5 times as long.
void BareWindow(benchmark::State& state) {
    TimeStart(state, [] {
        SDL_Init(SDL_INIT_VIDEO);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_Window* window = SDL_CreateWindow("bare", 0, 0, width, height, SDL_WINDOW_OPENGL);
        SDL_GL_CreateContext(window);
        using Clear = void (*)(unsigned);
        reinterpret_cast<Clear>(SDL_GL_GetProcAddress("glClear"))(0x4000);
        SDL_GL_SwapWindow(window);
        // The swap may return before the driver has drawn. Waiting here puts the drawing inside
        // the measured time.
        reinterpret_cast<void (*)()>(SDL_GL_GetProcAddress("glFinish"))();
    });
}
// The work is done by a child, whose processor time is not counted for this process, so only real
// time tells anything.
BENCHMARK(BareWindow)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(10);

void FirstFrame(benchmark::State& state) {
    TimeStart(state, [] {
        scene::World world;
        world.Part<Screen>().OpenWindow("first", width, height);
        AddBoard(world);
        world.Step(1 / 64.f);
        world.Part<Screen>().Picture();
    });
}
BENCHMARK(FirstFrame)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(10);

void BoardInMotion(benchmark::State& state) {
    scene::World world;
    Screen& screen = world.Part<Screen>();
    screen.OpenWindow("board", width, height);
    scene::SceneObject& board = AddBoard(world);
    for (auto _ : state) {
        // Goes to and fro between 0 and 0.01, so that every step finds the board moved.
        board.SetPosition({board.Position().x == 0 ? 0.01f : 0, 0});
        world.Step(1 / 64.f);
        // The driver works in the background: wait for it.
        screen.GetPainter()->Read(RenderTarget(1, 1, PixelFormat::Color));
    }
    state.counters["draws"] = screen.GetPainter()->DrawCount();
}
BENCHMARK(BoardInMotion)->Unit(benchmark::kMillisecond)->UseRealTime();

void BoardAtRest(benchmark::State& state) {
    scene::World world;
    world.Part<Screen>().OpenWindow("board", width, height);
    AddBoard(world);
    // Takes the work and the allocations of the first frames out of the figures.
    for (int i = 0; i < 3; ++i) world.Step(1 / 64.f);
    const long before = allocations;
    for (auto _ : state) world.Step(1 / 64.f);
    // The sum over all iterations, not the number for one step.
    state.counters["allocations"] = double(allocations - before);
}
BENCHMARK(BoardAtRest)->Unit(benchmark::kMillisecond)->UseRealTime();

} // namespace
} // namespace engine::graphics
