/*
 * Fills a club's name, emblem and flag into the views that are bound and skips the rest, so a
 * template may leave out any of them.
 */
#include "game/features/clubs/members/ClubBasicRepView.h"

#include "game/localization/ArabicSupportUtils.h"
#include "game/player/portraits/countries/FlagLoader.h"

namespace kivo {

KIVO_COMPONENT(ClubBasicRepView)

void ClubBasicRepView::Describe(Fields& f) {
    f("_emblem", _emblem)("_clubNameText", _clubNameText)("_flag", _flag);
}

void ClubBasicRepView::Inject(Container& c) {
    c(flags);
}

void ClubBasicRepView::Show(const std::string& name, std::int64_t emblem, const std::string& country) {
    // Rearranged for display only: the club's own name stays as it was written.
    if (_clubNameText)
        _clubNameText->SetText(ArabicSupportUtils::FixIfRtl(name));
    if (_emblem)
        _emblem->Set(emblem);
    if (_flag)
        _flag->SetSprite(flags->GetFlag(country));
}

}
