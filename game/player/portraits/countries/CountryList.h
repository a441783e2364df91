#pragma once
#include "engine/core/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "game/foundation/behaviours/KivoBehaviour.h"

namespace kivo {

class FlagLoader;

class CountryListItem : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void SetCountryItem(std::shared_ptr<Sprite> flagSprite, const std::string& nameEnglish, std::string code);
    void SelectOrDeselect(bool on) { countryToggle->SetOn(on); }

    const std::shared_ptr<Sprite>& FlagSprite() const { return flag->GetSprite(); }
    const std::string& NameEnglish() const { return countryName->GetText(); }
    const std::string& CountryCode() const { return countryCode; } // lower case, or "world"

private:
    friend class CountryList;
    Ref<Image> flag;
    Ref<Text> countryName;
    Ref<Toggle> countryToggle;
    std::string countryCode;
};

// All countries to choose one from: the part "CountryPicker". A row is made when it comes in sight.
class CountryList : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Awake() override;
    void LateUpdate() override;

    // No code and "??" mark the world. A code without a row puts out the light of the chosen row, which stays chosen.
    void MarkItemAsSelected(std::string_view countryCode, bool scrollTo);
    const Ref<CountryListItem>& Selected() const { return currentlySelectedItem; } // none at first
    std::string SelectedCode() const;         // lower case; "??" for the world or none
    Event<const std::string&> OnItemSelected; // by the player, with that code

private:
    const Ref<CountryListItem>& RowOf(std::size_t place);
    void SnapTo(const CountryListItem& row);

    Ref<CountryListItem> countryItemTemplate, currentlySelectedItem;
    Ref<ScrollView> countryScroll;
    std::vector<Ref<CountryListItem>> rows; // of all countries; none before it was in sight
    Container* container = nullptr;
    FlagLoader* flagLoader = nullptr;
};

}
