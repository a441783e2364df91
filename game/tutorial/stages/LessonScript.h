/*
 * Builds a lesson as a chain of calls that append steps to a list and return the script itself.
 * Nothing is shown while the chain is being written; the steps act later, in the order of the
 * calls, once the list has been handed over through the conversion to TutorialStages. What the
 * chain computes itself, such as a translation, is therefore fixed at that time, while the content
 * of a Do action or the place of a ScreenTarget is worked out when it is needed.
 */
#pragma once
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/localization/Translator.h"
#include "game/tutorial/stages/ControlStages.h"
#include "game/tutorial/stages/GenericStages.h"
#include "game/tutorial/stages/PresentationStages.h"

namespace kivo {

// What a lesson can leave usable: the words of a TutorialFilterTag. Elements that it also points at are offered by
// their scene under the same word.
inline constexpr char PAUSE_MENU_BUTTON_TAG[] = "PauseMenuButton", SKIP_BUTTON_TAG[] = "SkipButton",
                      CONFIRMATION_DIALOG_TAG[] = "ConfirmationDialog", SORT_BUTTON_TAG[] = "SortButton",
                      GIN_BUTTON_TAG[] = "GinButton", PROMPT_TAG[] = "Prompt", HOSTESS_BUTTON_TAG[] = "HostessButton",
                      COLLECT_BONUS_BUTTON_TAG[] = "CollectBonusButton", BET_ROOM_BUTTON_0_0_TAG[] = "BetRoomButton0x0",
                      TOURNAMENT_BUTTON_TAG[] = "TournamentButton",
                      TOURNAMENT_CLOSE_BUTTON_TAG[] = "TournamentCloseButton",
                      GIFTBOX_CLAIM_BUTTON_TAG[] = "GiftboxClaimButton", CONTINUE_BUTTON_TAG[] = "ContinueButton";

// A lesson, written step by step:
//   script.Say(HAPPY, POS_L_1, "…").AllowOnly({SORT_BUTTON_TAG}).AwaitPress(…).HideHostess().AllowAll();
class LessonScript {
public:
    using Pointer = TutorialStage_WaitForButtonClick::Indicator;

    template <class Stage, class... Args> LessonScript& Add(Args&&... args) {
        stages.push_back(MakeStage<Stage>(std::forward<Args>(args)...));
        return *this;
    }
    // Accepts another LessonScript too, through its conversion to TutorialStages, so a lesson can
    // be put together from shared parts.
    LessonScript& Add(const TutorialStages& more) {
        stages.insert(stages.end(), more.begin(), more.end());
        return *this;
    }
    LessonScript& Do(std::function<void(Container&)> action) { return Add<TutorialStage_Action>(std::move(action)); }
    LessonScript& Wait(float seconds) { return Add<TutorialStage_Delay>(seconds); }

    LessonScript& Count(std::string tag) { return Add<TutorialStage_Analytics>(std::move(tag)); }
    // Takes a pointer to the member to raise, so one method serves different counters of
    // LocalStats.
    LessonScript& CountOnDevice(wire::Field<std::int32_t> LocalStats::*counter) {
        return Do([counter](Container& c) {
            c.Get<LocalStatsService>()->Modify([counter](LocalStats& stats) { ++(stats.*counter); });
        });
    }
    // The lambda keeps the pointer and not the characters, so the key has to outlive the script,
    // as a string literal does. Saving at once means the mark doesn't depend on a later save.
    LessonScript& Remember(const char* key) {
        return Do([key](Container&) {
            KivoPlayerPrefs::SetBool(key, true);
            KivoPlayerPrefs::Save();
        });
    }

    LessonScript& AllowOnly(std::vector<std::string> tags) { return Add<TutorialStage_BlockUIClicks>(std::move(tags)); }
    LessonScript& AllowHostessAnd(std::vector<std::string> tags = {}) {
        // Given {SORT_BUTTON_TAG}, the list becomes SortButton, HostessButton, ConfirmationDialog.
        // Given nothing, the last two remain.
        tags.insert(tags.end(), {HOSTESS_BUTTON_TAG, CONFIRMATION_DIALOG_TAG});
        return AllowOnly(std::move(tags));
    }
    LessonScript& AllowAll() { return Add<TutorialStage_UnblockUIClicks>(); }
    LessonScript& AwaitPress(std::string id, bool skipIfDisabled, Pointer pointer) {
        return Add<TutorialStage_WaitForButtonClick>(std::move(id), skipIfDisabled, pointer);
    }

    LessonScript& Sound(std::shared_ptr<AudioClip> clip) { return Add<TutorialStage_PlaySound>(std::move(clip)); }
    LessonScript& Say(HostessState mood, HostessPosition place, std::string_view key) {
        // Translated while the script is being built, so a language chosen after that doesn't
        // change the text. Words, in contrast, can ask for it when the step begins.
        return Add<TutorialStage_ShowHostess>(mood, place, Translator::T(key));
    }
    LessonScript& SayUntilOk(HostessState mood, HostessPosition place, std::string_view key) {
        return Add<TutorialStage_ShowHostessButton>(mood, place, Translator::T(key), Translator::T("OK_BUTTON"));
    }
    LessonScript& HideHostess() { return Add<TutorialStage_HideHostess>(); }

    LessonScript& Spotlight(ScreenTarget target, float radius) {
        return Add<TutorialStage_ShowBackgroundAreaFade>(std::move(target), radius);
    }
    LessonScript& Spotlight(std::string id, float radius) {
        return Spotlight(ScreenTarget::Bound(std::move(id)), radius);
    }
    // Without a target the fade covers everything and the radius isn't read, hence the 0.
    LessonScript& Darken() { return Spotlight(ScreenTarget::None(), 0); }
    LessonScript& Brighten() { return Add<TutorialStage_HideBackgroundAreaFade>(); }

    operator TutorialStages() const { return stages; }

private:
    TutorialStages stages;
};

}
