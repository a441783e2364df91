#pragma once
#include "game/ui/dialogs/IDialog.h"

namespace kivo {

class FadeInOut;
class UserView;

// Shows the player in the present frame and in another, and puts that one on.
class EquipAvatarFrameDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/EquipAvatarFrameDialog";

    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void Set(int frameId);

private:
    void EquipAndClose();

    Container* container = nullptr;
    Ref<UserView> _user1, _user2;
    Ref<FadeInOut> _loadingSpinner;
    int _frameId = 0;
};

}
