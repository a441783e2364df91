#pragma once
#include <cstdint>

namespace kivo {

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

// One of the 32 layers of a mask. The first, which everything is on anyhow, can't be chosen.
class EngineLayer {
public:
    int LayerIndex() const { return layerIndex; }
    void Set(int index) {
        if (index > 0 && index < 32)
            layerIndex = index;
    }
    std::uint32_t Mask() const { return 1u << layerIndex; }

private:
    int layerIndex = 0;
};

}
