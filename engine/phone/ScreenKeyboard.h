#pragma once
#include <memory>
#include <string>
#include <string_view>

namespace kivo {

// The phone's keyboard, which edits a text of its own. On a desktop whoever reads the real keyboard types here.
class ScreenKeyboard {
public:
    enum class Status { Visible, Done, Canceled, LostFocus };

    static std::shared_ptr<ScreenKeyboard> Open(std::string text); // takes the place of the one that was open
    std::string text;
    Status GetStatus() const { return status; }
    void Hide() { status = status == Status::Visible ? Status::LostFocus : status; }

    // For the reader of the real keyboard.
    static std::shared_ptr<ScreenKeyboard> Visible(); // none when nobody wants text
    void Type(std::string_view typed) { text += typed; }
    void Erase(); // the last character
    void Finish() { status = Status::Done; }
    void Cancel() { status = Status::Canceled; }

private:
    Status status = Status::Visible;
};

}
