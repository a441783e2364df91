/*
 * Flies a won piece from its source, past a waiting point, to its slot in the tile. Animate first
 * sets the slots to the state before the win, then builds one sequence whose callback lights the
 * slot and tells the caller. The stored sequence is also the lock: while it is active, a further
 * call returns and its callback never runs.
 */
#include "game/features/lobby/tables_for_wins/DiceFragmentsEarningAnim.h"

#include "game/foundation/logging/LogUtil.h"

namespace kivo {

KIVO_COMPONENT(DiceFragmentsEarningAnim)

void DiceFragmentsEarningAnim::Describe(Fields& f) {
    f("_fragmentsSourcePos", _fragmentsSourcePos).Required()("_fragmentWaitPoint", _fragmentWaitPoint).Required();
    f("diceFragments", diceFragments).Required()("piece", piece).Required();
    f("fragmentHitParticlesTemplate", fragmentHitParticlesTemplate).Required();
    f("fragmentsAppearingSound", fragmentsAppearingSound)("fragmentEarnedSounds", fragmentEarnedSounds).Required();
}

void DiceFragmentsEarningAnim::Animate(int fragmentsUnlockedBefore, int fragmentsGained, Callback<> onParticleHit) {
    // The last piece gained picks the slot: 2 before and 1 gained give index 2, the third slot. A
    // sum of 0 gives -1, which the cast turns into a huge number, so the range check rejects that
    // too.
    const auto index = static_cast<std::size_t>(fragmentsUnlockedBefore + fragmentsGained - 1);
    if (sequence.IsActive() || index >= diceFragments.size())
        return;
    LogUtil::Log("cardIndexToUnlock {0}, fragmentsUnlockedBefore {1}, fragmentsGained {2}", index,
                 fragmentsUnlockedBefore, fragmentsGained);
    for (int place = 0; const Ref<Image>& fragment : diceFragments)
        fragment->SetColor({1, 1, 1, place++ < fragmentsUnlockedBefore ? 1 : 0.3f});
    const Ref<Image> target = diceFragments[index];
    piece->GetTransform().SetPosition(_fragmentsSourcePos->Position());
    piece->GetTransform().SetLocalScale(Vec3(0));
    piece->SetActive(true);

    // Runs about 1.7 seconds after the call (0.6 + 0.5 + 0.2 + 0.4), so it holds copies of the
    // target, the index and the callback.
    const auto hit = [=, this] {
        piece->SetActive(false);
        target->SetAlpha(1);
        // Slots beyond the number of sounds reuse the last one; the list needs at least one.
        SoundManager2D::playOneShotSound(fragmentEarnedSounds[std::min(index, fragmentEarnedSounds.size() - 1)]);
        const Ref<SceneObject> sparks = instantiator->Instantiate(fragmentHitParticlesTemplate.Path(), &GetTransform());
        sparks->GetTransform().SetPosition(target->GetTransform().Position());
        sparks->DestroyAfter(1.5f);
        onParticleHit();
    };
    sequence = Tween::Sequence()
                   .Interval(0.6f)
                   .Append(Tween::Move(piece, _fragmentWaitPoint->Position(), 0.5f).Ease(Ease::InOutSine))
                   .Join(Tween::Scale(piece, 1, 0.3f).Ease(Ease::OutBack, 1.3f))
                   .Call(this, [this] { SoundManager2D::playOneShotSound(fragmentsAppearingSound); })
                   .Interval(0.2f)
                   .Append(Tween::Move(piece, target->GetTransform().Position(), 0.4f).Ease(Ease::InExpo))
                   .Call(this, hit)
                   .Append(Tween::Scale(&target->Owner(), 1.1f, 0.1f).Ease(Ease::InSine))
                   .Append(Tween::Scale(&target->Owner(), 1, 0.1f).Ease(Ease::InSine))
                   .LinkTo(*this);
}

}
