/*
 * Shows a scrolling column of countries whose rows are created on demand. A place in `rows` is the
 * same place in the flag loader's name list, and it alone fixes how far down the row sits, so a
 * distant row can be made before its neighbours. RowOf creates rows for LateUpdate as they scroll
 * in and for MarkItemAsSelected when one is chosen. A player's click passes through
 * MarkItemAsSelected and then raises OnItemSelected; marking from code does not raise it.
 */
#include "game/player/portraits/countries/CountryList.h"
#include "engine/motion/Tween.h"
#include "game/player/portraits/countries/FlagLoader.h"

namespace kivo {

KIVO_COMPONENT(CountryListItem)
KIVO_COMPONENT(CountryList)

static constexpr float snapOffset = 50, countryRowPitch = 104;

void CountryListItem::Describe(Fields& f) {
    f("flag", flag).Required()("countryName", countryName).Required()("countryToggle", countryToggle).Required();
}

void CountryListItem::SetCountryItem(std::shared_ptr<Sprite> flagSprite, const std::string& nameEnglish,
                                     std::string code) {
    flag->SetSprite(std::move(flagSprite));
    countryName->SetText(nameEnglish);
    countryCode = std::move(code);
}

void CountryList::Describe(Fields& f) {
    f("countryItemTemplate", countryItemTemplate).Required()("countryScroll", countryScroll).Required();
}

void CountryList::Inject(Container& c) {
    container = &c;
    c(flagLoader);
}

void CountryList::Awake() {
    // All places exist from here on but hold no rows yet. The content gets its full height at
    // once, 10400 for 100 countries, so the scroll range is right before any row is made.
    rows.resize(flagLoader->GetAllFlagNames().size());
    countryScroll->Content()->SetSizeDelta({0, countryRowPitch * static_cast<float>(rows.size())});
}

const Ref<CountryListItem>& CountryList::RowOf(std::size_t place) {
    Ref<CountryListItem>& row = rows[place];
    if (row)
        return row;
    const std::string& code = flagLoader->GetAllFlagNames()[place];
    row = container->Instantiate(&countryItemTemplate->Owner(), countryScroll->Content().Get())
              ->GetComponent<CountryListItem>();
    row->Owner().SetName("Country_" + code);
    row->SetCountryItem(flagLoader->GetFlag(code), CountryNameFinder::GetCountryNameInEnglish(code), code);
    row->GetRect().SetAnchoredPosition({0, -countryRowPitch * static_cast<float>(place)});
    row->countryToggle->OnChanged(this, [this, code] {
        // Marking switches the toggle back on silently, so a second click on the chosen row cannot
        // leave it unlit. The list does not scroll, as the player is already looking at the row.
        MarkItemAsSelected(code, false);
        OnItemSelected.RaiseGuarded("chosen country", SelectedCode());
    });
    return row;
}

void CountryList::LateUpdate() {
    const float top = countryScroll->Content()->AnchoredPosition().y;
    const float bottom = top + countryScroll->Viewport().GetRect().Height();
    for (std::size_t place = 0; place < rows.size(); ++place) {
        const float depth = countryRowPitch * static_cast<float>(place);
        // With top at 250, place 1 covers 104 to 208 and is hidden, while place 2 covers 208 to
        // 312 and is shown.
        const bool inSight = depth + countryRowPitch >= top && depth <= bottom;
        // A row that was made is only switched off when out of sight; one never seen is not made
        // just to be hidden.
        if (inSight || rows[place])
            RowOf(place)->SetActive(inSight);
    }
}

void CountryList::MarkItemAsSelected(std::string_view countryCode, bool scrollTo) {
    const auto& codes = flagLoader->GetAllFlagNames();
    const auto found = std::ranges::find(codes, FlagLoader::FlagName(countryCode));
    if (currentlySelectedItem)
        currentlySelectedItem->countryToggle->SetOnWithoutEvent(false);
    // Before Awake there are no places to index, so nothing can be chosen yet.
    if (found == codes.end() || rows.empty())
        return;
    currentlySelectedItem = RowOf(static_cast<std::size_t>(found - codes.begin()));
    currentlySelectedItem->countryToggle->SetOnWithoutEvent(true);
    if (scrollTo)
        SnapTo(*currentlySelectedItem);
}

std::string CountryList::SelectedCode() const {
    const bool isCountry = currentlySelectedItem && currentlySelectedItem->CountryCode() != FlagLoader::WorldFlag;
    return isCountry ? currentlySelectedItem->CountryCode() : "??";
}

void CountryList::SnapTo(const CountryListItem& row) {
    const auto& content = countryScroll->Content();
    // Content shorter than the viewport would give a negative limit, and std::clamp needs its
    // upper bound not to lie below the lower one.
    const float furthest = std::max(0.0f, content->GetRect().Height() - countryScroll->Viewport().GetRect().Height());
    countryScroll->StopMovement();
    // An earlier snap still running would pull the content towards its old target.
    Tween::Kill(content);
    // Place 10 sits at -1040, so the content moves to 990, which leaves 50 units of the row above
    // visible.
    Tween::AnchoredY(content, std::clamp(-row.GetRect().AnchoredPosition().y - snapOffset, 0.0f, furthest), 1);
}

}
