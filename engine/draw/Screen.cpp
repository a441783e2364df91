/*
 * Keeps the size and the safe insets of the game's picture in one static record, which the getters
 * read and two setters change. Both setters store first and then raise the same event, so
 * listeners that ask back see the new values. Density and captures are fetched from the window and
 * the renderer on request.
 */
#include "engine/draw/Screen.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Window.h"

namespace kivo {

static struct {
    int width = 1280, height = 720;
    Vec4 insets{0, 0, 0, 0};
    Event<> changed;
} screenState;

int Screen::Width() {
    return screenState.width;
}
int Screen::Height() {
    return screenState.height;
}

float Screen::Dpi() {
    constexpr float usual = 150;
    const float known = Window::Current() ? Window::Current()->Dpi() : 0;
    return known > 0 ? known : usual;
}

Rect Screen::SafeArea() {
    const Vec4& i = screenState.insets;
    // In a width of 1280, insets of 40 at the left and right leave 1200; insets larger than the
    // screen leave 0, never less.
    return {{i.x, i.y}, glm::max(Vec2(screenState.width - i.x - i.z, screenState.height - i.y - i.w), Vec2(0))};
}
void Screen::SetSafeInsets(Vec4 insets) {
    if (std::exchange(screenState.insets, insets) != insets)
        screenState.changed.RaiseGuarded("safe area changed");
}

void Screen::SetSize(int width, int height) {
    width = std::max(width, 1);
    height = std::max(height, 1);
    if (width == screenState.width && height == screenState.height)
        return;
    screenState.width = width;
    screenState.height = height;
    screenState.changed.RaiseGuarded("screen size changed");
}
Event<>& Screen::SizeChanged() {
    return screenState.changed;
}

PixelImage Screen::Capture() {
    return Renderer::Exists() ? Renderer::Current().Capture() : PixelImage();
}

}
