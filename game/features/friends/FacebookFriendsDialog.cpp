/*
 * Lists the player's Facebook friends who have an account here and lets the player ask them to be
 * friends in the game too. Start sends the current login token to the main server, and Show turns
 * the answer into rows by copying elementTemplate. Each row is a FacebookFriendElement that draws
 * one friend state and sends its own request through FriendSentRequestsManager. The dialog doesn't
 * touch a row again once it is filled.
 */
#include "engine/phone/Phone.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/ArabicSupportUtils.h"
#include "game/localization/LocText.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/FriendRequests.h"
#include "game/player/portraits/views/UserView.h"
#include "game/services/banners/InGameNotificationManager.h"
#include "game/ui/motion/FadeInOut.h"
#include "protocol/clients/AuthFacebookService.h"

namespace kivo {

// One row of the dialog. SetUser has to come before a press, because AddToFriends sends the
// request to whatever user userView holds.
class FacebookFriendElement : public KivoBehaviour {
public:
    using State = DataMainServer::AuthFacebook::FacebookFriendState;

    void Describe(Fields& f) override {
        f("userView", userView)("nameText", nameText)("addToFriendsButton", addToFriendsButton);
        f("addToFriendsText", addToFriendsText)("AddToFriends", &FacebookFriendElement::AddToFriends);
    }
    void Inject(Container& c) override { c(sentRequests); }

    void SetUser(const Shared<UserRep>& user, const std::string& fullName, State state) {
        userView->Set(user);
        nameText->SetText(ArabicSupportUtils::FixIfRtl(fullName));
        // Friends and blocked players get no button at all. With a request open in either
        // direction the button stays visible but can't be pressed, so that its text can tell a
        // received request from a sent one.
        addToFriendsButton->SetActive(state != State::FRIENDS && state != State::BLOCKED);
        addToFriendsButton->SetInteractable(state != State::RECEIVED_FRIEND_REQUEST &&
                                            state != State::SENT_FRIEND_REQUEST);
        addToFriendsText->SetText(state == State::RECEIVED_FRIEND_REQUEST   ? LocText::FACEBOOK_FRIEND_WAITING()
                                      : state == State::SENT_FRIEND_REQUEST ? LocText::FACEBOOK_FRIEND_PENDING()
                                                                            : LocText::ADD_TO_FRIENDS_BUTTON());
    }

private:
    void AddToFriends() {
        // Disabled before the request goes out, so a second press can't send another. Only a
        // refusal or a failure enables it again; after a success it stays as SetUser would draw
        // SENT_FRIEND_REQUEST.
        addToFriendsButton->SetInteractable(false);
        const auto answered = [this](const DataMainServer::Friends::SendFriendRequestRes& answer) {
            // The call can succeed and the answer still be no. The text hasn't been changed by
            // then, so enabling the button is enough to bring the row back to its earlier look.
            if (!answer.RequestAdded)
                return addToFriendsButton->SetInteractable(true);
            Banners::DisplayNotification(LocText::NOTIFICATION_FRIENDREQUESTSENT());
            addToFriendsText->SetText(LocText::FACEBOOK_FRIEND_PENDING());
        };
        sentRequests->SendFriendRequest(userView->User(), {this, answered},
                                        {this, [this] { addToFriendsButton->SetInteractable(true); }});
    }

    FriendSentRequestsManager* sentRequests = nullptr;
    Ref<UserView> userView;
    Ref<Text> nameText, addToFriendsText;
    Ref<Button> addToFriendsButton;
};
KIVO_COMPONENT(FacebookFriendElement)

// Who of the player's friends in the social network plays here too.
class FacebookFriendsDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("elementTemplate", elementTemplate)("loadingSpinner", loadingSpinner)("noFriends", noFriends);
    }
    void Inject(Container& c) override { container = &c; }

    void Start() override {
        const auto token = Phone::Current().socialNetwork.CurrentToken();
        // Without a token there is nothing to ask the server with, so no request goes out and no
        // rows are made.
        if (!token)
            return LogUtil::LogError("User not logged it with facebook.");
        DataMainServer::AuthFacebook::FindFacebookFriendsReq request;
        request.FacebookToken = token->text;
        container->Get<MainServerConnection>()
            ->AuthFacebookService->FindFacebookFriends(request)
            .SetTarget(this)
            .OnComplete(this, &FacebookFriendsDialog::Show)
            .OnFailed([this] {
                loadingSpinner->FadeOut(fadeTime);
                LogUtil::LogError("Failed to load facebook frineds.");
            });
    }

private:
    static constexpr float fadeTime = 0.3f;

    void Show(const DataMainServer::AuthFacebook::FindFacebookFriendsRes& answer) {
        // The failure handler in Start fades the spinner as well, because either outcome ends the
        // wait.
        loadingSpinner->FadeOut(fadeTime);
        if (answer.Friends.empty())
            noFriends->FadeIn(fadeTime);
        for (const auto& known : answer.Friends) {
            // Such an entry has no player to draw or to send a request to, so it gets no row.
            if (!known->UserRep)
                continue;
            // The copy goes under the template's own parent, beside it, and the template stays
            // unchanged as the pattern for the next friend.
            const Ref<SceneObject> row =
                container->Instantiate(elementTemplate, elementTemplate->GetTransform().Parent());
            // Switches the copy on, whatever state the template was in when it was copied.
            row->SetActive(true);
            row->GetComponent<FacebookFriendElement>()->SetUser(known->UserRep, known->FullName, known->FriendState);
        }
    }

    Container* container = nullptr;
    Ref<SceneObject> elementTemplate;
    Ref<FadeInOut> loadingSpinner, noFriends;
};
KIVO_COMPONENT(FacebookFriendsDialog)

}
