/*
 * Shows what a finished network game has brought: coins, experience, win tokens, a new level and
 * the two players. During play GameKnownRewardsStorage keeps the latest coins and win points, and
 * MatchWinRewardsDisplay starts counting from these instead of from the account, which may already
 * hold the earnings. Coins then fly to a counter that stays paused until the display is destroyed,
 * while tokens drop one after another. GameEndLevelUp and MatchPlayersDisplay work independently
 * of both.
 */
#include "game/table/ending/MatchRewards.h"
#include "engine/motion/Tween.h"
#include "game/foundation/audio/InGameAudioPlayer.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/net/MainServerConnection.h"
#include "game/table/game/GameController.h"
#include "game/table/interfaces/NetworkGame.h"
#include "game/table/results/WinCounters.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/earning/ParticleFlight.h"
#include "protocol/clients/UserService.h"

namespace kivo {

KIVO_COMPONENT(PlayerCoinsCounter)
KIVO_COMPONENT(MatchWinRewardsDisplay)
KIVO_COMPONENT(GameEndLevelUp)
KIVO_COMPONENT(MatchPlayersDisplay)

// --- before the result

void GameKnownRewardsStorage::Inject(Container& c) {
    c(game).Optional(connection).Optional(localUser).Optional(winPoints);
}

void GameKnownRewardsStorage::Initialize() {
    // Without a network game nothing is subscribed or stored, so Coins and WinPoints keep their
    // initial values.
    if (!dynamic_cast<INetworkGame*>(game))
        return;
    game->OnControllerTurnDone.Subscribe(this, &GameKnownRewardsStorage::StoreCurrentData);
    game->OnGameStarted.Subscribe(this, &GameKnownRewardsStorage::StoreCurrentData);
    StoreCurrentData();
    if (connection)
        connection->UserService->OnCoinsChanged.Subscribe(this, &GameKnownRewardsStorage::OnCoinsChanged);
}

void GameKnownRewardsStorage::StoreCurrentData() {
    if (const UserRepRef user = UserRepOf(localUser))
        Coins = user->Coins;
    if (winPoints)
        WinPoints = winPoints->WinPoints();
}

void GameKnownRewardsStorage::OnCoinsChanged(const DataMainServer::User::CoinsChangedEvt& event) {
    // Only the first bet event is taken over at once. Changes for other reasons are passed over
    // here, so that winnings can still be counted up at the end.
    if (!betIsTaken && event.Reason == DataMainServer::CoinChangeReason::BET_GAME_START) {
        betIsTaken = true;
        Coins = event.CoinsAfter;
    }
}

void PlayerCoinsCounter::Inject(Container& c) {
    EarningTarget::Inject(c);
    c(kinds).Optional(localUser);
}

void PlayerCoinsCounter::Awake() {
    const UserRepRef user = UserRepOf(localUser);
    SetCurrency(user ? std::int64_t(user->Coins) : 0);
}

// --- what was earned

void MatchWinRewardsDisplay::Describe(Fields& f) {
    f("sourceCoinsContainer", sourceCoinsContainer).Required()("sourceCoinsText", sourceCoinsText).Required();
    f("sourceXpContainer", sourceXpContainer).Required()("sourceXpText", sourceXpText).Required();
    f("coinParticlesSource", coinParticlesSource)("userCoinText", userCoinText)("winTokens", winTokens);
    f("matchWinSounds", matchWinSounds)("coinParticles", coinParticles);
}

void MatchWinRewardsDisplay::Inject(Container& c) {
    // Kept for FlyCoins, which creates the particles long after injection, so the container has to
    // outlive this display.
    instantiator = &c;
    c(game, settings, known, sounds).Optional(localUser).Optional(winPoints);
}

void MatchWinRewardsDisplay::Start() {
    // The cast throws for any other kind of game, and the won event must have arrived before this
    // runs, as it is dereferenced here.
    const auto& seats = dynamic_cast<INetworkGame&>(*game).GameWonEvt()->PerSeatData;
    const int seat = settings->Player1.SeatId;
    // A seat past the end of the list gets a newly made record, so the lines below need no null
    // check.
    const Shared<DataGameServer::GameWonPerSeatData> mine = seat < std::ssize(seats)
        ? seats[static_cast<std::size_t>(seat)]
        : Shared<DataGameServer::GameWonPerSeatData>::New();
    sourceCoinsText->SetText(GameUtil::FormatWithCommas(mine->CoinEarnings));
    sourceXpText->SetText(GameUtil::FormatWithCommas(mine->XpEarnings));
    sourceCoinsContainer->SetActive(mine->CoinEarnings > 0);
    sourceXpContainer->SetActive(mine->XpEarnings > 0);

    // With 500 coins known and 200 earned, the counter is held at 500 and later runs up to 700.
    coinsTarget = known->Coins + mine->CoinEarnings;
    if (userCoinText) {
        userCoinText->SetPaused(true);
        userCoinText->SetVisibleCurrency(known->Coins);
    }
    ShowTokens(mine->WinPointEarnings);
    if (mine->CoinEarnings > 0 && coinParticlesSource)
        RunAfter(DELAY, Callback<>(this, [this] { AnimateEarnedCoins(coinParticlesSource); }));
}

void MatchWinRewardsDisplay::OnDestroy() {
    // The counter may outlive this display and would otherwise stay paused.
    if (userCoinText)
        userCoinText->SetPaused(false);
}

void MatchWinRewardsDisplay::AnimateEarnedCoins(const Ref<Transform>& source) {
    FlyCoins(source, [this] { return coinsTarget; });
}

void MatchWinRewardsDisplay::AnimateCoinsToActualValue(const Ref<Transform>& source) {
    // The account is asked when the first particle hits, not when the flight starts, so coins that
    // change in between are counted. Without a user the computed target serves.
    FlyCoins(source, [this] {
        const UserRepRef user = UserRepOf(localUser);
        return user ? std::int64_t(user->Coins) : coinsTarget;
    });
}

void MatchWinRewardsDisplay::FlyCoins(const Ref<Transform>& source, std::function<std::int64_t()> goal) {
    constexpr float countSeconds = 0.75f;
    if (!userCoinText || coinParticles.IsEmpty())
        return;
    const auto flight = instantiator->Instantiate<ShakeOnParticleHit>(coinParticles.Path());
    flight->OnParticleSpawned.Subscribe(this, [this] { sounds->AudioCoinPop->Play(); });
    flight->OnTargetScaled.Subscribe(this, [this] { sounds->AudioCoinHitBar->Play(); });
    flight->OnFirstParticleHit.Subscribe(this, [this, goal = std::move(goal)] {
        if (matchWinSounds)
            matchWinSounds->StopDrumRoll();
        // A counter that was released in the meantime is left alone. Otherwise it runs from the
        // number it shows now to the goal within 0.75 s.
        if (userCoinText->Paused())
            Tween::To([this] { return userCoinText->VisibleCurrency(); },
                      [this](std::int64_t coins) { userCoinText->SetVisibleCurrency(coins); }, goal(), countSeconds,
                      this)
                .Ease(Ease::OutSine);
    });
    // Comes last, so that all handlers are in place before the flight gets its source and target.
    flight->Set(*source, *userCoinText->AnimationTarget(), userCoinText->ScaleTarget());
}

void MatchWinRewardsDisplay::ShowTokens(int earnings) {
    constexpr float firstAfter = 2.1f, every = 0.8f;
    const int most = winPoints ? winPoints->MaxWinPoints() : static_cast<int>(winTokens.size());
    // With 2 points known, 2 earned and a maximum of 5, now is 4: the tokens from index 2 on are
    // hidden, then 2 and 3 drop after 2.1 and 2.9 s. With a maximum of 3 only token 2 drops.
    const int before = known->WinPoints, now = std::min(before + earnings, most);
    for (int i = before; i < std::ssize(winTokens); ++i)
        winTokens[static_cast<std::size_t>(i)]->SetActive(false);
    for (int i = before; i < std::min<int>(now, static_cast<int>(winTokens.size())); ++i)
        RunAfter(firstAfter + every * static_cast<float>(i - before), Callback<>(this, [this, i] { DropToken(i); }));
}

void MatchWinRewardsDisplay::DropToken(int index) {
    constexpr float jump = 60, seconds = 0.25f;
    SceneObject& token = *winTokens[static_cast<std::size_t>(index)];
    token.SetActive(true);
    RectTransform& rect = token.GetRect();
    // Read before the token is moved away below, as the drop has to end here.
    const Vec2 place = rect.AnchoredPosition();
    rect.SetLocalScale(Vec3(0));
    rect.SetAnchoredPosition(place + Vec2(0, jump));
    auto drop = Tween::Sequence()
                    .Append(Tween::Scale(rect, 3, seconds).Ease(Ease::InSine))
                    .Interval(0.3f)
                    .Append(Tween::Scale(rect, 1, seconds).Ease(Ease::InCubic))
                    .Join(Tween::AnchoredPosition(rect, place, seconds).Ease(Ease::InCubic));
    // The token lands after 0.25 + 0.3 + 0.25 = 0.8 s. From then on the row up to and including it
    // is punched, 0.05 s apart: for index 2 at 0.8, 0.85 and 0.9 s.
    for (int i = 0; i <= index; ++i)
        drop.Insert(0.3f + 2 * seconds + 0.05f * static_cast<float>(i),
                    Tween::PunchScale(winTokens[static_cast<std::size_t>(i)], Vec3(0.2f), 0.15f));
    drop.LinkTo(this);
}

// --- a new level

void GameEndLevelUp::Describe(Fields& f) {
    f("content", content)
        .Required()("animator", animator)
        .Required()("levelText", levelText)
        .Required()("delay", delay);
    f("successSound", successSound).Required()("lightningSound", lightningSound).Required();
    f("PlayLevelUpSound", &GameEndLevelUp::PlayLevelUpSound);
    f("PlayLightningSound", &GameEndLevelUp::PlayLightningSound);
}

void GameEndLevelUp::Start() {
    content->SetActive(false);
    RunAfter(delay, Callback<>(this, &GameEndLevelUp::ShowIfNew));
}

void GameEndLevelUp::ShowIfNew() {
    const auto time = level ? level->LastLevelUpTime() : std::nullopt;
    // The wait in Start counts towards the age: a level-up that is 4 s old by now is shown, one of
    // 10 s isn't. A time ahead of the local clock gives a negative age and counts as new.
    if (!time || DateTime::UtcNow() - *time >= TimeSpan::FromSeconds(10))
        return;
    levelText->SetText(std::to_string(level->Level()));
    content->SetActive(true);
    animator->Play("LevelUp");
}

// --- the players

void MatchPlayersDisplay::Describe(Fields& f) {
    f("myName", myName).Required()("myAvatar", myAvatar).Required();
    f("opponentName", opponentName).Required()("opponentAvatar", opponentAvatar).Required();
    f("myWinCountText", myWinCountText)("opponentWinCountText", opponentWinCountText);
    f("UI_ShowOpponent", &MatchPlayersDisplay::UI_ShowOpponent)("UI_ShowMe", &MatchPlayersDisplay::UI_ShowMe);
}

void MatchPlayersDisplay::Inject(Container& c) {
    c(network, dialogManager).Optional(winCounts).Optional(localUser).Optional(pictures);
}

void MatchPlayersDisplay::Start() {
    // Fills one player's side. Without a user the authored content stays, and without win counts
    // the number shown is 0.
    const auto show = [this](const UserRepRef& user, const Ref<Text>& name, const Ref<Image>& avatar,
                             const Ref<Text>& wins) {
        if (!user)
            return;
        name->SetText(ArabicSupportUtils::FixIfRtl(user->Name));
        if (pictures)
            pictures->ShowAvatar(avatar, user);
        if (wins)
            wins->SetText(std::to_string(winCounts ? winCounts->GetWinCount(user->UserId) : 0));
    };
    show(UserRepOf(localUser), myName, myAvatar, myWinCountText);
    show(network->Data.OpponentUserRep(), opponentName, opponentAvatar, opponentWinCountText);
}

void MatchPlayersDisplay::UI_ShowOpponent() {
    if (const auto profile = dialogManager->CreateDialog<IUserProfileDialog>("UI/UserProfileDialog"))
        profile->SetUserProfile(network->Data.OpponentUserRep()->UserId, false, true, false, false, true);
}

void MatchPlayersDisplay::UI_ShowMe() {
    const UserRepRef me = UserRepOf(localUser);
    if (!me)
        return;
    if (const auto profile = dialogManager->CreateDialog<IUserProfileDialog>("UI/UserProfileDialog"))
        profile->SetUserProfile(me->UserId, false, false, false, false, true);
}

}
