#pragma once
#include "game/features/clubs/editing/ClubSettingsForm.h"
#include "game/services/banners/InGameNotificationManager.h"

namespace kivo {

class ChargesManager;
class ChargesOfferShower;
class ClubInfoRepresentation;
class FadeInOut;
class IDialog;
class MainServerConnection;
class OpenChange;
class UserRepStorage;

// A form that costs charges. They are taken when the server has agreed, also if the form is gone by then.
class PaidClubForm : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;

protected:
    bool CanPay(int price, InGameNotificationType bannerType); // else charges are offered
    // One call at a time. `refusal` judges the answer: the key of what the player is told, or none for a success. Where
    // the answer is lost, the club's own record does.
    template <class Ask, class Judge>
    void Send(Ask ask, int price, Judge refusal, std::function<bool()> isDone, Callback<> onSuccess);

    MainServerConnection* mainServer = nullptr;
    Ref<ClubSettingsForm> _form;
    Ref<Text> _chargesText;

private:
    ChargesManager* charges = nullptr;
    ChargesOfferShower* chargesOffer = nullptr;
    Ref<FadeInOut> _loadingPanel;
    bool isSending = false;
    std::shared_ptr<OpenChange> sent;
};

// The page on which a club is founded. The club's events lead on from it.
class ClubCreatePage : public PaidClubForm {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void CreateClub();

private:
    UserRepStorage* user = nullptr;
    ClubEmblemProvider* emblems = nullptr;
    ClubInfoRepresentation* clubInfo = nullptr;
    Ref<InputField> _nameInput;
    int price = 0;
};

// The leader changes all but the name. Only another emblem costs something.
class ClubEditDialog : public PaidClubForm {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Set(Callback<> onSuccess);
    void EditClubClick();

private:
    int GetChangeCostCharges() const;

    Ref<IDialog> dialog;
    ClubInfoRepresentation* clubInfo = nullptr;
    Ref<SceneObject> _chargesRoot;
    std::int64_t initialEmblem = 0;
    Callback<> _onSuccess;
};

}
