/*
 * Fills the optional parts of a reward's template, binds a press to a preview and sends a trophy,
 * coins or charges to an animator. Set keeps the reward, hides what an earlier one left, turns on
 * the parts that match and then binds the press, so one view can be filled again and again. The
 * kept reward later decides which animation runs. Whether a view displays text follows from the
 * generic amount, which the amounts write in turn. The paired view fills its variant with text
 * first and goes by that answer to choose which of the two shows.
 */
#include "game/ui/rewards/RewardView.h"
#include "game/foundation/audio/InterfaceSounds.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/Translator.h"
#include "game/ui/Entrances.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/layout/RectTransformUtils.h"
#include "game/ui/motion/ButtonClickScaler.h"

#include <numeric>

namespace kivo {

KIVO_COMPONENT(RewardView)
KIVO_COMPONENT(RewardView_SelectVariantBasedOnNeedForText)

void RewardView::Describe(Fields& f) {
    f("_coinRoot", coins.root)("_coinAmount", coins.text)("_chargesRoot", charges.root)("_chargesAmount", charges.text);
    f("_giftboxTier1Root", giftboxTier1.root)("_giftboxTier1Text", giftboxTier1.text);
    f("_giftboxTier2Root", giftboxTier2.root)("_giftboxTier2Text", giftboxTier2.text);
    f("_giftboxTier3Root", giftboxTier3.root)("_giftboxTier3Text", giftboxTier3.text);
    f("_baseSpinTheWheelRoot", baseSpinTheWheel.root)("_baseSpinTheWheelText", baseSpinTheWheel.text);
    f("_scratchcardTier0Root", scratchcardTier0.root)("_scratchcardTier0Text", scratchcardTier0.text);
    f("_scratchcardTier1andAboveRoot", scratchcardTier1andAbove.root);
    f("_scratchcardTier1OrAbvText", scratchcardTier1andAbove.text);
    f("_wildCardRoot", wildCard.root)("_wildCardNumText", wildCard.text)("_diceRoot", _diceRoot);
    f("_diceImageDI", _diceImageDI)("_trophyView", _trophyView)("_avatarFrameUi", _avatarFrameUi);
    f("_tableSingleFrameUi", _tableSingleFrameUi)("_boardRoot", _boardRoot)("_boardImg", _boardImg);
    f("_defaultCollectableUnlockedImage", _defaultCollectableUnlockedImage);
    f("_defaultCollectableUnlockedName", defaultCollectable.text)("_clickableField", _clickableField);
    f("_genericAmountText", _genericAmountText)("_tryAddCollectionPreview", _tryAddCollectionPreview);
}

void RewardView::Inject(Container& c) {
    c(_dialogManager, _earningAnimatorManager, _earningKinds, _collectableProvider, _trophyEarningAnimator);
}

// A template may lack the root, the text or both, so callers needn't ask first.
void RewardView::Part::Show(bool on) const {
    if (root)
        root->SetActive(on);
}
void RewardView::Part::Write(const std::string& value) const {
    if (text)
        text->SetText(value);
}

void RewardView::Set(const Shared<Reward>& reward) {
    // Kept before the parts are filled, so CanAnimateEarning answers for this reward even if
    // filling throws. An exception is logged, and the steps after it are left out.
    _reward = reward;
    try {
        HideAll(); // the view may have shown something else before
        ShowAmounts(*reward);
        ShowCollectable(*reward);
        if (_tryAddCollectionPreview)
            BindClick();
    } catch (const std::exception& problem) {
        LogUtil::LogException(problem, "Failed to set RewardView");
    }
}

void RewardView::HideAll() {
    const auto hide = [](const auto& part) {
        if (part)
            part->SetActive(false);
    };
    for (const Part* part : {&coins, &charges, &giftboxTier1, &giftboxTier2, &giftboxTier3, &baseSpinTheWheel,
                             &scratchcardTier0, &scratchcardTier1andAbove, &wildCard})
        part->Show(false);
    for (const Ref<SceneObject>& root : {_diceRoot, _boardRoot})
        if (root)
            root->SetActive(false);
    for (const Ref<IRewardPicture>& picture : {_trophyView, _avatarFrameUi, _tableSingleFrameUi})
        hide(picture);
    hide(_defaultCollectableUnlockedImage);
    hide(defaultCollectable.text);
    hide(wildCard.text);
    // IsDisplayingText reads this object's own active flag, so a reward with no amount above one
    // reports no text because it was hidden here.
    hide(_genericAmountText);
    // Turned on again only if this view turned it off for a board; a field that was off already
    // stays off.
    if (std::exchange(hidClickableField, false))
        _clickableField->SetActive(true);
}

void RewardView::ShowPicture(const Ref<IRewardPicture>& picture, const Reward& reward) const {
    if (!picture)
        return;
    picture->SetActive(true); // it draws only when awake
    // A picture that answers that it had nothing to draw goes off again.
    picture->SetActive(picture->ShowReward(reward));
}

// The order of the calls decides the generic text: 500 coins and 3 charges leave "3" there, and a
// single giftbox ticket after them changes nothing, since SetGenericText passes over values below
// two.
void RewardView::ShowAmounts(const Reward& reward) {
    if (!reward.Trophy.empty())
        ShowPicture(_trophyView, reward);
    ShowAmount(coins, reward.CoinReward ? reward.CoinReward->CoinAmount : 0, true);
    ShowAmount(charges, reward.Charges, true);
    if (reward.DiceToUnlock > 0) {
        // The root goes on before the picture is asked to draw, so that a picture inside it is
        // awake by then.
        if (_diceRoot)
            _diceRoot->SetActive(true);
        ShowPicture(_diceImageDI, reward);
    }
    ShowAmount(giftboxTier1, reward.GiftboxTier1TicketsReward, false);
    ShowAmount(giftboxTier2, reward.GiftboxTier2TicketsReward, false);
    ShowAmount(giftboxTier3, reward.GiftboxTier3TicketsReward, false);
    ShowAmount(baseSpinTheWheel, reward.BaseSpinTheWheelSpinTickets, false);
    ShowScratchcards(reward);
    wildCard.Show(reward.HasWildCard);
    // Clears the number of an earlier reward. SetWildCardWithNumber has to come after Set, or its
    // number would be lost here.
    wildCard.Write("");
}

// Zero or less hides the part. An amount of 1 shows "1" in the part's own text but leaves the
// generic one alone.
void RewardView::ShowAmount(const Part& part, std::int64_t amount, bool withCommas) {
    part.Show(amount > 0);
    if (part.text && amount > 0)
        part.text->SetActive(true);
    part.Write(withCommas ? GameUtil::FormatWithCommas(amount) : std::to_string(amount));
    SetGenericText(amount, withCommas);
}

void RewardView::ShowScratchcards(const Reward& reward) {
    std::int64_t all = 0;
    std::optional<std::int64_t> ofTier0;
    for (const auto& [tier, count] : reward.ScratchcardTicketsByTiers) {
        all += count;
        if (tier == 0)
            ofTier0 = count;
    }
    if (all <= 0)
        return;
    // An entry for tier 0 picks its own part; otherwise the counts of the tiers are added up. Two
    // tickets of tier 1 and one of tier 3 show "3" in the part for the higher tiers and in the
    // generic text.
    const Part& part = ofTier0 ? scratchcardTier0 : scratchcardTier1andAbove;
    part.Show(true);
    if (part.text)
        part.text->SetActive(true);
    part.Write(std::to_string(ofTier0.value_or(all)));
    SetGenericText(all, false);
}

// One of something needs no number. Of several amounts the last one shows.
void RewardView::SetGenericText(std::int64_t value, bool formatWithCommas) {
    if (value < 2 || !_genericAmountText)
        return;
    _genericAmountText->SetActive(true);
    _genericAmountText->SetText(formatWithCommas ? GameUtil::FormatWithCommas(value) : std::to_string(value));
}

// Avatar frames and tables draw themselves and return before the provider is asked. Boards have
// their own image, other collections share the default image and name, and an item without an icon
// shows nothing.
void RewardView::ShowCollectable(const Reward& reward) {
    if (!reward.CollectableReward)
        return;
    const std::string& collection = reward.CollectableReward->CollectionId;
    if (collection == "AvatarFrames")
        return ShowPicture(_avatarFrameUi, reward);
    if (collection == "Tables")
        return ShowPicture(_tableSingleFrameUi, reward);

    const auto item = _collectableProvider->Get(reward.CollectableReward->ItemIdToGive, collection);
    if (!item || !item->HasIcon())
        return;
    if (collection == "Boards") {
        if (!_boardRoot || !_boardImg)
            return;
        _boardRoot->SetActive(true);
        _boardImg->SetActive(true);
        _boardImg->SetSprite(item->Icon());
        // Noted only if the field was on, so that HideAll can give back the state found here.
        if (_clickableField && _clickableField->IsActiveSelf()) {
            hidClickableField = true;
            _clickableField->SetActive(false);
        }
        return;
    }
    _defaultCollectableUnlockedImage->SetActive(true);
    _defaultCollectableUnlockedImage->SetSprite(item->Icon());
    if (defaultCollectable.text) {
        defaultCollectable.text->SetActive(true);
        defaultCollectable.text->SetText(item->LocalizedName());
    }
}

// The root shows even for a single card, whose number is written but kept off. The generic text
// isn't touched, so the answer of IsDisplayingText stays the same.
void RewardView::SetWildCardWithNumber(int wildCardsAmount) {
    wildCard.Show(true);
    if (wildCard.text)
        wildCard.text->SetActive(wildCardsAmount > 1);
    wildCard.Write(std::to_string(wildCardsAmount));
}

// --- a press

Callback<> RewardView::DefaultClickHandle() {
    if (!_reward)
        return {};
    Callback<> handle;
    // Dice come first: if a reward has both, the collectable is looked up only when the dice gave
    // no handle.
    Guard("a reward's preview", [&] {
        if (_reward->DiceToUnlock > 0)
            handle = PreviewOf(_reward->DiceToUnlock, "Dice");
    });
    Guard("a reward's preview", [&] {
        if (!handle && _reward->CollectableReward)
            handle = PreviewOf(_reward->CollectableReward->ItemIdToGive, _reward->CollectableReward->CollectionId);
    });
    return handle;
}

Callback<> RewardView::PreviewOf(int itemId, const std::string& collectionId) {
    // Looked up now and not at the press; the handler shares ownership, so the item lives at least
    // as long as the handler.
    const auto item = _collectableProvider->Get(itemId, collectionId);
    if (item && item->IsKnownToClient())
        return Callback<>(this, [this, item] {
            if (const auto preview = _dialogManager->CreateDialog<ICollectablePreview>("UI/CollectablePreview"))
                preview->Set(item);
        });
    // A missing item, or one that the client doesn't know, still gives a handle: the press then
    // shows a banner instead of a preview.
    return Callback<>(
        this, [] { Scenes::Project().Get<Entrances>()->Banner(Translator::T("UNKNOWN_ITEM_UPDATE_GAME_PLZ")); });
}

// Runs again with each reward, so either branch has to undo the other: without a handle the glass,
// scaler and sound of an earlier reward go away, with one they come back.
void RewardView::BindClick() {
    SceneObject& own = Owner();
    const Ref<Button> button = own.GetOrAddComponent<Button>();
    const Callback<> handle = DefaultClickHandle();
    button->SetInteractable(static_cast<bool>(handle));
    button->disabledColor = Color::White(); // a reward without a preview looks like any other
    // Without this a view filled twice would open two previews at one press.
    button->RemoveListeners();
    if (!handle) {
        if (_infoImage)
            _infoImage->SetActive(false);
        if (const auto scaler = own.GetComponent<ButtonClickScaler>())
            SceneObject::DestroyComponent(*scaler);
        if (const auto sound = own.GetComponent<PlayButtonSoundOnClick>())
            SceneObject::DestroyComponent(*sound);
        return;
    }
    if (!own.GetComponent<Image>())
        own.AddComponent<Image>(); // without a sprite it is only touched
    own.GetOrAddComponent<ButtonClickScaler>();
    button->OnClick(this, [handle] { handle(); });
    own.GetOrAddComponent<PlayButtonSoundOnClick>()->EnsureSoundAdded();
    ShowMagnifyingGlass();
}

void RewardView::ShowMagnifyingGlass() {
    // Made once and kept for later rewards; only its place and size are worked out anew, from the
    // view's present size.
    if (!_infoImage) {
        const Ref<SceneObject> object = SceneObject::CreateRect("MagnifyingGlassImage", &GetTransform());
        _infoImage = object->AddComponent<Image>();
        _infoImage->SetSprite(Sprite::Load("Icons/Search"));
        _infoImage->SetColor(Color::FromHex("#7A6350"));
        _infoImage->preserveAspect = true;
        // Presses on the glass are meant for the button beneath it.
        _infoImage->raycastTarget = false;
    }
    _infoImage->SetActive(true);
    const Vec2 size = GetRect().GetRect().size; // in its lower left corner
    RectTransform& place = _infoImage->GetRect();
    place.SetAnchors(Vec2(0), Vec2(0));
    place.SetPivot(Vec2(0));
    // Offset and size are shares of the view with an upper limit, axis by axis: a view of 200 by
    // 200 gets a glass of 50 at 14, one of 1000 by 1000 a glass of 100 at 50.
    place.SetAnchoredPosition(glm::min(size * 0.07f, Vec2(50)));
    place.SetSizeDelta(glm::min(size * 0.25f, Vec2(100)));
}

// --- its way to the counter

bool RewardView::CanFlyTrophy() const {
    return _trophyView && !_reward->Trophy.empty();
}
bool RewardView::CanFlyCoins() const {
    return coins.root && _reward->CoinReward && _reward->CoinReward->CoinAmount > 0;
}

bool RewardView::CanAnimateEarning() const {
    // The reward is tested first because CanFlyTrophy and CanFlyCoins read it unchecked.
    return _reward && (CanFlyTrophy() || CanFlyCoins() || (charges.root && _reward->Charges > 0));
}

// Only the first that applies flies: trophy, then coins, then charges. A reward with coins and
// charges sends just the coins. The callback is either called at once or handed to a single
// animator.
void RewardView::AnimateEarningOfReward(Callback<> onDone) {
    if (!CanAnimateEarning()) {
        LogUtil::LogWarning(
            "Was called for reward that we are not able to animate earning of, no animation will play.");
        return onDone();
    }
    const Vec2 source = RectTransformUtils::GetRectAnchorScreenPosition(GetTransform());
    if (CanFlyTrophy()) {
        LogUtil::Log("displaying trophy earning");
        return _trophyEarningAnimator->EarnedTrophy(_reward->Trophy, Vec3(source, 0), std::move(onDone));
    }
    LogUtil::Log("displaying earning via EarningAnimatorManager");
    const bool hasCoins = CanFlyCoins();
    // CanAnimateEarning has passed and a trophy is ruled out by now, so a reward without coins to
    // fly has charges.
    _earningAnimatorManager->PlayEarning(
        {.earningKind = hasCoins ? &_earningKinds->Coins : &_earningKinds->Charges,
         .count = hasCoins ? static_cast<std::int64_t>(_reward->CoinReward->CoinAmount) : _reward->Charges,
         .sourceScreenPosition = source,
         .onDone = std::move(onDone),
         .unpauseAfterAnim = true});
}

// --- the pair

void RewardView_SelectVariantBasedOnNeedForText::Describe(Fields& f) {
    f("_rewardWithText", _rewardWithText).Required()("_rewardWithoutText", _rewardWithoutText).Required();
}

void RewardView_SelectVariantBasedOnNeedForText::Set(const Shared<DataMainServer::ClaimableReward::Reward>& reward) {
    // This view is filled every time, since only then can it tell whether it has an amount to
    // show. The other is filled only when needed; while hidden it may hold an older reward, but
    // Shown doesn't pick it then.
    _rewardWithText->Set(reward);
    const bool withText = _rewardWithText->IsDisplayingText();
    if (!withText)
        _rewardWithoutText->Set(reward);
    // The pair's own IsDisplayingText reads this flag, so it also steers which view answers
    // CanAnimateEarning and flies the reward.
    _rewardWithText->SetActive(withText);
    _rewardWithoutText->SetActive(!withText);
}

}
