#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// The page "--scene Languages": everything that follows the player's language, and a button for each of them. Unlike
// the game's own choice, these change it at once and only as long as the page is open.
class LanguageShowroom : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Awake() override;
    void OnDestroy() override;
    void Speak(std::string language);

private:
    std::string before;
};

}
