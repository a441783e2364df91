#pragma once
#include "game/ui/dialogs/IDialog.h"

namespace kivo {

// Invites the player to make the account one that can be got back: by e-mail or through a network.
class SaveYourProgressPromoDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/SaveYourProgressDialog1", levelUpResource[] = "UI/SaveYourProgressDialog2";
    static constexpr char Key[] = "SignInWithEmailPromoDialog_v2"; // when it was last shown

    static bool ShouldShowPromoV1(Container& container);                      // every few days
    static bool ShouldShowPromoV2(Container& container, int justEarnedLevel); // else at every tenth level

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Set(bool allowAppleLogin, bool allowFacebookLogin, bool allowEmailLogin);

private:
    Container* container = nullptr;
    Ref<IDialog> _dialog;
    Ref<SceneObject> _signInWithApple, _signInWithFacebook, _signInWithEmail;
};

}
