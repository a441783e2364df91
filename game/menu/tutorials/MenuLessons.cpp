#include "game/menu/tutorials/MenuLessons.h"

#include "engine/core/World.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Canvas.h"
#include "game/features/competition/arena/ArenaPanel.h"
#include "game/features/competition/tournament/TournamentPanel.h"
#include "game/features/rewards/hourly_bonus/HourlyBonusClaim.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/localization/Translator.h"
#include "game/menu/tutorials/MenuStages.h"
#include "game/player/inventory/items/CollectableManager.h"
#include "game/tutorial/engine/TutorialResources.h"
#include "game/tutorial/engine/TutorialState.h"
#include "game/tutorial/script/FirstTimeUserExperienceStarter.h"
#include "game/tutorial/stages/ControlStages.h"
#include "game/tutorial/stages/GenericStages.h"
#include "game/tutorial/stages/PresentationStages.h"
#include "game/ui/guidance/TutorialFilterTag.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

namespace {

using enum HostessState;
using enum HostessPosition;
using Pointer = TutorialStage_WaitForButtonClick::Indicator;
using Voice = TutorialResources::Clip TutorialResources::*;

constexpr char giftboxLessonKey[] = "GIFTBOXES_TUTORIAL_CLAIM_SHOWN";

// The hostess stands on the window's lower edge and the menu in its middle: in a tall window her words would cover what
// they are about.
HostessPosition InTallWindows(HostessPosition there, HostessPosition otherwise) {
    return Screen::Width() < 1.6f * Screen::Height() ? there : otherwise;
}

// A lesson, written step by step.
struct MenuScript {
    explicit MenuScript(Container& scene)
        : voices(*scene.Get<TutorialResources>()) {}

    template <class Stage, class... Args> MenuScript& Then(Args&&... args) {
        stages.push_back(MakeStage<Stage>(std::forward<Args>(args)...));
        return *this;
    }
    MenuScript& Do(std::function<void(Container&)> action) { return Then<TutorialStage_Action>(std::move(action)); }
    MenuScript& Remember(const char* key) {
        return Do([key](Container&) {
            KivoPlayerPrefs::SetBool(key, true);
            KivoPlayerPrefs::Save();
        });
    }
    MenuScript& Count(std::string tag) { return Then<TutorialStage_Analytics>(std::move(tag)); }
    MenuScript& Wait(float seconds) { return Then<TutorialStage_Delay>(seconds); }

    MenuScript& AllowOnly(std::vector<std::string> tags) { return Then<TutorialStage_BlockUIClicks>(std::move(tags)); }
    MenuScript& AllowHostessAnd(std::vector<std::string> tags = {}) {
        tags.insert(tags.end(), {"HostessButton", "ConfirmationDialog"});
        return AllowOnly(std::move(tags));
    }
    MenuScript& AllowAll() { return Then<TutorialStage_UnblockUIClicks>(); }
    MenuScript& AwaitPress(std::string id, bool skipIfDisabled, Pointer pointer) {
        return Then<TutorialStage_WaitForButtonClick>(std::move(id), skipIfDisabled, pointer);
    }

    MenuScript& Sound(Voice voice) { return Then<TutorialStage_PlaySound>(voices.*voice); }
    MenuScript& Say(HostessState mood, HostessPosition place, std::string_view key) {
        return Then<TutorialStage_ShowHostess>(mood, place, Translator::T(key));
    }
    MenuScript& SayUntilOk(HostessState mood, HostessPosition place, std::string_view key) {
        return Then<TutorialStage_ShowHostessButton>(mood, place, Translator::T(key), Translator::T("OK_BUTTON"));
    }
    MenuScript& HideHostess() { return Then<TutorialStage_HideHostess>(); }

    MenuScript& Spotlight(ScreenTarget target, float radius) {
        return Then<TutorialStage_ShowBackgroundAreaFade>(std::move(target), radius);
    }
    MenuScript& Spotlight(std::string id, float radius) {
        return Spotlight(ScreenTarget::Found([id](Container& c) {
                             return RectTransformUtils::GetRectCenterScreenPosition(*Named<RectTransform>(c, id));
                         }),
                         radius);
    }
    MenuScript& Darken() { return Spotlight(ScreenTarget::None(), 0); }
    MenuScript& Brighten() { return Then<TutorialStage_HideBackgroundAreaFade>(); }

