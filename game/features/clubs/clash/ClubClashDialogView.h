#pragma once
#include "game/features/clubs/clash/ClashWire.h"
#include "game/ui/dialogs/DialogManager.h"

namespace kivo {

class ClashRoomsView;
class ClubClashDialogBattlePhaseView;
class ClubClashDialogSeasonalLogsView;
class ClubClashMusic;
class ClubClashRankView;
class ClubClashShieldsView;
class FadeInOut;
class IAPStore;
class MainServerConnection;
class Text;

// The season's number with the club's rank and shields.
class ClubClashDialogSeasonInfoView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Show(const ClashWire::ClubClashStateOfClub_MediumInfo& state);
    void Hide();

private:
    Ref<FadeInOut> _fadeInOut;
    Ref<Text> _seasonNumberText;
    Ref<ClubClashRankView> _clubRankView;
    Ref<ClubClashShieldsView> _shieldsView;
};

// Between two battles: what the club still needs for the next.
class ClubClashDialogWaitingPhaseView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c(clash); }
    void Update() override;
    void Show(const Shared<ClashWire::ClashWaitingState>& waiting, int memberCount);
    void Hide();

private:
    ClubClashMediumInfoRepStorage* clash = nullptr;
    Ref<FadeInOut> _fadeInOut;
    Ref<Text> _requiredWinsText, _requiredPlayersToClashText;
    Ref<SceneObject> _enuffPlayersCheckbox, _enuffWinsCheckbox, _isServerSideBattlePhaseNowIndicator;
};

// The clash of the player's club, as a page of the clubs' dialog or as a bar beside the table or the conversation:
// all its views but the battle's are optional. It loads the whole state for itself.
class ClubClashDialogView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

    void Set();
    void ForwardLog(const ClashWire::ClashBattleContributionEvt& showData); // replays it once, after the load

private:
    void Load();
    void Refresh(Shared<ClashWire::ClubClashStateOfClub_FullInfo> info);
    void FitMusic();
    void GiveUp();

    Container* container = nullptr;
    ClubInfoRepresentation* _clubInfoRepresentation = nullptr;
    MainServerConnection* _mainServerConnection = nullptr;
    Ref<DialogManager> _dialogManager;
    Ref<ClubClashMusic> _clubClashMusic;

    Ref<IDialog> _dialog;
    Ref<FadeInOut> _loading;
    Ref<ClubClashDialogSeasonInfoView> _seasonInfoView;
    Ref<ClubClashDialogSeasonalLogsView> _seasonLogsView;
    Ref<ClubClashDialogBattlePhaseView> _battlePhaseView;
    Ref<ClashRoomsView> _clashRoomsView;
    Ref<ClubClashDialogWaitingPhaseView> _waitingPhaseView;
    Ref<SceneObject> _notInClubGo;
    bool _playClashMusic = false, _setWhenShown = false;

    std::optional<ClashWire::ClashBattleContributionEvt> toReplay;
    bool isLoaded = false;
    int loads = 0; // only the newest may close the dialog
};

}
