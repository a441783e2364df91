#pragma once
#include "engine/core/Container.h"
#include "engine/core/Templates.h"
#include "engine/ui/Image.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

// Shows another picture in some languages; in all others the image's own.
class LocalizedImage : public KivoBehaviour {
public:
    struct LocalizedSprite {
        std::string language;
        std::shared_ptr<Sprite> sprite;
        void Describe(Fields& f) { f("language", language)("sprite", sprite); }
    };

    void Describe(Fields& f) override { f("localizedSprites", localizedSprites); }
    void Awake() override;
    std::shared_ptr<Sprite> GetSpriteForLanguage(std::string_view language) const;

private:
    void translator_OnLanguageChanged() { UpdateSprite(); }
    void UpdateSprite();

    std::vector<LocalizedSprite> localizedSprites;
    Ref<Image> image;
};

// Of several children, shows the one made for the current language.
class LocalizedSceneObject : public KivoBehaviour {
public:
    struct Item {
        std::string Langugage;
        Ref<SceneObject> SceneObj;
        void Describe(Fields& f) { f("Langugage", Langugage)("SceneObj", SceneObj); }
    };

    void Describe(Fields& f) override { f("items", items)("_useEnAsDefault", _useEnAsDefault); }
    void Awake() override;
    void UpdateUi();

private:
    void CheckItems() const;
    int ShowFor(std::string_view language) const; // how many objects are made for it

    std::vector<Item> items;
    bool _useEnAsDefault = true;
};

// Makes the piece for the current language from its template, in place of the last one.
class LocalizedTemplateSpawner : public KivoBehaviour {
public:
    struct Item {
        std::string Langugage;
        TemplatePath ResourceTemplate;
        void Describe(Fields& f) { f("Langugage", Langugage)("ResourceTemplate", ResourceTemplate); }
    };

    void Describe(Fields& f) override { f("items", items)("_useEnAsDefault", _useEnAsDefault); }
    void Inject(Container& c) override { _instantiator = &c; }
    void Start() override;
    void UpdateUi();

private:
    bool TrySpawnForLang(std::string_view lang);

    Container* _instantiator = nullptr;
    std::vector<Item> items;
    bool _useEnAsDefault = true;
    Ref<SceneObject> _spawnedObj;
    std::string _lastKnownLang;
};

// Texts on this object are meant to be no keys; whoever checks the screens passes them by.
class IgnoreLocalizationChecks : public KivoBehaviour {};

}
