#pragma once
#include "game/features/table_extras/chat/ChatCooldown.h"
#include "game/ui/motion/FadeInOut.h"
#include "game/ui/motion/ShowHide.h"
#include "protocol/records/InGameChatService.h"

namespace kivo {

class CollectableEmote;
class EmotePicker;
class EmoticonsAudioResources;
class GameServerConnection;
class SpeechBubble;
class Text;
class Toggle;

// What the players of a match can say to each other: a few phrases and their emotes. Everything goes through the game
// server, which tells both, so the player's own bubble comes from there too.
class PredefinedChat : public KivoBehaviour {
public:
    static constexpr int DEFAULT_ANIM_EMOTE_CHARGES_COST = 2;
    static int AnimatedEmoteCost();

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;

    void ShowPanel();
    void HidePanel();
    void OnOpenPanelClick() { panelVisible ? HidePanel() : ShowPanel(); }
    void OnDoubleOrNothingShown() { HidePanel(); }

    // They lie over the buttons and count the seconds of silence.
    void ShowCdPanels();
    void HideCdPanels();
    void DisableCdPanels(); // at once
    void DisableButtons() { ShowCdPanels(); }
    void EnableButtons() { HideCdPanels(); }

    // For those who only watch a match, which no server offers so far.
    void SwichToPlayerEmotes() { ShowEmotesOf(false); }
    void SwitchToSpectatorEmotes() { ShowEmotesOf(true); }
    void ShowSpectatorReaction(const std::string& key);

private:
    using MessageType = DataGameServer::ChatMessageType;

    void ShowEmotesOf(bool spectator);
    void SendPhrase(std::string key) { SendChatMessage(key, MessageType::PREDEFINED_TEXT); }
    void ItemSelected(const CollectableEmote& emote);
    void SendChatMessage(const std::string& data, MessageType type, int chargesCost = 0);
    void ReportSent(const std::string& data, MessageType type);
    void ProcessChatMessage(const DataGameServer::ChatMessageEvt& event);
    bool WantsToHear(int seatId) const;
    void ShowEmote(SpeechBubble& bubble, const CollectableEmote& emote, bool animated);

    Ref<SpeechBubble> playerOneBubble, playerTwoBubble;
    Ref<FadeInOut> background;
    Ref<FadeInOutBase> content;
    Ref<EmotePicker> picker;
    Ref<SceneObject> costPanel;
    Ref<Text> costText;
    std::vector<Ref<FadeInOut>> cooldownPanels;
    std::vector<Ref<Text>> cooldownTexts;
    Ref<SceneObject> playerEmotes, spectatorEmotes;
    Ref<Transform> spectatorSpawnPoint;

    ChatCooldown cooldown;
    bool didSendEmote = false, panelVisible = false, isGameOver = false;

    Container* container = nullptr;
    EmoticonsAudioResources* sounds = nullptr;
    Ref<GameServerConnection> connection;
};

// Two switches of the pause menu, kept on the device.
class PredefinedChatSettings : public KivoBehaviour {
public:
    static bool ReceiveEmoticons();
    static bool EmoticonSounds();

    void Describe(Fields& f) override;
    void Start() override;

private:
    Ref<Toggle> receiveToggle, soundsToggle;
};

}
