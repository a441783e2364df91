namespace cpp DataMainServer.System

struct ServerUpcomingRestartEvt {
  1: optional double WaitDelay = 0.0 // seconds to wait before connecting again
}

service SystemService {
  void ServerUpcomingRestart(1: ServerUpcomingRestartEvt event) (event = "2500")
}
