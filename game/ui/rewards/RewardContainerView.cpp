/*
 * Makes a view from the template for each reward, in place of the former ones, and starts their
 * earning animations a delay apart, with one callback for the whole.
 */
#include "game/ui/rewards/RewardContainerView.h"
#include "engine/core/Container.h"
#include "game/foundation/behaviours/Run.h"

namespace kivo {

KIVO_COMPONENT(RewardContainerView)

void RewardContainerView::Describe(Fields& f) {
    f("_template", _template).Required()("_container", _container).Required();
}

void RewardContainerView::Set(const std::vector<Shared<DataMainServer::ClaimableReward::Reward>>& rewards) {
    for (const Ref<RewardViewBase>& old : std::exchange(_rewardViews, {}))
        if (old)
            old->Owner().Destroy();
    for (const auto& reward : rewards) {
        const auto view =
            _instantiator->Instantiate(&_template->Owner(), _container.Get())->GetComponent<RewardViewBase>();
        // From the second call on the template is already off, so the copy is switched on itself.
        view->SetActive(true);
        view->Set(reward);
        _rewardViews.push_back(view);
    }
    _template->SetActive(false);
}

void RewardContainerView::AnimateEarningOfAllRewards(float delay, Callback<> onDone) {
    // Copies share one callback, and the first to run takes it out, so the last view and the timer
    // below can't both report.
    const Callback<> once = [waiting = std::make_shared<Callback<>>(std::move(onDone))] {
        std::exchange(*waiting, nullptr)();
    };
    std::vector<Ref<RewardViewBase>> flying = _rewardViews;
    std::erase_if(flying, [](const Ref<RewardViewBase>& view) { return !view->CanAnimateEarning(); });
    if (flying.empty())
        return once();

    for (std::size_t i = 0; i < flying.size(); ++i)
        RunAfter(i * delay, [view = flying[i], done = i + 1 == flying.size() ? once : nullptr] {
            if (view)
                view->AnimateEarningOfReward(done);
        });
    // Reports even if the last view is gone before its turn: 3 views 0.5 seconds apart have
    // started by 1.0, this comes at 5.5.
    Run::After(4 + flying.size() * delay, once);
}

}
