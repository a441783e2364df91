/*
 * Declares the dialog that holds the scratch cards, its templates and music, and the two places
 * that open it. The dialog creates cards and hands them to its base class RewardGameDialog, which
 * it serves by overriding CreateNext, PauseBetweenGames and OnClosing. The button opens it
 * directly, while the popup leaves that to the start sequence.
 */
#pragma once
#include "engine/ui/Text.h"
#include "game/features/rewards/shared/RewardGame.h"
#include "game/features/rewards/shared/StoredChoices.h"
#include "game/foundation/audio/FeatureMusic.h"
#include "game/services/calendar/IGameEventOfferDialog.h"

namespace kivo {

class DialogManager;
class ScratchCardClaim;
class ScratchCardManager;

class ScratchCardPrefabs : public Asset {
public:
    void Describe(Fields& f) override;
    const TemplatePath& Get(int tier) const; // tiers beyond the last look like the last

private:
    TemplatePath _freeScratchCard;
    std::vector<TemplatePath> _paidScratchCards;
};

// Looping music with its own audio source, which Awake sets up without starting it. The container
// dialog calls Play and Stop.
class ScratchCardMusic : public FeatureMusic {
public:
    void Describe(Fields& f) override;
    void Awake() override;
    void Play() { Begin(); }
    void Stop() { End(); }

private:
    std::shared_ptr<AudioClip> clip;
};

// Every card is scratched here. After each comes the card of the next tier.
//
//   ScratchCardContainerDialog::Open(*dialogManager)->ShowScratchCard(tier, "BattlePass", claim->Origin());
class ScratchCardContainerDialog : public RewardGameDialog {
public:
    static constexpr char resource[] = "UI/SpecialOffers/Dialogs/ScratchCardsContainerDialog";
    static Ref<ScratchCardContainerDialog> Open(DialogManager& dialogManager);

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;

    // Returns the surrounding dialog and not the card, so that the caller can still set how it
    // fades out, as ScratchCardButton does.
    Ref<DialogFadeTo> ShowScratchCard(int tier, const std::string& source, WheelOrigin origin);

private:
    Ref<RewardGame> CreateCard(int tier, const std::string& source, WheelOrigin origin);
    Ref<RewardGame> CreateNext() override;
    float PauseBetweenGames() const override { return 0.55f; } // the old one has left by then
    void OnClosing() override;

    Ref<ScratchCardMusic> music;
    ScratchCardManager* manager = nullptr;
    ScratchCardClaim* claim = nullptr;
    AssetRef<ScratchCardPrefabs> _scratchCardPrefabs;
};

// In the menu.
class ScratchCardButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

private:
    Ref<DialogManager> dialogManager;
    ScratchCardManager* manager = nullptr;
    Ref<Button> _button;
    // When true, the dialog is given the button's rectangle for its fade-out. Describe lets each
    // placed button change this.
    bool _setDialogFadeOut = true;
};

// Announces the event.
class ScratchPopupDialog : public KivoBehaviour, public IGameEventOfferDialog {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

private:
    void StartClicked();

    // Kept from Inject because the start sequence and the dialog manager are looked up only at the
    // click.
    Container* scene = nullptr;
    Ref<IDialog> dialog;
    ScratchCardManager* manager = nullptr;
    Ref<Button> _startButton;
    Ref<Text> _text;
};

}
