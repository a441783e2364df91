#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace kivo {

// Without the white space around it.
inline std::string_view Trimmed(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n\v\f";
    const std::size_t first = text.find_first_not_of(blanks);
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(blanks) + 1 - first);
}
inline bool IsBlank(std::string_view text) {
    return Trimmed(text).empty();
}

class StringExtensions {
public:
    // At most so many characters a line, broken at blanks; a longer word stays whole.
    static std::string SplitToLinesWithMaxLineLength(std::string_view text, std::size_t maxLineLength);
    // Pieces of equal length; throws std::invalid_argument where they don't come out even.
    static std::vector<std::string> SplitIntoSubstrings(std::string_view input, std::size_t substringLength);

    // Without control characters, and back: {"cmp":[10]}S@A%F*E!aS@A%F*E!b
    static constexpr std::string_view SafeTag = "S@A%F*E!";
    static std::string ToSafeString(std::string_view text);
    static std::string FromSafeString(std::string_view safe); // throws std::invalid_argument for what isn't one
};

// Names of the places in which things are drawn and hit.
struct Layers {
    static constexpr const char *Default = "Default", *TransparentFX = "TransparentFX",
                                *IgnoreRaycast = "Ignore Raycast", *Water = "Water", *UI = "UI",
                                *ForegroundFX = "Foreground FX", *Transition = "Transition", *ARKitPlane = "ARKitPlane",
                                *FXOverlay = "FX Overlay", *RaisedCards = "RaisedCards", *WinAnimation = "WinAnimation",
                                *GameNextPanel = "GameNextPanel", *DailyBonusAnimation = "DailyBonusAnimation",
                                *Overlay3DTrophies = "Overlay3DTrophies", *MainMenu3DUI = "MainMenu3DUI",
                                *TutorialBackgroundFade = "TutorialBackgroundFade",
                                *TutorialSkipButton = "TutorialSkipButton", *MainCameraUI = "MainCameraUI",
                                *TrophyRender = "TrophyRender", *AvatarRender = "AvatarRender";
};
struct SortingLayers {
    static constexpr const char* Default = "Default";
};
// What scene objects are marked with.
struct ObjectTags {
    static constexpr const char *Untagged = "Untagged", *Respawn = "Respawn", *Finish = "Finish",
                                *EditorOnly = "EditorOnly", *MainCamera = "MainCamera", *Player = "Player",
                                *GameController = "GameController", *TestTag = "TestTag";
};

}
