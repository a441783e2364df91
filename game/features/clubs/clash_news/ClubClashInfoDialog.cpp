/*
 * Explains the clash in a paged dialog and supplies the button that opens it. When the dialog
 * starts, it takes the season state and the general rules from two injected stores and writes them
 * into texts and reward views. Pages are found by comparing names of ClashInfoPage with names of
 * scene objects, so renaming either side breaks the link. The button creates the dialog first and
 * asks for its page a little later.
 */
#include "engine/core/Utf.h"
#include "game/features/clubs/clash/SeasonViews.h"
#include "game/foundation/configuration/KivoDebugCheck.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/LocText.h"
#include "game/ui/dialogs/DialogManager.h"
#include "game/ui/lists/KivoScrollSnap.h"
#include "game/ui/rewards/RewardContainerView.h"

namespace kivo {

KIVO_ENUM(ClashInfoPage, Overview, ClashRules, DivisionsAndRanks, RankingUp, LosingRank, Shields, ClashRewards,
          SeasonalRewards)

static auto IsPageCalled(std::string_view name) {
    // The wanted name is lowered once and kept as an own copy, so the string_view needn't outlive
    // this call. A page matches when its name contains the wanted one: "Shields" finds
    // "Page_shields_2".
    return [wanted = ToLower(name, "")](const Ref<SceneObject>& page) {
        return ToLower(page->Name(), "").find(wanted) != std::string::npos;
    };
}

// The clash explained, page by page, with the server's own numbers.
class ClubClashInfoDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("_pages", _pages)("_thereAreXClashesInSeason", _thereAreXClashesInSeason);
        f("_clubWithOverXPtsEarnsDominatory", _clubWithOverXPtsEarnsDominatory);
        f("_rewardsSeasonPerDivision", _rewardsSeasonPerDivision)("_rewardsBattlePerDivision",
                                                                  _rewardsBattlePerDivision);
    }
    void Inject(Container& c) override { c(clash, general); }

    // Start uses a position in these lists as the division's number, so both must be as long as
    // the ClashDivision enum. An empty string means no fault.
    std::string FindFault() const override {
        const std::size_t divisions = EnumValues<ClashWire::ClashDivision>().size();
        return _rewardsSeasonPerDivision.size() == divisions && _rewardsBattlePerDivision.size() == divisions
            ? ""
            : "every division needs its two lists of rewards";
    }

    void Start() override {
        _pages->GetComponent<KivoHorizontalScrollSnap_DynamicWithPaginationAndAutoRefresh>()->TryRefreshUi(true);
        if (KivoDebugCheck::IsDebugWeakCheck())
            CheckContents();
        // Either store may still have nothing to give; the sentences are then shown with an empty
        // string in place of the number.
        const auto& state = clash->ClubClashStateOfClub_MediumInfo();
        const auto& rules = general->ClubClashGeneralFeatureInfo();
        // The index counts from zero, so a last index of 5 reads as 6 clashes. The 1LL makes the
        // sum a long long, which keeps the largest int from overflowing.
        _thereAreXClashesInSeason->SetText(Translator::T(
            LocKey::CLUB_CLASH_INFO_1, state ? std::to_string(state->LastPhaseIndexOfCurrentSeason + 1LL) : ""));
        _clubWithOverXPtsEarnsDominatory->SetText(Translator::T(
            LocKey::CLUB_CLASH_INFO_2, rules ? std::to_string(rules->ClashPointsLeadRequiredForKnockout) : ""));
        // Falls back to a default object, so the loop needs no null check of its own for the
        // rules.
        const auto known = rules ? *rules : ClashWire::ClubClashGeneralFeatureInfo();
        // One index serves both lists and is also the key for the server's rewards. The views must
        // therefore be assigned in the order of the division numbers, starting at 0.
        for (int division = 0; division < std::ssize(_rewardsSeasonPerDivision); ++division) {
            ShowRewards(*_rewardsSeasonPerDivision[division], known.SeasonRewardsInfo, division);
            ShowRewards(*_rewardsBattlePerDivision[division], known.ClashRewardsInfo, division);
        }
    }

    // Takes the first page that matches, and its position in Pages is the screen number. An
    // unknown name is logged and the present page stays.
    void GoToPage(const std::string& name) {
        const auto page = std::ranges::find_if(_pages->Pages, IsPageCalled(name));
        if (page == _pages->Pages.end())
            return LogUtil::LogError("Didnt find a page for {0}", name);
        _pages->GoToScreen(static_cast<int>(page - _pages->Pages.begin()));
    }

private:
    static void ShowRewards(RewardContainerView& view, const Shared<ClashWire::RewardInfo>& info, int division) {
        if (!info || !info->RewardListByDivision.contains(division))
            LogUtil::LogError("Something is not assigned in editor correctly or sb changed the definition of "
                              "ClashDivision in thrift to something weird");
        view.Set(DivisionRewards(info, division));
    }
    void CheckContents() const {
        if (const std::string fault = FindFault(); !fault.empty())
            LogUtil::LogError("DEBUGCHECK " + fault);
        // Each enum name must match exactly one page: 0 means that GoToPage can't find it, 2 that
        // it would silently take the first. As matching is by part of the name, "ClashRulesOld"
        // counts for ClashRules too.
        for (const ClashInfoPage page : EnumValues<ClashInfoPage>())
            if (const auto count = std::ranges::count_if(_pages->Pages, IsPageCalled(EnumName(page))); count != 1)
                LogUtil::LogError("DEBUGCHECK there are {0} pages {1}", count, page);
    }

    ClubClashMediumInfoRepStorage* clash = nullptr;
    ClubClashGeneralFeatureInfoRepStorage* general = nullptr;
    Ref<KivoScrollSnapBase> _pages;
    Ref<Text> _thereAreXClashesInSeason, _clubWithOverXPtsEarnsDominatory;
    std::vector<Ref<RewardContainerView>> _rewardsSeasonPerDivision, _rewardsBattlePerDivision;
};
KIVO_COMPONENT(ClubClashInfoDialog)

// On a button: opens the explanation, which then turns to a page.
class ClubClashOpenInfoDialogOnPage : public KivoBehaviour {
public:
    void Describe(Fields& f) override { f("_pageToOpen", _pageToOpen); }
    void Inject(Container& c) override { c(_dialogManager); }
    void Start() override {
        GetComponent<Button>()->OnClick(this, [this] {
            const auto info = _dialogManager->CreateDialog<ClubClashInfoDialog>("UI/ClubClashInfoDialog");
            // Overview asks for no turn. For other pages the delayed call is started on the dialog
            // and holds the dialog's pointer and the page's name, nothing of this button.
            if (_pageToOpen != ClashInfoPage::Overview)
                info->RunAfter(0.35f, [info = info.Get(), page = EnumName(_pageToOpen)] { info->GoToPage(page); });
        });
    }

private:
    Ref<DialogManager> _dialogManager;
    ClashInfoPage _pageToOpen = ClashInfoPage::Overview;
};
KIVO_COMPONENT(ClubClashOpenInfoDialogOnPage)

}
