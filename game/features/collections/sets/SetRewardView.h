#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/features/collections/sets/SetRewards.h"
#include "game/ui/motion/FadeInOut.h"
#include "protocol/records/shared/Reward.h"

namespace kivo {

class AudioClip;
class DialogManager;
class IDialog;
class KivoFillableImage;
class MainServerConnection;
class UserRepStorage;

// The set's gift leaves its place, opens in the middle of the screen and goes back.
class SetRewardCollectedAnimation : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void PlayAnimation(const DataMainServer::ClaimableReward::Reward& reward, Callback<> onReturned,
                       Callback<> onReadyToOpen);
    void OnEnable() override;

private:
    Routine Play(Callback<> onReturned, Callback<> onReadyToOpen);

    Ref<RectTransform> gift, giftTarget;
    Ref<FadeInOut> background, box, texts, continueFade;
    Ref<SceneObject> fireworks;
    Ref<Text> coinsText, chargesText;
    Ref<Button> continueButton;
    std::shared_ptr<AudioClip> fireworkSound, cheerSound, whooshSound, moneySound;
    bool continued = false;
    std::function<void()> tidyUp; // while it plays
};

// How far a set is from its reward. A complete one is claimed as soon as it is looked at.
class SetRewardView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;

    void Set(const std::string& collectionId, int setId);
    bool IsSet() const { return !_collectionId.empty(); }
    void TryClaim();

private:
    void Claimed(const Shared<DataMainServer::ClaimableReward::Reward>& reward);
    void ShowGift(bool isOpened, float seconds);

    ClaimedSetsInfoRepStorage* claimedSets = nullptr;
    MainServerConnection* mainServer = nullptr;
    UserRepStorage* user = nullptr;
    ISetRewards* setRewards = nullptr;
    Ref<DialogManager> dialogManager;
    Ref<IDialog> dialog;
    Ref<Text> progressText;
    Ref<KivoFillableImage> fillBar;
    Ref<Button> claimButton, infoArea; // what the gift may be, while it can't be had
    Ref<SceneObject> collected, collectable, notCollectable;
    Ref<FadeInOut> closedGift, openedGift;
    Ref<SetRewardCollectedAnimation> animation;
    std::string _collectionId;
    int _setId = -1;
    bool claiming = false; // until the gift opens
};

}
