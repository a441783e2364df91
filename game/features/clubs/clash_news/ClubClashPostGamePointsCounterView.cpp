/*
 * Shows what a finished game contributed to the club's clash battle. A server event is filtered,
 * put into the left show queue, and comes back as the argument of Show once the queue gives this
 * view its turn. Hide fades the view out again.
 */
#include "engine/ui/Text.h"
#include "game/features/clubs/clash/ClubClashDialogView.h"
#include "game/localization/Translator.h"
#include "game/net/MainServerConnection.h"
#include "game/table/queues/ShowQueue.h"
#include "game/ui/motion/ShowHide.h"
#include "protocol/clients/ClubClashService.h"

namespace kivo {

// Beside the table after a won game: what it brought the club, replayed on the battle's bar.
class ClubClashPostGamePointsCounterView : public KivoBehaviour, public IShowable, public IHideable {
public:
    void Describe(Fields& f) override {
        f("_fade", _fade)("_root", _root)("_text", _text)("_clubClashDialogView", _clubClashDialogView);
    }
    void Inject(Container& c) override { c(_leftShowQueue, _mainServerConnection); }

    void Awake() override {
        _root->SetActive(false);
        // Contributions outside the battle phase, or worth 0 points, never reach the queue. The
        // event travels as the queue's show data.
        _mainServerConnection->ClubClashService->OnClashBattleContribution.Subscribe(
            this, [this](const Contribution& event) {
                if (event.ContributionInfo == ClashWire::ContributionInfo::BattlePhase && event.ContributedPoints != 0)
                    _leftShowQueue->RequestShowAsap(this, this, 4, event);
            });
    }

    bool IsAbleToShow() const override { return IsAlive(); }
    // A view that is no longer alive claims no height, and its _root isn't touched.
    float GetHeightForDisplay(const std::any&) const override { return IsAlive() ? _root->GetRect().Height() : 0; }

    void Show(const std::any& showData) override {
        // The data must hold the very type that Awake queued, as any_cast throws on another one.
        const auto& event = std::any_cast<const Contribution&>(showData);
        _root->SetActive(true);
        _fade->FadeIn(0.25f);
        // The club's total is worked out here: 120 points before and 15 contributed give 135.
        _text->SetText(Translator::T("CLUB_POINTS_EARNED", +event.ContributedPoints,
                                     event.PointsBeforeContributorsClub + event.ContributedPoints,
                                     +event.PointsOpponentClub));
        // Set comes first, so that ForwardLog hands the event to a view that is already set up.
        _clubClashDialogView->Set();
        _clubClashDialogView->ForwardLog(event);
    }

    void Hide() override {
        // The root is switched off in the fade's callback; doing it at once would cut the fade
        // short.
        _fade->FadeOut(0.25f, {this, [this] { _root->SetActive(false); }});
    }

private:
    using Contribution = ClashWire::ClashBattleContributionEvt;

    IShowQueue* _leftShowQueue = nullptr;
    Ref<MainServerConnection> _mainServerConnection;
    Ref<FadeInOutBase> _fade;
    Ref<RectTransform> _root;
    Ref<Text> _text;
    Ref<ClubClashDialogView> _clubClashDialogView;
};
KIVO_COMPONENT(ClubClashPostGamePointsCounterView)

}
