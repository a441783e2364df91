/*
 * Shows the lobby's rooms as pages of a scroll snap and dresses the shared background, wall and
 * texts for the page in view. Moves go through the scroll snap, whose page event leads back into
 * ShowPage, so swipes and calls from code end in the same place. A page only supplies its colour,
 * wall and names. The panel can also look for the page whose bet suits the player's coins.
 */
#include "game/features/lobby/RoomPanel.h"

#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/features/lobby/BetRoomButton.h"
#include "game/localization/Translator.h"
#include "game/services/account/UserRepStorage.h"
#include "game/ui/lists/KivoScrollSnap.h"

namespace kivo {

KIVO_COMPONENT(RoomPage)
KIVO_COMPONENT(RoomPanel)

void RoomPage::Describe(Fields& f) {
    f("backgroundColor", backgroundColor)("wall", wall).Required()("roomName", roomName).Required();
    f("difficultyName", difficultyName);
}

void RoomPage::SetShown(bool shown) {
    // The object is touched only on a change. As isShown starts false, a Hide before the first
    // Show leaves the object as the scene has it.
    if (std::exchange(isShown, shown) != shown)
        SetActive(shown);
}

std::string RoomPage::RoomName() const {
    return Translator::T(roomName);
}

std::string RoomPage::DifficultyName() const {
    return difficultyName.empty() ? "" : Translator::T(difficultyName);
}

void RoomPanel::Describe(Fields& f) {
    f("roomPages", roomPages).Required()("scrollSnap", scrollSnap).Required()("background", background).Required();
    f("wall", wall).Required()("formerWall", formerWall).Required()("roomNameText", roomNameText).Required();
    f("difficultyText", difficultyText).Required()("eventArea", eventArea).Required();
    f("ShowAdverts", &RoomPanel::ShowAdverts)("HideAdverts", &RoomPanel::HideAdverts);
}

void RoomPanel::Inject(Container& c) {
    c(userRepStorage);
}

void RoomPanel::Start() {
    scrollSnap->OnPageChanged = {this, [this](int page) { ShowPage(page, false); }};
    // The first page is drawn directly and without motion, so it doesn't depend on a page event.
    ShowPage(scrollSnap->StartingScreen, true);
}

int RoomPanel::CurrentPage() const {
    return scrollSnap->CurrentPage();
}

void RoomPanel::SetPage(int page, bool instant) {
    scrollSnap->GoToScreen(page, instant);
}

void RoomPanel::SetPageAndAnimateFromPrevious(int page) {
    // Page 3 jumps to 2 and slides on to 3. Pages 0 and 1 slide from wherever the panel stands.
    if (page > 1)
        SetPage(page - 1, true);
    SetPage(page, false);
}

// Both comparisons are strict: with 1000 coins and bets of 100, 500 and 1000, the page with 500 is
// chosen, and of two equal bets the earlier page stays. If no bet fits, the result is the first
// page that has a bet button, or -1 if there is none.
int RoomPanel::PageWithClosestBet() const {
    const std::int64_t coins = userRepStorage->UserRepData()->Coins;
    std::int64_t best = 0;
    int target = -1;
    for (int page = 0; page < std::ssize(roomPages); ++page)
        for (const Ref<BetRoomButton>& button : roomPages[page]->GetComponentsInChildren<BetRoomButton>(true)) {
            if (target < 0)
                target = page;
            const Shared<RoomInfoBet> room = button->RoomInfo();
            if (room && room->BetCoins < coins && room->BetCoins > best && button->IsEnabledByLevel()) {
                best = room->BetCoins;
                target = page;
            }
        }
    return target;
}

void RoomPanel::GoToPageWithClosestBet(bool instant) {
    // The target is worked out now, with the coins of this moment; only the scrolling waits for
    // the end of the frame.
    RunAtFrameEnd([this, instant, target = PageWithClosestBet()] {
        if (instant)
            SetPage(target, true);
        else
            SetPageAndAnimateFromPrevious(target);
    });
}

void RoomPanel::ShowPage(int index, bool instant) {
    const RoomPage& page = *roomPages.at(static_cast<std::size_t>(index));
    // A colour change still running from the last page would go on pulling the background towards
    // the old colour.
    Tween::Kill(background);
    if (instant)
        background->SetColor(page.BackgroundColor());
    else
        Tween::Color(background, page.BackgroundColor(), 0.5f);
    ShowWall(page.Wall(), instant);
    roomNameText->SetText(page.RoomName());
    difficultyText->SetText(page.DifficultyName());
    OnPageChange.RaiseGuarded("another room is shown", index);
}

// The room that was left fades away before the new one.
void RoomPanel::ShowWall(const std::shared_ptr<Sprite>& sprite, bool instant) {
    if (wall->GetSprite() == sprite)
        return;
    Tween::Kill(formerWall);
    // The old sprite must be handed over before the wall gets its new one. Alpha goes back to 1
    // because an earlier fade may have left it at 0.
    formerWall->SetSprite(wall->GetSprite());
    formerWall->SetAlpha(1);
    formerWall->SetActive(!instant);
    wall->SetSprite(sprite);
    if (!instant)
        Tween::Fade(formerWall, 0, 0.5f).OnComplete(this, [this] { formerWall->SetActive(false); });
}

void RoomPanel::ShowAdverts() {
    Tween::Kill(eventArea);
    eventArea->SetActive(true);
    Tween::Fade(eventArea, 1, 0.25f).Ease(Ease::InSine);
}

void RoomPanel::HideAdverts() {
    Tween::Kill(eventArea);
    // The area stays active until the fade is over, or it would vanish at once.
    Tween::Fade(eventArea, 0, 0.25f).Ease(Ease::OutSine).OnComplete(this, [this] { eventArea->SetActive(false); });
}

}
