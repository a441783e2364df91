#pragma once
#include "engine/core/Callback.h"
#include "protocol/records/local/Settings.h"

namespace kivo {

using Settings_ns::Settings;

// The player's switches on this device. Every change is saved at once and then announced, also one that changes nothing.
//
// A new one stands in five places: protocol/schema/local/Settings.thrift, KIVO_SETTING below, the switches of
// game/menu/settings/SettingsDialog.cpp, a field and a row in content/ui/SettingsDialog.xml, and its text in each
// language of content/translations.
class SettingsService {
public:
    SettingsService();

    const kivo::Settings& Settings() const { return settings; }
    template <class Change> void Modify(Change change) {
        change(settings);
        Save();
        OnSettingsChanged.RaiseGuarded("changed settings");
    }
    void ResetDataCAUTION(); // to the defaults, without a word to anybody

#define KIVO_SETTING(Name, field)                                                                                      \
    bool Name() const { return settings.field; }                                                                       \
    void Set##Name(bool value) {                                                                                       \
        Modify([value](kivo::Settings& s) { s.field = value; });                                                       \
    }
    KIVO_SETTING(LowPowerModeEnabled, LowPowerMode)
    KIVO_SETTING(MenuMusicEnabled, MenuMusicEnabled)
    KIVO_SETTING(SoundFXEnabled, SoundFXEnabled)
    KIVO_SETTING(GameAmbienceSoundEnabled, GameAmbienceSoundEnabled)
    KIVO_SETTING(CheckerHighlightEnabled, CheckerHighlight)
    KIVO_SETTING(CheckerColor, CheckerColor)
    KIVO_SETTING(PersonalizedAds, PersonalizedAds)
    KIVO_SETTING(DoubleTapToUseCard, DoubleTapToUseCard)
    KIVO_SETTING(FriendOnlinePopup, FriendOnlinePopup)
    KIVO_SETTING(AllowSwitchingTables, AllowSwitchingTables)
    KIVO_SETTING(HapticFeedbackEnabled, HapticFeedbackEnabled)
#undef KIVO_SETTING

    Event<> OnSettingsChanged;

private:
    void Save() const;
    kivo::Settings settings;
};

}
