// The least that a program with the game's window can cost: it opens it, clears it, says so, and waits for its end.
#include <GLES3/gl3.h>
#include <SDL.h>

#include <algorithm>
#include <cstdio>

int main() {
    SDL_Init(SDL_INIT_VIDEO);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(0, &room) != 0) return 1;
    const int height = std::min(1920, room.h * 92 / 100);
    SDL_Window* const window = SDL_CreateWindow("Bare", 0, 0, height * 9 / 16, height, SDL_WINDOW_OPENGL);
    if (!window || !SDL_GL_CreateContext(window)) return 1;
    glClear(GL_COLOR_BUFFER_BIT);
    SDL_GL_SwapWindow(window);
    glFinish();
    std::fputs("first frame\n", stderr);
    for (SDL_Event event; SDL_WaitEvent(&event) && event.type != SDL_QUIT;);
}
