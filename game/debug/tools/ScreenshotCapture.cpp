/*
 * Takes an enlarged screenshot over two ticks: the first enlarges the screen and remembers the old
 * size, the next captures, restores the size and writes the file. A remembered size is what marks
 * the second step.
 */
#include "game/debug/tools/ScreenshotCapture.h"

#include "engine/core/Input.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Screen.h"
#include "engine/phone/Device.h"

namespace kivo {

void ScreenshotCapture::Tick() {
    // The exchange clears the size, so the capture runs once per key press.
    if (const auto size = std::exchange(windowSize, std::nullopt)) {
        constexpr std::int64_t ticksUntil1601 = 504'911'232'000'000'000;
        const PixelImage picture = Screen::Capture();
        Screen::SetSize(size->first, size->second);
        std::filesystem::create_directories(TargetPath);
        WritePng(
            picture,
            Format("{0}/{1}_{2}.png", TargetPath, Device::Current().productName, Time::UtcTicks() - ticksUntil1601));
        return;
    }
    if (!Input::IsKeyDown(Key::LeftControl) || !Input::IsKeyDown(Key::LeftShift) || !Input::WasKeyPressed(Key{'1'}))
        return;
    // Whole factors only: a height of 1080 gives 3 and a picture 3240 high. Above 4000 the
    // division gives 0, which max raises to 1.
    const int factor = std::max(1, 4000 / Screen::Height());
    windowSize = {Screen::Width(), Screen::Height()};
    Screen::SetSize(Screen::Width() * factor, Screen::Height() * factor);
}

}
