#pragma once
#include "engine/ui/Text.h"
#include "game/table/controls/TableButton.h"

namespace kivo {

class HandCardsController;

// Offers to end the round: by knocking, with the points the player would knock with, or by going gin. At most one of
// the two is there.
class KnockGinButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

    void ShowKnock();
    void ShowGin();
    void Hide(); // a button that was clicked leaves by itself
    const Ref<TableButton>& GinButton() const { return _ginButton; }
    Event<> KnockOrGinRequested;

    void UI_Knock() { Take(_knockButton); }
    void UI_Gin() { Take(_ginButton); }

private:
    void Take(const Ref<TableButton>& button);
    void ShowPoints();
    void OnCardsUpdated();

    Ref<TableButton> _knockButton, _ginButton;
    Ref<Text> _knockPointsText;
    HandCardsController* _handCardsController = nullptr;
    bool _activatedTriggered = false, isAsking = false; // for the end of the round, for which the hand may be sorted
};

}
