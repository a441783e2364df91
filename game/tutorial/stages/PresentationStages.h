/*
 * Offers the steps that talk to the player and direct the eye. Showing and hiding are separate
 * steps that don't know each other: they meet in the widget they both reach, so a script has to
 * pair them itself. Texts, places and elements come as plain values or as functions, and a
 * function is asked once its step has begun, because what it finds may not exist earlier. Steps
 * with a flag for being done hold up the script until a callback has set it; the others just start
 * or stop something.
 */
#pragma once
#include "engine/sound/AudioMixer.h"
#include "engine/ui/Button.h"
#include "game/tutorial/effects/InEveryWindow.h"
#include "game/tutorial/stages/Places.h"
#include "game/tutorial/widgets/HostessUI.h"
#include "game/tutorial/widgets/PromptBox.h"
#include "game/tutorial/widgets/TutorialTintController.h"

namespace kivo {

class TutorialHandController;

// Whatever a step shows stays until a later one hides it, unless the step says otherwise.

// --- the hostess

class TutorialStage_ShowHostess : public TutorialStage {
public:
    // The text is final at this point, already in the player's language, where a hint takes Words.
    TutorialStage_ShowHostess(HostessState state, HostessPosition position, std::string text,
                              std::shared_ptr<Sprite> imageSprite = nullptr)
        : state(state)
        , position(position)
        , text(std::move(text))
        , imageSprite(std::move(imageSprite)) {}
    void Begin() override;

protected:
    // Protected so that TutorialStage_ShowHostessButton can show the same content in its own way.
    HostessState state;
    HostessPosition position;
    std::string text;
    std::shared_ptr<Sprite> imageSprite;
    // Empty until Begin has fetched her from the scene.
    Ref<HostessUI> hostess;
};

// Waits until the player has pressed her button. Who takes long is shown where it is.
class TutorialStage_ShowHostessButton : public TutorialStage_ShowHostess {
public:
    TutorialStage_ShowHostessButton(HostessState state, HostessPosition position, std::string text,
                                    std::string buttonText, std::shared_ptr<Sprite> imageSprite = nullptr)
        : TutorialStage_ShowHostess(state, position, std::move(text), std::move(imageSprite))
        , buttonText(std::move(buttonText)) {}
    // Replaces the inherited Begin without calling it, so it has to fetch the hostess itself,
    // together with the hand.
    void Begin() override;
    Result Tick(float) override { return DoneWhen(done); }
    void End() override;
    // Does what End does and hides her too, because the press that would have hidden her may not
    // have come.
    void Cancel() override;
    static float HandDelayFor(std::string_view text); // seconds, the time to read it

private:
    void Show();
    std::string buttonText;
    bool done = false;
    Ref<TutorialHandController> hand;
    // Keeps the callback that points the hand at the button. End has to stop it, or the hand could
    // start again after the step.
    InEveryWindow pointing;
};

class TutorialStage_HideHostess : public TutorialStage {
public:
    void Begin() override { The<HostessUI>().Hide(); }
};

// --- the box at the card table

// A text as it stands, or a function that answers it when its step begins, in the language of that moment:
// LocText::GAME_TUTORIAL_1
class Words {
public:
    // Not explicit, so a std::string can be passed where Words are expected. A bare literal needs
    // std::string around it there, since the language doesn't chain two such conversions.
    Words(std::string text)
        : find([text = std::move(text)] { return text; }) {}
    // The function is called anew each time the words are needed. It must not be null, or that
    // call throws.
    Words(std::string (*find)())
        : find(find) {}
    std::string operator()() const { return find(); }

private:
    std::function<std::string()> find;
};

class TutorialStage_ShowHint : public TutorialStage {
public:
    TutorialStage_ShowHint(Words text, Provider<Vec2> position)
        : text(std::move(text))
        , position(std::move(position)) {}
    // Both functions are asked here, so the step can be written before the thing it points at
    // exists.
    void Begin() override { The<PromptBox>().ShowHint(text(), position(*scene)); }

protected:
    Words text;
    Provider<Vec2> position;
};

// Waits until the player has closed it.
class TutorialStage_ShowPrompt : public TutorialStage_ShowHint {
public:
    // Text and place go to the base, but its Begin is replaced by one that also passes the arrow
    // and a callback for the end of showing.
    TutorialStage_ShowPrompt(Words text, Provider<Vec2> position, PromptBox::ArrowStyle arrowStyle)
        : TutorialStage_ShowHint(std::move(text), std::move(position))
        , arrowStyle(arrowStyle) {}
    void Begin() override;
    Result Tick(float) override { return DoneWhen(showingComplete); }

private:
    PromptBox::ArrowStyle arrowStyle;
    bool showingComplete = false;
};

class TutorialStage_HideHint : public TutorialStage {
public:
    void Begin() override { The<PromptBox>().OnCloseRequested(); }
};

// --- the lesson's progress

// Its title is the text "TUTORIAL_STAGE_<stageId>_TITLE"; the name is for whoever reads the script.
class TutorialStage_SetProgressBar : public TutorialStage {
public:
    TutorialStage_SetProgressBar(std::string stageName, int stageId);
    void Begin() override;

private:
    std::string stageName, title;
    int stageId;
};

// --- darkness and light

class TutorialStage_SetTint : public TutorialStage {
public:
    explicit TutorialStage_SetTint(TutorialTintMode tintMode)
        : tintMode(tintMode) {}
    void Begin() override { The<TutorialTintController>().SetTintMode(tintMode); }

private:
    TutorialTintMode tintMode;
};

class TutorialStage_ShowBackgroundAreaFade : public TutorialStage {
public:
    // Used for the lit area and for the full cover alike, so a script can go from one to the other
    // at the same darkness.
    static constexpr float backgroundMaskMultiplier = 0.5f;
    TutorialStage_ShowBackgroundAreaFade(ScreenTarget target, float radius) // of no target: everything gets dark
        : target(std::move(target))
        , radius(radius) {}
    void Begin() override;

private:
    ScreenTarget target;
    float radius;
};

class TutorialStage_HideBackgroundAreaFade : public TutorialStage {
public:
    void Begin() override;
};

class TutorialStage_ShowCircleHighlight : public TutorialStage {
public:
    static constexpr float DEFAULT_THICKNESS = 1;
    // Without a target everything is covered, and neither radius nor thickness is read.
    TutorialStage_ShowCircleHighlight(ScreenTarget target, float radius, float thickness = DEFAULT_THICKNESS)
        : target(std::move(target))
        , radius(radius)
        , thickness(thickness) {}
    void Begin() override;

private:
    ScreenTarget target;
    float radius, thickness;
};

class TutorialStage_HideCircleHighlight : public TutorialStage {
public:
    void Begin() override;
};

// A layer that the scene offers under an id.
class TutorialStage_ShowBackgroundFade : public TutorialStage {
public:
    // The id is looked up in Begin, so the layer has to be in the scene by then and not earlier.
    explicit TutorialStage_ShowBackgroundFade(std::string injectId, bool visible = true)
        : injectId(std::move(injectId))
        , visible(visible) {}
    void Begin() override;

private:
    std::string injectId;
    bool visible;
};
class TutorialStage_HideBackgroundFade : public TutorialStage_ShowBackgroundFade {
public:
    // Hiding is the same lookup with visible set to false, so both steps share one Begin.
    explicit TutorialStage_HideBackgroundFade(std::string injectId)
        : TutorialStage_ShowBackgroundFade(std::move(injectId), false) {}
};

// Lets an element pulse, or hides it again.
class TutorialStage_FlashIndicatorCanvasGroup : public TutorialStage {
public:
    // A script gives the same element twice, first with true and later with false. The second step
    // finds it anew and kills the pulse that the first one left running.
    TutorialStage_FlashIndicatorCanvasGroup(Provider<Ref<CanvasGroup>> func, bool active)
        : func(std::move(func))
        , active(active) {}
    void Begin() override;
    void End() override;

private:
    Provider<Ref<CanvasGroup>> func;
    bool active;
    // Kept from Begin on, so that End acts on the same element without asking func again.
    Ref<CanvasGroup> group;
};

class TutorialStage_FlashScreen : public TutorialStage {
public:
    void Begin() override;
    Result Tick(float) override { return DoneWhen(done); }

private:
    // Set by the callback that the flasher is given in Begin; until then the script waits.
    bool done = false;
};

class TutorialStage_SetScanlinesActive : public TutorialStage {
public:
    explicit TutorialStage_SetScanlinesActive(bool active)
        : active(active) {}
    void Begin() override;

private:
    bool active;
};

// --- hand and arrow

// The hand taps a button until a later step stops it.
class TutorialStage_ShowButtonHandAbstract : public TutorialStage {
public:
    // Sets the course for derived steps: ask GetButton, find the middle of its rectangle, start
    // the hand there.
    void Begin() override;

protected:
    // Called from Begin and not from a constructor, so there is a scene to search. It has to
    // answer an existing button, since Begin uses it at once.
    virtual Ref<Button> GetButton() = 0;
};

class TutorialStage_ShowButtonHand : public TutorialStage_ShowButtonHandAbstract {
public:
    explicit TutorialStage_ShowButtonHand(std::string buttonInjectId)
        : buttonInjectId(std::move(buttonInjectId)) {}

protected:
    // Named also accepts an id that stands for a whole object and takes the Button from it.
    Ref<Button> GetButton() override { return Named<Button>(*scene, buttonInjectId); }

private:
    std::string buttonInjectId;
};

class TutorialStage_ShowDragDropHand : public TutorialStage {
public:
    TutorialStage_ShowDragDropHand(Provider<Vec3> origin, Provider<Vec3> target)
        : origin(std::move(origin))
        , target(std::move(target)) {}
    // Fixed points are wrapped in functions that ignore the scene, so Begin has just one kind of
    // place to deal with.
    TutorialStage_ShowDragDropHand(Vec3 origin, Vec3 target)
        : TutorialStage_ShowDragDropHand([=](Container&) { return origin; }, [=](Container&) { return target; }) {}
    void Begin() override;

private:
    Provider<Vec3> origin, target; // points of the screen
};

class TutorialStage_HideHand : public TutorialStage {
public:
    void Begin() override;
};

class TutorialStage_HideArrow : public TutorialStage {
public:
    void Begin() override;
};

// --- music

class TutorialStage_SpawnMusicDJ : public TutorialStage {
public:
    void Begin() override;
};

class TutorialStage_TransitionToSnapshot : public TutorialStage {
public:
    TutorialStage_TransitionToSnapshot(AudioMixerSnapshot targetSnapshot, float timeToReach)
        : targetSnapshot(std::move(targetSnapshot))
        , timeToReach(timeToReach) {}
    void Begin() override;

private:
    AudioMixerSnapshot targetSnapshot;
    float timeToReach; // seconds
};

}
