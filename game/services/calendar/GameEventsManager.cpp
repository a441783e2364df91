/*
 * Holds the calendar and answers questions about it for the current player. A log-in and a server
 * push both go through Take, which replaces the stored info and strips an event whose feature is
 * closed. Lookups then filter by the player's level, purchases, coins and country at the moment of
 * the call, so their answers can change without a new calendar. Participation is kept apart from
 * this, as GUIDs in the player prefs, and only GetNotParticipatedActiveEvents takes it into
 * account.
 */
#include "game/services/calendar/GameEventsManager.h"
#include "game/foundation/configuration/FeatureFlagManager.h"
#include "game/foundation/content/WebContentLoaderDisk.h"
#include "game/foundation/helpers/StringExtensions.h"
#include "game/foundation/storage/FeatureAuthStateRepStorage.h"
#include "game/foundation/storage/KivoPlayerPrefs.h"
#include "game/net/MainServerConnection.h"
#include "game/services/account/UserRepStorage.h"
#include "game/services/calendar/OfferData.h"
#include "game/services/purchases/IAPStore.h"
#include "protocol/clients/GameEventsService.h"

namespace kivo {

namespace {

// A substring search that ignores case, so the separators in the list don't matter: "de" is found
// in "US,DE".
bool Mentions(const std::string& countries, const std::string& country) {
    const auto same = [](unsigned char a, unsigned char b) { return std::toupper(a) == std::toupper(b); };
    return std::search(countries.begin(), countries.end(), country.begin(), country.end(), same) != countries.end();
}

}

void GameEventsManager::Inject(Container& c) {
    container = &c;
    c(userRepStorage, store, featureFlags).WithId(offerPictures, "WebContentLoaderDiskWebOffers");
}

void GameEventsManager::Initialize() {
    container->Get<MainServerConnection>()->GameEventsService->OnGameEventInfoChanged.Subscribe(
        this, [this](const DataMainServer::GameEvents::GameEventInfoChangedEvt& change) {
            // Take runs first, so listeners are handed the filtered, non-null info and see the
            // same state if they ask the manager.
            Take(change.Info);
            OnGameEventInfoChanged.RaiseGuarded("change of the calendar", info);
        });
}

void GameEventsManager::SetGameEventsInfo(const Shared<GameEventsInfo>& newInfo) {
    Take(newInfo);
    // Needs the new info in place, and the user too: without user data no event is valid and
    // nothing is preloaded. A pushed change doesn't come through here.
    PreloadOfferImages();
}

void GameEventsManager::Take(const Shared<GameEventsInfo>& newInfo) {
    // A missing calendar becomes an empty one, so info is never null and the lookups needn't check
    // it.
    info = newInfo ? newInfo : Shared<GameEventsInfo>::New();
    TryRemoveJustGin();
}

void GameEventsManager::TryRemoveJustGin() {
    using Mode = DataMainServer::NonStandardGameMode::NonStandardGameModeAuthInfo;
    const auto* mode = ContainerExtensions::GetFeatureAuthState<Mode>(*container);
    // The event stays only if the flag is on and the player's auth state for the mode exists and
    // carries data; otherwise it leaves both lists.
    if (featureFlags->IsEnabled(FeatureFlags::JustGinEventFeature) && mode && mode->Data)
        return;
    for (Events* events : {&info->ActiveEvents.Edit(), &info->UpcomingEvents.Edit()})
        std::erase_if(*events, [](const auto& event) { return event->EventId == GameEventId::JUST_GIN_GAME; });
}

void GameEventsManager::PreloadOfferImages() {
    for (const Shared<GameEvent>& event : GetNotParticipatedActiveEvents()) {
        // Events whose extra data is blank or unreadable give no offer and are passed over, as are
        // offers without a picture.
        const auto offer = OfferDataSerialization::FromJson<CommonWebImageOfferData>(event->ExtraDataJSON);
        if (offer && !offer->imageUrl.empty())
            offerPictures->PreloadContent(offer->imageUrl);
    }
}

// The order of the list decides between several matches. An event that fits but isn't meant for
// the player is skipped, and the search goes on to the next.
template <class Test> Shared<GameEvent> GameEventsManager::First(const Events& events, Test fits) const {
    for (const Shared<GameEvent>& event : events)
        if (fits(*event) && IsEventValidForUser(*event))
            return event;
    return nullptr;
}

Shared<GameEvent> GameEventsManager::FindFirstActiveEvent(GameEventId kind) const {
    return First(info->ActiveEvents, [&](const GameEvent& event) { return event.EventId == kind; });
}

Shared<GameEvent> GameEventsManager::FindFirstActiveEvent(bool (*isOne)(GameEventId kind)) const {
    return First(info->ActiveEvents, [=](const GameEvent& event) { return isOne(event.EventId); });
}

Shared<GameEvent> GameEventsManager::FindFirstUpcomingEvent(GameEventId kind) const {
    return First(info->UpcomingEvents, [&](const GameEvent& event) { return event.EventId == kind; });
}

Shared<GameEvent> GameEventsManager::FindFirstEvent(GameEventId kind) const {
    const Shared<GameEvent> active = FindFirstActiveEvent(kind);
    return active ? active : FindFirstUpcomingEvent(kind);
}

Shared<GameEvent> GameEventsManager::GetActiveEvent(const std::string& guid) const {
    return First(info->ActiveEvents, [&](const GameEvent& event) { return event.Guid == guid; });
}

Shared<GameEvent> GameEventsManager::GetUpcomingEvent(const std::string& guid) const {
    return First(info->UpcomingEvents, [&](const GameEvent& event) { return event.Guid == guid; });
}

GameEventsManager::Events GameEventsManager::ValidOnes(const Events& events) const {
    // Works on a copy, because info must keep the events that don't suit the player now but may
    // after a level-up or a purchase.
    Events valid = events;
    std::erase_if(valid, [this](const auto& event) { return !IsEventValidForUser(*event); });
    return valid;
}

GameEventsManager::Events GameEventsManager::GetActiveEvents() const {
    return ValidOnes(info->ActiveEvents);
}

GameEventsManager::Events GameEventsManager::GetUpcomingEvents() const {
    return ValidOnes(info->UpcomingEvents);
}

GameEventsManager::Events GameEventsManager::GetNotParticipatedActiveEvents() const {
    Events events = GetActiveEvents();
    const auto marks = KivoPlayerPrefs::GetStringArray(PARTICIPATED_EVENTS_KEY);
    std::erase_if(events, [&](const auto& event) { return std::ranges::count(marks, std::string(event->Guid)) > 0; });
    return events;
}

bool GameEventsManager::IsEventValidForUser(const GameEvent& event) const {
    const auto& user = userRepStorage->UserRepData();
    // Before the user's data is there, no event is valid, so every lookup comes back empty.
    return user && IsMeantFor(event, {user->Level, store->TotalIAPCount(), user->Coins, user->CountryCode});
}

// All conditions must hold, and both ends of each range count as inside. A blank country list sets
// no limit. With a level range of 8 to 20, levels 8 and 20 pass and 21 doesn't.
bool GameEventsManager::IsMeantFor(const GameEvent& event, const Audience& player) {
    const auto within = [](std::int64_t value, std::int64_t low, std::int64_t high) {
        return low <= value && value <= high;
    };
    return within(player.level, GetRequiredLevel(event), event.LevelRangeEnd) &&
        within(player.purchases, event.IAPCountRangeStart, event.IAPCountRangeEnd) &&
        within(player.coins, event.CoinRangeStart, event.CoinRangeEnd) &&
        (IsBlank(event.TargetCountries) || Mentions(event.TargetCountries, player.country)) &&
        (IsBlank(event.ExcludeCountries) || !Mentions(event.ExcludeCountries, player.country));
}

int GameEventsManager::GetRequiredLevel(const GameEvent& event) {
    // A start of 0 or less means the event sets no level itself and its kind decides: 1 for
    // BATTLE_PASS, 10 for HOT_BOARD, otherwise 5.
    return event.LevelRangeStart > 0 ? static_cast<int>(event.LevelRangeStart) : GetRequiredLevel(event.EventId);
}

int GameEventsManager::GetRequiredLevel(GameEventId kind) {
    return kind == GameEventId::BATTLE_PASS ? 1 : kind == GameEventId::HOT_BOARD ? 10 : MIN_REQUIRED_LEVEL_FOR_FEATURES;
}

bool GameEventsManager::DidParticipated(const std::string& guid) const {
    const auto marks = KivoPlayerPrefs::GetStringArray(PARTICIPATED_EVENTS_KEY);
    return std::ranges::find(marks, guid) != marks.end();
}

void GameEventsManager::MarkAsParticipated(const std::string& guid) {
    // A repeated mark neither adds a second entry nor raises the event again.
    if (DidParticipated(guid))
        return;
    auto marks = KivoPlayerPrefs::GetStringArray(PARTICIPATED_EVENTS_KEY);
    marks.push_back(guid);
    // New marks go to the end, so the first is the oldest. With 99 stored, one more makes 100 and
    // the oldest is dropped, which leaves 99.
    if (marks.size() >= MAX_PARTICIPATED_ARRAY_SIZE)
        marks.erase(marks.begin());
    KivoPlayerPrefs::SetStringArray(PARTICIPATED_EVENTS_KEY, marks);
    KivoPlayerPrefs::Save();
    // Raised after saving, so a listener that asks for the events not yet participated in no
    // longer gets this one.
    OnGameEventParticipated.RaiseGuarded("participation in an event", guid);
}

}
