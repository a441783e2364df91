#pragma once
#include "game/features/quests/QuestManager.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class Button;
class IDialog;
class Text;
class WaitForAdManager;

// A challenge's coins, or twice as many after an advert. One of the two callbacks runs, also when the dialog is closed
// without a choice or before the answer.
class QuestBonusDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Initialize(int slotNo, Shared<Quest> quest, QuestManager::Claimed onSuccess, Callback<> onFail);

private:
    void AllowChoice(bool allowed);
    void Claim(int multiplier);

    Ref<Button> _claimButton, _claimDoubleButton;
    Ref<Text> normalAmountText, doubledAmountText, doubleText;
    Ref<IDialog> dialog;
    QuestManager* questManager = nullptr;
    WaitForAdManager* waitForAdManager = nullptr;

    bool _initialized = false, claimSent = false;
    int _questSlot = 0;
    Shared<Quest> _quest;
    QuestManager::Claimed _onSuccess;
    Callback<> _onFail;
};

}
