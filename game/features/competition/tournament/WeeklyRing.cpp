/*
 * Presents the ring of the current week in two dialogs and on the menu's button. All three read
 * the week from the TournamentRepresentation, and it may be null. ShouldShow compares the week
 * with a pair kept in the player prefs, and the weekly dialog writes the new pair when it starts,
 * so each change is shown once. When that dialog fades out, its ring flies to a target that the
 * caller has set beforehand.
 */
#include "game/features/competition/tournament/WeeklyRing.h"

#include "game/features/collections/previews/TrophyUtil.h"
#include "game/features/collections/previews/TrophyViews.h"
#include "game/foundation/configuration/Constants.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/localization/LocText.h"
#include "game/services/account/UserRepStorage.h"
#include "game/ui/dialogs/IDialog.h"
#include "game/ui/layout/RectTransformUtils.h"

namespace kivo {

KIVO_COMPONENT(TournamentUnlockedDialog)
KIVO_COMPONENT(TournamentWeeklyRingDialog)

static constexpr char shownRingKey[] = "TournamentWeeklyRing_ring", shownWeekKey[] = "TournamentWeeklyRing_week";

static bool MayPlayTournament(Container& scene) {
    // The required level itself is enough. The weekly dialog and the tint on the menu share this
    // test.
    return scene.Get<UserRepStorage>()->UserRepData()->Level >= Constants::TOURNAMENTS_MIN_REQUIRED_LEVEL;
}

void TournamentUnlockedDialog::Describe(Fields& f) {
    f("trophyRenderUI", trophyRenderUI).Required()("trophyNameText", trophyNameText).Required();
}

void TournamentUnlockedDialog::Inject(Container& c) {
    // Holds a share of its own, so the data lives at least as long as the dialog.
    week = c.Get<TournamentRepresentation>()->TournamentInfo;
}

void TournamentUnlockedDialog::Start() {
    if (!week)
        return;
    trophyRenderUI->SetTrophyId(week->RewardTrophyId);
    trophyNameText->SetText(TrophyUtil::GetTrophyName(week->RewardTrophyId));
}

bool TournamentWeeklyRingDialog::ShouldShow(Container& scene) {
    const Shared<GetTournamentInfoRes>& week = scene.Get<TournamentRepresentation>()->TournamentInfo;
    // Returns before anything is stored, so a player below the level leaves no mark in the prefs.
    if (!week || !MayPlayTournament(scene))
        return false;
    // The first call that gets this far has nothing to compare with. It stores the current pair
    // and shows nothing, so the dialog waits for the next change. This makes the question more
    // than a mere query.
    if (!KivoPlayerPrefs::HasKey(shownRingKey)) {
        StoreWeekInfo(*week);
        return false;
    }
    // One difference is enough: the same ring in week 12 after week 11 counts as new.
    return KivoPlayerPrefs::GetString(shownRingKey) != std::string(week->RewardTrophyId) ||
        KivoPlayerPrefs::GetInt(shownWeekKey) != week->WeekId;
}

void TournamentWeeklyRingDialog::StoreWeekInfo(const GetTournamentInfoRes& week) {
    KivoPlayerPrefs::SetString(shownRingKey, week.RewardTrophyId);
    KivoPlayerPrefs::SetInt(shownWeekKey, week.WeekId);
}

void TournamentWeeklyRingDialog::Inject(Container& c) {
    TournamentUnlockedDialog::Inject(c);
    scene = &c;
    c(dialog);
}

void TournamentWeeklyRingDialog::Start() {
    TournamentUnlockedDialog::Start();
    if (!week)
        return;
    // Stored at the start and not at closing, so the dialog doesn't come again if the game is quit
    // while it is open.
    StoreWeekInfo(*week);
    // Subscribed only when there is a week, because Fly reads it without a check.
    dialog->OnFadingOut.Subscribe(this, &TournamentWeeklyRingDialog::Fly);
}

void TournamentWeeklyRingDialog::Fly() {
    // The target is optional; without one the dialog just fades.
    if (!trophyAnimTarget)
        return;
    const auto place = [](const Transform& thing) {
        return Vec3(RectTransformUtils::GetRectAnchorScreenPosition(thing), 0);
    };
    scene->Instantiate<TrophyEarning>("UI/Collections/TrophyEarning")
        ->Show(week->RewardTrophyId, place(trophyRenderUI->GetTransform()), place(*trophyAnimTarget), true, {});
}

// On the menu's button: the week and its ring, in place of the button's own picture.
class TournamentMenuInfo : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("weekText", weekText).Required()("ring", ring).Required()("replaces", replaces);
    }
    void Inject(Container& c) override { scene = &c; }
    void Start() override {
        const Shared<GetTournamentInfoRes>& week = scene->Get<TournamentRepresentation>()->TournamentInfo;
        // Without a week the info hides itself and leaves the button's own picture as it is.
        if (!week)
            return SetActive(false);
        weekText->SetText(Translator::T(LocKey::TOURNAMENT_BUTTON_WEEK, +week->WeekId));
        ring->SetTrophy(week->RewardTrophyId);
        if (replaces)
            replaces->SetActive(false);
        // A player who reaches the level while the menu is open sees the grey go at once.
        scene->Get<UserRepStorage>()->OnUserStatsChanged.Subscribe(this, &TournamentMenuInfo::ShowLocked);
        ShowLocked();
        GetTransform().SetAsFirstSibling(); // below the lock
    }

private:
    // As the menu greys the picture that it replaces.
    void ShowLocked() {
        ring->GetComponent<RawImage>()->SetTint(MayPlayTournament(*scene) ? Color{1, 1, 1, 1}
                                                                          : Color{0.5f, 0.5f, 0.5f, 1});
    }

    Ref<Text> weekText;
    Ref<TrophyRenderSingleFrameUI> ring;
    Ref<SceneObject> replaces;
    Container* scene = nullptr;
};
KIVO_COMPONENT(TournamentMenuInfo)

}
