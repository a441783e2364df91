/*
 * Declares the just-gin room list, its matchmaking buttons, the button that opens it and the
 * winners' feed. The dialog hands rooms to its buttons through Set and later reads their Coins to
 * decide where to scroll.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/services/calendar/IGameEventOfferDialog.h"
#include "game/services/rooms/RoomInfosRepresentation.h"

namespace kivo {

class DialogManager;
class ScrollRectPosition;

class JustGinStartMatchmakingButton : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { scene = &c; }
    void Set(const Shared<RoomInfoBet>& room);
    // Gives 0 until Set has supplied a room, so the dialog can ask a button that was never filled.
    std::int64_t Coins() const { return _roomInfo ? static_cast<std::int64_t>(_roomInfo->BetCoins) : 0; }

private:
    void Click();

    Container* scene = nullptr;
    Ref<Button> _matchmakeButton;
    Ref<Text> _coinsText;
    // Empty until the first Set, which takes that as the sign to attach the click handler.
    Shared<RoomInfoBet> _roomInfo;
};

class JustGinDialog : public KivoBehaviour, public IGameEventOfferDialog {
public:
    // OpenJustGinDialogButton creates the dialog from this path.
    static constexpr char resource[] = "UI/JustGinDialogDialog";
    // The room of the button at this position; empty for one that is hidden.
    static std::string RoomIdAt(int position, const std::vector<int>& allowedNumbers);

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

private:
    void ScrollToBestAffordable();

    // Supplies the catalogue in which Start looks up the ids from RoomIdAt.
    RoomInfosRepresentation* rooms = nullptr;
    // Supplies the balance against which ScrollToBestAffordable compares the bets.
    UserRepStorage* user = nullptr;
    Ref<SceneObject> _roomsRoot;
    Ref<ScrollRectPosition> _roomsScroll;
};

class OpenJustGinDialogButton : public KivoBehaviour {
public:
    void Inject(Container& c) override;
    void Start() override;

private:
    Ref<DialogManager> dialogManager;
};

// Beside a live feed: the mode's latest winners.
class NonStandardModeGameRecentClaims : public KivoBehaviour {
public:
    void Start() override;
};

}
