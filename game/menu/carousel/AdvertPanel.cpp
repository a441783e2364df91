/*
 * Builds the menu's carousel from what currently applies to the player. Candidates turns account
 * state, offers and running events into pages with priorities; RefreshPages sorts them, cuts the
 * list to MAX_PAGES and replaces the old panel and dots with new ones. This happens on Start and
 * again when the piggy offer changes, or at the next OnEnable if the panel was inactive at that
 * moment. Changes of the other conditions are picked up whenever the next refresh happens to run.
 */
#include "engine/core/Random.h"
#include "game/features/battle_pass/BattlePassHelper.h"
#include "game/features/battle_pass/BattlePassSeasons.h"
#include "game/features/battle_pass/selling/PassPrompts.h"
#include "game/features/store/piggy_bank/PremiumPiggyManager.h"
#include "game/features/store/shop/StarterPacks.h"
#include "game/foundation/configuration/KivoDebugCheck.h"
#include "game/foundation/storage/LocalStatsService.h"
#include "game/net/WireEnumFields.h"
#include "game/player/inventory/items/CollectableManager.h"
#include "game/services/account/EmailLoginInfoForAuthRepStorage.h"
#include "game/services/calendar/GameEventsManager.h"
#include "game/ui/lists/KivoScrollSnap.h"

namespace kivo {

// The order is the ranking: RefreshPages compares these values directly, so a new one must be put
// at its place between lower and higher.
KIVO_ENUM(AdvertPriority, LOW, MEDIUM, HIGH, VERY_HIGH)

// The pages that turn beside the rooms: the four that matter most when the menu opens.
class AdvertPanel : public KivoBehaviour {
public:
    static constexpr std::size_t MAX_PAGES = 4;

    void Describe(Fields& f) override {
        f("_panelPrefab", _panelPrefab).Required()("_fakePanel", _fakePanel).Required();
        f("_pageIndicatorContainer", _pageIndicatorContainer).Required();
        f("_pageIndicatorItemTemplate", _pageIndicatorItemTemplate).Required()("_pageDebug", _pageDebug);
        f("eventPages", eventPages)("emailLoginPage", emailLoginPage)("friendInvitePage", friendInvitePage);
        f("starterPackOffer", starterPackOffer)("boosterPackOffer", boosterPackOffer)("dicePage", dicePage);
        f("goldenPiggyEventPage", goldenPiggyEventPage)("diamondPiggyEventPage", diamondPiggyEventPage);
        f("secretPiggyEventPage", secretPiggyEventPage)("tournamentPages", tournamentPages)("arenaPages", arenaPages);
    }
    void Inject(Container& c) override {
        scene = &c;
        c(gameEventsManager, _premiumPiggyManager);
    }

    void Start() override {
        _fakePanel->SetActive(false);
        _premiumPiggyManager->OnOfferChanged.Subscribe(this, [this] {
            // The flag is raised before the test, so a change that comes while the panel is
            // inactive is not lost: OnEnable finds it. An active panel refreshes at once, which
            // clears the flag again.
            _requiresRefreshing = true;
            if (IsActiveAndEnabled())
                RefreshPages();
        });
        RefreshPages();
    }
    void OnEnable() override {
        // The flag is false at first, so an OnEnable that runs before Start builds nothing.
        if (_requiresRefreshing)
            RefreshPages();
    }

private:
    // Shown while any of its events runs.
    struct EventPage {
        std::vector<GameEventId> events;
        AdvertPriority priority = AdvertPriority::MEDIUM;
        // Must hold at least one page even while none of the events runs, because Candidates makes
        // the random pick before the condition is applied.
        std::vector<TemplatePath> oneOf;
        void Describe(Fields& f) { f("events", events)("priority", priority)("oneOf", oneOf); }
    };
    struct PriorityPage {
        AdvertPriority priority;
        TemplatePath page;
    };

    // The size is passed as an exclusive upper bound: three pages give an index of 0, 1 or 2. An
    // index outside the list makes at() throw, and so does an empty list. The result refers into
    // the given vector, which has to outlive it.
    static const TemplatePath& OneOf(const std::vector<TemplatePath>& pages) {
        return pages.at(Random::Shared().Range(0, static_cast<int>(pages.size())));
    }

