/*
 * Runs the chat at the table. A phrase or an emote from the picker goes through one sending
 * method, which applies the cooldown, closes the panel and makes the request; charges, analytics
 * and the quest follow when the call completes. Incoming messages are filtered by sender and
 * settings, then shown in one of two speech bubbles. The end of the game closes the panel for good
 * and silences what still comes in. Spectators have their own row of reactions, and the player's
 * settings are read from the stored preferences whenever they are needed.
 */
#include "game/features/table_extras/chat/PredefinedChat.h"

#include "game/features/quests/QuestManager.h"
#include "game/features/table_extras/chat/CollectableEmoteChatHelper.h"
#include "game/features/table_extras/chat/EmotePicker.h"
#include "game/features/table_extras/chat/EmoticonsAudioResources.h"
#include "game/features/table_extras/chat/SpeechBubble.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/configuration/FirebaseRemoteKeys.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/localization/LocKey.h"
#include "game/net/GameServerConnection.h"
#include "game/net/NetworkGameData.h"
#include "game/player/contacts/FriendsManager.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/device/gates/OfficeIPChecker.h"
#include "game/table/game/GameController.h"
#include "game/table/interfaces/GameLaunchSettings.h"
#include "protocol/clients/InGameChatService.h"

namespace kivo {

KIVO_COMPONENT(PredefinedChat)
KIVO_COMPONENT(PredefinedChatSettings)
KIVO_ASSET(EmoticonsAudioResources)

static constexpr char receiveEmoticonsKey[] = "RECEIVE_EMOTICONS_KEY", emoticonSoundsKey[] = "EMOTICON_SOUNDS_KEY";

// The keys are the texts that travel in messages, the values what the bubble is given to show.
// Changing a key breaks the match with senders that still use the old one.
static const std::map<std::string, std::string_view> predefinedMessages = {
    {"HELLO_1", LocKey::CHAT_PREDEFINED_HELLO},
    {"THANK_YOU_1", LocKey::CHAT_PREDEFINED_THANK_YOU},
    {"GG_1", LocKey::CHAT_PREDEFINED_GG},
    {"WP_1", LocKey::CHAT_PREDEFINED_WP},
    {"SORRY_1", LocKey::CHAT_PREDEFINED_SORRY},
    {"BYE_1", LocKey::CHAT_PREDEFINED_BYE},
    {"GOODLUCK_1", LocKey::CHAT_PREDEFINED_GOODLUCK}};

// Reaction keys and the sprites they show. A key that isn't here shows nothing.
static const std::map<std::string, std::string> spectatorReactions = {
    {"SPECTATOR_LIKE", "Emotes/ThumbsUp"},  {"SPECTATOR_HEART", "Emotes/Heart"},
    {"SPECTATOR_SHOCKED_2", "Emotes/Wow"},  {"SPECTATOR_ANGRY_3", "Emotes/Angry"},
    {"SPECTATOR_LAUGHING", "Emotes/Laugh"}, {"SPECTATOR_CRYING", "Emotes/Cry"}};

void EmoticonsAudioResources::Describe(Fields& f) {
    // The one sound that must be set, because ProcessChatMessage plays it without a test.
    f("TextEmote", TextEmote).Required();
    f("Angry1Emote", Angry1Emote)("Angry2Emote", Angry2Emote)("Cryint1Emote", Cryint1Emote);
    f("Happy1Emote", Happy1Emote)("Happy2Emote", Happy2Emote)("InLove1Emote", InLove1Emote);
    f("Rich1Emote", Rich1Emote)("Shocked1Emote", Shocked1Emote)("Sleeping1Emote", Sleeping1Emote);
    f("Cool1Emote", Cool1Emote)("AnimatedAngry1Emote", AnimatedAngry1Emote);
    f("AnimatedShocked1Emote", AnimatedShocked1Emote)("AnimatedLaughting1Emote", AnimatedLaughting1Emote);
    f("AnimatedSleeping1Emote", AnimatedSleeping1Emote)("AnimatedCrying1Emote", AnimatedCrying1Emote);
    f("AnimatedLove1Emote", AnimatedLove1Emote);
}

int PredefinedChat::AnimatedEmoteCost() {
    // The panel, the check before sending and ShowIfNotEnoughChargesAnimEmote all take the price
    // from here, so they agree on it.
    return FirebaseRemote::Int(FirebaseRemoteKeys::ChargesCostAnimatedEmoji, DEFAULT_ANIM_EMOTE_CHARGES_COST);
}

void PredefinedChat::Describe(Fields& f) {
    f("playerOneBubble", playerOneBubble)("playerTwoBubble", playerTwoBubble);
    f("background", background).Required()("content", content).Required()("picker", picker).Required();
    f("costPanel", costPanel).Required()("costText", costText).Required();
    f("playerEmotes", playerEmotes).Required()("spectatorEmotes", spectatorEmotes).Required();
    f("spectatorSpawnPoint", spectatorSpawnPoint).Required();
    f("cooldownPanels", cooldownPanels)("cooldownTexts", cooldownTexts)("HidePanel", &PredefinedChat::HidePanel);
    f("OnOpenPanelClick", &PredefinedChat::OnOpenPanelClick)("SendPhrase", &PredefinedChat::SendPhrase);
}

void PredefinedChat::Inject(Container& c) {
    container = &c;
    c(connection, sounds);
}

void PredefinedChat::Start() {
    costText->SetText(std::to_string(AnimatedEmoteCost()));
    // At a price of 0 there is nothing to tell, and the panel is hidden.
    costPanel->SetActive(AnimatedEmoteCost() > 0);
    picker->OnEmoteSelected.Subscribe(this, &PredefinedChat::ItemSelected);
    connection->InGameChatService->OnChatMessage.Subscribe(this, &PredefinedChat::ProcessChatMessage);
    // The flag is set as well as the panel hidden, since otherwise the next press could open it
    // again.
    container->Get<GameController>()->OnControllerWon.Subscribe(this, [this] {
        isGameOver = true;
        HidePanel();
    });
}

// --- the panel

void PredefinedChat::ShowPanel() {
    if (isGameOver)
        return;
    panelVisible = true;
    content->FadeIn(0.15f);
    background->FadeIn(0.25f);
}

void PredefinedChat::HidePanel() {
    panelVisible = false;
    content->FadeOut(0.15f);
    background->FadeOut(0.25f);
}

void PredefinedChat::Update() {
    // Read before time passes, so that the frame in which the lock runs out still gets through to
    // the lines below. Without this the panels would stay up with the last number. Pass runs in
    // any case, because silence after a lock shortens the next one.
    const bool wasLocked = cooldown.SecondsLeft() > 0;
    cooldown.Pass(Time::Delta());
    if (!wasLocked)
        return;
    // Rounded up: 2.1 seconds left reads 3, and 0 appears only when the lock is over.
    for (const Ref<Text>& text : cooldownTexts)
        text->SetText(std::to_string(static_cast<int>(std::ceil(cooldown.SecondsLeft()))));
    cooldown.SecondsLeft() > 0 ? ShowCdPanels() : HideCdPanels();
}

void PredefinedChat::ShowCdPanels() {
    for (const Ref<FadeInOut>& panel : cooldownPanels)
        panel->FadeIn(0.1f);
}

void PredefinedChat::HideCdPanels() {
    for (const Ref<FadeInOut>& panel : cooldownPanels)
        panel->FadeOut(0.1f);
}

void PredefinedChat::DisableCdPanels() {
    // A fade of 0 seconds, for when the panels must be gone at once.
    for (const Ref<FadeInOut>& panel : cooldownPanels)
        panel->FadeOut(0);
}

// --- sending

void PredefinedChat::ItemSelected(const CollectableEmote& emote) {
    const std::string data = CollectableEmoteChatHelper::GetInGameChatEmoteStringData(emote);
    // Common emotes are free and go out as still ones. Any other tier is sent as an animated one
    // and must have a template to play and enough charges to pay for it; if not, it is logged and
    // nothing is sent.
    if (emote.Tier == SelectableItemTier::Common)
        SendChatMessage(data, MessageType::EMOTICON);
    else if (!emote.HasSingleUseTemplate())
        LogUtil::LogError(
            "Tried to send emote: {0} (tier: {1}), but it had no SingleUseEmotePrefab assigned. Not sending.", emote.Id,
            emote.Tier);
    else if (container->Get<ChargesManager>()->TotalCharges() < AnimatedEmoteCost())
        LogUtil::LogError("Trying to send paid chat message with too few charges. Button should not have been "
                          "clickable here.");
    else
        SendChatMessage(data, MessageType::ANIMATED_EMOTICON, AnimatedEmoteCost());
}

// The one way out for phrases and emotes alike. During the cooldown a message is dropped, not
// queued.
void PredefinedChat::SendChatMessage(const std::string& data, MessageType type, int chargesCost) {
    if (cooldown.SecondsLeft() > 0)
        return LogUtil::Log("Not sending msg because time is {0}", cooldown.SecondsLeft());
    // Locks before the request is made, so a second press can't slip in while the answer is
    // awaited. Messages sent as soon as each lock ends wait 3, 6, 12 and then 20 seconds. With the
    // limit of 2 the first lock still lasts 3 seconds and the later ones 2.
    cooldown.Lock(OfficeIPChecker::IsDebug() ? 2 : ChatCooldown::longest);
    HidePanel();

    DataGameServer::SendChatMessageReq request;
    request.Message.Edit().MessageType = type;
    request.Message.Edit().Data = data;
    // The call may never be answered: it must not hold this chat, which holds the call's connection.
    const Callback<> report(this, [this, data, type] { ReportSent(data, type); });
    // The manager of the charges is captured by itself, so paying doesn't go through this chat.
    // The price is captured too: a value that changes meanwhile doesn't alter what this message
    // costs.
    connection->InGameChatService->SendChatMessage(request).NotSettingTargetOnPurpose().OnComplete(
        [report, charges = container->Get<ChargesManager>(), chargesCost] {
            // Paid on completion and not on sending. Phrases and common emotes rely on the default
            // cost and skip this.
            if (chargesCost > 0)
                charges->ConsumeCharges(chargesCost);
            report();
        });
}

void PredefinedChat::ReportSent(const std::string& data, MessageType type) {
    Analytics::Event("PredefinedChatMessage", {{"Message", data}, {"ChatMessageType", type}});
    // Phrases end here: the event for emotes and the quest below don't concern them.
    if (type == MessageType::PREDEFINED_TEXT)
        return;
    Analytics::Event(type == MessageType::EMOTICON ? "ChatMessage_Emote" : "ChatMessage_AnimatedEmote",
                     {{"Message", data}});
    // Exchange returns the old value, so the quest hears of the first emote only, once in the life
    // of this object.
    if (!std::exchange(didSendEmote, true))
        container->Get<IQuestEventHandler>()->HandleQuestEvent(QuestType::USE_EMOTICONS);
}

// --- receiving

bool PredefinedChat::WantsToHear(int seatId) const {
    // Finds the player in the sender's seat. An unknown or empty seat is not heard, and after the
    // game no one is.
    const auto& seats = container->Get<NetworkGameDataProvider>()->Data.SeatUserReps();
    const auto sender = seats.find(seatId);
    if (isGameOver || sender == seats.end() || !sender->second)
        return false;
    const std::string userId = sender->second->UserId;
    // The player's own messages pass even when receiving is switched off, or sending would seem to
    // do nothing. Others need the setting on and must not be blocked.
    return userId == container->Get<UserRepStorage>()->UserId() ||
        (PredefinedChatSettings::ReceiveEmoticons() && !container->Get<BlockedUsersTracker>()->WasBlocked(userId));
}

void PredefinedChat::ProcessChatMessage(const DataGameServer::ChatMessageEvt& event) {
    if (!event.Message || !WantsToHear(event.SenderSeatId))
        return;
    const MessageType type = event.Message->MessageType;
    const std::string& data = event.Message->Data;
    // Whatever doesn't come from the player's own seat goes to the second bubble.
    const bool isOwn = event.SenderSeatId == container->Get<GameLaunchSettings>()->Player1.SeatId;
    SpeechBubble& bubble = isOwn ? *playerOneBubble : *playerTwoBubble;

    // A phrase that isn't in the table is passed over without a word, while an emote that can't be
    // found is logged.
    if (type == MessageType::PREDEFINED_TEXT && predefinedMessages.contains(data)) {
        bubble.ShowBubbleWithText(std::string(predefinedMessages.at(data)));
        if (PredefinedChatSettings::EmoticonSounds())
            sounds->TextEmote->Play();
    } else if (type == MessageType::EMOTICON || type == MessageType::ANIMATED_EMOTICON) {
        if (const auto emote =
                CollectableEmoteChatHelper::TryParseEmoteInGameChat(data, *container->Get<CollectableProvider>()))
            ShowEmote(bubble, *emote, type == MessageType::ANIMATED_EMOTICON);
        else
            LogUtil::LogError("Tried to play {0} emote of emote {1}. Emote not found - this might be expected if "
                              "you're on an older version and got an emote from someone on higher version",
                              type == MessageType::EMOTICON ? "2d" : "anim", data);
    }
}

// The type of the message, not the emote's tier, decides how it is shown. An animated one without
// a template shows no bubble, but its sound, if it has one, is still played.
void PredefinedChat::ShowEmote(SpeechBubble& bubble, const CollectableEmote& emote, bool animated) {
    const bool withSounds = PredefinedChatSettings::EmoticonSounds();
    if (!animated)
        bubble.ShowBubbleWithEmote(emote.Icon());
    else if (emote.HasSingleUseTemplate())
        bubble.ShowBubbleWithAnimatedEmote(emote, withSounds);
    else
        LogUtil::LogError("Emote {0} found, but emote.SingleUseEmotePrefab is null. Won't play. This is unexpected",
                          emote.Id);
    // The sound is fetched now and held by the callback, so after the delay it only has to be
    // played. A still emote can have one too.
    if (withSounds && emote.HasSingleUseSound())
        RunAfter(emote.SingleUseSoundDelay, [sound = emote.SingleUseSound_Loaded()] { sound->Play(); });
}

// --- spectators

void PredefinedChat::ShowEmotesOf(bool spectator) {
    // The two rows are opposites, so exactly one of them is switched on.
    playerEmotes->SetActive(!spectator);
    spectatorEmotes->SetActive(spectator);
}

void PredefinedChat::ShowSpectatorReaction(const std::string& key) {
    constexpr float seconds = 3;
    if (!spectatorReactions.contains(key))
        return;
    // Each reaction is an object of its own, so several can rise at the same time.
    const Ref<SceneObject> reaction =
        container->Instantiate("UI/TableExtras/SpectatorReaction", spectatorSpawnPoint.Get());
    reaction->GetComponent<Image>()->SetSprite(Sprite::Load(spectatorReactions.at(key)));
    // Rising and fading last equally long, 3 seconds. The object is destroyed when the fade
    // completes, and the callback holds a reference to it until then.
    Tween::AnchoredY(&reaction->GetRect(), 420, seconds).Ease(Ease::OutSine);
    Tween::Fade(reaction->GetComponent<CanvasGroup>(), 0, seconds).Ease(Ease::InSine).OnComplete(this, [reaction] {
        reaction->Destroy();
    });
}

// --- settings

bool PredefinedChatSettings::ReceiveEmoticons() {
    // On unless the player has chosen otherwise. Start uses the same default for the toggle, and
    // the two have to stay alike, or the toggle would show something other than what the chat
    // does.
    return KivoPlayerPrefs::GetBool(receiveEmoticonsKey, true);
}

bool PredefinedChatSettings::EmoticonSounds() {
    return KivoPlayerPrefs::GetBool(emoticonSoundsKey, true);
}

void PredefinedChatSettings::Describe(Fields& f) {
    f("receiveToggle", receiveToggle).Required()("soundsToggle", soundsToggle).Required();
}

void PredefinedChatSettings::Start() {
    for (const auto& [toggle, key] :
         {std::pair(receiveToggle, +receiveEmoticonsKey), std::pair(soundsToggle, +emoticonSoundsKey)}) {
        // Set without an event, so that showing the stored value doesn't save it again.
        toggle->SetOnWithoutEvent(KivoPlayerPrefs::GetBool(key, true));
        // Takes its own copy of the key, since the loop's variables are gone by the time the
        // toggle changes.
        toggle->OnChanged(this, [this, key = key](bool on) {
            KivoPlayerPrefs::SetBool(key, on);
            KivoPlayerPrefs::Save();
            // Sounds can be chosen only while emotes are received. The stored choice for sounds
            // isn't altered, so it returns with the other toggle.
            soundsToggle->SetInteractable(receiveToggle->IsOn());
        });
    }
    // Needed once here as well, because the loop raised no event that would have done it.
    soundsToggle->SetInteractable(receiveToggle->IsOn());
}

// Its object is there while the player can't pay for a moving emote.
class ShowIfNotEnoughChargesAnimEmote : public KivoBehaviour {
public:
    void Inject(Container& c) override { c(charges); }
    void Start() override {
        charges->OnChargesChange.Subscribe(this, &ShowIfNotEnoughChargesAnimEmote::Refresh);
        // The event tells only of changes, so the state at the start has to be set by hand.
        Refresh();
    }
    // Charges that exactly match the price are enough and hide it, just as ItemSelected lets them
    // through.
    void Refresh() { SetActive(charges->TotalCharges() < PredefinedChat::AnimatedEmoteCost()); }

private:
    ChargesManager* charges = nullptr;
};

KIVO_COMPONENT(ShowIfNotEnoughChargesAnimEmote)

}
