/*
 * Shows one seat at the table: who sits there, the points, whose turn it is, and a pulsing icon
 * while the seat's connection is lost. AssignPlayer ties the seat to a controller, and the
 * handlers subscribed in Awake compare or look up by that controller's id. For a network opponent
 * it also passes the seat id to the icon, which filters the server's connection events by it.
 * Points can be refreshed at any time, as an unassigned seat skips the update.
 */
#include "game/table/hud/PlayerUI.h"
#include "engine/motion/Tween.h"
#include "game/localization/LocText.h"
#include "game/net/GameServerConnection.h"
#include "game/services/account/UserRepExtensions.h"
#include "game/table/game/GameController.h"
#include "game/table/players/ControllerOpponent.h"
#include "game/table/players/ControllerUser.h"
#include "game/table/rounds/SummaryPointsController.h"
#include "game/ui/Entrances.h"
#include "protocol/clients/GameService.h"

namespace kivo {

KIVO_COMPONENT(PlayerUI)
KIVO_COMPONENT(DisconnectedIcon)

// --- lost connections

static constexpr float iconSeconds = 0.25f;

void DisconnectedIcon::Inject(Container& c) {
    c.Optional(connection); // none in a lesson
}

void DisconnectedIcon::Start() {
    icon->SetActive(false);
    group->alpha = 0;
    // Kept as the base of the pulse, so that Hide can restore the size wherever the pulse stops.
    scaleAtStart = icon->GetTransform().LocalScale();
    // Without a connection there is nothing to subscribe to, and the icon stays hidden.
    if (!connection)
        return;
    connection->GameService->OnSeatDisconnected.Subscribe(this,
                                                          [this](const DataGameServer::SeatDisconnectedEvt& event) {
                                                              if (seatId == event.SeatId)
                                                                  Show();
                                                          });
    connection->GameService->OnSeatConnected.Subscribe(this, [this](const DataGameServer::SeatConnectedEvt& event) {
        if (seatId == event.SeatId)
            Hide();
    });
}

void DisconnectedIcon::Show() {
    // Stops a fade-out under way, whose end would switch the icon off although the seat is
    // disconnected again.
    Tween::Kill(group);
    icon->SetActive(true);
    Tween::Fade(group, 1, iconSeconds).Ease(Ease::OutSine);
    // The pulse goes on during a fade-out, so a seat lost again in that moment keeps it and
    // doesn't get a second one on top. It swings between the starting size and 1.2 times that.
    if (!Tween::IsActive(icon->GetTransform()))
        Tween::Scale(icon, scaleAtStart * 1.2f, 0.75f).Ease(Ease::InOutSine).Loops(-1, LoopType::Yoyo);
}

void DisconnectedIcon::Hide() {
    Tween::Kill(group);
    Tween::Fade(group, 0, iconSeconds).Ease(Ease::InSine).OnComplete(this, [this] {
        // The pulse ends only once the icon is invisible, so the jump back to the starting size
        // isn't seen.
        Tween::Kill(icon->GetTransform());
        icon->SetActive(false);
        icon->GetTransform().SetLocalScale(scaleAtStart);
    });
}

// --- the seat

void PlayerUI::Describe(Fields& f) {
    f("nameLabel", nameLabel).Required()("levelLabel", levelLabel).Required()("pointsText", pointsText).Required();
    f("moveIndicator", moveIndicator).Required()("countryFlag", countryFlag)("profilePicture", profilePicture);
    f("speechBubble", speechBubble)("showProfileButton", showProfileButton).Required();
    f("disconnectedIcon", disconnectedIcon)("blinkInDuration", blinkInDuration);
    f("blinkOutDuration", blinkOutDuration)("blinkColor", blinkColor)("UI_ShowProfile", &PlayerUI::UI_ShowProfile);
}

void PlayerUI::Inject(Container& c) {
    c(game, entrances, summaryPoints, pictures);
}

void PlayerUI::Awake() {
    summaryPoints->PointsUpdateRequested.Subscribe(this, &PlayerUI::RefreshPoints);
    game->OnGameStarted.Subscribe(this, &PlayerUI::RefreshPoints);
    game->RoundEnded.Subscribe(this, [this] { FadeIndicator(0); });
    game->OnControllerTurnAfter.Subscribe(this, [this](int controllerId, bool) { OnTurnAfter(controllerId); });
}

std::optional<int> PlayerUI::AssignedControllerId() const {
    // An empty result equals no id, so a seat without a controller never counts as the one whose
    // turn it is.
    return controller ? std::optional(controller->ControllerId) : std::nullopt;
}

void PlayerUI::AssignPlayer(ControllerBase* newController, const UserRepRef& userRep) {
    // Has to be set before RefreshPoints, which reads the points by this controller's id.
    controller = newController;
    moveIndicator->alpha = 0;
    RefreshPoints();
    const auto* opponent = dynamic_cast<ControllerNetwork*>(controller);
    if (opponent && disconnectedIcon)
        disconnectedIcon->SetSeat(opponent->SeatId);
    // Without a user the points and the connection icon are already set up, while name, level,
    // pictures and the profile button stay as they were.
    if (!userRep)
        return;
    userId = userRep->UserId;
    nameLabel->SetText(UserRepExtensions::GetLocalizationFixedName(userRep));
    levelLabel->SetText(Translator::T(LocKey::PLAYER_LEVEL, int(userRep->Level)));
    if (profilePicture)
        pictures->ShowAvatar(profilePicture, userRep);
    if (countryFlag)
        pictures->ShowFlag(countryFlag, userRep->CountryCode);
    // A network opponent can always be opened. The local player needs a user id, and any other
    // controller has no profile to show.
    const bool hasProfile = opponent || (dynamic_cast<ControllerUser*>(controller) && !userId.empty());
    showProfileButton->SetInteractable(hasProfile);
}

void PlayerUI::UI_ShowProfile() {
    // Reporting, adding and blocking make sense for a network opponent only, so the player's own
    // profile opens without them.
    const bool isOther = dynamic_cast<ControllerNetwork*>(controller) != nullptr;
    entrances->Profile(userId,
                       {.canReport = isOther, .canAdd = isOther, .canBlock = isOther, .canEditSelfProfile = false});
}

void PlayerUI::RefreshPoints() {
    if (controller)
        pointsText->SetText(Translator::T(LocKey::X_PTS, game->PointsOf(controller->ControllerId)));
}

void PlayerUI::FadeIndicator(float alpha) {
    // Turn and round events can follow each other within 0.4 s, and two fades must not pull at the
    // same alpha.
    Tween::Kill(moveIndicator);
    Tween::Fade(moveIndicator, alpha, 0.4f);
}

void PlayerUI::OnTurnAfter(int controllerId) {
    const bool isTheirs = controllerId == AssignedControllerId();
    FadeIndicator(isTheirs ? 1 : 0);
    if (isTheirs)
        BlinkName();
}

void PlayerUI::BlinkName() {
    // Finishes a running blink before the colour is read. Otherwise a half-blinked colour would be
    // taken for the usual one and stay on the name.
    Tween::Complete(nameLabel);
    const Color usual = nameLabel->GetColor();
    Tween::Color(nameLabel, blinkColor, blinkInDuration).Ease(Ease::OutSine);
    // Waits for the first tween to end. With 0.2 s in and 0.3 s out, the name has its usual colour
    // back after 0.5 s.
    Tween::Color(nameLabel, usual, blinkOutDuration).Ease(Ease::InSine).Delay(blinkInDuration);
}

}
