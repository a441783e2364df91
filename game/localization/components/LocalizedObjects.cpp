/*
 * Shows pictures, child objects or spawned templates according to the current language. Each
 * component subscribes to the translator and gets its first update from the subscription itself.
 * LocalizedSceneObject switches objects that already exist, while LocalizedTemplateSpawner creates
 * the one it needs and destroys the one before.
 */
#include "game/localization/components/LocalizedObjects.h"

#include "engine/core/RectTransform.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/SupportedLanguages.h"
#include "game/localization/Translator.h"

namespace kivo {

KIVO_COMPONENT(LocalizedImage)
KIVO_COMPONENT(LocalizedSceneObject)
KIVO_COMPONENT(LocalizedTemplateSpawner)
KIVO_COMPONENT(IgnoreLocalizationChecks)

void LocalizedImage::Awake() {
    image = GetComponent<Image>();
    // The image must be known by now, as subscribing already calls the handler.
    Translator::Instance().OnLanguageChanged.Subscribe(this, &LocalizedImage::translator_OnLanguageChanged);
}

// The first entry for a language wins. A language without one gives null, which UpdateSprite
// passes on as it is.
std::shared_ptr<Sprite> LocalizedImage::GetSpriteForLanguage(std::string_view language) const {
    for (const LocalizedSprite& entry : localizedSprites)
        if (entry.language == language)
            return entry.sprite;
    return nullptr;
}

void LocalizedImage::UpdateSprite() {
    image->SetOverrideSprite(GetSpriteForLanguage(Translator::Instance().CurrentLanguage()));
}

void LocalizedSceneObject::Awake() {
    if (Device::Current().isDebugBuild)
        CheckItems();
    Translator::Instance().OnLanguageChanged.Subscribe(this, &LocalizedSceneObject::UpdateUi);
}

void LocalizedSceneObject::CheckItems() const {
    const auto isBelow = [this](const Transform* place) {
        // Climbs until it meets this component's own transform or runs out of parents, so the
        // component's own object passes as well.
        while (place && place != &GetTransform())
            place = place->Parent();
        return place != nullptr;
    };
    for (const Item& item : items)
        if (!isBelow(&item.SceneObj->GetTransform()))
            LogUtil::LogError("Only use this component on its children, otherwise it could be a bit dangerous to "
                              "disable/enable stuff in random places in hierarchy");
}

// Sets every item, not just the matching ones, which also hides the language before. An object
// should stand in one item only: listed under "tr" and then "ru", it would be switched on and
// straight off again for "tr".
int LocalizedSceneObject::ShowFor(std::string_view language) const {
    int matches = 0;
    for (const Item& item : items) {
        item.SceneObj->SetActive(item.Langugage == language);
        matches += item.Langugage == language;
    }
    return matches;
}

void LocalizedSceneObject::UpdateUi() {
    // Without a match the first pass has hidden everything, and only then is English tried, if
    // _useEnAsDefault allows it.
    if (ShowFor(Translator::Instance().CurrentLanguage()) == 0 && _useEnAsDefault)
        ShowFor(SupportedLanguages::English);
}

void LocalizedTemplateSpawner::Start() {
    Translator::Instance().OnLanguageChanged.Subscribe(this, &LocalizedTemplateSpawner::UpdateUi);
}

void LocalizedTemplateSpawner::UpdateUi() {
    const std::string& language = Translator::Instance().CurrentLanguage();
    // The event also comes when just the debug mode changes; the spawned object then stays as it
    // is.
    if (language == _lastKnownLang)
        return;
    _lastKnownLang = language;
    if (_spawnedObj)
        _spawnedObj->Destroy();
    // The error needs both attempts to fail. Without _useEnAsDefault a language that has no
    // template simply shows nothing.
    if (!TrySpawnForLang(language) && _useEnAsDefault && !TrySpawnForLang(SupportedLanguages::English))
        LogUtil::LogError("Did not find any for lang " + language +
                          " and you selected _useEnAsDefault, but there is no en version neither.");
}

bool LocalizedTemplateSpawner::TrySpawnForLang(std::string_view lang) {
    const auto item = std::find_if(items.begin(), items.end(), [&](const Item& i) { return i.Langugage == lang; });
    if (item == items.end())
        return false;
    _spawnedObj = _instantiator->Instantiate(item->ResourceTemplate.Path(), &GetTransform());
    RectTransform& rect = _spawnedObj->GetRect();
    // Anchors in opposite corners and no extra size make the new object fill its parent, whatever
    // size the template had.
    rect.SetAnchors({0, 0}, {1, 1});
    rect.SetSizeDelta({0, 0});
    return true;
}

}