    const TutorialResources& voices;
    TutorialStages stages;
};

// The tournament and the arena are explained page by page, each about one part of their screen or about none.
struct LessonPage {
    Provider<Ref<CanvasGroup>> highlight;
    float radius;
    Voice voice;
    HostessState mood;
    HostessPosition place;
    int counted;          // the number that analytics hears afterwards; 0 for none
    bool darkens = false; // afterwards
};

template <class Panel> Provider<Ref<CanvasGroup>> PartOfPanel(Ref<CanvasGroup> Panel::*part) {
    return [part](Container& scene) -> Ref<CanvasGroup> { return std::invoke(part, *scene.Get<Panel>()); };
}

template <class Panel>
void Explain(MenuScript& script, std::string_view keys, std::string_view counts, const std::vector<LessonPage>& pages) {
    for (const LessonPage& page : pages) {
        if (page.highlight)
            script
                .Spotlight(
                    ScreenTarget::Element([find = page.highlight](Container& c) { return Ref(&find(c)->GetRect()); }),
                    page.radius)
                .template Then<TutorialStage_FlashIndicatorCanvasGroup>(page.highlight, true);
        script.Sound(page.voice)
            .SayUntilOk(page.mood, page.place,
                        Format("{0}_TUTORIAL_PAGE_{1}_HOSTESS_TEXT", keys, &page - pages.data() + 1));
        if (page.highlight)
            script.Then<TutorialStage_FlashIndicatorCanvasGroup>(page.highlight, false);
        if (page.darkens)
            script.Darken();
        if (page.counted > 0)
            script.Count(Format("{0}{1}", counts, page.counted));
        if (&page != &pages.back())
            script.Wait(0.35f);
    }
    script.Brighten().Do([](Container& scene) { scene.Get<Panel>()->AllowClose = true; }).AllowAll();
}

Ref<Button> ContinueButtonOfScene(Container&) {
    for (const Ref<TutorialFilterTag>& tagged : World::Current().FindAll<TutorialFilterTag>())
        if (tagged->FilterTag == FirstTimeUserExperienceStarter::CONTINUE_BUTTON_TAG)
            return tagged->GetComponent<Button>();
    return nullptr;
}

}

void MenuLessons::Initialize() {
    const FirstTimeUserExperienceStarter& starter = *scene->Get<FirstTimeUserExperienceStarter>();
    if (starter.FinishedInGameTutorial() && !starter.FinishedMainMenuTutorial())
        StartFirstMenuTutorial();
}

void MenuLessons::Start(TutorialStages stages, std::string_view name) const {
    scene->Get<TutorialState>()->SetTutorialStages(std::move(stages), name);
}

bool MenuLessons::ShouldShowGiftboxClaimTutorial() {
    return !KivoPlayerPrefs::GetBool(giftboxLessonKey);
}

bool MenuLessons::ShouldShowGiftboxNewDiceDialogTutorial() const {
    return !KivoPlayerPrefs::GetBool("GIFTBOXES_TUTORIAL_NEW_DICE_DIALOG_SHOWN") &&
        scene->Get<ICollectableManager>(CollectionIds::Dice)->IsFeatureActive();
}

