/*
 * Declares the sheet from which MessageComposer gets an emote: it opens and closes the sheet, and
 * in its OnEmoteSelected handler checks the cost, sends the emote and closes the sheet again.
 */
#pragma once
#include "game/ui/motion/FadeInOut.h"
#include "game/ui/motion/ShowHide.h"

namespace kivo {

class CollectableEmote;
class EmotePicker;
class IFrameRateControl;
class Text;

// The player's emotes, on a sheet that slides over a conversation.
class EmoteSelectionUI : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void Update() override;

    void Open();
    void Close();

    Event<const CollectableEmote&> OnEmoteSelected;

private:
    Ref<FadeInOut> background;
    Ref<FadeInOutBase> sheet;
    Ref<EmotePicker> picker;
    Ref<Text> costText;
    bool isOpen = false;

    Container* container = nullptr;
    IFrameRateControl* frameRateControl = nullptr;
};

}
