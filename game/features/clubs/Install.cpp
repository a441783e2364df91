/*
 * Binds the club services into the project's container, connects the club entrance to the club
 * dialog and fills a slot in the pop-outs.
 */
#include "game/features/clubs/clash/ClashRooms.h"
#include "game/features/clubs/clash_news/ClashNews.h"
#include "game/features/clubs/clash_news/ClashShields.h"
#include "game/features/clubs/dialog/ClubDialog.h"
#include "game/features/clubs/dialog/FirstClubJoinRewardDisplayer.h"
#include "game/features/clubs/members/ClubChatCache.h"
#include "game/ui/Entrances.h"
#include "game/ui/layout/FeatureSlot.h"

namespace kivo::install {

void Clubs(Container& project) {
    project.Bind<ClubConversationMessagesCache>().Eager();
    project.Bind<ClubChatInvalidator>();
    project.Bind<FirstClubJoinRewardDisplayer>().Eager();
    project.Bind<ClubClashOnStartSeqOpener>();
    project.Bind<ClashNews>().Eager();
    project.Bind<ClubClashAnalyticReporter>().Eager();

    // The scene's container arrives with each call, so the panel opens through the dialog manager
    // of that scene instead of one kept from here.
    project.Get<Entrances>()->Club.LeadsTo([](Container& scene, const std::string& clubId) {
        ClubDialog::Open(*scene.Get<DialogManager>())->OpenClubPanel(clubId);
    });
    FillSlot(project, "PopOuts", "UI/Clubs/PostGamePoints");
}

}
