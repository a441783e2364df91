#include "game/menu/opening/steps/Steps.h"

namespace kivo {

// A newer version is out.
void opening::OfferToUpdateGame(MenuOpening&) {}

// Friends from the social network and those who followed an invitation.
void opening::FriendsWhoJoined(MenuOpening&) {}

// The reward for having invited somebody.
void opening::InvitationBonuses(MenuOpening&) {}

// The first three, once a run.
void opening::FriendRequests(MenuOpening&) {}

// Suggests a photo for the profile.
void opening::UploadPhotoFeaturePromo(MenuOpening&) {}

// Suggests saving the progress.
void opening::SignInWithEmailPromo(MenuOpening&) {}

// The prize for yesterday's place on the leaderboards.
void opening::YesterdaysRank(MenuOpening&) {}

// Suggests inviting friends.
void opening::FriendInv(MenuOpening&) {}

// Points at the profile.
void opening::ProfileClickPrompt(MenuOpening&) {}

// Suggests thinning out a list of friends that is nearly full.
void opening::FriendLimitCloseDialog(MenuOpening&) {}

}
