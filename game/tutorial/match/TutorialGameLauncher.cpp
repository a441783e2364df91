/*
 * Makes up the two players of the scripted game and opens the table for them. Their records go
 * into the shared singleplayer data under the same two controller ids that the settings then name,
 * which ties each record to its seat. The seat state and the game config are filled in by hand: no
 * stake and a target of 30 points.
 */
#include "game/tutorial/match/TutorialGameLauncher.h"
#include "game/localization/LocText.h"
#include "game/services/account/UserRepStorage.h"
#include "game/table/interfaces/GameLaunchSettings.h"
#include "game/table/interfaces/PlayerServices.h"
#include "game/table/interfaces/SingleplayerGameData.h"

namespace kivo {

void TutorialGameLauncher::Inject(Container& c) {
    c(players, localUser, pictures);
}

void TutorialGameLauncher::LaunchTutorial() {
    const UserRepRef known = localUser->UserRepData();
    const UserRepRef player = known ? UserRepRef(*known) : UserRepRef::New(); // a copy: he is called "you" here
    player->Name = Translator::Plain(LocKey::YOU_USER_NAME);
    const UserRepRef opponent = UserRepRef::New();
    opponent->Name = pictures->RandomMaleName();
    opponent->Level = 1;
    // A known user keeps level and picture through the copy; a fresh record has to be given both.
    if (!known) {
        player->Level = 1;
        player->AvatarData = pictures->RandomAvatar("");
    }
    opponent->AvatarData = pictures->RandomAvatar(opponent->Name);
    players->SetUserReps(player, opponent, FIRST_CONTROLLER_ID, SECOND_CONTROLLER_ID);

    auto settings = std::make_shared<GameLaunchSettings>(GameType::TUTORIAL,
                                                         PlayerConfig{FIRST_CONTROLLER_ID, PlayerType::LOCAL, 0},
                                                         PlayerConfig{SECOND_CONTROLLER_ID, PlayerType::TUTORIAL, 1});
    settings->GamePrivateSeatState = Shared<DataGameServer::GamePrivateSeatState>::New();
    settings->GamePrivateSeatState->BetCoins = 0;
    settings->NetworkGameConfig = Shared<DataGameServer::GameConfigData>::New();
    settings->NetworkGameConfig->TargetPoints = 30;
    // As 32-bit seconds this is about 68 years, so neither timeout hurries a learner.
    constexpr int noLimit = std::numeric_limits<int>::max();
    settings->NetworkGameConfig->SoftTimeoutSecs = noLimit;
    settings->NetworkGameConfig->HardTimeoutSecs = noLimit;
    OpenTable(settings);
}

}
