#pragma once
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class AdManagerAdmob;
class DialogManager;
class SequenceRunner;

// Shows a pending consent form in the menu: at a quiet moment, or before the player waits for an advert.
class AdGdprConsentRequesterAdmob : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void LateUpdate() override;
    void ForceAskNowIfNeeded(Callback<> onDone);

private:
    bool MustAsk() const;

    SequenceRunner* _sequenceRunner = nullptr;
    DialogManager* _dialogManager = nullptr;
    AdManagerAdmob* _adManager = nullptr; // none where there is no network
    bool _done = false;
};

}
