include "shared/GameEvents.thrift"

namespace cpp DataMainServer.GameEvents

struct GameEventInfoChangedEvt {
  1: optional GameEvents.GameEventsInfo Info // the whole new schedule
}

struct GetActiveEventsReq {}

struct GetActiveEventsRes {
  1: optional GameEvents.GameEventsInfo Info
}

service GameEventsService {
  void GameEventInfoChanged(1: GameEventInfoChangedEvt event) (event = "1801")
  GetActiveEventsRes GetActiveEvents(1: GetActiveEventsReq request) (id = "1800")
}
