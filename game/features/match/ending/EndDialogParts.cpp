/*
 * Three independent scene components that fill parts of the end screen from data other objects
 * already hold. GameEndLevelUp waits and then looks at the age of the last level-up,
 * MatchPlayersDisplay pairs two user views with their win counts, and MatchLossDisplay turns the
 * result into score, stake and reason. None of them listens for later changes, so the users and
 * the game's result must be there when Start runs.
 */
#include "engine/motion/Animator.h"
#include "game/features/match/ending/MatchRewards.h"
#include "game/features/match/playing/NetworkGameController.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/LocText.h"
#include "game/net/NetworkGameData.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/account/UserExpRepresentation.h"
#include "game/services/account/UserRepStorage.h"
#include "game/table/results/WinCounters.h"
#include "game/ui/Entrances.h"

namespace kivo {

// Shows a new level that the match has brought. The clip of its content calls the sounds.
class GameEndLevelUp : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("content", content).Required()("animator", animator).Required()("levelText", levelText).Required();
        f("successSound", successSound).Required()("lightningSound", lightningSound).Required()("delay", delay);
        f("PlayLevelUpSound", &GameEndLevelUp::PlayLevelUpSound)("PlayLightningSound",
                                                                 &GameEndLevelUp::PlayLightningSound);
    }
    void Inject(Container& c) override { c(level); }
    void Start() override {
        // Hidden first, so that a match without a new level never shows the content during the
        // delay.
        content->SetActive(false);
        RunAfter(delay, {this, &GameEndLevelUp::ShowIfNew});
    }

private:
    void ShowIfNew() {
        const auto& time = level->LastLevelUpTime();
        // The age is measured after the delay, so the delay eats into the ten seconds. With the
        // default of 4, a level-up 5 seconds before Start is 9 seconds old here and is shown; one
        // 7 seconds before is 11 seconds old and is not. Without a known level-up the content
        // stays hidden.
        if (!time || DateTime::UtcNow() - *time >= TimeSpan::FromSeconds(10))
            return;
        levelText->SetText(std::to_string(level->Level()));
        content->SetActive(true);
        animator->Play("LevelUp");
    }
    void PlayLevelUpSound() { SoundManager2D::playOneShotSound(successSound); }
    void PlayLightningSound() { SoundManager2D::playOneShotSound(lightningSound); }

    Ref<SceneObject> content;
    Ref<Animator> animator;
    Ref<Text> levelText;
    float delay = 4; // seconds
    std::shared_ptr<AudioClip> successSound, lightningSound;
    UserExpRepresentation* level = nullptr;
};
KIVO_COMPONENT(GameEndLevelUp)

// Both players, and how many games each has won in this series.
class MatchPlayersDisplay : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("me", me).Required()("opponent", opponent).Required();
        f("myWinCountText", myWinCountText)("opponentWinCountText", opponentWinCountText);
        f("UI_ShowOpponent", &MatchPlayersDisplay::UI_ShowOpponent);
    }
    void Inject(Container& c) override { c(network, winCounts, localUser, entrances); }
    void Start() override {
        Show(*me, localUser->UserRepData(), myWinCountText);
        Show(*opponent, network->Data.OpponentUserRep(), opponentWinCountText);
    }

private:
    void Show(UserView& view, const UserRepRef& user, const Ref<Text>& wins) const {
        view.Set(user);
        // The win texts are not Required in Describe, so a layout may leave out either of them.
        if (wins)
            wins->SetText(std::to_string(winCounts->GetWinCount(user->UserId)));
    }
    void UI_ShowOpponent() {
        entrances->Profile(opponent->User()->UserId,
                           {.canReport = false, .canBlock = false, .canEditSelfProfile = false});
    }

    Ref<UserView> me, opponent;
    Ref<Text> myWinCountText, opponentWinCountText;
    NetworkGameDataProvider* network = nullptr;
    UserWinCountTracker* winCounts = nullptr;
    UserRepStorage* localUser = nullptr;
    Entrances* entrances = nullptr;
};
KIVO_COMPONENT(MatchPlayersDisplay)

// What a lost game has come to, between the players: the opponent is on the left.
class MatchLossDisplay : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("score", score).Required()("stake", stake).Required()("reason", reason).Required();
    }
    void Inject(Container& c) override { c(game, settings); }
    void Start() override {
        // With 7 points for Player2 and 3 for Player1 the text reads "7 : 3".
        score->SetText(std::to_string(game->PointsOf(settings->Player2.ControllerId)) + " : " +
                       std::to_string(game->PointsOf(settings->Player1.ControllerId)));
        const std::int64_t bet = settings->GamePrivateSeatState->BetCoins;
        // A game without a bet hides the stake; its text is set either way.
        stake->SetActive(bet > 0);
        stake->GetComponentInChildren<Text>(true)->SetText("\u2212" + GameUtil::FormatWithCommas(bet)); // a minus sign
        // The server gives up for those who let all their time pass.
        const bool wasPlayed = game->GameWonEvt()->GameWinReason != DataGameServer::GameWinReason::OPPONENT_RESIGN;
        // The win reason is told from the winner's side, so OPPONENT_RESIGN here means that this
        // player's game was given up. HasGivenUp then separates the player's own resignation from
        // one that the server made when the time ran out.
        reason->SetText(wasPlayed                ? Translator::T("LOSE_REASON_POINTS")
                            : game->HasGivenUp() ? Translator::T("LOSE_REASON_RESIGNED")
                                                 : Translator::T("LOSE_REASON_TIME"));
    }

private:
    Ref<Text> score, reason;
    Ref<SceneObject> stake;
    NetworkGameController* game = nullptr;
    GameLaunchSettings* settings = nullptr;
};
KIVO_COMPONENT(MatchLossDisplay)
}
