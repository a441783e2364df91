#pragma once
#include "engine/phone/Phone.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/localization/Translator.h"
#include "game/services/account/UserRepStorage.h"
#include "tests/play/player/OtherPlayer.h"

namespace kivo::play {

using Mishap = devserver::Faults::Mishap;

inline std::int64_t CoinsOf(devserver::Player& account) {
    return account.rep.Coins;
}

// However the language groups them.
inline std::string DigitsOf(std::string text) {
    std::erase_if(text, [](char letter) { return letter < '0' || letter > '9'; });
    return text;
}

inline void SetRemote(const std::string& key, const std::string& value) {
    FirebaseRemoteConfigOverrideStorage::SetOverride(key, value);
}

// The menu's opening may show others first.
inline bool CloseAllUpTo(Player& player, const std::string& dialog) {
    return player.CloseDialogsUntil([&] { return player.Sees(dialog); });
}

// As a player who comes back from a game.
inline void ReopenMenu(Player& player) {
    Scenes::Load("MainMenu");
    player.Pass(1);
}

}
