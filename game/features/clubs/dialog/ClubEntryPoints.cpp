/*
 * Leads players from the main menu into the clubs' dialog, by a button and by an introduction for
 * those who never had a club. Both end in ClubDialog::Open, followed at once by the call that
 * picks the page. Two flags in the player's preferences remember that the introduction was seen
 * and that the button's mark was dismissed. Both ways depend on AreClubsOpenTo.
 */
#include "game/features/clubs/dialog/ClubEntryPoints.h"

#include "game/features/clubs/members/ClubAccess.h"
#include "game/features/clubs/members/OwnClub.h"
#include "game/features/store/shop/StarterPacks.h"
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/configuration/FirebaseRemote.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/localization/LocText.h"
#include "game/player/contacts/club/ClubEmblem.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/menu_queue/StartSequence.h"

namespace kivo {

namespace {

// These names are stored on the device. With another name the old flag is no longer found, and the
// introduction or the mark comes back.
constexpr const char *introductionSeenKey = "ClubIntroductionDialogKEY",
                     *indicatorDismissedKey = "ClubButtonIndicatorKEY";

}

// The menu's button. It wears the club's emblem, and a mark until a player who never had a club has pressed it.
class ClubButtonMainMenu : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("_selfClubImg", _selfClubImg)("_lockImg", _lockImg)("_lockText", _lockText)("_indicator", _indicator);
        f("Click", &ClubButtonMainMenu::Click);
    }
    void Inject(Container& c) override { c(user, store, dialogManager, starterPacks); }

    void Start() override {
        _selfClubImg->GetTransform().SetSiblingIndex(0); // behind the lock and the badge
        RefreshUI();
        store->OnBasicInfoChanged.Subscribe(this, &ClubButtonMainMenu::RefreshUI);
        user->OnUserStatsChanged.Subscribe(this, &ClubButtonMainMenu::RefreshUI);
        // Read once, when the button starts. With the switch off the whole button disappears,
        // whatever RefreshUI has set.
        SetActive(FirebaseRemote::Bool("ClubsEnabled", true));
    }

private:
    void RefreshUI() {
        const bool open = AreClubsOpenTo(*user), member = !OwnClub::Id(*store).empty();
        _lockImg->SetActive(!open);
        _lockText->SetText(std::to_string(Constants::CLUBS_MIN_REQUIRED_LEVEL));
        // The emblem is reached through SelfClubInfo and BasicClubInfo without a check, so a
        // non-empty own id must mean that both are there. Without a club the emblem is 0.
        _selfClubImg->Set(member ? +store->SelfClubInfo()->BasicClubInfo->EmblemData : 0);
        // The mark needs four things together: clubs are open to the player, no club now, none
        // before, and no press so far.
        _indicator->SetActive(open && !member && !store->DidEverBelongToClub() &&
                              !KivoPlayerPrefs::GetBool(indicatorDismissedKey));
    }

    void Click() {
        // Returning here leaves the mark's flag alone, so the mark can still appear once the level
        // is reached.
        if (!AreClubsOpenTo(*user))
            return starterPacks->OfferToUnlock(Constants::CLUBS_MIN_REQUIRED_LEVEL, "CLUBS_REQUIRED_LEVEL_DIALOG_TEXT",
                                               *dialogManager);
        // Must be stored before RefreshUI, which reads the flag to hide the mark.
        KivoPlayerPrefs::SetBool(indicatorDismissedKey, true);
        RefreshUI();
        const Ref<ClubDialog> clubs = ClubDialog::Open(*dialogManager);
        OwnClub::Id(*store).empty() ? clubs->SetAsClubMemberWannabe(true) : clubs->OpenClubPanel();
    }

    UserRepStorage* user = nullptr;
    ClubInfoRepresentation* store = nullptr;
    Ref<DialogManager> dialogManager;
    StarterPackManager* starterPacks = nullptr;
    Ref<ClubEmblemImage> _selfClubImg;
    Ref<SceneObject> _lockImg, _indicator;
    Ref<Text> _lockText;
};
KIVO_COMPONENT(ClubButtonMainMenu)

KIVO_COMPONENT(ClubIntroductionDialog)

bool ClubIntroductionDialog::WasEverSeen() {
    return KivoPlayerPrefs::GetBool(introductionSeenKey);
}

bool ClubIntroductionDialog::ShouldShow(Container& container, int appLaunchCount) {
    const auto* store = container.Get<ClubInfoRepresentation>();
    // Once seen, it returns at launches 8, 16 and 24 but not at 9. Before that the count doesn't
    // matter. The other three conditions hold in either case.
    return (!WasEverSeen() || appLaunchCount % 8 == 0) && !store->DidEverBelongToClub() && !store->SelfClubInfo() &&
        AreClubsOpenTo(*container.Get<UserRepStorage>());
}

void ClubIntroductionDialog::Describe(Fields& f) {
    f("_coinsForJoinText", _coinsForJoinText)("GoOn", &ClubIntroductionDialog::GoOn);
}

void ClubIntroductionDialog::Inject(Container& c) {
    c(dialog, dialogManager, startSequence, store);
}

void ClubIntroductionDialog::Start() {
    // Counts as seen from the moment it appears, even if the player closes it without going on.
    KivoPlayerPrefs::SetBool(introductionSeenKey, true);
    const auto& general = store->GeneralClubFeatureInfo();
    // Until the general info is there, the bonus is shown as 0.
    _coinsForJoinText->SetText(
        Translator::T(LocKey::JOIN_BONUS, GameUtil::FormatChips(general ? +general->CoinsForFirstJoin : 0)));
}

void ClubIntroductionDialog::GoOn(bool toSearch) {
    // A second press while the dialog closes would put a second clubs' dialog into the sequence.
    if (std::exchange(_isHiding, true))
        return;
    dialog->CloseDialog();
    // Position 0 puts the clubs ahead of what still waits in the start sequence. The callback
    // keeps the manager and the choice by value, since this dialog is closing.
    startSequence->InsertDialog(0, BehaviourDialog::Create([dialogs = dialogManager, toSearch] {
                                    const Ref<ClubDialog> clubs = ClubDialog::Open(*dialogs);
                                    clubs->SetAsClubMemberWannabe(toSearch);
                                    return clubs->GetComponent<IDialog>();
                                }));
}

}
