/*
 * Holds the look of each season and puts it on a screen: a logo set into an image and a template
 * spawned behind the content. Only the logo is required of a season.
 */
#include "game/features/battle_pass/BattlePassSeasons.h"

#include "engine/core/Container.h"
#include "engine/ui/Image.h"

namespace kivo {

KIVO_ASSET(BattlePassSeasonList)

void BattlePassSeasonData::Describe(Fields& f) {
    f("Logo", Logo).Required()("Particles", Particles)("InfoDialogBackground", InfoDialogBackground);
    f("MainDialogTopBackground", MainDialogTopBackground)("MainMenuAdvertPage", MainMenuAdvertPage);
}

void BattlePassSeasonData::Dress(Container& container, const Ref<Image>& logo, const Ref<Transform>& root) const {
    if (logo)
        logo->SetSprite(Logo.Load());
    if (root)
        SpawnBehind(container, InfoDialogBackground, *root);
}

void BattlePassSeasonData::SpawnBehind(Container& container, const TemplatePath& part, Transform& parent) {
    // A season without this part leaves the parent as it is. The first sibling is drawn before the
    // others and so lies behind them.
    if (!part.IsEmpty())
        container.Instantiate(part.Path(), &parent)->GetTransform().SetAsFirstSibling();
}

void BattlePassSeasonList::Describe(Fields& f) {
    f("Seasons", Seasons).Required();
}

const BattlePassSeasonData& BattlePassSeasonList::Nearest(int seasonNumber) const {
    // Numbers start at 1 and are clamped: with 3 seasons, 0 gives the first and 5 the third. An
    // empty list makes at() throw.
    return Seasons.at(static_cast<std::size_t>(std::max(1, std::min(seasonNumber, Count())) - 1));
}

}
