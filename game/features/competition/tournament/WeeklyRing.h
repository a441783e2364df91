#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/services/rooms/TournamentRepresentation.h"

namespace kivo {

class IDialog;
class TrophyRenderUI;

// Shows this week's ring to a player who has just reached the tournament.
class TournamentUnlockedDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/TournamentUnlockedDialog";
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

protected:
    Ref<TrophyRenderUI> trophyRenderUI;
    Ref<Text> trophyNameText;
    Shared<GetTournamentInfoRes> week;
};

// The same once for every new week or ring. As it closes, the ring flies to the tournament's button.
class TournamentWeeklyRingDialog : public TournamentUnlockedDialog {
public:
    static constexpr char resource[] = "UI/TournamentWeeklyRingDialog";
    static bool ShouldShow(Container& scene);
    static void StoreWeekInfo(const GetTournamentInfoRes& week);

    void Inject(Container& c) override;
    void Start() override;
    void SetTrophyAnimTarget(Ref<Transform> target) { trophyAnimTarget = std::move(target); }

private:
    void Fly();

    Container* scene = nullptr;
    Ref<IDialog> dialog;
    Ref<Transform> trophyAnimTarget;
};

}
