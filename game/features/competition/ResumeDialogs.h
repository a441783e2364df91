#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/net/ServerChange.h"
#include "game/ui/dialogs/KeyInputHandler.h"

namespace kivo {

class ArenaMarksRow;
class IDialog;
class RankPointsRow;

// Where the last match has left a run. A loss that the server would take back can be undone for charges.
class ResumeBaseDialog : public KivoBehaviour, public IKeyInputHandler {
public:
    static constexpr char TUTORIAL_SHOWN_KEY[] = "RESUME_TOURNAMENT_ARENA_TUTORIAL_SHOWN_KEY";

    struct Result {
        int stageNumber = 0;
        int lastGameIndex = 0; // points or wins before the match
        int gamesCount = 0;
        bool lastGameWon = false;
        int roomGroupId = 0; // of an arena
    };

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    bool KeyDown(Key keycode) override;

    // The action runs once the server was asked. Without an answer it gets what is to be settled as soon as the run's
    // record has come anew; else none.
    using Resumed = Callback<const std::shared_ptr<OpenChange>&>;
    void SetWithResume(const Result& lostGame, int chargesPrice, std::function<bool()> isResumed, Resumed onResume);
    void SetWithNoResume(const Result& lastGame);

protected:
    struct Reports {
        const char *offerShown, *chargesOfferShown, *resumed;
    };
    explicit ResumeBaseDialog(Reports reports)
        : reports(reports) {}

    virtual void DisplayResult() = 0;
    virtual std::string PraiseForWin() const = 0;             // it names what is still to be won
    virtual std::shared_ptr<OpenChange> MakeServerCall() = 0; // by Send
    virtual void AnimateResume(Callback<> onDone) = 0;
    template <class Answer>
    std::shared_ptr<OpenChange> Send(const RpcCall<Answer>& call, bool (*isGranted)(const Answer&));

    Result result;
    Container* scene = nullptr;

private:
    void Show(bool canResume);
    void Resume();
    void OnAnswer(bool resumed);
    void Close();
    void Report(const char* event) const;

    Ref<Button> closeButton, resumeButton, continueButton;
    Ref<Text> priceText, praiseText;
    std::vector<Ref<SceneObject>> resumeObjects, wonObjects, lostObjects;

    Reports reports;
    Ref<IDialog> dialog;
    std::function<bool()> IsResumed;
    Resumed OnResume;
    std::shared_ptr<OpenChange> request;
    int _resumeChargesPrice = 0;
    bool isResuming = false; // from the call to the end of the movement
};

class ResumeArenaDialog : public ResumeBaseDialog {
public:
    static constexpr char resource[] = "UI/ResumeArenaDialog";
    ResumeArenaDialog();
    void Describe(Fields& f) override;

private:
    void DisplayResult() override;
    std::string PraiseForWin() const override;
    std::shared_ptr<OpenChange> MakeServerCall() override;
    void AnimateResume(Callback<> onDone) override;

    Ref<ArenaMarksRow> marks;
};

class ResumeTournamentDialog : public ResumeBaseDialog {
public:
    static constexpr char resource[] = "UI/ResumeTournamentDialog";
    ResumeTournamentDialog();
    void Describe(Fields& f) override;

private:
    void DisplayResult() override;
    std::string PraiseForWin() const override;
    std::shared_ptr<OpenChange> MakeServerCall() override;
    void AnimateResume(Callback<> onDone) override;

    Ref<RankPointsRow> points;
};

}
