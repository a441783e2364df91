#pragma once
#include "engine/core/Templates.h"
#include "engine/ui/Image.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

KIVO_ENUM(MainMenuButtonLocalizationImageType, LEADERBOARDS, LOGINWITHFACEBOOK, OPPONENTS, STORE, TROPHIES, TUTORIAL,
          WATCHAD, WRITEUS, BESTVALUE, MOSTPOPULAR, STARTERPACK, TIMELIMIT)

// The artwork of the menu's buttons in one language: content/mainmenulocalizedimages/EN.xml and its neighbours.
class MainMenuButtonLocalizationImageSet : public Asset {
public:
    std::shared_ptr<Sprite> Leaderboards, LoginWithFacebook, Opponents, Store, Trophies, Tutorial, WatchAd, WriteUs,
        BestValue, MostPopular, StarterPack, TimeLimit;

    void Describe(Fields& f) override;
    std::shared_ptr<Sprite> GetSprite(MainMenuButtonLocalizationImageType imageType) const;
};

// Shows the artwork of the current language, the English one where there is none.
class MainMenuButtonLocalization : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("imageVersion", imageVersion)("imageType", imageType); }
    void Start() override;

private:
    void translator_OnLanguageChanged();

    Ref<Image> imageVersion;
    MainMenuButtonLocalizationImageType imageType = MainMenuButtonLocalizationImageType::LEADERBOARDS;
};

}
