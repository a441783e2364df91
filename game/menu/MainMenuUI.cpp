/*
 * Runs the main menu: it wires the buttons, swaps the three screens and keeps some features shut
 * until the player's level suffices. Inject must come before Start, as it supplies the services
 * and the required levels. Clicks on locked features go through MayEnter, while ShowLocks redraws
 * the locks when the user's stats change; both ask IsUnlocked, so look and behaviour agree. After
 * construction only Show changes currentScreen, which decides whether a tournament click enters or
 * goes back.
 */
#include "game/menu/MainMenuUI.h"

#include "engine/ui/Canvas.h"
#include "game/features/competition/arena/ArenaPanel.h"
#include "game/features/lobby/RoomPanel.h"
#include "game/features/store/StoreDialogLauncher.h"
#include "game/features/store/free_coins/FreeRewardsInfoRepresentation.h"
#include "game/features/store/shop/StarterPacks.h"
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/localization/LocText.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/device/version/ApplicationQuit.h"
#include "game/services/purchases/IAPStore.h"
#include "game/ui/Entrances.h"
#include "game/ui/dialogs/ConfirmationDialog.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

KIVO_COMPONENT(MainMenuUI)

static constexpr char TOURNAMENT_NOTIFICATION_KEY[] = "TOURNAMENT_NOTIFICATION_KEY";

void MainMenuUI::LockedButton::Describe(Fields& f) {
    f("button", button).Required()("lock", lock).Required()("lockText", lockText).Required();
}

void MainMenuUI::Describe(Fields& f) {
    f("menuCanvas", menuCanvas)("roomCanvas", roomCanvas)("settingsButton", settingsButton)("buyCoinsButton",
                                                                                            buyCoinsButton);
    f("buyCoinsWithIap", buyCoinsWithIap)("buyCoinsWithoutIap", buyCoinsWithoutIap);
    f("roomPanel", roomPanel)("tournamentScreen", tournamentScreen)("arenaScreen", arenaScreen);
    f("tournament", tournament)("leaderboards", leaderboards)("quests", quests);
    f("tournamentNotification", tournamentNotification)("friendsButton", friendsButton);
    f("collectionsButton", collectionsButton)("profileHint", profileHint);
}

// Levels and texts are set here rather than in Start, so the public AreTournamentsUnlocked and its
// siblings compare with the real limits as soon as injection is done; before that each level is 0.
void MainMenuUI::Inject(Container& c) {
    container = &c;
    c(userRepStorage, dialogManager);
    tournament.level = Constants::TOURNAMENTS_MIN_REQUIRED_LEVEL;
    tournament.whenItOpens = LocKey::TOURNAMENTS_REQUIRED_LEVEL_DIALOG_TEXT;
    leaderboards.level = Constants::LEADERBOARD_MIN_REQUIRED_LEVEL;
    leaderboards.whenItOpens = LocKey::LEADERBOARDS_REQUIRED_LEVEL_DIALOG_TEXT;
    quests.level = Constants::QUESTS_MIN_REQUIRED_LEVEL;
    quests.whenItOpens = LocKey::CHALLENGES_REQUIRED_LEVEL_DIALOG_TEXT;
}

void MainMenuUI::Start() {
    container->Get<KeyInputHandler>()->AddListener(9, this);

    settingsButton->OnClick(this, [this] { OpenFrom(settingsButton, "UI/SettingsDialog"); });
    const bool canBuy = container->Get<IAPStore>()->IsSupported();
    buyCoinsWithIap->SetActive(canBuy);
    buyCoinsWithoutIap->SetActive(!canBuy);
    // Without store support the coin button gets no handler, and the object for that case is shown
    // in place of the other.
    if (canBuy)
        buyCoinsButton->OnClick(this, &MainMenuUI::BuyCoinsClick);

    tournament.button->OnClick(this, &MainMenuUI::TournamentClick);
    friendsButton->OnClick(this, &MainMenuUI::FriendsClick);
    collectionsButton->OnClick(this,
                               [this] { dialogManager->CreateDialog("UI/DiceDialogs/CollectionsMainMenuDialog"); });
    quests.button->OnClick(this, [this] {
        if (MayEnter(quests))
            OpenFrom(quests.button, "UI/QuestsDialog");
    });
    leaderboards.button->OnClick(this, [this] {
        if (MayEnter(leaderboards))
            dialogManager->CreateDialog("UI/LeaderboardsDialog");
    });

    // Called once directly for the present state, then again through the subscription below, so a
    // level gained while the menu is open unlocks its button without a reload.
    ShowLocks();
    tournamentNotification->SetActive(ShowTournamentNotification());
    userRepStorage->OnUserStatsChanged.Subscribe(this, &MainMenuUI::ShowLocks);

    // Nothing is drawn behind a dialog that covers everything.
    const auto draw = [this](bool draws) {
        menuCanvas->SetEnabled(draws);
        roomCanvas->SetEnabled(draws);
    };
    dialogManager->FullscreenDialogShown.Subscribe(this, [draw] { draw(false); });
    dialogManager->FullscreenDialogHiding.Subscribe(this, [draw] { draw(true); });
}

