/*
 * Remembers the keyboard opened last through a weak pointer, so typed text can reach it only while
 * its opener holds it and its status is still Visible.
 */
#include "engine/phone/ScreenKeyboard.h"

namespace kivo {

static std::weak_ptr<ScreenKeyboard> latest;

std::shared_ptr<ScreenKeyboard> ScreenKeyboard::Open(std::string text) {
    if (const auto earlier = Visible())
        earlier->Hide();
    auto keyboard = std::make_shared<ScreenKeyboard>();
    keyboard->text = std::move(text);
    latest = keyboard;
    return keyboard;
}

std::shared_ptr<ScreenKeyboard> ScreenKeyboard::Visible() {
    auto keyboard = latest.lock();
    return keyboard && keyboard->status == Status::Visible ? keyboard : nullptr;
}

void ScreenKeyboard::Erase() {
    // Bytes like 10xxxxxx continue a UTF-8 character: of "é" (C3 A9) this drops A9, the line below
    // C3.
    while (!text.empty() && (text.back() & 0xC0) == 0x80)
        text.pop_back();
    if (!text.empty())
        text.pop_back();
}

}
