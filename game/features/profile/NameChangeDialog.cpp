/*
 * Lets the player type a new name, shows its price and sends it to the server. Each edit runs
 * through NameChanged, which checks the length and works out the price again. Accepting checks
 * that the player can pay, sends the request and closes the dialog without waiting. The callbacks
 * therefore work on copied values and the project's container, and payment is taken once the
 * server has accepted.
 */
#include "engine/core/Scenes.h"
#include "engine/core/Utf.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "game/features/profile/ProfilePrices.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/services/device/social/FacebookManager.h"
#include "game/services/device/social/FacebookSelfData.h"
#include "game/ui/dialogs/IDialog.h"
#include "protocol/clients/UserService.h"

namespace kivo {

// Another name costs charges; the first name from the social network is free.
class NameChangeDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void Awake() override;

private:
    // In UTF-16 units, and enough if one word of the name reaches it.
    static constexpr std::size_t ONE_NAME_PART_MINIMUM_LENGTH = 2;

    static bool IsTooShort(const std::string& userName);
    // The comparison is exact, so editing a single character of the filled-in name brings the
    // normal price back.
    bool WouldBeChangingToFacebookName() const {
        return !_facebookName.empty() && newNameInput->GetText() == _facebookName;
    }
    void ShowCost();
    void NameChanged();
    void UseFacebookName();
    void SetNewUserName();

    Container* container = nullptr;
    Ref<Button> acceptButton, useFacebookNameButton;
    Ref<InputField> newNameInput;
    Ref<SceneObject> _nameTooShortText;
    Ref<Text> currentNameText, _costText;
    std::string _facebookName;
    int cost = 0; // as the button says it; an earlier name whose answer comes meanwhile makes the next one dearer
};
KIVO_COMPONENT(NameChangeDialog)

void NameChangeDialog::Describe(Fields& f) {
    f("acceptButton", acceptButton)("useFacebookNameButton", useFacebookNameButton)("newNameInput", newNameInput);
    f("nameTooShortText", _nameTooShortText)("currentNameText", currentNameText)("costText", _costText);
}

void NameChangeDialog::Awake() {
    acceptButton->OnClick(this, &NameChangeDialog::SetNewUserName);
    useFacebookNameButton->OnClick(this, &NameChangeDialog::UseFacebookName);
    useFacebookNameButton->SetActive(container->Get<IFacebookManager>()->IsLoggedIn());
    newNameInput->OnChanged(this, &NameChangeDialog::NameChanged);
    // Submitting the text field goes through the accept button, so both ways share one handler.
    newNameInput->submitted.Subscribe(this, [this] { acceptButton->Press(); });
    currentNameText->SetText(
        UserRepExtensions::GetLocalizationFixedName(container->Get<UserRepStorage>()->UserRepData()));
    // Stays off until an edit has passed the length check in NameChanged.
    acceptButton->SetInteractable(false);
    ShowCost();
}

void NameChangeDialog::ShowCost() {
    // Kept in the field because SetNewUserName checks and charges this very number, the one the
    // player has seen.
    cost = WouldBeChangingToFacebookName() ? 0 : ProfilePrices::OfName();
    _costText->SetText(std::to_string(cost));
}

bool NameChangeDialog::IsTooShort(const std::string& userName) {
    std::istringstream words(userName);
    // Splits at spaces and looks for one word that is long enough: "A B" is too short, "A Bo" is
    // not. An empty text or one of nothing but spaces has no such word and counts as too short.
    for (std::string word; std::getline(words, word, ' ');)
        if (Utf16Length(word) >= ONE_NAME_PART_MINIMUM_LENGTH)
            return false;
    return true;
}

void NameChangeDialog::NameChanged() {
    const bool isTooShort = IsTooShort(newNameInput->GetText());
    _nameTooShortText->SetActive(isTooShort);
    acceptButton->SetInteractable(!isTooShort);
    ShowCost();
}

void NameChangeDialog::UseFacebookName() {
    container->Get<FacebookSelfData>()->GetMe({this, [this](const FacebookSelfData::UserData& me) {
                                                   // Has to be stored before NameChanged runs, or
                                                   // ShowCost would not recognise the name and would
                                                   // ask the full price. The text is set without its
                                                   // event so that the check runs once, by the explicit
                                                   // call.
                                                   _facebookName = me.FirstName;
                                                   newNameInput->SetTextWithoutEvent(me.FirstName);
                                                   NameChanged();
                                               }});
}

void NameChangeDialog::SetNewUserName() {
    using DataMainServer::User::SetDisplayNameResult;
    if (newNameInput->GetText() == container->Get<UserRepStorage>()->UserRepData()->Name)
        return container->Get<IDialog>()->CloseDialog(); // an earlier answer has come meanwhile, and was paid for
    if (!ProfilePrices::CanPay(*container, cost))
        return;
    // Keeps this dialog from sending a second request while it is closing.
    acceptButton->SetInteractable(false);
    DataMainServer::User::SetDisplayNameReq request;
    request.Name = newNameInput->GetText();
    using Answer = DataMainServer::User::SetDisplayNameRes;
    const std::string name = newNameInput->GetText();
    // Name, price and whether it is free are copied as they stand at sending, since the dialog
    // closes before the answer is handled. An accepted name is saved and, unless free, paid for
    // with that price. A rejected one brings a banner, and any other result is just logged;
    // neither costs anything.
    const auto take = [name, cost = cost, isFree = WouldBeChangingToFacebookName()](const Answer& answer) {
        if (answer.Result == SetDisplayNameResult::ACCEPTED) {
            Scenes::Project().Get<UserRepStorage>()->SaveNewName(name);
            if (!isFree)
                ProfilePrices::Pay(Scenes::Project(), cost, UserRepStorage::NameChangesKey);
        } else if (answer.Result == SetDisplayNameResult::REJECTED) {
            Banners::DisplayNotification(LocText::NAME_BLOCKED(), InGameNotificationType::NEGATIVE);
            LogUtil::Log("Name rejected");
        } else
            LogUtil::Log("Name is waiting for verification.");
    };
    // Works out the answer from the stored account data instead of a reply: if the account already
    // carries the requested name, the change counts as ACCEPTED. Otherwise the empty pointer says
    // that no answer can be given.
    const auto recall = [name] {
        if (Scenes::Project().Get<UserRepStorage>()->UserRepData()->Name != name)
            return Shared<Answer>();
        Answer answer;
        answer.Result = SetDisplayNameResult::ACCEPTED;
        return Shared<Answer>(answer);
    };
    // Nothing is saved or charged here, so the old name and the balance stay as they were.
    const auto failed = [] {
        LogUtil::LogError("Failed to set the user name");
        Banners::DisplayNotification(LocText::UNKNOWN_ERROR(), InGameNotificationType::NEGATIVE);
    };
    auto* server = container->Get<MainServerConnection>();
    // The pending change is handed to ProfilePrices as well, next to the callbacks that settle it.
    ProfilePrices::Sent(server->SendChange(server->UserService->SetDisplayName(request),
                                           {.take = take, .recall = recall, .onFail = failed}));
    container->Get<IDialog>()->CloseDialog();
}

}