void MainMenuUI::Show(MenuScreen screen) {
    currentScreen = screen;
    // The room panel and the profile hint share BET_ROOMS. For ARENA the first pass switches off
    // these two and the tournament screen, and the second switches on the arena screen alone.
    const std::pair<SceneObject*, MenuScreen> screens[] = {{&roomPanel->Owner(), MenuScreen::BET_ROOMS},
                                                           {profileHint.Get(), MenuScreen::BET_ROOMS},
                                                           {tournamentScreen.Get(), MenuScreen::TOURNAMENTS},
                                                           {arenaScreen.Get(), MenuScreen::ARENA}};
    // The one that goes puts the menu's music back before the one that comes starts its own.
    for (const bool shown : {false, true})
        for (const auto& [object, which] : screens)
            if ((which == screen) == shown)
                object->SetActive(shown);
}

void MainMenuUI::ShowBetRooms(bool findClosestBet) {
    Show(MenuScreen::BET_ROOMS);
    if (findClosestBet)
        roomPanel->GoToPageWithClosestBet(false);
}

void MainMenuUI::ShowArena(const Shared<RoomInfoArena>& room) {
    // The room is set before the screen is switched on, so the panel has it by the time it
    // appears. The search includes inactive objects because the arena screen may still be off.
    arenaScreen->GetComponentInChildren<ArenaPanel>(true)->SetArenaInfo(room);
    Show(MenuScreen::ARENA);
}

// Locked as long as there is no user data. Reaching the limit is enough: with level 5 required, a
// player at 5 gets in and one at 4 doesn't.
bool MainMenuUI::IsUnlocked(const LockedButton& feature) const {
    return userRepStorage->UserRepData() && userRepStorage->UserRepData()->Level >= feature.level;
}

void MainMenuUI::ShowLocks() {
    for (const LockedButton* feature : {&tournament, &leaderboards, &quests}) {
        const bool locked = !IsUnlocked(*feature);
        feature->lock->SetActive(locked);
        feature->button->Target()->SetColor(locked ? Color(0.5f, 0.5f, 0.5f, 1) : Color(1, 1, 1, 1));
        if (locked)
            feature->lockText->SetText(
                Translator::LocalizedToUpper(Translator::T(LocKey::REQUIRED_ROOM_LEVEL, feature->level)));
    }
}

// Asking has a side effect: a refusal also makes the offer to unlock, so a mere test should use
// IsUnlocked instead.
bool MainMenuUI::MayEnter(const LockedButton& feature) {
    const bool isOpen = IsUnlocked(feature);
    if (!isOpen)
        container->Get<StarterPackManager>()->OfferToUnlock(feature.level, feature.whenItOpens, *dialogManager);
    return isOpen;
}

bool MainMenuUI::ShowTournamentNotification() {
    return KivoPlayerPrefs::GetBool(TOURNAMENT_NOTIFICATION_KEY);
}

void MainMenuUI::MarkTournamentButton(bool marked) {
    KivoPlayerPrefs::SetBool(TOURNAMENT_NOTIFICATION_KEY, marked);
    KivoPlayerPrefs::Save();
    tournamentNotification->SetActive(marked);
}

void MainMenuUI::OpenFrom(const Ref<Button>& button, std::string_view dialog) {
    dialogManager->CreateDialog<DialogFadeTo>(dialog)->SetFadeOutTransform(&button->GetRect());
}

void MainMenuUI::TournamentClick() {
    constexpr double doubleClick = 0.5; // its second half doesn't close what the first has opened
    const double now = Time::UnscaledNow();
    // Each click resets the time, even an ignored one: after a click at 10.0 s, those at 10.3 and
    // 10.7 are both dropped, as each comes less than 0.5 s after the one before. The initial -1
    // lets a click at time 0 through.
    if (now - std::exchange(lastTournamentClick, now) < doubleClick)
        return;
    if (currentScreen == MenuScreen::TOURNAMENTS)
        return ShowBetRooms(false);
    if (!MayEnter(tournament))
        return;
    // The mark goes only once the player has got in; a refused click leaves it, and the cleared
    // value is saved along with the change on screen.
    ShowTournaments();
    MarkTournamentButton(false);
}

void MainMenuUI::BuyCoinsClick() {
    const bool hasGift = container->Get<FreeRewardsInfoRepresentation>()->CanClaim();
    container->Get<StoreDialogLauncher>()->Show(
        "BuyCoinsButton", hasGift ? StoreSegment::FreeBonuses : StoreSegment::Default, &buyCoinsButton->GetRect());
}

void MainMenuUI::FriendsClick() {
    if (Device::Current().isDebugBuild && Input::IsKeyDown(Key::LeftControl))
        dialogManager->CreateDialog("UI/FriendsDialog");
    else
        container->Get<Entrances>()->FriendsPanel();
}

bool MainMenuUI::KeyDown(Key keycode) {
    if (keycode != Key::Escape)
        return false;
    // Saved before the question, so the preferences are kept whichever way it is answered.
    KivoPlayerPrefs::Save();
    const auto question = dialogManager->CreateDialog<ConfirmationDialog>();
    question->Set(
        LocText::CONFIRM_QUIT_TITLE(), LocText::CONFIRM_QUIT_TEXT(), nullptr, LocText::NO_BUTTON(),
        [] { ApplicationQuit::Quit(); }, LocText::YES_BUTTON());
    question->CloseDialogOnRightButtonClick = false;
    // Above a lesson's hostess and whatever the menu opens meanwhile; the back key answers it before those.
    question->RunNextFrame([this, asked = question.Get(), canvas = question->GetComponentInParent<Canvas>()] {
        canvas->mode = CanvasMode::Overlay;
        canvas->sortingOrder = 666;
        // Listens at 11, above the 9 this menu took in Start, so a second press of the back key
        // goes to the question first.
        container->Get<KeyInputHandler>()->AddListener(11, asked);
    });
    return true;
}

}
