/*
 * Holds the sounds of the card table, of dialogs and of coins and charges as assets whose fields
 * are filled through Describe. The table's bank stands behind two interfaces, so a dialog can
 * depend on its two fades alone. Some sounds are played by the bank itself, and those of cards are
 * panned first by where the card appears on the screen. Others are only handed out, and the caller
 * plays them. The two banks for coins and earnings play nothing themselves.
 */
#pragma once
#include "engine/core/Container.h"
#include "game/foundation/audio/AudioUnit.h"

namespace kivo {

// The sounds with which dialogs come and go.
struct IDialogAudioPlayer {
    virtual ~IDialogAudioPlayer() = default;
    virtual void PlayDialogFadeIn() = 0;
    virtual void PlayDialogFadeOut() = 0;
};

// The card table's sounds. Those of cards come from where the card is seen.
struct IInGameAudioPlayer {
    virtual ~IInGameAudioPlayer() = default;
    virtual void CardPickedFromHand(Vec3 worldPosition) = 0;
    virtual void CardPickedFromPile(Vec3 worldPosition) = 0;
    virtual void CardPlacedToHand(Vec3 worldPosition) = 0;
    virtual void CardThrownToPile(Vec3 worldPosition) = 0;
    virtual void PlayActionDenied() = 0;
    virtual void PlayActionDeniedSubtle() = 0;
    // The same two signatures stand in IDialogAudioPlayer. InGameAudioPlayer overrides each of
    // them once, and that one body answers calls through either interface.
    virtual void PlayDialogFadeIn() = 0;
    virtual void PlayDialogFadeOut() = 0;
    virtual void PlayOpponentStartGame() = 0;
    virtual void PlayStartGame() = 0;
    virtual void Turn(bool player) = 0;
    // From here on the sounds are handed out and not played, which leaves the moment and the
    // manner to the caller. The result refers to the bank's own field, so it must not outlive the
    // bank.
    virtual const AssetRef<AudioUnit>& RoundStartStackDrop() const = 0;
    virtual const AssetRef<AudioUnit>& RoundStartStackMoveToStock() const = 0;
    virtual const AssetRef<AudioUnit>& RoundStartStackShuffle() const = 0;
    // A bare clip, unlike its neighbours: it has to be given to something that plays clips, such
    // as an audio source.
    virtual const std::shared_ptr<AudioClip>& CollectCardsFromTable() const = 0;
    virtual const AssetRef<AudioUnit>& CardSortShuffle() const = 0;
    virtual const AssetRef<AudioUnit>& CardSortNoOp() const = 0;
    virtual const AssetRef<AudioUnit>& CardSortPositive() const = 0;
    virtual const AssetRef<AudioUnit>& GroupBreak() const = 0;
};

// The bank behind both: content/audio/InGameAudioPlayer.xml.
class InGameAudioPlayer : public Asset, public IInGameAudioPlayer, public IDialogAudioPlayer {
public:
    using Implements = Interfaces<IInGameAudioPlayer, IDialogAudioPlayer>;
    static constexpr char resource[] = "Audio/InGameAudioPlayer";

    void Describe(Fields& f) override;
    // Static, so that other sounds can be panned by the same rule without a bank at hand.
    static float GetStereoPanning(Vec3 worldPosition);

    // The pan is worked out once, when the sound starts. A card that moves on afterwards does not
    // take its sound along.
    void CardPickedFromHand(Vec3 position) override { PlayAt(cardPickedFromHand, position); }
    void CardPickedFromPile(Vec3 position) override { PlayAt(cardPickedFromPile, position); }
    void CardPlacedToHand(Vec3 position) override { PlayAt(cardPlacedToHand, position); }
    void CardThrownToPile(Vec3 position) override { PlayAt(cardThrownToPile, position); }
    // The units are used without a check, here and below, which relies on Describe marking each of
    // them Required.
    void PlayActionDenied() override { actionDenied->Play(); }
    void PlayActionDeniedSubtle() override { actionDeniedSubtle->Play(); }
    void PlayDialogFadeIn() override { dialogFadeIn->Play(); }
    void PlayDialogFadeOut() override { dialogFadeOut->Play(); }
    void PlayOpponentStartGame() override { opponentStartGame->Play(); }
    void PlayStartGame() override { startGame->Play(); }
    // True plays turnPlayer, false plays turnAI.
    void Turn(bool player) override { (player ? turnPlayer : turnAI)->Play(); }
    const AssetRef<AudioUnit>& RoundStartStackDrop() const override { return roundStartStackDrop; }
    const AssetRef<AudioUnit>& RoundStartStackMoveToStock() const override { return roundStartStackMoveToStock; }
    const AssetRef<AudioUnit>& RoundStartStackShuffle() const override { return roundStartStackShuffle; }
    const std::shared_ptr<AudioClip>& CollectCardsFromTable() const override { return collectCardsFromTable; }
    const AssetRef<AudioUnit>& CardSortShuffle() const override { return cardSortShuffle; }
    const AssetRef<AudioUnit>& CardSortNoOp() const override { return cardSortNoOp; }
    const AssetRef<AudioUnit>& CardSortPositive() const override { return cardSortPositive; }
    const AssetRef<AudioUnit>& GroupBreak() const override { return groupBreak; }

private:
    // The one path for all four card sounds. Only the pan is given; the first two arguments stay
    // empty.
    static void PlayAt(const AssetRef<AudioUnit>& unit, Vec3 position) {
        unit->Play({}, {}, GetStereoPanning(position));
    }

    AssetRef<AudioUnit> cardPickedFromHand, cardPickedFromPile, cardPlacedToHand, cardThrownToPile;
    AssetRef<AudioUnit> turnPlayer, turnAI, dialogFadeIn, dialogFadeOut, actionDenied, actionDeniedSubtle;
    AssetRef<AudioUnit> startGame, opponentStartGame;
    AssetRef<AudioUnit> roundStartStackDrop, roundStartStackMoveToStock, roundStartStackShuffle;
    AssetRef<AudioUnit> cardSortShuffle, cardSortNoOp, cardSortPositive, groupBreak;
    // The only plain clip in this bank; all the others are AudioUnits.
    std::shared_ptr<AudioClip> collectCardsFromTable;
};

// Coins and experience flying to where they are counted.
class CoinAudioResources : public Asset {
public:
    static constexpr char resource[] = "Audio/CoinAudioResources";
    void Describe(Fields& f) override;
    // Public, as users take the units straight from the asset. A new one also needs its entry in
    // Describe, or it stays unfilled.
    AssetRef<AudioUnit> AudioCoinSpawn, AudioCoinHitBar, AudioCoinPop, AudioXPPop;
};

// What the counters play while coins or charges arrive.
class EarningSounds : public Asset {
public:
    static constexpr char resource[] = "Audio/EarningSounds";
    void Describe(Fields& f) override;
    // Coins come as AudioUnits, which can play themselves, and charges as bare clips, so callers
    // have to treat the two pairs differently.
    const AssetRef<AudioUnit>& AudioCoinSpawn() const { return _audioCoinSpawn; }
    const AssetRef<AudioUnit>& AudioCoinHitBar() const { return _audioCoinHitBar; }
    const std::shared_ptr<AudioClip>& AudioChargeEarned() const { return _audioChargeEarned; }
    const std::shared_ptr<AudioClip>& AudioChargeRejected() const { return _audioChargeRejected; }

private:
    // Filled by Describe under keys that include the leading underscore.
    AssetRef<AudioUnit> _audioCoinSpawn, _audioCoinHitBar;
    std::shared_ptr<AudioClip> _audioChargeEarned, _audioChargeRejected;
};

}
