#pragma once
#include "engine/ui/InputField.h"
#include "game/features/clubs/dialog/ClubJoining.h"
#include "game/features/clubs/members/CopiedRows.h"

namespace kivo {

class Button;
class ClubSearchGetItem;
class FadeInOut;

// The list of clubs, by filters or by a part of the name. The club that the player has asked stays in sight at the
// list's edge when its row is scrolled away.
class ClubSearchPage : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Start() override;
    void LateUpdate() override;

    void Open(); // with the usual filters
    void RefreshGetSearch();
    void ClearSearch();
    void SelectFilters();

    Event<const std::string&> OnClubTouched;

private:
    using Results = std::vector<Shared<ClubWire::GetSearchClubsResItem>>;

    template <class Call> void Load(Call call, std::string_view failure);
    void Show(const Results& results);

    Container* container = nullptr;
    Ref<DialogManager> dialogManager;
    MainServerConnection* mainServer = nullptr;
    ClubInfoRepresentation* store = nullptr;
    Ref<ClubJoining> _joining;
    Ref<InputField> _searchInputField;
    Ref<Button> _searchButton, _filterButton;
    Ref<ClubSearchGetItem> _itemTemplate;
    Ref<RectTransform> _topClampParent, _bottomClampParent, trackedRow;
    Ref<FadeInOut> _loadingPanel;
    Ref<SceneObject> _emptyNotice;
    CopiedRows rows;
    ClubWire::GetClubsReq _filterOptions;
    bool _refreshGetSearchInProgess = false;
    std::string soughtText;
    bool isOutdated = false; // the player has sought something else while the list was on its way
};

}
