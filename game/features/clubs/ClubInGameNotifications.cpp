#include "game/features/clubs/ClubInGameNotifications.h"

#include "game/features/clubs/members/OwnClub.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/localization/LocText.h"
#include "game/services/banners/InGameNotificationManager.h"

namespace kivo {

// The log-in and a join by the player's own hand change the club as well; only an application is still held then.
void ClubInGameNotifications::Initialize() {
    clubInfo->OnClubChanged.Subscribe(this, [this] {
        if (OwnClub::HasAsked(*clubInfo, OwnClub::Id(*clubInfo)))
            Banners::DisplayNotification(
                Translator::T(LocKey::YOU_JOINED_CLUB_X,
                              ArabicSupportUtils::FixIfRtl(clubInfo->SelfClubInfo()->BasicClubInfo->ClubName)));
    });
}

}
