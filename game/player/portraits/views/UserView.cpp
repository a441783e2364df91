/*
 * Puts one player's record into whichever of the picture, frame, flag and text fields the template
 * has. Set does the work and keeps the record, which User hands out and ShowProfile uses for the
 * tap. It also remembers the picture's URL, so that a caller may ask for an unchanged picture to
 * be left alone.
 */
#include "game/player/portraits/views/UserView.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/localization/LocText.h"
#include "game/player/portraits/avatars/AvatarPictureRenderManager.h"
#include "game/player/portraits/countries/FlagLoader.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/ui/Entrances.h"

namespace kivo {

KIVO_COMPONENT(UserView)

void UserView::Describe(Fields& f) {
    f("_avatarImage", _avatarImage)("_avatarImageNotRaw", _avatarImageNotRaw)("_frameImage", _frameImage);
    f("_flagImage", _flagImage)("_usernameText", _usernameText)("_coinsText", _coinsText)("_levelText", _levelText);
    f("_levelNumberText", _levelNumberText)("_profileButton", _profileButton)("FixAlphaByScaling", FixAlphaByScaling);
    f("offersContact", offersContact)("ShowProfile", &UserView::ShowProfile);
}

void UserView::Inject(Container& c) {
    c(_avatarPictureRendererManager, _flagLoader, entrances);
}

void UserView::Start() {
    if (_profileButton)
        _profileButton->OnClick(this, &UserView::ShowProfile);
}

void UserView::Set(const Shared<DataMainServer::UserRep>& userRep, bool delayAvatarRenderingOneFrame,
                   bool ignoreIfWouldChangeToSavePictureUrl) {
    if (!userRep)
        return;
    // Compared before shownPictureUrl is overwritten below. An empty remembered URL counts as
    // changed, so the first call draws, as does each call after a player without a URL. With
    // ignoreIfWouldChangeToSavePictureUrl set, "a" followed by "a" skips the picture, while "a"
    // followed by "b" draws it.
    const bool pictureChanged = shownPictureUrl.empty() || shownPictureUrl != userRep->PictureURL;
    _userRep = userRep;
    shownPictureUrl = userRep->PictureURL;

    _avatarPictureRendererManager->SetAvatarFrame(_frameImage, userRep->AvatarFrameId, FixAlphaByScaling);
    // The flag spares the picture only; frame, flag and texts are written on each call.
    if (pictureChanged || !ignoreIfWouldChangeToSavePictureUrl)
        for (const Ref<Graphic>& picture : {Ref<Graphic>(_avatarImage), Ref<Graphic>(_avatarImageNotRaw)})
            _avatarPictureRendererManager->SetAvatarImage(picture, userRep, {}, false, {},
                                                          delayAvatarRenderingOneFrame);
    if (_flagImage)
        _flagImage->SetSprite(_flagLoader->GetFlag(userRep->CountryCode));
    if (_usernameText) {
        // Keeps markup in a player's name from being interpreted.
        _usernameText->SetRichText(false);
        _usernameText->SetText(UserRepExtensions::GetLocalizationFixedName(userRep));
    }
    if (_coinsText)
        _coinsText->SetText(GameUtil::FormatChips(userRep->Coins));
    if (_levelText)
        _levelText->SetText(Translator::T(LocKey::LEVEL_LABEL, +userRep->Level));
    if (_levelNumberText)
        _levelNumberText->SetText(std::to_string(userRep->Level));
}

void UserView::ShowProfile() {
    // A tap before the first Set, or on a record without an id, does nothing. offersContact opens
    // report, add and block together; editing stays off even if the profile is the player's own.
    if (_userRep && !_userRep->UserId.empty())
        entrances->Profile(_userRep->UserId,
                           {.canReport = offersContact,
                            .canAdd = offersContact,
                            .canBlock = offersContact,
                            .canEditSelfProfile = false});
}

}
