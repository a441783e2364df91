#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class DropDown;
class IDialog;
class InputField;
class UserRepStorage;

// Puts a letter to the support together and hands it to the mail app.
class WriteUsDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/WriteUsDialog";
    static constexpr std::size_t MIN_MESSAGE_LENGTH = 20;

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;

    void SelectTopic(const std::string& topic);
    void UI_Send();

private:
    Ref<IDialog> dialogBase;
    UserRepStorage* _userRepStorage = nullptr;
    Ref<InputField> message;
    Ref<DropDown> subjectDropdown;
};

}
