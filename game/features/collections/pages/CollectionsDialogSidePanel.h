#pragma once
#include "game/features/collections/tiles/CollectableMenuItem.h"
#include "game/ui/motion/FadeInOut.h"
#include "game/ui/motion/ShowHide.h"

namespace kivo {

class UserRepStorage;
class UserView;

// Shows the item that the player has picked, large; a frame round the player's own face.
class CollectionsDialogSidePanel : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;

    void ShowPanelWithItem(const CollectablePtr& item); // none: an empty panel
    void ShowItem(const CollectablePtr& item);
    void HidePanel();

    CollectablePtr CurrentItem; // stays while the panel is hidden

private:
    UserRepStorage* userRepStorage = nullptr;
    Ref<FadeInOutBase> _panelFade;
    Ref<FadeInOut> _showcasedItemFade;
    Ref<CollectableMenuItem> _showcasedItem, _showcasedItemAvatarFrame, _showcasedItemEmote, _showcasedItemTable;
    Ref<UserView> _avatarPreviewUserView;
    Ref<Text> nameText, rarityText;
};

}
