#pragma once
#include "game/features/clubs/dialog/ClubDialog.h"

namespace kivo {

class StartSequence;

// Tells a player who has never had a club what clubs are good for; again on every eighth start.
class ClubIntroductionDialog : public KivoBehaviour {
public:
    static bool ShouldShow(Container& container, int appLaunchCount);
    static bool WasEverSeen();

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

private:
    void GoOn(bool toSearch);

    Ref<IDialog> dialog;
    Ref<DialogManager> dialogManager;
    StartSequence* startSequence = nullptr;
    ClubInfoRepresentation* store = nullptr;
    Ref<Text> _coinsForJoinText;
    bool _isHiding = false;
};

}
