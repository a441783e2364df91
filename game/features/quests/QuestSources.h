#pragma once
#include "game/features/quests/QuestManager.h"

namespace kivo {

struct RoundSummaryParameters;

// Tells the challenges what happens in a network game.
class NetworkGameQuestObserver : public Initializable, public Mortal {
public:
    void Inject(Container& c) { container = &c; }
    void Initialize() override;

    static std::vector<QuestType> EventsOfRound(const RoundSummaryParameters& round, int deadwoodDifference);

private:
    void OnGameWon(int winnerSeatId);

    Container* container = nullptr;
    int _roundNumber = 0;
};

// Tells them when an invited friend has joined.
class InviteFriendToInstallGameQuestHelper : public Initializable, public Mortal {
public:
    void Inject(Container& c) { container = &c; }
    void Initialize() override;

private:
    Container* container = nullptr;
};

}
