#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Invites a player who is short of coins to an advert.
class WatchAdDialog : public KivoBehaviour {
public:
    static constexpr char resource[] = "UI/WatchAdDialog";
    static bool ShouldShow(Container& scene);

    void Describe(Fields& f) override;
    void Inject(Container& c) override { scene = &c; }
    void Start() override;

private:
    void OnWatchAdClick();

    Container* scene = nullptr;
    Ref<Button> watchAdButton;
    Ref<Text> coinsText;
};

}