TutorialStages MenuLessons::GetFirstMenuTutorial() const {
    MenuScript script(*scene);
    script.Then<TutorialStage_WaitForSceneChange>("MainMenu")
        .AllowHostessAnd()
        .Do([](Container& c) {
            c.Get<LocalStatsService>()->Modify([](LocalStats& stats) { ++stats.MenuTutorialStarted; });
        })
        .Count("m1");

    const auto& bonus = scene->Get<BonusInfoRepresentation>()->HourlyBonusInfo;
    if (bonus && bonus->CanClaimNow && bonus->CurrentStage != bonus->FinalStageId)
        script
            .Wait(1) // the arrow is placed once: the bar must have slid in
            .Sound(&TutorialResources::clip_alright2)
            .Say(HAPPY, POS_L_1, "MENU_TUTORIAL_PAGE_1_HOSTESS_TEXT")
            .AllowHostessAnd({"CollectBonusButton"})
            .Spotlight("CollectBonusButton", 300)
            .AwaitPress("CollectBonusButton", true, Pointer::ARROW_FROM_TOP)
            .Brighten()
            .HideHostess()
            .Wait(2.5f)
            .Darken()
            .Sound(&TutorialResources::clip_ok1)
            .SayUntilOk(HAPPY, POS_L_1, "MENU_TUTORIAL_PAGE_2_HOSTESS_TEXT")
            .Wait(0.5f)
            .Spotlight("MainMenuCoinsText", 300)
            .Then<TutorialStage_ShowUserCoinTextArrow>()
            .Sound(&TutorialResources::clip_aha1)
            .SayUntilOk(HAPPY, POS_L_2, "MENU_TUTORIAL_PAGE_3_HOSTESS_TEXT")
            .Then<TutorialStage_HideArrow>();

    return script.AllowHostessAnd({"CollectBonusButton"})
        .Do([](Container& c) {
            c.Get<LocalStatsService>()->Modify([](LocalStats& stats) { ++stats.MenuTutorialFinished; });
        })
        .Count("m2")
        .Sound(&TutorialResources::clip_hmhm1)
        .Say(ARMSCROSSED, POS_R_3, "MENU_TUTORIAL_PAGE_4_HOSTESS_TEXT")
        .Then<TutorialStage_AssignFakeMatchMakingToRoomButton>()
        .Then<TutorialStage_BetRoomPage>(1, false)
        .Wait(0.8f)
        .AllowHostessAnd({"BetRoomButton0x0"})
        .Spotlight("BetRoomButton0x0", 450)
        .AwaitPress("BetRoomButton0x0", false, Pointer::HAND)
        .Brighten()
        .Count("m3")
        .HideHostess()
        .AllowAll()
        .Remember("SHOW_PROFILE_TUTORIAL_KEY")
        .stages;
}

TutorialStages MenuLessons::GetTournamentTutorial() const {
    using Panel = TournamentPanel;
    using V = TutorialResources;
    const HostessPosition aside = InTallWindows(POS_R_4, POS_R_3);
    MenuScript script(*scene);
    script.Remember("TOURNAMENT_TUTORIAL_SHOWN_KEY")
        .Count("tournament1")
        .Then<TutorialStage_WaitForSceneChange>("MainMenu")
        .Then<TutorialStage_WaitForTournamentPanelToLoad>()
        .Do([](Container& c) { c.Get<Panel>()->AllowClose = false; })
        .Count("tournament2")
        .AllowHostessAnd();
    Explain<Panel>(script, "TOURNAMENT", "tournament",
                   {{PartOfPanel<Panel>(&Panel::RanksHighlight), 800, &V::clip_ok1, HAPPY, POS_R_4, 3},
                    {{}, 0, &V::clip_aha1, NEUTRAL, POS_R_4, 4},
                    {PartOfPanel<Panel>(&Panel::RewardHighlight), 250, &V::clip_hmhm1, HAPPY, POS_L_2, 0, true},
                    {{}, 0, &V::clip_hmhm3, HAPPY, POS_L_2, 5},
                    {PartOfPanel<Panel>(&Panel::EnterRankHighlight), 250, &V::clip_ok4, ARMSCROSSED, aside, 6},
                    {PartOfPanel<Panel>(&Panel::PlayHighlight), 300, &V::clip_alright1, NEUTRAL, aside, 7},
                    {{}, 0, &V::clip_aha2, NEUTRAL, aside, 8},
                    {PartOfPanel<Panel>(&Panel::TimeLeftHighlight), 300, &V::clip_hmhm2, NEUTRAL, POS_R_1, 9},
                    {PartOfPanel<Panel>(&Panel::TrophyHighlight), 600, &V::clip_aha3, HAPPY, POS_R_1, 10, true},
                    {{}, 0, &V::clip_ok1, CHEER, POS_R_1, 0}});
    return script.stages;
}

TutorialStages MenuLessons::GetFullTournamentTutorial() const {
    MenuScript script(*scene);
    script.Count("tournament0")
        .AllowHostessAnd({"TournamentButton"})
        .Sound(&TutorialResources::clip_hey)
        .Say(HAPPY, POS_R_1, "TOURNAMENT_OPEN_TUTORIAL_PAGE_1_HOSTESS_TEXT")
        .AwaitPress("TournamentButton", true, Pointer::ARROW_FROM_TOP)
        .HideHostess()
        .AllowHostessAnd();
    std::ranges::copy(GetTournamentTutorial(), std::back_inserter(script.stages));
    return script.Wait(0.35f)
        .AllowHostessAnd({"TournamentCloseButton", "TournamentButton"})
        .Sound(&TutorialResources::clip_aha1)
        .Say(HAPPY, POS_L_1, "TOURNAMENT_CLOSE_TUTORIAL_PAGE_1_HOSTESS_TEXT")
        .Then<TutorialStage_ShowButtonHand>("TournamentCloseButton")
        .Then<TutorialStage_WaitForTournamentPanelClosed>()
        .Then<TutorialStage_HideHand>()
        .HideHostess()
        .AllowAll()
        .Count("tournament11")
        .stages;
}

