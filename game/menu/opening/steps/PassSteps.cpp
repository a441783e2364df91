/*
 * Queues what the battle pass and a watched quest advert have left to show. The first step claims
 * the old pass's rewards at once and leaves hasUncollectedPassRewards set on the shared
 * MenuOpening. The steps for the free wheel, the bought wheel and the scratch card read that flag,
 * so it has to run before them.
 */
#include "engine/draw/Screen.h"
#include "game/features/battle_pass/SeasonEnd.h"
#include "game/features/battle_pass/selling/PassDialogs.h"
#include "game/menu/opening/steps/Steps.h"
#include "game/ui/earning/EarningAnimations.h"
#include "game/ui/earning/EarningAnimatorManager.h"

namespace kivo {

// What was left on the last season's pass. Its tickets are used up unseen, and no giftbox opens before its dialog.
void opening::UncollectedPassRewards(MenuOpening& o) {
    using Dialog = BattlePassUncollectedRewardsDialog;
    for (const auto& news : o.Notifications(PersistentNotificationType::UncollectedBattlePassRewards)) {
        // exchange returns the old value, so claiming and adding the stopper happen for the first
        // notification alone: three of them give one claim, one handler and three dialogs.
        if (!std::exchange(o.hasUncollectedPassRewards, true)) {
            Dialog::ClaimAllRewards(*o.scene);
            o.Get<GiftboxManager>()->AddHandler(o.Get<GiftboxStopper>(), 5);
        }
        o.queue->AddDialog(o.Dialog<Dialog>(Dialog::resource, [news](Dialog& dialog) { dialog.Set(news, false); }));
    }
    // Queued behind the dialogs above, so the stopper stays in place until they have had their
    // turn.
    if (o.hasUncollectedPassRewards)
        o.queue->AddAction([&o] { o.Get<GiftboxManager>()->RemoveHandler(o.Get<GiftboxStopper>()); });
}

// A challenge whose advert was watched.
void opening::DoubledQuestReward(MenuOpening& o) {
    const int slot = QuestManager::UpgradedRewardSlot();
    if (slot == -1)
        return;
    const auto showCoins = [&o](const Shared<Quest>&, std::int64_t coins) {
        o.Get<EarningAnimatorManager>()->PlayEarning(
            {.earningKind = &o.Get<EarningKinds>()->Coins,
             .count = coins,
             .sourceScreenPosition = Vec2(Screen::Width(), Screen::Height()) / 2.0f,
             .animationToUse = o.Get<EarningAnimations>()->SmallCircleCoinsAnimation()});
    };
    o.queue->AddAction([&o, slot, showCoins] {
        o.Get<QuestManager>()->ClaimQuest(slot, QuestManager::QUEST_BONUS_MULTIPLIER, {o.queue.Get(), showCoins}, {});
    });
    o.queue->AddDelay(3);
}

// A new season, or its ticket.
void opening::BattlePass(MenuOpening& o) {
    if (!o.fresh || !o.ShowsOffers() || !o.Get<BattlePassHelper>()->CanDisplayEvent())
        return;
    PassPrompts* prompts = o.Get<PassPrompts>();
    if (prompts->ShouldShowInfo())
        o.queue->AddDialog(prompts->GetCurrentPassTable() ? "UI/SeasonPassNewTableDialog"
                                                          : BattlePassInfoDialog::resource);

    // The dialog is marked as shown when the queue creates it, not when it is queued. The inner
    // lambda copies what it needs, because this step has returned by then; shownKey is copied as a
    // pointer, so its text has to stay alive.
    const auto offer = [&](std::string dialog, const char* limiterKey, const char* shownKey) {
        o.queue->AddDialogLimited(BehaviourDialog::Create([=, dialogs = o.dialogs] {
                                      prompts->MarkShown(shownKey);
                                      return dialogs->CreateDialog(dialog);
                                  }),
                                  limiterKey);
    };
    // At most one offer is queued, the first that is due: if mid-season and boost both are, the
    // mid-season one goes in. Two branches share a dialog but have their own limiter and shown
    // keys.
    if (prompts->ShouldShowDialogOnStart())
        offer(SeasonPassPurchaseDialogName::Get(), "sppurchase", PassPrompts::PurchaseKey);
    else if (prompts->ShouldShowDialogOnStartMidSeason())
        offer(SeasonPassPurchaseDialogName::GetMidSeason(), "spmidseason", PassPrompts::MidSeasonKey);
    else if (prompts->ShouldShowDialogOnStartBeforeSeasonEnd())
        offer(SeasonPassPurchaseDialogName::GetMidSeason(), "spbeforeend", PassPrompts::SeasonEndKey);
    else if (prompts->ShouldShowBoost())
        offer(SeasonPassPurchaseDialogName::Boost, "spboost", PassPrompts::BoostKey);
}

}
