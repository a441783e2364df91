#pragma once
#include "engine/ui/Canvas.h"
#include "game/player/portraits/views/UserView.h"

namespace kivo {

// A row of a feed: somebody who has just won something.
class RecentClaimUserItem : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Start() override;

    void Show(const Shared<DataMainServer::UserRep>& user, std::int64_t coins);
    void FadeIn();
    void Hide();
    RectTransform& Rect() const { return GetRect(); }

private:
    Ref<UserView> userView;
    Ref<Text> nameText, coinsText;
    Ref<Button> profileButton;
    Ref<CanvasGroup> fadeGroup;
};

}
