/*
 * Acts on the window whose OpenGL context is current; without one, IsOn says false and Set does
 * nothing.
 */
#include "engine/phone/Fullscreen.h"

#include <SDL.h>

namespace kivo {

bool Fullscreen::IsOn() {
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    return window && (SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN);
}

void Fullscreen::Set(bool on) {
    if (SDL_Window* window = SDL_GL_GetCurrentWindow())
        SDL_SetWindowFullscreen(window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

}
