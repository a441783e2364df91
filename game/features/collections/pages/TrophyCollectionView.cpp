/*
 * Fills the collections page that shows trophies. The first Show starts LazyInit, which asks the
 * server for the player's profile; the answer becomes a map from trophy id to count, and
 * CreateTrophies builds one button for each entry over several frames. Set has to come before
 * Show, because Show uses the side panel at once. Entries with a count of 0 are locked, and a
 * click on them tells how to win the trophy instead of opening the preview.
 */
#include "game/features/collections/pages/TrophyCollectionView.h"

#include "game/features/collections/pages/CollectionsDialogSidePanel.h"
#include "game/features/collections/previews/TrophyUtil.h"
#include "game/features/collections/previews/TrophyViews.h"
#include "game/net/MainServerConnection.h"
#include "game/player/contacts/club/ClubClashState.h"
#include "game/services/account/UserRepStorage.h"
#include "game/ui/dialogs/IDialog.h"
#include "protocol/clients/UserService.h"

namespace kivo {

KIVO_COMPONENT(TrophyCollectionView)

namespace {

const char* HowToWin(const std::string& trophyId) {
    constexpr std::pair<const char*, const char*> keys[] = {
        {"arena_cup", "TROPHY_CUP_NOTIFICATION"},
        {"leaderboard", "TROPHY_RING_FROM_LEADERBOARD_NOTIFICATION"},
        {"club_clash_season", "TROPHY_CLUBCLASH_NOTIFICATION"}};
    // The first part found in the id decides, and the search minds upper and lower case. An id
    // with none of the three parts gets the general ring text.
    for (const auto& [part, key] : keys)
        if (trophyId.find(part) != std::string::npos)
            return key;
    return "TROPHY_RING_NOTIFICATION";
}

}

void TrophyCollectionView::Describe(Fields& f) {
    f("trophyTemplate", trophyTemplate).Required()("_collectablesCounterText", _collectablesCounterText);
    f("_fadeInOut", _fadeInOut).Required()("_loading", _loading).Required();
    f("_backgroundColor", _backgroundColor)("_backgroundSprite", _backgroundSprite);
    dressing.Describe(f);
}

void TrophyCollectionView::Set(const std::string&, const Ref<CollectionsDialogSidePanel>& panel) {
    sidePanel = panel;
}

void TrophyCollectionView::Show(Direction direction, float duration) {
    _fadeInOut->FadeIn(duration);
    LazyInit();
    sidePanel->HidePanel();
    dressing.Colour(_backgroundColor, _backgroundSprite);
    dressing.SlideIn(direction, duration);
}

void TrophyCollectionView::Hide(Direction direction, float duration) {
    _fadeInOut->FadeOut(duration);
    dressing.SlideOut(direction, duration);
}

TrophyCollectionView::Counts TrophyCollectionView::TrophiesToList(Counts trophies, int currentClashSeason) {
    // Trophies without a season count as -1 and so always pass. With season 3 running, a cup of
    // season 3 is listed and one of season 4 is not; when the season is unknown (-1), cups with a
    // number stay out. The emplace leaves ids that are already there alone, so owned trophies keep
    // their counts, whatever their season.
    for (const std::string& id : TrophyRenderManager::GetAllTrophies())
        if (TrophyUtil::TryGetClashSeasonNumber(id).value_or(-1) <= currentClashSeason)
            trophies.emplace(id, 0);
    return trophies;
}

void TrophyCollectionView::LazyInit() {
    // The flag is set before the answer arrives, so showing the page again in the meantime neither
    // asks twice nor builds the trophies twice.
    if (std::exchange(_didInit, true))
        return;
    _loading->FadeIn(0.25f);
    dressing.Remember();
    const auto answered = [this](const DataMainServer::User::GetProfileInfoRes& profile) {
        _loading->FadeOut(0.25f);
        const auto& clash = container->Get<ClubClashMediumInfoRepStorage>()->ClubClashStateOfClub_MediumInfo();
        const Counts owned(profile.EarnedTrophies.begin(), profile.EarnedTrophies.end());
        const Counts all = TrophiesToList(owned, clash ? static_cast<int>(clash->SeasonNumber) : -1);
        if (_collectablesCounterText)
            _collectablesCounterText->SetText(
                Format("{0}/{1}", owned.size(), TrophyRenderManager::GetAllTrophies().size()));
        container->Get<IDialog>()->StartRoutine(CreateTrophies(all)); // goes on while another page is shown
    };
    DataMainServer::User::GetProfileInfoReq request;
    request.UserId = container->Get<UserRepStorage>()->UserId();
    container->Get<MainServerConnection>()
        ->UserService->GetProfileInfo(request)
        .SetTarget(this)
        .OnComplete(answered)
        .OnFailed([this] { _loading->FadeOut(0.25f); });
}

Routine TrophyCollectionView::CreateTrophies(Counts trophies) {
    // Spreads the work over fewer than 20 waits: 45 trophies give 45 / 20 + 1 = 3 a frame, done in
    // 15 frames. The 1 keeps the divisor below from being zero. The map is taken by value because
    // the caller's own is gone before the routine ends.
    const std::size_t eachFrame = trophies.size() / 20 + 1;
    std::size_t made = 0;
    for (const auto& [id, count] : trophies) {
        CreateSingleTrophy(id, count);
        if (++made % eachFrame == 0)
            co_await NextFrame();
    }
}

void TrophyCollectionView::CreateSingleTrophy(const std::string& trophyId, int count) {
    const Ref<SceneObject> trophy = container->Instantiate(trophyTemplate, trophyTemplate->GetTransform().Parent());
    trophy->SetName("RING_" + trophyId);
    trophy->SetActive(true);
    const auto button = trophy->GetComponentInChildren<TrophyPreviewButton>(true);
    button->SetTrophy(trophyId, count);
    if (count > 0)
        return;
    button->GetComponent<TrophyRenderSingleFrameUI>()->ShowLock();
    button->ShowNotificationOnClick(HowToWin(trophyId));
}

}
