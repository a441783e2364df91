#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/features/lobby/hot_board/HotBoard.h"
#include "game/foundation/helpers/Caches.h"
#include "game/ui/dialogs/IDialog.h"

namespace kivo {

class DateTimeTimer_Above1dayDH_Under1dayHMS;
class FadeInOut;
class IUserView;
class LiveFeedView;

// One rung of the ladder: what so many wins in a row pay, and who has just reached it.
class HotBoardInfoDialogItem : public KivoBehaviour {
public:
    using Histogram = wire::Map<std::int32_t, std::int32_t>;
    void Describe(Fields& f) override;

    void Reset(int wins, bool passRuns, Callback<const Histogram&> onItemAdded);
    void LightUp(int wins, int current, int top);

    Ref<Text> CoinsText, BattlePassPointsText, PercentageOfPlayersText;
    Ref<IUserView> YourProfile;

private:
    bool IsNews(const DataMainServer::HotBoardService::HotBoardStateWithUserRep& claim, int wins);

    Ref<Text> winsText;
    Ref<SceneObject> reachedMarker, formerlyReachedMarker, currentIndicator, topIndicator;
    std::vector<Ref<SceneObject>> BattlePassItems;
    Ref<LiveFeedView> RecentClaims;
    RecentItemStorage<std::string> recentPictures{TimeSpan::FromSeconds(30)};
};

// Explains the hot board, and leads to its table.
class HotBoardInfoDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/HotBoardInfoDialog";
    // How many of a hundred players have each best run, the longest first. Together they are always a hundred.
    static std::vector<int> Percentages(const HotBoardInfoDialogItem::Histogram& playersByRun, int rungs);

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Set(const HotBoardMenu::Room& betRoom) { room = betRoom; }

private:
    void Show(const Shared<DataMainServer::HotBoardService::HotBoardState>& state);
    void RefreshHistogramTexts(const HotBoardInfoDialogItem::Histogram& playersByRun);
    void OnPlayClick();
    void FindOpponent();

    Container* scene = nullptr;
    Ref<IDialog> dialog;
    HotBoardRepStorage* storage = nullptr;
    std::vector<Ref<HotBoardInfoDialogItem>> items; // the highest first
    Ref<FadeInOut> loading;
    Ref<DateTimeTimer_Above1dayDH_Under1dayHMS> timer;
    Ref<Text> betText;
    Ref<Button> playButton;
    HotBoardMenu::Room room;
};

// On the hot room's sign.
class HotBoardInfoDialogOpener : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

private:
    Ref<DialogManager> dialogManager;
    Ref<Text> betText;
};

}
