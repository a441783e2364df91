#pragma once
#include "engine/core/Templates.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/services/notifications/PersistentNotificationsManager.h"

namespace kivo {

class DiceMenuItem;
class IDialog;

// Presents new dice; claiming them puts them to use. One of the two Set must come before its first frame.
class DicePurchaseReceivedDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/DiceDialogs/DiceReceivedDialog";

    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void OnDestroy() override;

    void Set(const Shared<PersistentNotification>& notification);
    void Set(int diceId, const std::string& extraTextTranslated, Callback<> onShown, bool showCloseButton);

private:
    void ShowDice(int diceId, bool mayClose);
    void Close();

    Container* scene = nullptr;
    Ref<IDialog> _dialog;
    Ref<DiceMenuItem> _diceItem;
    Ref<Button> _claimButton, _closeButton, _bgButton;
    TemplatePath _fireworks;
    Ref<SceneObject> sky; // they stand in the world, not on the dialog
    Ref<Text> _extraText;
    std::optional<int> _diceId;
    Callback<> _onShown;
};

// In the menu: queues that dialog for dice that a purchase has brought.
class DicePurchaseReceivedManager : public KivoBehaviour {
public:
    void Inject(Container& c) override { scene = &c; }
    void Start() override;

private:
    void HandleNewNotification(const Shared<PersistentNotification>& notification);
    void HandleDiceNotification(const Shared<PersistentNotification>& notification);
    Container* scene = nullptr;
};

}
