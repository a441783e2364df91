#pragma once
#include "engine/ui/Button.h"
#include "game/features/clubs/clash/ClashWire.h"
#include "game/features/clubs/members/ClubBasicRepView.h"
#include "game/features/clubs/members/CopiedRows.h"

namespace kivo {

class DialogManager;
class FadeInOut;
class MainServerConnection;

// Up to three shields, and how many there are.
class ClubClashShieldsView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Set(int count);

private:
    std::vector<Ref<SceneObject>> shieldsActiveObjects;
    Ref<Text> _shieldsText;
};

// A finished battle: the rival, how it went, and what became of the rank.
class ClubClashSeasonLogView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Set(const ClashWire::ClubClashSeasonContributionLog& log);
    void OpenOpponent();

private:
    Ref<DialogManager> _dialogManager;
    Ref<ClubBasicRepView> _opponent;
    Ref<Image> _background, _normalWinObj, _dominationWinObj;
    Ref<Text> _resultText;
    Ref<SceneObject> _shieldLossIndicator;
    Color _winColor, _lossColor, _drawColor;
    std::string _opponentClubId;
};

// The season's battles, the newest first.
class ClubClashDialogSeasonalLogsView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void SetSeasonLogs(const std::string& clubId);

private:
    Container* container = nullptr;
    MainServerConnection* _mainServerConnection = nullptr;
    Ref<ClubClashSeasonLogView> _template;
    Ref<FadeInOut> _loading;
    CopiedRows _spawned;
};

// A division's rewards without its trophy, which screens show apart. None where the server names none.
std::vector<Shared<DataMainServer::ClaimableReward::Reward>> DivisionRewards(const Shared<ClashWire::RewardInfo>& info,
                                                                             int division);

}
