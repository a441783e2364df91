#pragma once
#include "engine/ui/Text.h"
#include "game/features/collections/pages/PageDressing.h"

#include <map>

namespace kivo {

// Every trophy of the game, those that the player has won in colour.
class TrophyCollectionView : public KivoBehaviour, public ICollectionView {
public:
    using Counts = std::map<std::string, int>;
    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }

    void Set(const std::string&, const Ref<CollectionsDialogSidePanel>& panel) override;
    void Show(Direction direction, float duration) override;
    void Hide(Direction direction, float duration) override;

    // The owned ones, and with a count of 0 the others; the cups of seasons to come stay hidden.
    static Counts TrophiesToList(Counts owned, int currentClashSeason);

private:
    void LazyInit();
    Routine CreateTrophies(Counts trophies);
    void CreateSingleTrophy(const std::string& trophyId, int count);

    Container* container = nullptr;
    Ref<SceneObject> trophyTemplate;
    Ref<Text> _collectablesCounterText;
    Ref<FadeInOut> _fadeInOut, _loading;
    Color _backgroundColor;
    std::shared_ptr<Sprite> _backgroundSprite;
    PageDressing dressing;
    Ref<CollectionsDialogSidePanel> sidePanel;
    bool _didInit = false;
};

}
