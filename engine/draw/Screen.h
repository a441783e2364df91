#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Math.h"
#include "engine/draw/Texture.h"

namespace kivo {

// The window, as the game sees it. Without a display it is a picture in memory of the same size.
class Screen {
public:
    static int Width(); // pixels
    static int Height();
    static float Dpi(); // 150 where the display doesn't say
    static Rect SafeArea();
    static void SetSafeInsets(Vec4 insets); // a notch to try layouts with
    static void SetSize(int width, int height);
    static Event<>& SizeChanged();
    static PixelImage Capture(); // the frame drawn last
};

}
