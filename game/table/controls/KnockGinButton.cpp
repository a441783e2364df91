/*
 * Offers the player one of two ways to end the round and raises KnockOrGinRequested when it is
 * clicked. From a click until the next Show call Hide does nothing, because the clicked button is
 * already on its way out. While the event runs, isAsking turns new offers down.
 */
#include "game/table/controls/KnockGinButton.h"
#include "game/table/hand/HandCardsController.h"

namespace kivo {

KIVO_COMPONENT(KnockGinButton)

void KnockGinButton::Describe(Fields& f) {
    f("knockButton", _knockButton).Required()("ginButton", _ginButton).Required();
    f("knockPointsText", _knockPointsText).Required();
    f("UI_Knock", &KnockGinButton::UI_Knock)("UI_Gin", &KnockGinButton::UI_Gin);
}

void KnockGinButton::Inject(Container& c) {
    c(_handCardsController);
}

void KnockGinButton::Start() {
    _handCardsController->OnCardsUpdated.Subscribe(this, &KnockGinButton::OnCardsUpdated);
}

void KnockGinButton::ShowKnock() {
    if (isAsking)
        return;
    _activatedTriggered = false;
    _ginButton->HideAtOnce();
    ShowPoints();
    _knockButton->Appear();
}

void KnockGinButton::ShowGin() {
    if (isAsking)
        return;
    _activatedTriggered = false;
    _knockButton->HideAtOnce();
    _ginButton->Appear();
}

void KnockGinButton::Hide() {
    if (_activatedTriggered)
        return;
    _ginButton->Withdraw();
    _knockButton->Withdraw();
}

void KnockGinButton::Take(const Ref<TableButton>& button) {
    _activatedTriggered = isAsking = true;
    button->ShowTaken();
    KnockOrGinRequested.RaiseGuarded("knock or gin");
    isAsking = false;
}

void KnockGinButton::ShowPoints() {
    _knockPointsText->SetText(std::to_string(_handCardsController->CalculateDeadwoodPoints()));
}

void KnockGinButton::OnCardsUpdated() {
    // The number follows the hand only while knocking is offered and at most 10 points are left;
    // at 11 the last one stays.
    if (_knockButton->IsOffered() && _handCardsController->CalculateDeadwoodPoints() <= 10)
        ShowPoints();
}

}
