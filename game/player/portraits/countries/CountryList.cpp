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
    RectTransform& content = *countryScroll->Content();
    for (const std::string& code : flagLoader->GetAllFlagNames()) {
        const auto row =
            container->Instantiate(&countryItemTemplate->Owner(), &content)->GetComponent<CountryListItem>();
        row->Owner().SetName("Country_" + code);
        row->SetCountryItem(nullptr, CountryNameFinder::GetCountryNameInEnglish(code), code);
        row->GetRect().SetAnchoredPosition({0, -countryRowPitch * static_cast<float>(countryListItems.size())});
        row->countryToggle->OnChanged(this, [this, code] {
            MarkItemAsSelected(code, false);
            OnItemSelected.RaiseGuarded("chosen country", SelectedCode());
        });
        countryListItems.push_back(row);
    }
    content.SetSizeDelta({0, countryRowPitch * static_cast<float>(countryListItems.size())});
}

void CountryList::LateUpdate() {
    const float top = countryScroll->Content()->AnchoredPosition().y;
    const float bottom = top + countryScroll->Viewport().GetRect().Height();
    const bool isRushing = Tween::IsActive(countryScroll->Content());
    for (const Ref<CountryListItem>& row : countryListItems) {
        const float depth = -row->GetRect().AnchoredPosition().y;
        const bool inSight = depth + countryRowPitch >= top && depth <= bottom;
        row->SetActive(inSight);
        if (inSight && !row->FlagSprite() && (!isRushing || row == currentlySelectedItem))
            row->flag->SetSprite(flagLoader->GetFlag(row->CountryCode()));
    }
}

void CountryList::MarkItemAsSelected(std::string_view countryCode, bool scrollTo) {
    const auto found = std::ranges::find(countryListItems, FlagLoader::FlagName(countryCode),
                                         [](const Ref<CountryListItem>& row) { return row->CountryCode(); });
    if (found == countryListItems.end())
        return;
    if (currentlySelectedItem)
        currentlySelectedItem->countryToggle->SetOnWithoutEvent(false);
    currentlySelectedItem = *found;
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
    const float furthest = std::max(0.0f, content->GetRect().Height() - countryScroll->Viewport().GetRect().Height());
    countryScroll->StopMovement();
    Tween::Kill(content);
    Tween::AnchoredY(content, std::clamp(-row.GetRect().AnchoredPosition().y - snapOffset, 0.0f, furthest), 1);
}

}
