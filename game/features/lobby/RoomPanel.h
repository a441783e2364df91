#pragma once
#include "engine/draw/Sprite.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class CanvasGroup;
class Image;
class KivoHorizontalScrollSnap;
class Text;
class UserRepStorage;

// One room of the house: the stakes of a group, or the other ways to play.
class RoomPage : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Show() { SetShown(true); }
    void Hide() { SetShown(false); }
    bool IsShown() const { return isShown; }

    Color BackgroundColor() const { return backgroundColor; } // of the room's light
    const std::shared_ptr<Sprite>& Wall() const { return wall; }
    std::string RoomName() const;
    std::string DifficultyName() const;

private:
    void SetShown(bool shown);

    Color backgroundColor;
    std::shared_ptr<Sprite> wall;
    std::string roomName, difficultyName;
    bool isShown = false;
};

// The rooms side by side. Page 0 has the other ways to play, page i the stakes of group i - 1.
class RoomPanel : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;

    const std::vector<Ref<RoomPage>>& RoomPages() const { return roomPages; }
    int CurrentPage() const;
    void SetPage(int page, bool instant);
    void SetPageAndAnimateFromPrevious(int page);
    void GoToPageWithClosestBet(bool instant); // the highest stake that leaves the player coins to spare
    Event<int> OnPageChange;

    void ShowAdverts();
    void HideAdverts();

private:
    int PageWithClosestBet() const;
    void ShowPage(int page, bool instant);
    void ShowWall(const std::shared_ptr<Sprite>& sprite, bool instant);

    std::vector<Ref<RoomPage>> roomPages;
    Ref<KivoHorizontalScrollSnap> scrollSnap;
    Ref<Image> background, wall, formerWall;
    Ref<Text> roomNameText, difficultyText;
    Ref<CanvasGroup> eventArea;

    UserRepStorage* userRepStorage = nullptr;
};

}
