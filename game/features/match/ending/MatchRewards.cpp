/*
 * Keeps a picture of the player's account from before the payout and replays the earnings on top
 * of it. GameKnownRewardsStorage refreshes its numbers during play and freezes them once the
 * winnings are announced. MatchWinRewardsDisplay::Start then reads those numbers and the result,
 * holds the coin text and the experience bar at the old values, and schedules the flights and
 * token drops. The first particle that lands starts the coin count or releases the bar. The result
 * must have arrived before the display starts.
 */
#include "game/features/match/ending/MatchRewards.h"
#include "engine/motion/Tween.h"
#include "game/features/match/playing/NetworkGameControllerBase.h"
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/net/MainServerConnection.h"
#include "game/player/inventory/PiggyBankInfoRepresentation.h"
#include "game/player/inventory/giftboxes/WinPointManager.h"
#include "game/player/portraits/views/UserXpBar.h"
#include "game/services/account/UserExpRepresentation.h"
#include "game/services/account/UserRepStorage.h"
#include "game/ui/earning/EarningTarget.h"
#include "game/ui/earning/ParticleFlight.h"
#include "protocol/clients/UserService.h"

namespace kivo {

KIVO_COMPONENT(MatchWinRewardsDisplay)

static Shared<DataGameServer::GameWonPerSeatData> EarningsOf(const DataGameServer::GameWonEvt& won, int seat) {
    // A seat without an entry gets a new, empty record, so callers can read earnings without
    // checking for null.
    return seat < std::ssize(won.PerSeatData) ? won.PerSeatData[seat]
                                              : Shared<DataGameServer::GameWonPerSeatData>::New();
}

// --- before the result

void GameKnownRewardsStorage::Initialize() {
    StoreCurrentData();
    const auto* settings = container->Get<GameLaunchSettings>();
    // The game ended before this scene was set up, so the account already holds the payout. The
    // earnings are taken off again: 1,200 coins with 200 earned give 1,000 as the value before.
    // The floor of 0 covers an account that has since been spent down. Nothing can change any
    // more, hence no subscriptions.
    if (const auto& end = settings->NetworkGameState->WinState; end && end->GameWonEvt) { // while the player was away
        const auto earned = EarningsOf(*end->GameWonEvt, settings->Player1.SeatId);
        Coins = std::max<std::int64_t>(0, Coins - earned->CoinEarnings);
        WinPoints = std::max(0, WinPoints - earned->WinPointEarnings);
        return;
    }

    auto* game = container->Get<GameController>();
    // Refreshed at each of these points, so the numbers are recent when the result comes.
    game->OnControllerTurnDone.Subscribe(this, &GameKnownRewardsStorage::StoreCurrentData);
    game->OnGameStarted.Subscribe(this, &GameKnownRewardsStorage::StoreCurrentData);
    container->Get<MainServerConnection>()->UserService->OnCoinsChanged.Subscribe(
        this, [this](const DataMainServer::User::CoinsChangedEvt& event) {
            // From here on the account contains the winnings. The flag stops StoreCurrentData from
            // taking them as the old value, which would count them twice in the display.
            if (event.Reason == DataMainServer::CoinChangeReason::BET_GAME_WIN)
                isPaidOut = true;
            else if (event.Reason == DataMainServer::CoinChangeReason::BET_GAME_START && !isPaidOut)
                Coins = event.CoinsAfter;
        });
}

void GameKnownRewardsStorage::StoreCurrentData() {
    const UserRepRef user = container->Get<UserRepStorage>()->UserRepData();
    // Without a user, or after the payout, the last stored values stay as they are.
    if (!user || isPaidOut)
        return;
    const auto* experience = container->Get<UserExpRepresentation>();
    Coins = user->Coins;
    Level = experience->Level();
    Xp = experience->Exp();
    XpToLevelUp = experience->ExpToLevelUp();
    WinPoints = container->Get<WinPointManager>()->WinPoints;
}

// --- what was earned

void MatchWinRewardsDisplay::Describe(Fields& f) {
    f("sourceCoinsContainer", sourceCoinsContainer).Required()("sourceCoinsText", sourceCoinsText).Required();
    f("sourceXpContainer", sourceXpContainer).Required()("sourceXpText", sourceXpText).Required();
    f("coinParticles", coinParticles)("piggyBankCoinParticles", piggyBankCoinParticles)("xpParticles", xpParticles);
    f("userCoinText", userCoinText)
        .Required()("userXpBar", userXpBar)
        .Required()("xpParticlesTarget", xpParticlesTarget)
        .Required();
    f("piggyBankButton", piggyBankButton)
        .Required()("_piggyFullText", _piggyFullText)
        .Required()("_piggyGlow", _piggyGlow)
        .Required();
    f("_piggyCoinsText", _piggyCoinsText).Required()("_piggyCoinsGo", _piggyCoinsGo).Required();
    f("winTokens", winTokens).Required()("matchWinSounds", matchWinSounds).Required();
}

void MatchWinRewardsDisplay::Inject(Container& c) {
    container = &c;
    c(known, sounds);
}

void MatchWinRewardsDisplay::Start() {
    constexpr float piggyBankAfter = 2.7f;
    const auto mine = EarningsOf(*container->Get<NetworkGameControllerBase>()->GameWonEvt(),
                                 container->Get<GameLaunchSettings>()->Player1.SeatId);
    const bool hasCoins = mine->CoinEarnings > 0, hasXp = mine->XpEarnings > 0;
    sourceCoinsText->SetText(GameUtil::FormatWithCommas(mine->CoinEarnings));
    sourceXpText->SetText(GameUtil::FormatWithCommas(mine->XpEarnings));
    sourceCoinsContainer->SetActive(hasCoins);
    sourceXpContainer->SetActive(hasXp);
    _piggyCoinsGo->SetActive(false);
    ShowTokens(mine->WinPointEarnings);

    // Computed from the stored numbers, not from the account: 1,000 known and 200 earned count up
    // to 1,200, whatever else the account has received meanwhile.
    coinsTarget = known->Coins + mine->CoinEarnings;
    if (hasCoins) {
        // The pause comes before the old value is set and keeps the text there until the coins
        // land; OnDestroy lifts it.
        userCoinText->SetPaused(true);
        userCoinText->SetVisibleCurrency(known->Coins);
        RunAfter(DELAY, {this, [this] { AnimateEarnedCoins(&sourceCoinsContainer->GetTransform()); }});
    }
    if (hasXp) {
        userXpBar->SetPaused(true);
        userXpBar->SetVisible(known->Level, known->Xp, known->XpToLevelUp, true);
        // Experience leaves together with the coins, so it pops aloud only when no coins do.
        RunAfter(DELAY, {this, [this, hasCoins] { FlyExperience(!hasCoins); }});
    }
    // The share flies out of the coin container, which is hidden without coins. At 2.7 seconds it
    // leaves 1.1 seconds after the main flight.
    if (hasCoins && mine->CoinPiggyBankEarnings > 0)
        RunAfter(piggyBankAfter, {this, &MatchWinRewardsDisplay::FlyToPiggyBank});
}

void MatchWinRewardsDisplay::OnDestroy() {
    // The text may be gone first when the scene is taken down. If it is still there, it has to
    // leave the paused state that Start put it in.
    if (userCoinText)
        userCoinText->SetPaused(false);
}

Ref<ShakeOnParticleHit> MatchWinRewardsDisplay::Fly(const TemplatePath& pieces, const Ref<Transform>& source,
                                                    const Ref<Transform>& target) {
    const auto flight = container->Instantiate<ShakeOnParticleHit>(pieces.Path());
    flight->Set(*source, *target, target);
    return flight;
}

void MatchWinRewardsDisplay::AnimateEarnedCoins(const Ref<Transform>& source) {
    FlyCoins(source, [this] { return coinsTarget; });
}

void MatchWinRewardsDisplay::AnimateCoinsToActualValue(const Ref<Transform>& source) {
    // Read when the first coin lands, not when the flight begins, so coins credited during the
    // flight are included.
    FlyCoins(source, [this]() -> std::int64_t { return container->Get<UserRepStorage>()->UserRepData()->Coins; });
}

void MatchWinRewardsDisplay::FlyCoins(const Ref<Transform>& source, std::function<std::int64_t()> goal) {
    constexpr float countSeconds = 0.75f;
    const auto flight = Fly(coinParticles, source, userCoinText->AnimationTarget());
    flight->OnParticleSpawned.Subscribe(this, [this] { sounds->AudioCoinPop->Play(); });
    flight->OnTargetScaled.Subscribe(this, [this] { sounds->AudioCoinHitBar->Play(); });
    flight->OnFirstParticleHit.Subscribe(this, [this, goal = std::move(goal)] {
        matchWinSounds->StopDrumRoll();
        // The count starts from the number now visible, so a later flight goes on from where an
        // earlier one has got to. A text that is not paused is left alone.
        if (userCoinText->Paused())
            Tween::To([this] { return userCoinText->VisibleCurrency(); },
                      [this](std::int64_t coins) { userCoinText->SetVisibleCurrency(coins); }, goal(), countSeconds,
                      this)
                .Ease(Ease::OutSine);
    });
}

void MatchWinRewardsDisplay::FlyExperience(bool withSound) {
    const auto flight = Fly(xpParticles, &sourceXpContainer->GetTransform(), xpParticlesTarget);
    if (withSound)
        flight->OnParticleSpawned.Subscribe(this, [this] { sounds->AudioXPPop->Play(); });
    // Experience is not counted up here: the end of the pause hands the bar back to its own
    // display.
    flight->OnFirstParticleHit.Subscribe(this, [this] { userXpBar->SetPaused(false); });
}

void MatchWinRewardsDisplay::FlyToPiggyBank() {
    const auto flight = Fly(piggyBankCoinParticles, &sourceCoinsContainer->GetTransform(), piggyBankButton);
    flight->OnParticleSpawned.Subscribe(this, [this] { sounds->AudioCoinPop->Play(); });
    flight->OnTargetScaled.Subscribe(this, [this] {
        sounds->AudioCoinHitBar->Play();
        // The target can be scaled by more than one hit; the panel opens on the first and the
        // sound plays on each.
        if (!std::exchange(hasShownPiggyBank, true))
            ShowPiggyBank();
    });
}

void MatchWinRewardsDisplay::ShowPiggyBank() {
    constexpr float amountStays = 4.75f, fullStays = 2;
    const auto* piggyBank = container->Get<PiggyBankInfoRepresentation>();
    if (!piggyBank->PiggyBankInfo)
        return;
    _piggyCoinsGo->SetActive(true);
    _piggyCoinsText->SetText(GameUtil::FormatChips(piggyBank->PiggyBankInfo->PiggyBankTotalCoins));
    RectTransform& amount = _piggyCoinsGo->GetTransform().Child(0).Owner().GetRect();
    // Moves the child left by its own width. The slide starts after 4.75 seconds and takes 0.35,
    // so the panel is switched off after about 5.1 seconds.
    Tween::AnchoredX(amount, -amount.GetRect().Width(), 0.35f)
        .Relative()
        .Delay(amountStays)
        .Ease(Ease::OutSine)
        .OnComplete(this, [this] { _piggyCoinsGo->SetActive(false); });
    if (!piggyBank->IsPiggyFull())
        return;

    // Fades in within a quarter second, begins to fade out at 2 seconds and is invisible at 2.5.
    // The object stays active.
    const auto flash = [](const auto& shown) {
        shown->SetActive(true);
        Tween::Fade(shown, 1, 0.25f).From(0.0f).Ease(Ease::InSine);
        Tween::Fade(shown, 0, 0.5f).Delay(fullStays).Ease(Ease::OutSine);
    };
    flash(_piggyFullText);
    flash(_piggyGlow);
    Tween::AnchoredX(_piggyFullText->GetRect(), 300, 0.75f).FromOffset().Ease(Ease::OutSine);
}

void MatchWinRewardsDisplay::ShowTokens(int earnings) {
    constexpr float firstAfter = 2.1f, every = 0.8f;
    // Both ends are held between 0 and the maximum. With 2 known, 3 earned and a maximum of at
    // least 5, before is 2 and now is 5: tokens 2, 3 and 4 drop after 2.1, 2.9 and 3.7 seconds.
    const int before = std::max(0, known->WinPoints),
              now = std::min(before + std::clamp(earnings, 0, WinPointManager::MaxWinPoints),
                             WinPointManager::MaxWinPoints);
    for (int i = before; i < std::ssize(winTokens); ++i)
        winTokens[static_cast<std::size_t>(i)]->SetActive(false);
    // The row is laid out in the scene and may hold fewer tokens than the maximum, so its size
    // limits the index as well.
    for (int i = before; i < std::min<int>(now, static_cast<int>(winTokens.size())); ++i)
        RunAfter(firstAfter + every * static_cast<float>(i - before), Callback<>(this, [this, i] { DropToken(i); }));
}

void MatchWinRewardsDisplay::DropToken(int index) {
    constexpr float jump = 60, seconds = 0.25f;
    SceneObject& token = *winTokens[static_cast<std::size_t>(index)];
    token.SetActive(true);
    RectTransform& rect = token.GetRect();
    // The resting place is read before the token is lifted, since the drop has to end there.
    const Vec2 place = rect.AnchoredPosition();
    rect.SetLocalScale(Vec3(0));
    rect.SetAnchoredPosition(place + Vec2(0, jump));
    auto drop = Tween::Sequence()
                    .Append(Tween::Scale(rect, 3, seconds).Ease(Ease::InSine))
                    .Interval(0.3f)
                    .Append(Tween::Scale(rect, 1, seconds).Ease(Ease::InCubic))
                    .Join(Tween::AnchoredPosition(rect, place, seconds).Ease(Ease::InCubic));
    // The landing is at 0.25 + 0.3 + 0.25 = 0.8 seconds, and the row is punched from then on, 0.05
    // seconds apart. For index 2, tokens 0, 1 and 2 follow at 0.8, 0.85 and 0.9. Changing a
    // duration above means changing this offset too.
    for (int i = 0; i <= index; ++i)
        drop.Insert(0.3f + 2 * seconds + 0.05f * static_cast<float>(i),
                    Tween::PunchScale(winTokens[static_cast<std::size_t>(i)], Vec3(0.2f), 0.15f));
    // Ties the sequence to this display, whose tokens it moves.
    drop.LinkTo(this);
}

}
