/*
 * Plays out a reward of item pieces: they pop up in a row above the card, then fly into the item's
 * empty slots or, once those are full, to the charges counter. PauseReward must come before
 * Reveal, since it sets the counter back to the amount before the reward and the flights count up
 * from there. Reveal works out which piece goes where and adds everything to the caller's
 * sequence; the arrivals then change slots and counter one by one. What the counter may still gain
 * is worked out anew at each step, from its visible number.
 */
#include "game/features/giftboxes/opening/GiftboxDiceRewardView.h"

#include "game/features/collections/charges/DiceChargesCounter.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/player/inventory/giftboxes/CollectionGiftboxTracker.h"
#include "game/ui/effects/SpawnedEffects.h"

namespace kivo {

KIVO_COMPONENT(GiftboxCardPieceInfoView)
KIVO_COMPONENT(GiftboxDiceRewardView)

void GiftboxCardPieceInfoView::Describe(Fields& f) {
    f("_infoText1Obj", _infoText1Obj).Required()("_infoText2Obj", _infoText2Obj).Required();
    f("_infoText", _infoText).Required()("_infoFade", _infoFade).Required();
}

void GiftboxCardPieceInfoView::ShowText1(int missingPieces) {
    // Reveal passes a difference that is zero or negative when the pieces fill or overfill the
    // slots; then there is nothing left to announce.
    if (missingPieces > 0)
        Show("COLLECTABLE_CARD_UNVEIL_INFO_1", missingPieces, false);
}

void GiftboxCardPieceInfoView::ShowText2(int fragmentsUnlockingCharges) {
    Show("COLLECTABLE_CARD_UNVEIL_INFO_2", fragmentsUnlockingCharges, true);
}

void GiftboxCardPieceInfoView::Show(const char* key, int count, bool isAboutCharges) {
    // One of the two objects is shown at a time, while the text and its fade are shared.
    _infoText1Obj->SetActive(!isAboutCharges);
    _infoText2Obj->SetActive(isAboutCharges);
    _infoText->SetText(Translator::T(key, count));
    _infoFade->FadeIn(0.25f);
}

void GiftboxDiceRewardView::Describe(Fields& f) {
    GiftboxRewardView::Describe(f);
    f("diceNameText", diceNameText).Required()("diceTierText", diceTierText).Required();
    f("tierGround", tierGround).Required()("tierColors", tierColors).Required()("info", info).Required();
    f("diceFragments", diceFragments).Required()("diceFragmentTemplate", diceFragmentTemplate).Required();
    f("diceChargesCounter", diceChargesCounter)
        .Required()("cardTopPoint", cardTopPoint)
        .Required()("air", air)
        .Required();
    f("fragmentsToChargesParticlesTemplate", fragmentsToChargesParticlesTemplate).Required();
    f("fragmentHitParticlesTemplate", fragmentHitParticlesTemplate).Required()("chargesSprite", chargesSprite);
    f("fragmentsAppearingSound", fragmentsAppearingSound)("fragmentEarnedSounds", fragmentEarnedSounds).Required();
    f("fragmentChargeEarnedSound", fragmentChargeEarnedSound)("fragmentChargeRejectedSound",
                                                              fragmentChargeRejectedSound);
    f("fragmentConversionSound", fragmentConversionSound);
}

void GiftboxDiceRewardView::Inject(Container& c) {
    container = &c;
    c(chargesManager);
}

CollectablePtr GiftboxDiceRewardView::ItemOf(const BoxRewardItem& reward) const {
    return container->Get<CollectableProvider>()->Get(ItemIdOf(reward), reward.CollectionId);
}

bool GiftboxDiceRewardView::CanShowReward(const BoxRewardItem& reward) const {
    return reward.Type == DataMainServer::Giftboxes::GiftboxRewardType::COLLECTABLE;
}

GiftboxCardFace GiftboxDiceRewardView::GetCardFace(const BoxRewardItem& reward) const {
    const CollectablePtr item = ItemOf(reward);
    // Tier 1 becomes the rarity Tier1, as Common holds the 0. The plus promotes a narrow integer
    // to int, so that a byte-sized count would print as a number and not as a character.
    return {GiftboxCardRarity(item->Tier), item->Icon(), item->LocalizedNameUpper(), item->LocalizedTier(),
            Format("X{0}", +reward.Count), item};
}

void GiftboxDiceRewardView::PauseReward(const BoxRewardItem& reward) {
    diceChargesCounter->InitializeInactive();
    diceChargesCounter->SetPaused(true);
    // The total already includes this reward. With 12 charges of which 3 were just earned the
    // counter starts at 9, which leaves ChargesThatFit room for those 3.
    diceChargesCounter->SetVisibleCurrency(std::max(0, chargesManager->TotalCharges() - reward.ActuallyEarnedCharges));
}

void GiftboxDiceRewardView::Reveal(const BoxRewardItem& reward, GiftboxCardView& card, const TweenSequence& sequence) {
    constexpr int mostPieces = 20; // that fly, whatever the server says
    const CollectablePtr item = ItemOf(reward);
    // The slots start from what was owned before the opening, so they come from the tracker's
    // changes and not from the present inventory.
    GetChangesRes changes = container->Get<CollectionGiftboxTracker>(item->CollectionId)->GetChangesFromLastOpening();
    const int slots = static_cast<int>(diceFragments.size()), count = std::clamp<int>(reward.Count, 0, mostPieces);
    // An item unlocked by default counts as complete, which turns all its pieces into spare ones.
    const int before = item->IsUnlockedByDefault ? slots : std::clamp(changes.OwnedCardsBefore[item->Id], 0, slots);
    // With 10 slots, 8 owned and 5 pieces, 3 are spare: the first two pieces fill slots 8 and 9,
    // the others go to the counter.
    const int spare = std::max(0, before + count - slots);

    // Owned slots are opaque and the rest faint, until ArriveAtSlot lights them.
    for (int slot = 0; slot < slots; ++slot)
        diceFragments[slot]->SetAlpha(slot < before ? 1 : 0.3f);
    diceNameText->SetText(item->LocalizedNameUpper());
    diceTierText->SetText(item->LocalizedTier());
    // Tiers count from 1, the colours from 0.
    tierGround->SetColor(tierColors.at(static_cast<int>(item->Tier) - 1));
    info->ForceHideInstantly();

    // The pieces gather in a row above the card, and leave it one after the other.
    const Vec3 origin = card.BottomTextTransform().Position();
    // Five pieces reach 1 unit to either side and stand at -1, -0.5, 0, 0.5 and 1. From 15 pieces
    // on the reach stays at 3 and they move closer together.
    const float spread = std::min(0.2f * static_cast<float>(count), 3.f); // to either side
    const auto waitPoint = [&](int piece) {
        // A single piece stays in the middle; the formula would divide by zero for it.
        const float side = count < 2 ? 0 : static_cast<float>(2 * piece - count + 1) / static_cast<float>(count - 1);
        return cardTopPoint->Position() + Vec3(side * spread, 0, 0);
    };
    const TweenSequence pieces = Tween::Sequence();
    // All flights are inserted at time 0 and run side by side; the growing wait of 0.15 s per
    // piece is what makes them leave in turn. The charges are shared out by integer division, so 6
    // for 3 spare pieces give 2 each, and 7 give 2 as well.
    for (int k = 0; k < count; ++k)
        pieces.Insert(0,
                      Fly({origin, waitPoint(k), 0.15f * static_cast<float>(k),
                           before + k < slots ? std::optional<std::size_t>(before + k) : std::nullopt,
                           spare > 0 ? reward.DuplicateCardsConvertedChargesCount / spare : 0}));
    // The order on screen is the order of these steps: pieces still missing, the flights, the note
    // on spare pieces, and last the celebration. The callbacks copy their values because they run
    // after this method has returned.
    const bool isUnlocked = std::ranges::count(changes.UnlockedItems, item->Id) > 0;
    if (!isUnlocked)
        sequence.Call(this, [=, this] { info->ShowText1(slots - before - count); });
    sequence.Append(pieces);
    if (spare > 0)
        sequence.Call(this, [=, this] { info->ShowText2(spare); });
    if (isUnlocked)
        sequence.Append(card.CreateUnlockSequence());
}

Tween GiftboxDiceRewardView::Fly(const Piece& piece) {
    const Ref<SceneObject> flying = container->Instantiate(&diceFragmentTemplate->Owner(), air.Get());
    flying->GetTransform().SetPosition(piece.origin);
    flying->GetTransform().SetLocalScale(Vec3(0));
    flying->SetActive(true);
    // The target's position is read while the flight is being built, so slots and counter must be
    // in place by then.
    const Ref<Transform> target = piece.slot ? Ref<Transform>(&diceFragments[*piece.slot]->GetTransform())
                                             : diceChargesCounter->AnimationTarget();

    // The piece travels to its wait point at scale 0 and is first seen there, growing, after 0.25
    // s.
    const TweenSequence flight = Tween::Sequence()
                                     .Append(Tween::Move(flying, piece.waitPoint, 0.25f).Ease(Ease::OutBack, 1.3f))
                                     .Call(this, [this] { SoundManager2D::playOneShotSound(fragmentsAppearingSound); })
                                     .Append(Tween::Scale(flying, 1, 0.25f).Ease(Ease::OutBack, 1.3f))
                                     .Interval(piece.waitTime);
    if (piece.slot)
        flight.Append(Tween::Move(flying, target->Position(), 0.4f).Ease(Ease::InExpo));
    else
        flight
            .Call(this,
                  [this, flying, piece] {
                      // When no charge fits any more, the piece keeps its look but still flies on,
                      // and ArriveAtCounter plays the rejection. That method checks again, because
                      // a flight takes 0.4 s and pieces leave 0.15 s apart, so others may land in
                      // between.
                      if (ChargesThatFit(piece.charges) == 0)
                          return;
                      Burst(fragmentsToChargesParticlesTemplate, piece.waitPoint);
                      flying->GetComponent<Image>()->SetSprite(chargesSprite);
                      flying->GetTransform().SetLocalScale(Vec3(1.5f));
                      SoundManager2D::playOneShotSound(fragmentConversionSound);
                  })
            .Append(Tween::Move(flying, target->Position(), 0.4f).Ease(Ease::InOutBack))
            .Join(Tween::Scale(flying, 0, 0.4f).Ease(Ease::InQuint));
    // The callback holds its own copy of piece, since the reference is to a temporary of Reveal.
    // The flying object is hidden on arrival but destroyed after the target's pulse. Pulses last
    // 0.2 s and can overlap on the counter, so they are blended, and their +0.1 and -0.1 cancel
    // out.
    return flight
        .Call(this,
              [this, flying, piece] {
                  flying->SetActive(false);
                  piece.slot ? ArriveAtSlot(*piece.slot) : ArriveAtCounter(piece.charges);
              })
        .Append(Tween::Scale(target, 0.1f, 0.1f).Blended().Ease(Ease::InSine))
        .Append(Tween::Scale(target, -0.1f, 0.1f).Blended().Ease(Ease::InSine))
        .Call([flying] { flying->Destroy(); });
}

void GiftboxDiceRewardView::ArriveAtSlot(std::size_t slot) {
    diceFragments[slot]->SetAlpha(1);
    // Slots beyond the last sound repeat it: with 5 sounds, slot 7 plays number 4. The list needs
    // at least one entry.
    SoundManager2D::playOneShotSound(fragmentEarnedSounds[std::min(slot, fragmentEarnedSounds.size() - 1)]);
    Burst(fragmentHitParticlesTemplate, diceFragments[slot]->GetTransform().Position());
}

void GiftboxDiceRewardView::ArriveAtCounter(int charges) {
    // The gain is taken before the counter is raised, because ChargesThatFit reads the visible
    // number and would give less afterwards.
    const int gain = ChargesThatFit(charges);
    diceChargesCounter->SetVisibleCurrency(diceChargesCounter->VisibleCurrency() + gain);
    diceChargesCounter->GetComponent<TextParticleHitEffect>()->Play(gain > 0);
    SoundManager2D::playOneShotSound(gain > 0 ? fragmentChargeEarnedSound : fragmentChargeRejectedSound);
    if (gain > 0)
        diceChargesCounter->GetComponent<BrieflyShownText>()->ShowWorldPos(
            Format("+{0}", gain), Vec2(diceChargesCounter->GetTransform().Position()) - Vec2(0, 0.25f));
}

// The counter never shows more than the player has.
int GiftboxDiceRewardView::ChargesThatFit(int charges) const {
    // With a total of 12 and 11 on the counter, a piece worth 2 brings 1, and the next brings 0.
    return std::max(
        0, std::min(charges, chargesManager->TotalCharges() - static_cast<int>(diceChargesCounter->VisibleCurrency())));
}

void GiftboxDiceRewardView::Burst(const TemplatePath& effect, Vec3 place) const {
    const Ref<SceneObject> sparks = container->Instantiate(effect.Path(), air.Get());
    sparks->GetTransform().SetPosition(place);
    // The effect isn't kept anywhere, so its removal is arranged here.
    sparks->DestroyAfter(1.5f);
}

}
