/*
 * Shows the two kinds of reward that need little more than a card. Coins fly as particles from the
 * card to the player's coin counter, which counts up at the first hit or, at the latest, when the
 * view is hidden. Collectables that the client doesn't know get a placeholder face and just the
 * fade of the base class. The two accept different reward types, so they never compete for the
 * same reward.
 */
#include "game/features/giftboxes/opening/GiftboxViews.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/player/inventory/giftboxes/GiftboxManager.h"
#include "game/ui/earning/EarningTarget.h"
#include "game/ui/earning/ParticleFlight.h"

// The rewards that have no pieces: coins, and items that only a newer version knows.
namespace kivo {

class GiftboxCoinRewardView : public GiftboxRewardView {
public:
    void Describe(Fields& f) override {
        GiftboxRewardView::Describe(f);
        f("coinsSprite", coinsSprite)("amountText", amountText).Required()("userCoinsText", userCoinsText).Required();
        f("coinParticlesTemplate", coinParticlesTemplate).Required();
        f("audioCoinSpawn", audioCoinSpawn).Required()("audioCoinHitBar", audioCoinHitBar).Required();
    }
    void Inject(Container& c) override { instantiator = &c; }

    bool CanShowReward(const BoxRewardItem& reward) const override {
        return reward.Type == DataMainServer::Giftboxes::GiftboxRewardType::COINS;
    }
    GiftboxCardFace GetCardFace(const BoxRewardItem& reward) const override {
        // A reward of 250 reads "+250" on the card.
        return {GiftboxCardRarity::Common, coinsSprite, Translator::T("COINS_TEXT"), "", Format("+{0}", +reward.Count)};
    }
    void PauseReward(const BoxRewardItem& reward) override {
        userCoinsText->SetPaused(true);
        // The balance already contains the reward: with 1500 coins and a reward of 500 the counter
        // shows 1000. A balance smaller than the reward shows 0, not a negative number.
        userCoinsText->SetVisibleCurrency(std::max<std::int64_t>(0, userCoinsText->Currency() - reward.Count));
    }

private:
    void Reveal(const BoxRewardItem& reward, GiftboxCardView& card, const TweenSequence&) override {
        amountText->SetText(GameUtil::FormatWithCommas(reward.Count));
        audioCoinSpawn->Play();
        // Noted before the flight exists, because its first hit calls CountUp, which takes the
        // amount from here.
        uncounted = reward.Count;
        flight = instantiator->Instantiate<ShakeOnParticleHit>(coinParticlesTemplate.Path());
        flight->OnFirstParticleHit.Subscribe(this, &GiftboxCoinRewardView::CountUp);
        flight->OnTargetScaled.Subscribe(this, [this] { audioCoinHitBar->Play(); });
        flight->Set(card.GetTransform(), *userCoinsText->AnimationTarget(), userCoinsText->ScaleTarget());
    }

    // Also for a player who doesn't wait for the coins to arrive.
    void Hidden() override {
        // Does nothing if a particle has already hit; otherwise the whole amount is counted up
        // now.
        CountUp();
        if (flight)
            flight->Owner().Destroy();
    }

    void CountUp() {
        if (uncounted == 0)
            return;
        // The new target is worked out from the shown number, so an older count has to reach its
        // end first. Stopped at 1100 on its way to 1200, it would make a further 300 end at 1400
        // instead of 1500. The exchange empties uncounted in the same step, so the amount is added
        // once.
        Tween::Complete(userCoinsText);
        Tween::To([this] { return userCoinsText->VisibleCurrency(); },
                  [this](std::int64_t shown) { userCoinsText->SetVisibleCurrency(shown); },
                  userCoinsText->VisibleCurrency() + std::exchange(uncounted, 0), 0.75f, userCoinsText)
            .Ease(Ease::OutSine);
    }

    Container* instantiator = nullptr;
    std::shared_ptr<Sprite> coinsSprite;
    Ref<Text> amountText;
    TemplatePath coinParticlesTemplate;
    Ref<EarningTarget> userCoinsText;
    AssetRef<AudioUnit> audioCoinSpawn, audioCoinHitBar;
    Ref<ShakeOnParticleHit> flight;
    std::int64_t uncounted = 0;
};
KIVO_COMPONENT(GiftboxCoinRewardView)

class GiftboxUnknownDiceRewardView : public GiftboxRewardView {
public:
    void Describe(Fields& f) override {
        GiftboxRewardView::Describe(f);
        f("unknownDiceSprite", unknownDiceSprite);
    }
    void Inject(Container& c) override { c(provider); }

    bool CanShowReward(const BoxRewardItem& reward) const override {
        // The type is checked first, so the provider is asked about collectables only.
        return reward.Type == DataMainServer::Giftboxes::GiftboxRewardType::COLLECTABLE &&
            !provider->Get(ItemIdOf(reward), reward.CollectionId)->IsKnownToClient();
    }
    GiftboxCardFace GetCardFace(const BoxRewardItem& reward) const override {
        return {GiftboxCardRarity::Common, unknownDiceSprite, "Unknown dice", "Unknown", Format("X{0}", +reward.Count)};
    }

private:
    CollectableProvider* provider = nullptr;
    std::shared_ptr<Sprite> unknownDiceSprite;
};
KIVO_COMPONENT(GiftboxUnknownDiceRewardView)

}
