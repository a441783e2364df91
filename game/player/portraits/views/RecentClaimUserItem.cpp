/*
 * Fills one row for a player and an amount of coins and fades it in, or takes it off the screen.
 * Show switches the row on, makes it transparent, writes the contents and ends in FadeIn; Hide
 * stops the fade before it switches the row off.
 */
#include "game/player/portraits/views/RecentClaimUserItem.h"
#include "engine/motion/Tween.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/services/account/UserRepExtensions.h"

namespace kivo {

KIVO_COMPONENT(RecentClaimUserItem)

void RecentClaimUserItem::Describe(Fields& f) {
    f("userView", userView).Required()("fadeGroup", fadeGroup).Required();
    f("nameText", nameText)("coinsText", coinsText)("profileButton", profileButton);
}

void RecentClaimUserItem::Start() {
    // The button is optional, while userView is a required field and so is used without a check.
    if (profileButton)
        profileButton->OnClick(this, [this] { userView->ShowProfile(); });
}

void RecentClaimUserItem::Show(const Shared<DataMainServer::UserRep>& user, std::int64_t coins) {
    SetActive(true);
    // Alpha goes to 0 before the contents change, so a reused row doesn't flash the former player
    // at full strength.
    fadeGroup->alpha = 0;
    userView->Set(user);
    if (nameText && user)
        nameText->SetText(UserRepExtensions::GetLocalizationFixedName(user));
    if (coinsText)
        coinsText->SetText(CoinFormats::Short(coins));
    FadeIn();
}

// Stops a fade still running on the same group before starting the new one, so that two don't
// drive alpha at once. It runs from the present alpha to 1 in 0.2 seconds.
void RecentClaimUserItem::FadeIn() {
    Tween::Kill(fadeGroup);
    Tween::Fade(fadeGroup, 1, 0.2f).Ease(Ease::InSine);
}

void RecentClaimUserItem::Hide() {
    Tween::Kill(fadeGroup);
    SetActive(false);
}

}