    // Collects the pages without any limit. The order of the calls matters, as it decides between
    // pages of equal priority.
    std::vector<PriorityPage> Candidates() const {
        using enum AdvertPriority;
        std::vector<PriorityPage> candidates;
        const auto add = [&candidates](bool applies, AdvertPriority priority, const TemplatePath& page) {
            // A page whose path was left empty in the template is skipped, so it does not take up
            // a slot.
            if (applies && !page.IsEmpty())
                candidates.push_back({priority, page});
        };
        const auto runs = [this](GameEventId event) { return gameEventsManager->IsEventActive(event); };
        const auto pack = scene->Get<StarterPackManager>()->ShouldPromoteStartedPack(0);
        const auto piggy = _premiumPiggyManager->PremiumPiggyOffer();

        add(KivoDebugCheck::IsDebugWeakCheck(), VERY_HIGH, _pageDebug);
        // An if, not a condition passed to add, because arguments are evaluated in any case and
        // the season data should be asked for only when the page may show.
        if (scene->Get<BattlePassAdvertPageLogic>()->GetState() != BattlePassAdvertPageLogic::State::ShouldntShow)
            add(true, HIGH, scene->Get<BattlePassHelper>()->GetCurrentSeasonData().MainMenuAdvertPage);
        add(!scene->Get<EmailLoginInfoForAuthRepStorage>()->IsLinked(), VERY_HIGH, emailLoginPage);
        // Both lines look at the same pack, so at most one of them adds a page, and a pack of
        // another level adds none.
        add(pack && pack->Level == 12, VERY_HIGH, starterPackOffer);
        add(pack && pack->Level == 20, VERY_HIGH, boosterPackOffer);
        // At most one of the three piggy pages gets in: an offer of tier 0 or 1 brings its own,
        // and the secret one needs the offer to be absent as well as its event to run.
        add(piggy && piggy->Tier == 0, VERY_HIGH, goldenPiggyEventPage);
        add(piggy && piggy->Tier == 1, VERY_HIGH, diamondPiggyEventPage);
        add(!piggy && runs(GameEventId::PIGGY_SECRET_PRIZE), VERY_HIGH, secretPiggyEventPage);
        for (const EventPage& page : eventPages)
            add(std::ranges::any_of(page.events, runs), page.priority, OneOf(page.oneOf));
        // Appears on one launch in three: a count of 6 leaves 0 and adds the page, 7 and 8 do not.
        add(scene->Get<LocalStatsService>()->AppStartCount() % 3 == 0, HIGH, friendInvitePage);
        // These two apply in any case and fill what is left. With three pages of higher priority
        // the tournament page takes the last slot and the arena page drops out. Both lists need at
        // least one entry.
        add(true, LOW, OneOf(tournamentPages));
        add(true, LOW, OneOf(arenaPages));
        add(scene->Get<ICollectableManager>(CollectionIds::Dice)->IsFeatureActive(), MEDIUM, dicePage);
        return candidates;
    }

    void RefreshPages() {
        _requiresRefreshing = false;
        std::vector<PriorityPage> chosen = Candidates();
        // Stable, so pages of equal priority keep the order of Candidates: the email login stays
        // ahead of a pack, and the pack ahead of a piggy.
        std::ranges::stable_sort(chosen, std::greater(), &PriorityPage::priority);
        // The minimum keeps resize from filling a shorter list up with blank pages.
        chosen.resize(std::min(chosen.size(), MAX_PAGES));

        // The exchange leaves `shown` empty before the loop, ready to take the new parts below.
        for (const Ref<SceneObject>& former : std::exchange(shown, {})) {
            former->SetActive(false);
            former->GetTransform().SetParent(&GetTransform()); // the pagination counts children
            former->Destroy();
        }
        for (std::size_t i = 0; i < chosen.size(); ++i)
            shown.push_back(scene->Instantiate(_pageIndicatorItemTemplate, _pageIndicatorContainer.Get()));
        const Ref<SceneObject> panel = scene->Instantiate(_panelPrefab, &GetTransform());
        shown.push_back(panel);
        // Activation waits until all dots and the panel exist, so whatever wakes up here finds the
        // full number of dots.
        for (const Ref<SceneObject>& part : shown)
            part->SetActive(true);
        panel->GetTransform().SetSiblingIndex(0);
        const auto snap = panel->GetComponent<KivoHorizontalScrollSnap>();
        // Pages go in by falling priority. They are not entered in `shown`, which holds the panel
        // that they are added to.
        for (const PriorityPage& candidate : chosen)
            snap->AddChild(scene->Instantiate(candidate.page.Load(), &GetTransform()));
    }

    Container* scene = nullptr;
    GameEventsManager* gameEventsManager = nullptr;
    PremiumPiggyManager* _premiumPiggyManager = nullptr;

    Ref<SceneObject> _panelPrefab, _fakePanel, _pageIndicatorItemTemplate;
    Ref<Transform> _pageIndicatorContainer;
    std::vector<EventPage> eventPages;
    std::vector<TemplatePath> tournamentPages, arenaPages;
    TemplatePath _pageDebug, emailLoginPage, friendInvitePage, dicePage, starterPackOffer, boosterPackOffer;
    TemplatePath goldenPiggyEventPage, diamondPiggyEventPage, secretPiggyEventPage;

    std::vector<Ref<SceneObject>> shown; // the carousel with its pages, and their dots
    // True from a change of the offer until the next RefreshPages.
    bool _requiresRefreshing = false;
};
KIVO_COMPONENT(AdvertPanel)

}
