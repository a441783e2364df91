/*
 * Picks a button's picture from a set of artwork for the current language. On a language change
 * the component works out the set's name, loads it, and falls back to EN when the language isn't
 * in its list or the set doesn't load. The set then maps the image type to one of its sprites,
 * which goes to imageVersion.
 */
#include "game/localization/components/MainMenuButtonLocalization.h"

#include "game/localization/SupportedLanguages.h"
#include "game/localization/Translator.h"

namespace kivo {

KIVO_ASSET(MainMenuButtonLocalizationImageSet)
KIVO_COMPONENT(MainMenuButtonLocalization)

void MainMenuButtonLocalizationImageSet::Describe(Fields& f) {
    f("Leaderboards", Leaderboards)("LoginWithFacebook", LoginWithFacebook)("Opponents", Opponents)("Store", Store);
    f("Trophies", Trophies)("Tutorial", Tutorial)("WatchAd", WatchAd)("WriteUs", WriteUs);
    f("BestValue", BestValue)("MostPopular", MostPopular)("StarterPack", StarterPack)("TimeLimit", TimeLimit);
}

std::shared_ptr<Sprite>
MainMenuButtonLocalizationImageSet::GetSprite(MainMenuButtonLocalizationImageType imageType) const {
    // In the order of the enumeration.
    const std::shared_ptr<Sprite>* sprites[] = {&Leaderboards, &LoginWithFacebook, &Opponents,   &Store,
                                                &Trophies,     &Tutorial,          &WatchAd,     &WriteUs,
                                                &BestValue,    &MostPopular,       &StarterPack, &TimeLimit};
    // The cast to an unsigned type lets one comparison catch both ends: LEADERBOARDS is 0 and
    // TIMELIMIT 11, while 12 or a negative value fails the test, is logged and yields the Store
    // sprite.
    const auto index = static_cast<std::size_t>(imageType);
    if (index < std::size(sprites))
        return *sprites[index];
    Log::Error(Format("Unknown image type: {0}", static_cast<int>(imageType)));
    return Store;
}

void MainMenuButtonLocalization::Start() {
    Translator::Instance().OnLanguageChanged.Subscribe(this, &MainMenuButtonLocalization::translator_OnLanguageChanged);
}

void MainMenuButtonLocalization::translator_OnLanguageChanged() {
    using S = SupportedLanguages;
    static constexpr std::array drawn = {S::English, S::Polish, S::ChineseTraditional, S::Spanish, S::Turkish,
                                         S::Russian, S::German};
    const std::string folder = "MainMenuLocalizedImages/";
    const std::string& language = Translator::Instance().CurrentLanguage();
    std::string name = "EN";
    // Culture-invariant capitals keep the asset name the same on a device set to Turkish, where i
    // would otherwise become a dotted capital.
    if (std::find(drawn.begin(), drawn.end(), language) != drawn.end())
        name = Culture::Invariant().ToUpper(language);
    else
        Log::Error(Format("UNKNOWN SPRITE LANGUAGE {0}", language));

    auto images = Asset::Load<MainMenuButtonLocalizationImageSet>(folder + name);
    if (!images) {
        Log::Error(Format("Couldn't find image set for {0}", name));
        images = Asset::Load<MainMenuButtonLocalizationImageSet>(folder + "EN");
    }
    imageVersion->SetSprite(images->GetSprite(imageType));
}

}
