#pragma once
#include "engine/core/Templates.h"
#include "engine/draw/Sprite.h"
#include "game/features/quests/QuestManager.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class Image;
class Slider;
class Text;

// A picture for each kind of challenge.
class QuestIconsData : public Asset {
public:
    void Describe(Fields& f) override;
    std::shared_ptr<Sprite> GetIcon(QuestType type) const; // the default one for a kind without its own

private:
    struct Icon {
        QuestType type{};
        std::shared_ptr<Sprite> sprite;
        void Describe(Fields& f);
    };
    std::shared_ptr<Sprite> defaultSprite;
    std::vector<Icon> sprites;
};

class QuestIconLoader {
public:
    std::shared_ptr<Sprite> GetIcon(QuestType type) const { return icons->GetIcon(type); }

private:
    AssetRef<QuestIconsData> icons = Asset::Load<QuestIconsData>("QuestIconsData");
};

// What the season's pass gives for a challenge.
class IQuestPassPoints {
public:
    virtual ~IQuestPassPoints() = default;
    virtual std::optional<int> PassPointsOfSlot(int slotNo) = 0; // none while there is no pass
};

// A slot's challenge and how far it has come; for an empty slot, the time until the next.
class QuestSlotView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Update() override;

    int SlotNo() const { return slotNo; }
    virtual void SetQuest(const Shared<Quest>& quest);
    void ShowCurrent() { SetQuest(questManager->GetQuest(slotNo)); }

protected:
    QuestManager* questManager = nullptr;

private:
    int slotNo = 1;
    Ref<Text> descriptionText, progressText, countdownText;
    Ref<Slider> progressBar;
    Ref<Image> fillImage, icon;
    Ref<SceneObject> doneBadge, emptyVariant, activeVariant;
    Color activeColor, completeColor;

    QuestIconLoader* iconLoader = nullptr;
    std::optional<std::int64_t> shownSeconds;
};

}
