/*
 * Writes the menu's lessons as lists of stages and hands them to TutorialState. Each getter chains
 * steps on a LessonScript; the lambdas and providers in it are called later with the scene's
 * container, whereas plain reads in a getter happen while the script is written. Explain writes
 * the page-by-page part that the tournament and the arena share, and the full tournament lesson
 * wraps the plain one. Inject has to set the scene before anything here is called, apart from the
 * static check.
 */
#include "game/menu/tutorials/MenuLessons.h"

#include "engine/core/World.h"
#include "game/features/competition/arena/ArenaPanel.h"
#include "game/features/competition/tournament/TournamentPanel.h"
#include "game/features/profile/ProfileClickPrompt.h"
#include "game/features/rewards/hourly_bonus/HourlyBonusClaim.h"
#include "game/menu/tutorials/MenuStages.h"
#include "game/player/inventory/items/CollectableManager.h"
#include "game/tutorial/engine/TutorialResources.h"
#include "game/tutorial/engine/TutorialState.h"
#include "game/tutorial/script/FirstTimeUserExperienceStarter.h"
#include "game/tutorial/stages/LessonScript.h"
#include "game/ui/guidance/TutorialFilterTag.h"

namespace kivo {

namespace {

using enum HostessState;
using enum HostessPosition;
using Pointer = LessonScript::Pointer;

constexpr char giftboxLessonKey[] = "GIFTBOXES_TUTORIAL_CLAIM_SHOWN";

// The tournament and the arena are explained page by page, each about one part of their screen or about none.
struct LessonPage {
    // Empty for a page about no part of the screen. The radius then goes unused, and neither
    // spotlight nor flashing is written.
    Provider<Ref<CanvasGroup>> highlight;
    float radius;
    TutorialResources::Clip voice;
    HostessState mood;
    HostessPosition place;
    int counted;          // the number that analytics hears afterwards; 0 for none
    bool darkens = false; // afterwards
};

// Keeps just the pointer to the member and fetches the panel when a step asks for it, so a script
// can be written before the panel is there.
template <class Panel> Provider<Ref<CanvasGroup>> PartOfPanel(Ref<CanvasGroup> Panel::*part) {
    return [part](Container& scene) -> Ref<CanvasGroup> { return std::invoke(part, *scene.Get<Panel>()); };
}

// Writes the pages in order. With "ARENA" and "arena", the second page says
// ARENA_TUTORIAL_PAGE_2_HOSTESS_TEXT and then counts arena5. Text numbers follow the position in
// the list, so a page put in between shifts the keys of those after it, while the counted numbers
// are given by hand. The caller must have forbidden closing the panel; the last steps allow it
// again.
template <class Panel>
void Explain(LessonScript& script, std::string_view keys, std::string_view counts,
             const std::vector<LessonPage>& pages) {
    for (const LessonPage& page : pages) {
        // The provider is copied into the lambda because the steps run long after the caller's
        // list of pages is gone.
        if (page.highlight)
            script
                .Spotlight(
                    ScreenTarget::Element([find = page.highlight](Container& c) { return Ref(&find(c)->GetRect()); }),
                    page.radius)
                .template Add<TutorialStage_FlashIndicatorCanvasGroup>(page.highlight, true);
        // The page's number is its distance from the start of the vector plus one. This works
        // because page is a reference into the vector; a copy would have an unrelated address.
        script.Sound(page.voice)
            .SayUntilOk(page.mood, page.place,
                        Format("{0}_TUTORIAL_PAGE_{1}_HOSTESS_TEXT", keys, &page - pages.data() + 1));
        // Ends the flashing begun above once the player has pressed OK; it would otherwise run on
        // into the next page.
        if (page.highlight)
            script.Add<TutorialStage_FlashIndicatorCanvasGroup>(page.highlight, false);
        // A page without this flag writes no change of light, so the first tournament page leaves
        // its spotlight for the second, which has none of its own. In the lists below, each page
        // that darkens is followed by one without a highlight.
        if (page.darkens)
            script.Darken();
        if (page.counted > 0)
            script.Count(Format("{0}{1}", counts, page.counted));
        // Compared by address: a pause goes between pages, not after the last.
        if (&page != &pages.back())
            script.Wait(0.35f);
    }
    // Undoes what the caller and the pages have set: the dark layer, the ban on closing the panel
    // and the limits on what can be pressed.
    script.Brighten().Do([](Container& scene) { scene.Get<Panel>()->AllowClose = true; }).AllowAll();
}

// Takes the first object in the world that bears the tag, and gives null if there is none. The
// resume lesson uses the result at once, so a tagged button has to be in the scene when its
// spotlight step runs.
Ref<Button> ContinueButtonOfScene(Container&) {
    for (const Ref<TutorialFilterTag>& tagged : World::Current().FindAll<TutorialFilterTag>())
        if (tagged->FilterTag == CONTINUE_BUTTON_TAG)
            return tagged->GetComponent<Button>();
    return nullptr;
}

}

// Starts the lesson just for players between the two: done with the one in the game, not yet with
// the one in the menu.
void MenuLessons::Initialize() {
    const FirstTimeUserExperienceStarter& starter = *scene->Get<FirstTimeUserExperienceStarter>();
    if (starter.FinishedInGameTutorial() && !starter.FinishedMainMenuTutorial())
        StartFirstMenuTutorial();
}

void MenuLessons::Start(TutorialStages stages, std::string_view name) const {
    scene->Get<TutorialState>()->SetTutorialStages(std::move(stages), name);
}

// Shares its key with the Remember step of GetGiftboxClaimTutorial. The two must stay the same, or
// the lesson would be offered again.
bool MenuLessons::ShouldShowGiftboxClaimTutorial() {
    return !KivoPlayerPrefs::GetBool(giftboxLessonKey);
}

// Needs two things: the lesson hasn't been marked as shown, and the dice collection is active.
bool MenuLessons::ShouldShowGiftboxNewDiceDialogTutorial() const {
    return !KivoPlayerPrefs::GetBool("GIFTBOXES_TUTORIAL_NEW_DICE_DIALOG_SHOWN") &&
        scene->Get<ICollectableManager>(CollectionIds::Dice)->IsFeatureActive();
}

// Has an optional part about the hourly bonus and a fixed part that leads to the first game.
// Without the bonus, m2 follows directly on m1 and the hostess begins with the text of page 4.
TutorialStages MenuLessons::GetFirstMenuTutorial() const {
    const auto& voices = *scene->Get<TutorialResources>();
    LessonScript script;
    script.Add<TutorialStage_WaitForSceneChange>("MainMenu")
        .AllowHostessAnd()
        .CountOnDevice(&LocalStats::MenuTutorialStarted)
        .Count("m1");

    // Read while the script is written. A bonus that becomes ready during the lesson doesn't bring
    // in its pages, and one that is missing, not yet due or at its final stage leaves them out.
    const auto& bonus = scene->Get<BonusInfoRepresentation>()->HourlyBonusInfo;
    if (bonus && bonus->CanClaimNow && bonus->CurrentStage != bonus->FinalStageId)
        script.Wait(0.5f)
            .Add<TutorialStage_WaitForMenuToArrive>()
            .Sound(voices.clip_alright2)
            .Say(HAPPY, POS_R_1, "MENU_TUTORIAL_PAGE_1_HOSTESS_TEXT")
            .AllowHostessAnd({COLLECT_BONUS_BUTTON_TAG})
            .Spotlight(COLLECT_BONUS_BUTTON_TAG, 300)
            .AwaitPress(COLLECT_BONUS_BUTTON_TAG, true, Pointer::ARROW_FROM_TOP)
            .Brighten()
            .HideHostess()
            .Wait(2.5f)
            .Darken()
            .Sound(voices.clip_ok1)
            .SayUntilOk(HAPPY, POS_L_1, "MENU_TUTORIAL_PAGE_2_HOSTESS_TEXT")
            .Wait(0.5f)
            .Spotlight("MainMenuCoinsText", 300)
            .Add<TutorialStage_ShowUserCoinTextArrow>()
            .Sound(voices.clip_aha1)
            .SayUntilOk(HAPPY, POS_L_2, "MENU_TUTORIAL_PAGE_3_HOSTESS_TEXT")
            .Add<TutorialStage_HideArrow>();

    // The fake search is attached to the room button before the player is allowed to press it, so
    // that press can't start an ordinary search. The page moves without the instant flag, and the
    // 0.8 seconds give it time to settle before the spotlight looks for the button.
    return script.AllowHostessAnd({COLLECT_BONUS_BUTTON_TAG})
        .CountOnDevice(&LocalStats::MenuTutorialFinished)
        .Count("m2")
        .Sound(voices.clip_hmhm1)
        .Say(ARMSCROSSED, POS_R_2, "MENU_TUTORIAL_PAGE_4_HOSTESS_TEXT")
        .Add<TutorialStage_AssignFakeMatchMakingToRoomButton>()
        .Add<TutorialStage_BetRoomPage>(1, false)
        .Wait(0.8f)
        .AllowHostessAnd({BET_ROOM_BUTTON_0_0_TAG})
        .Spotlight(BET_ROOM_BUTTON_0_0_TAG, 450)
        .AwaitPress(BET_ROOM_BUTTON_0_0_TAG, false, Pointer::HAND)
        .Brighten()
        .Count("m3")
        .HideHostess()
        .AllowAll()
        .Remember(ProfileClickPrompt::SHOW_PROFILE_TUTORIAL_KEY);
}

// The lesson is remembered in its first step, so one that is broken off halfway still counts as
// shown. Closing is forbidden once the panel has loaded, and Explain allows it again at the end.
TutorialStages MenuLessons::GetTournamentTutorial() const {
    using Panel = TournamentPanel;
    const auto& voices = *scene->Get<TutorialResources>();
    LessonScript script;
    script.Remember(Panel::TOURNAMENT_TUTORIAL_SHOWN_KEY)
        .Count("tournament1")
        .Add<TutorialStage_WaitForSceneChange>("MainMenu")
        .Add<TutorialStage_WaitForTournamentPanelToLoad>()
        .Do([](Container& c) { c.Get<Panel>()->AllowClose = false; })
        .Count("tournament2")
        .AllowHostessAnd();
    // Ten pages, of which the third and the last count nothing. The counts therefore run from
    // tournament3 to tournament10, with the fourth page sending tournament5.
    Explain<Panel>(script, "TOURNAMENT", "tournament",
                   {{PartOfPanel<Panel>(&Panel::RanksHighlight), 800, voices.clip_ok1, HAPPY, POS_R_3, 3},
                    {{}, 0, voices.clip_aha1, NEUTRAL, POS_R_2, 4},
                    {PartOfPanel<Panel>(&Panel::RewardHighlight), 250, voices.clip_hmhm1, HAPPY, POS_L_2, 0, true},
                    {{}, 0, voices.clip_hmhm3, HAPPY, POS_L_2, 5},
                    {PartOfPanel<Panel>(&Panel::EnterRankHighlight), 250, voices.clip_ok4, ARMSCROSSED, POS_R_2, 6},
                    {PartOfPanel<Panel>(&Panel::PlayHighlight), 300, voices.clip_alright1, NEUTRAL, POS_R_3, 7},
                    {{}, 0, voices.clip_aha2, NEUTRAL, POS_R_3, 8},
                    {PartOfPanel<Panel>(&Panel::TimeLeftHighlight), 300, voices.clip_hmhm2, NEUTRAL, POS_R_1, 9},
                    {PartOfPanel<Panel>(&Panel::TrophyHighlight), 600, voices.clip_aha3, HAPPY, POS_L_1, 10, true},
                    {{}, 0, voices.clip_ok1, CHEER, POS_R_1, 0}});
    return script;
}

// Leads the player from the menu into the panel and out again, and frames the inner counts with
// tournament0 and tournament11. The inner lesson ends by allowing all buttons, so they are limited
// again before the hostess asks for the panel to be closed. The script then waits for the panel to
// be closed and not for a certain press, so the hand goes away however that happens.
TutorialStages MenuLessons::GetFullTournamentTutorial() const {
    const auto& voices = *scene->Get<TutorialResources>();
    return LessonScript()
        .Add<TutorialStage_WaitForAllDialogsToGetClosed>()
        .Count("tournament0")
        .AllowHostessAnd({TOURNAMENT_BUTTON_TAG})
        .Sound(voices.clip_hey)
        .Say(HAPPY, POS_R_1, "TOURNAMENT_OPEN_TUTORIAL_PAGE_1_HOSTESS_TEXT")
        .AwaitPress(TOURNAMENT_BUTTON_TAG, true, Pointer::ARROW_FROM_TOP)
        .HideHostess()
        .AllowHostessAnd()
        .Add(GetTournamentTutorial())
        .Wait(0.35f)
        .AllowHostessAnd({TOURNAMENT_CLOSE_BUTTON_TAG, TOURNAMENT_BUTTON_TAG})
        .Sound(voices.clip_aha1)
        .Say(HAPPY, POS_L_1, "TOURNAMENT_CLOSE_TUTORIAL_PAGE_1_HOSTESS_TEXT")
        .Add<TutorialStage_ShowButtonHand>(TOURNAMENT_CLOSE_BUTTON_TAG)
        .Add<TutorialStage_WaitForTournamentPanelClosed>()
        .Add<TutorialStage_HideHand>()
        .HideHostess()
        .AllowAll()
        .Count("tournament11");
}

// Unlike the tournament's, this script remembers nothing itself. It darkens the screen before the
// pages because the first of them has no highlight that would do so.
TutorialStages MenuLessons::GetArenaTutorial() const {
    using Panel = ArenaPanel;
    const auto& voices = *scene->Get<TutorialResources>();
    LessonScript script;
    script.Count("arena1")
        .Add<TutorialStage_WaitForSceneChange>("MainMenu")
        .AllowHostessAnd()
        .Add<TutorialStage_WaitForArenaPanelToLoad>()
        .Do([](Container& c) { c.Get<Panel>()->AllowClose = false; })
        .Count("arena2")
        .Count("arena3")
        .Wait(0.35f)
        .Darken();
    // Six pages that go on from arena3: the first five count arena4 to arena8, the last nothing.
    Explain<Panel>(script, "ARENA", "arena",
                   {{{}, 0, voices.clip_ok1, NEUTRAL, POS_L_1, 4},
                    {PartOfPanel<Panel>(&Panel::StagesHighlight), 800, voices.clip_aha1, NEUTRAL, POS_R_3, 5},
                    {PartOfPanel<Panel>(&Panel::EnterHighlight), 400, voices.clip_hmhm1, NEUTRAL, POS_R_2, 6},
                    {PartOfPanel<Panel>(&Panel::TrophyHighlight), 600, voices.clip_ok2, HAPPY, POS_L_1, 7, true},
                    {{}, 0, voices.clip_aha2, NEUTRAL, POS_R_1, 8},
                    {{}, 0, voices.clip_ok1, CHEER, POS_R_1, 0}});
    return script;
}

// The win points are lifted above the dark layer for a while.
TutorialStages MenuLessons::GetGiftboxClaimTutorial() const {
    // The win points are made a child of the fade so that they are drawn with it and not covered.
    // They have to move back to the button's parent before the fade is hidden, or they would
    // vanish with it. The confirmation dialog stays usable throughout.
    return LessonScript()
        .Add<TutorialStage_WaitForAllDialogsToGetClosed>()
        .Remember(giftboxLessonKey)
        .AllowOnly({CONFIRMATION_DIALOG_TAG})
        .Add<TutorialStage_ShowMainMenuBetRooms>(false)
        .Wait(0.2f)
        .Add<TutorialStage_ShowBackgroundFade>("MainMenuTutorialFade")
        .Wait(0.2f)
        .Add<TutorialStage_SetTransformParent>("WinPointProgressTransform", "MainMenuTutorialFade")
        .Say(CHEER, POS_L_1, "GIFTBOX_TUTORIAL_TEXT_1")
        .Count("winpoint_claim1")
        .AllowOnly({GIFTBOX_CLAIM_BUTTON_TAG, CONFIRMATION_DIALOG_TAG})
        .AwaitPress(GIFTBOX_CLAIM_BUTTON_TAG, true, Pointer::HAND)
        .Count("winpoint_claim2")
        .HideHostess()
        .Add<TutorialStage_SetTransformParent>("WinPointProgressTransform", "MainMenuWinpointButtonTutorialParent")
        .Add<TutorialStage_HideBackgroundFade>("MainMenuTutorialFade")
        .AllowAll();
}

// Buttons are opened one at a time: first the hostess's own, for her OK, then just the one to
// continue. That button is looked up when a step needs it, once for the spotlight and once for the
// press.
TutorialStages MenuLessons::GetResumeTournamentArenaTutorial() const {
    return LessonScript()
        .AllowOnly({HOSTESS_BUTTON_TAG})
        .Darken()
        .Count("resume_tournament_arena_1")
        .SayUntilOk(NEUTRAL, POS_L_1, "RESUME_TUTORIAL_TEXT_1")
        .AllowOnly({CONTINUE_BUTTON_TAG})
        .Say(ARMSCROSSED, POS_L_1, "RESUME_TUTORIAL_TEXT_2")
        .Spotlight(ScreenTarget::Element([](Container& c) { return Ref(&ContinueButtonOfScene(c)->GetRect()); }), 300)
        .Add<TutorialStage_WaitForButtonClick>(Provider<Ref<Button>>(ContinueButtonOfScene), true, Pointer::HAND)
        .Count("resume_tournament_arena_2")
        .AllowAll()
        .Brighten()
        .HideHostess();
}

}
