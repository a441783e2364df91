#pragma once
#include "game/features/clubs/members/OwnClub.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

class MainServerConnection;
class UserRepStorage;

// The way into a club, for the list and the club's page alike: first it asks about the present club or an earlier
// request, then it joins or asks to join.
class ClubJoining : public KivoBehaviour {
public:
    using Club = Shared<ClubWire::BasicClubInfo>;

    void Inject(Container& c) override;
    void JoinOrRequest(const Club& club);

    Event<> OnListOutdated;

private:
    void AskToLeave(const Club& club);
    void AskToWithdraw(const Club& club);
    void Enter(const Club& club);
    void Join(const std::string& clubId);
    void Request(const std::string& clubId);

    Ref<DialogManager> dialogManager;
    MainServerConnection* mainServer = nullptr;
    ClubInfoRepresentation* clubInfo = nullptr;
    UserRepStorage* user = nullptr;
    bool joining = false;
};

}
