/*
 * Offers the coins of one challenge as they are or, after an advert, multiplied, and sends the
 * choice to QuestManager as a claim. Initialize has to run before Start, which fills the texts
 * from the quest and wires the buttons. Both buttons end in Claim, whose answer runs one of the
 * stored callbacks and then closes the dialog. claimSent settles who reports a failure: the fading
 * dialog before a claim, the claim's answer after it.
 */
#include "game/features/quests/QuestBonusDialog.h"

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/features/adverts/rewarded/WaitForAdManager.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/Translator.h"
#include "game/services/analytics/Analytics.h"
#include "game/ui/dialogs/IDialog.h"

namespace kivo {

KIVO_COMPONENT(QuestBonusDialog)

void QuestBonusDialog::Describe(Fields& f) {
    f("_claimButton", _claimButton)("_claimDoubleButton", _claimDoubleButton)("normalAmountText", normalAmountText);
    f("doubledAmountText", doubledAmountText)("doubleText", doubleText);
}

void QuestBonusDialog::Inject(Container& c) {
    c(dialog, questManager, waitForAdManager);
}

void QuestBonusDialog::Initialize(int slotNo, Shared<Quest> quest, QuestManager::Claimed onSuccess, Callback<> onFail) {
    _initialized = true;
    _questSlot = slotNo;
    _quest = std::move(quest);
    _onSuccess = std::move(onSuccess);
    _onFail = std::move(onFail);
    dialog->OnFadingOut.Subscribe(this, [this] {
        if (!claimSent)
            _onFail();
    });
}

void QuestBonusDialog::Start() {
    if (!_quest) {
        Log::Error(_initialized ? "Quest not set during initialize."
                                : "QuestBonusDialog not initialized - please initialize it after spawning the dialog.");
        return dialog->CloseDialog();
    }
    constexpr int doubled = QuestManager::QUEST_BONUS_MULTIPLIER;
    normalAmountText->SetText(GameUtil::FormatChips(_quest->RewardCoins));
    doubledAmountText->SetText(GameUtil::FormatChips(_quest->RewardCoins * doubled));
    doubleText->SetText(Translator::T("DAILY_BONUS_DOUBLE_TEXT_3", doubled));

    _claimButton->OnClick(this, [this] { Claim(1); });
    _claimDoubleButton->OnClick(this, [this] {
        // Both buttons stay off while the advert runs, so the plain reward can't be claimed
        // meanwhile; only the advert's failure turns them on again.
        AllowChoice(false);
        waitForAdManager->Show("QuestBonusDialog_ChoiceDialog", {this, [this] { Claim(doubled); }},
                               {this, [this] { AllowChoice(true); }}, &Owner());
    });
}

void QuestBonusDialog::AllowChoice(bool allowed) {
    _claimButton->SetInteractable(allowed);
    _claimDoubleButton->SetInteractable(allowed);
}

void QuestBonusDialog::Claim(int multiplier) {
    // An advert may end after the dialog was closed. _onFail has run by then, and a claim would
    // report a second result.
    if (dialog->CurrentState() == DialogState::FADING_OUT)
        return;
    AllowChoice(false);
    claimSent = true;
    AnalyticsParameters parameters{{"QuestType", QuestType(_quest->QuestType)},
                                   {"RewardCoins", std::int64_t(_quest->RewardCoins)}};
    if (multiplier > 1) {
        parameters.emplace_back("Multiplier", multiplier);
        // Stored before the request goes out, so the earned doubling outlives a restart until
        // QuestManager::TakeClaim clears it.
        QuestManager::SetUpgradedRewardSlot(_questSlot);
    }
    Analytics::Event(multiplier > 1 ? "QuestRewardRewardedClicked" : "QuestRewardNormalClicked", parameters);

    // The handlers hold copies and not this, so they read no field of the component when the
    // answer comes late.
    const Callback<> close(dialog.Get(), &IDialog::CloseDialog);
    questManager->ClaimQuest(
        _questSlot, multiplier,
        [close, onSuccess = _onSuccess](const Shared<Quest>& next, std::int64_t coins) {
            onSuccess(next, coins);
            close();
        },
        [close, onFail = _onFail] {
            onFail();
            close();
        });
}

}