TutorialStages MenuLessons::GetArenaTutorial() const {
    using Panel = ArenaPanel;
    using V = TutorialResources;
    const HostessPosition aside = InTallWindows(POS_R_4, POS_R_3);
    MenuScript script(*scene);
    script.Count("arena1")
        .Then<TutorialStage_WaitForSceneChange>("MainMenu")
        .AllowHostessAnd()
        .Then<TutorialStage_WaitForArenaPanelToLoad>()
        .Do([](Container& c) { c.Get<Panel>()->AllowClose = false; })
        .Count("arena2")
        .Count("arena3")
        .Wait(0.35f)
        .Darken();
    Explain<Panel>(script, "ARENA", "arena",
                   {{{}, 0, &V::clip_ok1, NEUTRAL, POS_L_1, 4},
                    {PartOfPanel<Panel>(&Panel::StagesHighlight), 800, &V::clip_aha1, NEUTRAL, POS_R_4, 5},
                    {PartOfPanel<Panel>(&Panel::EnterHighlight), 400, &V::clip_hmhm1, NEUTRAL, aside, 6},
                    {PartOfPanel<Panel>(&Panel::TrophyHighlight), 600, &V::clip_ok2, HAPPY, POS_R_1, 7, true},
                    {{}, 0, &V::clip_aha2, NEUTRAL, POS_R_1, 8},
                    {{}, 0, &V::clip_ok1, CHEER, POS_R_1, 0}});
    return script.stages;
}

// The win points are lifted above the dark layer for a while.
TutorialStages MenuLessons::GetGiftboxClaimTutorial() const {
    return MenuScript(*scene)
        .Then<TutorialStage_WaitForAllDialogsToGetClosed>()
        .Remember(giftboxLessonKey)
        .AllowOnly({"ConfirmationDialog"})
        .Then<TutorialStage_ShowMainMenuBetRooms>(false)
        .Wait(0.2f)
        .Then<TutorialStage_ShowBackgroundFade>("MainMenuTutorialFade")
        .Wait(0.2f)
        .Then<TutorialStage_SetTransformParent>("WinPointProgressTransform", "MainMenuTutorialFade")
        .Say(CHEER, POS_R_1, "GIFTBOX_TUTORIAL_TEXT_1")
        .Count("winpoint_claim1")
        .AllowOnly({"GiftboxClaimButton", "ConfirmationDialog"})
        .AwaitPress("GiftboxClaimButton", true, Pointer::HAND)
        .Count("winpoint_claim2")
        .HideHostess()
        .Then<TutorialStage_SetTransformParent>("WinPointProgressTransform", "MainMenuWinpointButtonTutorialParent")
        .Then<TutorialStage_HideBackgroundFade>("MainMenuTutorialFade")
        .AllowAll()
        .stages;
}

TutorialStages MenuLessons::GetResumeTournamentArenaTutorial() const {
    return MenuScript(*scene)
        .Remember("RESUME_TOURNAMENT_ARENA_TUTORIAL_SHOWN_KEY")
        .AllowOnly({"HostessButton"})
        .Darken()
        .Count("resume_tournament_arena_1")
        .SayUntilOk(NEUTRAL, POS_L_1, "RESUME_TUTORIAL_TEXT_1")
        .AllowOnly({"ContinueButton"})
        .Say(ARMSCROSSED, POS_L_1, "RESUME_TUTORIAL_TEXT_2")
        .Spotlight(ScreenTarget::Element([](Container& c) { return Ref(&ContinueButtonOfScene(c)->GetRect()); }), 300)
        .Then<TutorialStage_WaitForButtonClick>(Provider<Ref<Button>>(ContinueButtonOfScene), true, Pointer::HAND)
        .Count("resume_tournament_arena_2")
        .AllowAll()
        .Brighten()
        .HideHostess()
        .stages;
}

}
