/*
 * Opens the dialog in which cards are scratched one after another, from the menu button or from
 * the event's popup, and plays music while it is open. Both ways in end at ShowScratchCard, which
 * builds a card from the template for its tier and shows it. Later cards come from CreateNext,
 * which takes the tier from ScratchCardManager.
 */
#include "game/features/rewards/scratch_cards/ScratchCardContainerDialog.h"
#include "game/features/rewards/scratch_cards/ScratchCardDialogItem.h"
#include "game/foundation/audio/GameAudioMixerGroupsData.h"
#include "game/localization/Translator.h"
#include "game/services/analytics/Analytics.h"
#include "game/services/menu_queue/StartSequence.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_ASSET(ScratchCardPrefabs)
KIVO_COMPONENT(ScratchCardMusic)
KIVO_COMPONENT(ScratchCardContainerDialog)
KIVO_COMPONENT(ScratchCardButton)
KIVO_COMPONENT(ScratchPopupDialog)

void ScratchCardPrefabs::Describe(Fields& f) {
    f("_freeScratchCard", _freeScratchCard).Required()("_paidScratchCards", _paidScratchCards).Required();
}

// Paid tiers start at 1 and the list at 0. With three paid templates, tier 1 takes index 0, and
// tier 5 is cut to 3 and takes index 2. An empty paid list makes at() throw for any paid tier.
const TemplatePath& ScratchCardPrefabs::Get(int tier) const {
    return tier <= 0 ? _freeScratchCard
                     : _paidScratchCards.at(std::min<std::size_t>(tier, _paidScratchCards.size()) - 1);
}

void ScratchCardMusic::Describe(Fields& f) {
    f("clip", clip).Required()("audioMixer", audioMixer).Required();
}

void ScratchCardMusic::Awake() {
    thisSnapshot = audioMixer->FindSnapshot("ScratchCardMusic");
    audioSource = Owner().AddComponent<AudioSource>();
    audioSource->clip = clip;
    audioSource->loop = true;
    audioSource->output = groupsData->ScratchCard;
}

Ref<ScratchCardContainerDialog> ScratchCardContainerDialog::Open(DialogManager& dialogManager) {
    return dialogManager.CreateDialog<ScratchCardContainerDialog>();
}

void ScratchCardContainerDialog::Describe(Fields& f) {
    RewardGameDialog::Describe(f);
    f("_scratchCardPrefabs", _scratchCardPrefabs).Required();
}

void ScratchCardContainerDialog::Inject(Container& c) {
    RewardGameDialog::Inject(c);
    c(music, manager, claim);
}

void ScratchCardContainerDialog::Awake() {
    RewardGameDialog::Awake();
    music->Play();
}

Ref<DialogFadeTo> ScratchCardContainerDialog::ShowScratchCard(int tier, const std::string& source, WheelOrigin origin) {
    Show(CreateCard(tier, source, origin));
    return dialog;
}

Ref<RewardGame> ScratchCardContainerDialog::CreateCard(int tier, const std::string& source, WheelOrigin origin) {
    const auto card = Create<ScratchCardDialogItem>(_scratchCardPrefabs->Get(tier));
    card->Set(tier, source);
    // The origin is kept on the shared claim and not on the card, so each new card overwrites the
    // one before.
    claim->SetOrigin(origin);
    return card;
}

Ref<RewardGame> ScratchCardContainerDialog::CreateNext() {
    // A successful claim has already raised the remembered tier, so after the free card this gives
    // tier 1. ClampTier deals with a tier past the last.
    return CreateCard(manager->CurrentTier(), "Previous scratchcard", WheelOrigin::BASIC_WHEEL);
}

void ScratchCardContainerDialog::OnClosing() {
    // Awake starts the music once for the whole dialog, so it plays on between cards and ends
    // here.
    if (music)
        music->Stop();
}

void ScratchCardButton::Describe(Fields& f) {
    f("_button", _button).Required()("_setDialogFadeOut", _setDialogFadeOut);
}

void ScratchCardButton::Inject(Container& c) {
    c(dialogManager, manager);
}

void ScratchCardButton::Start() {
    _button->OnClick(this, [this] {
        Analytics::Event("ScratchcardOffer_ButtonClicked");
        // The tier is read at the click, not in Start, because it may have changed while the menu
        // was open.
        const Ref<DialogFadeTo> dialog =
            ScratchCardContainerDialog::Open(*dialogManager)
                ->ShowScratchCard(manager->CurrentTier(), "MenuOffer", WheelOrigin::BASIC_WHEEL);
        if (_setDialogFadeOut)
            dialog->SetFadeOutTransform(&_button->GetRect());
    });
}

void ScratchPopupDialog::Describe(Fields& f) {
    f("_startButton", _startButton).Required()("_text", _text).Required();
}

void ScratchPopupDialog::Inject(Container& c) {
    scene = &c;
    c(dialog, manager);
}

void ScratchPopupDialog::Start() {
    _startButton->OnClick(this, &ScratchPopupDialog::StartClicked);
    _text->SetText(Translator::T(manager->CurrentTier() > 0 ? "BUY_SCRATCHCARD_TEXT" : "COLLECT_UR_FREE_CARD"));
}

void ScratchPopupDialog::StartClicked() {
    // Blocked first, so that a second click can't queue a second dialog.
    _startButton->SetInteractable(false);
    dialog->CloseDialog();
    // The callback holds its own copies of what it needs and not this popup, which is being closed
    // and may be gone when the queue runs it. The tier is also read only then.
    scene->Get<StartSequence>()->InsertDialog(
        0, [dialogs = scene->Get<DialogManager>(), manager = manager]() -> Ref<IDialog> {
            return ScratchCardContainerDialog::Open(*dialogs)->ShowScratchCard(
                manager->CurrentTier(), "ScratchPopupDialog", WheelOrigin::SPINOMANIA);
        });
}

}
