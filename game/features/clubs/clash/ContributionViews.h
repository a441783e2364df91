/*
 * Declares how one contribution is held, listed and animated. ClashContribution pairs a log with
 * the side its club stands on, the pool orders such items for the row views, and the animation
 * works apart from both, with just a contributor and a callback.
 */
#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/features/clubs/clash/ClashWire.h"
#include "game/ui/lists/ObjectPool.h"

namespace kivo {

class FadeInOut;
class UserView;

// Points that somebody brought, as seen with the player's own club on the left.
struct ClashContribution : ObjectPoolItem {
    using Log = Shared<ClashWire::ClubClashBattleContributionLog>;

    ClashContribution(bool leftClubIsClub1, Log log)
        : leftClubIsClub1(leftClubIsClub1)
        , log(std::move(log)) {}
    // True when both flags agree: points for Club2 are also the left side's when Club2 stands
    // left.
    bool IsForLeft() const { return log->ContributedToClub1 == leftClubIsClub1; }

    bool leftClubIsClub1;
    Log log;
};

// A row of the log, also usable singly through SetState. Its age text is renewed in Update.
class ClubClashBattleContributionLogView : public ObjectPoolItemView<ClashContribution> {
public:
    void Describe(Fields& f) override;
    void SetState(std::shared_ptr<ClashContribution> newData) override;
    void Update() override;

private:
    void ShowAge();

    Ref<UserView> _userThatEarnedPointsView;
    Ref<Text> _earnedPointsText, _sentAtDateText, _leadText;
    Ref<Image> _background;
    Color _ownBackground, _rivalBackground, _ownColor, _rivalColor, _drawColor;
};

// The battle's log, the newest first.
class ClashBattleContributionLogsPool : public QueueObjectPool<ClashContribution> {
public:
    void Set(bool leftClubIsClub1, std::vector<ClashContribution::Log> logs);
    void AddSortedByTime(bool leftClubIsClub1, const ClashContribution::Log& log);
};

// A contributor appears, and the points fly from the face to the bar.
class ClubClashScoreContributionAnim : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    // Remembers the start position before any flight moves the particle; Stop returns it there.
    void Awake() override { _initFlyParticlePos = _flyParticleRt->AnchoredPosition(); }
    // onHit is called at the impact, and not at all if Stop comes first.
    void Play(const Shared<DataMainServer::UserRep>& contributor, Callback<> onHit);
    void Stop();

private:
    Routine Fly(Callback<> onHit);

    Ref<SceneObject> _earningPointParticleExplode;
    Ref<RectTransform> _flyParticleRt, _targetPos;
    Ref<UserView> _earningPointContributor;
    Ref<FadeInOut> _fadeUser, _fadeFlying;
    Vec2 _initFlyParticlePos{0, 0};
};

}
