/*
 * Plays a scratch card from the server's answer to the last winning square. Scratch checks the
 * answer, deals its amounts to the squares and opens the card for rubbing; until then pointer
 * events change nothing but the remembered point. Each press or drag becomes a stroke that is
 * offered to the squares, which erase their own foil and note when they count as uncovered. Once
 * no square with the won amount is still hidden, the winners are shown and the caller's callback
 * runs.
 */
#include "game/features/rewards/scratch_cards/ScratchCardScratcher.h"
#include "engine/draw/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/sound/AudioSource.h"
#include "game/foundation/audio/SoundManager2D.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/ui/effects/MaterialEffects.h"
#include "game/ui/layout/RectTransformUtils.h"

#include <set>

namespace kivo {

KIVO_COMPONENT(ScratchableItem)
KIVO_COMPONENT(ScratchCardScratcher)

ScratchableItem::CoinImageSize ScratchableItem::SizeOf(std::int64_t coins,
                                                       const std::vector<std::int64_t>& allSquares) {
    const std::set<std::int64_t> amounts(allSquares.begin(), allSquares.end());
    const auto higher = std::distance(amounts.upper_bound(coins), amounts.end());
    return higher == 0 ? CoinImageSize::Large : higher <= 2 ? CoinImageSize::Medium : CoinImageSize::Small;
}

void ScratchableItem::Describe(Fields& f) {
    f("cover", cover).Required()("foilImage", foilImage).Required()("_coinsText", _coinsText).Required();
    f("coinPictures", coinPictures).Required()("gold", gold).Required()("brushRadius", brushRadius);
}

void ScratchableItem::Awake() {
    static std::map<std::string, PixelImage> covers; // all cards share a handful
    if (!covers.contains(cover))
        covers.emplace(cover, DecodePicture(Content::ReadText(PictureFile(cover))));
    // The foil gets a copy, so rubbing leaves the shared cover whole for the next card.
    foil.emplace(covers.at(cover));
    foilImage->SetTexture(Texture::FromImage(foil->Picture()));
}

void ScratchableItem::PrepareForBeingScratched(std::int64_t coins, CoinImageSize size) {
    prize = coins;
    _coinsText->SetActive(coins > 0);
    _coinsText->SetText(GameUtil::FormatChips(coins));
    // The enum's value is the index: pictures must be listed as small, medium, large.
    for (int i = 0; i < std::ssize(coinPictures); ++i)
        coinPictures[i]->SetActive(i == static_cast<int>(size));
}

bool ScratchableItem::Rub(Vec2 fromOnScreen, Vec2 toOnScreen) {
    const RectTransform& area = foilImage->GetRect();
    // Turns a screen point into shares of the foil's size: on a foil reaching from -50 to 50, a
    // local x of 25 gives 0.75. Points beside the foil fall outside 0 to 1, which ScratchFoil
    // allows for.
    const auto onFoil = [&](Vec2 point) {
        return (RectTransformUtils::ScreenPointToLocalPointInRectangle(area, point) - area.GetRect().min) /
            area.GetRect().size;
    };
    if (!foil->Rub(onFoil(fromOnScreen), onFoil(toOnScreen), brushRadius))
        return false;
    foilImage->GetTexture()->Update(0, 0, foil->Picture());
    const Rect number{{0.12f, 0.08f}, {0.76f, 0.26f}};
    // Stays true once set, and the foil is then no longer measured.
    uncovered = uncovered || foil->Erased() > 0.9f || foil->Erased(number) > 0.5f;
    return true;
}

void ScratchableItem::FullyDiscover() {
    Tween::Fade(foilImage, 0, 0.25f);
}

void ScratchableItem::TurnRewardGold() {
    gold->SetActive(true);
    // Only the picture chosen by PrepareForBeingScratched is active, so only that one is animated.
    for (const Ref<SceneObject>& picture : coinPictures)
        if (const auto material = picture->GetComponent<HueSaturationShiftMaterial>(); picture->IsActiveSelf())
            Tween::To([material] { return material->SaturationShiftPublic(); },
                      [material](float shift) { material->SetSaturationShiftPublic(shift); }, 0.0f, 0.5f,
                      material.Get())
                .Delay(0.1f)
                .Ease(Ease::OutSine);
}

void ScratchCardScratcher::Describe(Fields& f) {
    f("_handTooltip", _handTooltip).Required()("coin", coin).Required()("crumbs", crumbs).Required();
    f("_scratchLoop", _scratchLoop).Required()("_win1", _win1).Required();
}

bool ScratchCardScratcher::Scratch(const DataMainServer::ScratchCardService::ClaimScratchCardRes& answer,
                                   Callback<> onComplete) {
    // A second call keeps the running card and its first callback; the new callback is dropped.
    if (_isScratching)
        return true;
    _scratchableItems = GetComponentsInChildren<ScratchableItem>(true);
    // Squares and rewards are paired by index: too few rewards are refused, surplus ones ignored.
    if (!answer.CardContent || !answer.EarnedReward ||
        answer.CardContent->RewardsInSquares.size() < _scratchableItems.size())
        return false;
    std::vector<std::int64_t> amounts;
    for (std::size_t i = 0; i < _scratchableItems.size(); ++i)
        amounts.push_back(answer.CardContent->RewardsInSquares[i]->Coins);
    won = answer.EarnedReward->Coins;
    // Without a square of this amount nothing would count as hidden, and the first rub would end
    // the card with no winner to show.
    if (std::ranges::count(amounts, won) == 0)
        return false;

    for (std::size_t i = 0; i < amounts.size(); ++i)
        _scratchableItems[i]->PrepareForBeingScratched(amounts[i], ScratchableItem::SizeOf(amounts[i], amounts));
    _onComplete = std::move(onComplete);
    _isScratching = scratchable = true;
    _handTooltip->SetActive(true);
    return true;
}

void ScratchCardScratcher::OnPointerDown(PointerEvent& event) {
    // Makes the press a stroke of no length; otherwise it would draw a line from where the last
    // one ended.
    lastPoint = event.position;
    RubTo(event.position);
}

void ScratchCardScratcher::RubTo(Vec2 screenPoint) {
    // Kept up to date even while the card is closed, so a drag already under way starts from the
    // finger's latest place.
    const Vec2 from = std::exchange(lastPoint, screenPoint);
    if (!scratchable)
        return;
    const Vec3 place(RectTransformUtils::ScreenPointToLocalPointInRectangle(GetRect(), screenPoint), 0);
    coin->SetActive(true);
    coin->SetLocalPosition(place);

    bool cameOff = false;
    // Each square gets the stroke, since one stroke may cross several; |= doesn't stop at the
    // first that loses foil.
    for (const Ref<ScratchableItem>& square : _scratchableItems)
        cameOff |= square->Rub(from, screenPoint);
    if (!cameOff)
        return;
    _handTooltip->SetActive(false);
    crumbs->GetTransform().SetLocalPosition(place);
    crumbs->Emit(3);
    PlayScratchLoop();

    // Losing squares may stay covered: if 500 is won and three squares hold 500, those three
    // decide.
    const auto stillHidden = [this](const auto& square) { return square->Coins() == won && !square->IsUncovered(); };
    if (std::ranges::none_of(_scratchableItems, stillHidden))
        ShowWinners();
}

void ScratchCardScratcher::PlayScratchLoop() {
    // Drag events come far faster than the sound ends, so it is started again only after it has
    // stopped.
    if (!scratchSound || !scratchSound->IsPlaying())
        scratchSound = SoundManager2D::playOneShotSoundPitch_GetSource(_scratchLoop, 1, 1, 0);
}

void ScratchCardScratcher::ShowWinners() {
    // Closed first, so that later drags can't complete the card again.
    scratchable = false;
    coin->SetActive(false);
    for (const Ref<ScratchableItem>& square : _scratchableItems)
        if (square->Coins() == won) {
            square->TurnRewardGold();
            square->FullyDiscover();
            _win1->Play();
        }
    _onComplete();
}

}
