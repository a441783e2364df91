#pragma once
#include "engine/core/Container.h"
#include "game/net/WireEnumFields.h"
#include "protocol/records/shared/GameEvents.h"

namespace kivo {

using DataMainServer::GameEvents::GameEvent;
using DataMainServer::GameEvents::GameEventId;
using DataMainServer::GameEvents::GameEventsInfo;

class FeatureFlagManager;
class IAPStore;
class IWebContentLoaderDisk;
class MainServerConnection;
class UserRepStorage;

// The calendar of live events, as the server last sent it. Every question is answered afresh for the player as he is
// now: an event that isn't meant for him doesn't exist.
class GameEventsManager : public Initializable {
public:
    using Events = std::vector<Shared<GameEvent>>;
    static constexpr const char* PARTICIPATED_EVENTS_KEY = "PARTICIPATED_EVENTS_KEY";
    static constexpr std::size_t MAX_PARTICIPATED_ARRAY_SIZE = 100;
    static constexpr int MIN_REQUIRED_LEVEL_FOR_FEATURES = 5;

    // Who is asking.
    struct Audience {
        int level = 0, purchases = 0;
        std::int64_t coins = 0;
        std::string country;
    };

    void Inject(Container& c);
    void Initialize() override;

    Event<const Shared<GameEventsInfo>&> OnGameEventInfoChanged; // pushed by the server; a log-in tells nobody
    Event<const std::string&> OnGameEventParticipated;           // its GUID

    void SetGameEventsInfo(const Shared<GameEventsInfo>& newInfo);

    bool IsEventActive(GameEventId kind) const { return static_cast<bool>(FindFirstActiveEvent(kind)); }
    bool IsEventUpcoming(GameEventId kind) const { return static_cast<bool>(FindFirstUpcomingEvent(kind)); }
    bool IsEventActiveOrUpcoming(GameEventId kind) const { return static_cast<bool>(FindFirstEvent(kind)); }

    // None where there is none.
    Shared<GameEvent> FindFirstActiveEvent(GameEventId kind) const;
    Shared<GameEvent> FindFirstActiveEvent(bool (*isOne)(GameEventId kind)) const;
    Shared<GameEvent> FindFirstUpcomingEvent(GameEventId kind) const;
    Shared<GameEvent> FindFirstEvent(GameEventId kind) const; // an active one first
    Shared<GameEvent> GetActiveEvent(GameEventId kind) const { return FindFirstActiveEvent(kind); }
    Shared<GameEvent> GetActiveEvent(const std::string& guid) const;
    Shared<GameEvent> GetUpcomingEvent(const std::string& guid) const;

    Events GetActiveEvents() const;
    Events GetUpcomingEvents() const;
    Events GetNotParticipatedActiveEvents() const;

    bool IsEventValidForUser(const GameEvent& event) const;
    static bool IsMeantFor(const GameEvent& event, const Audience& player);
    static int GetRequiredLevel(const GameEvent& event);
    static int GetRequiredLevel(GameEventId kind);

    // The device remembers the last events that were taken part in, whoever was logged in.
    bool DidParticipated(const std::string& guid) const;
    void MarkAsParticipated(const std::string& guid);

private:
    template <class Test> Shared<GameEvent> First(const Events& events, Test fits) const;
    Events ValidOnes(const Events& events) const;
    void Take(const Shared<GameEventsInfo>& newInfo);
    void TryRemoveJustGin();
    void PreloadOfferImages();

    Container* container = nullptr;
    UserRepStorage* userRepStorage = nullptr;
    IAPStore* store = nullptr;
    FeatureFlagManager* featureFlags = nullptr;
    IWebContentLoaderDisk* offerPictures = nullptr;
    Shared<GameEventsInfo> info = Shared<GameEventsInfo>::New();
};

}
