#pragma once
#include "game/table/cards/ICardView.h"

namespace kivo {

// A finished round. "After" is after the lay-offs; it has as many groups as "before".
struct RoundSummaryParameters {
    std::vector<CardList> BeforePlayerGroups;
    CardList BeforePlayerDeadwood;
    std::vector<CardList> BeforeOpponentGroups;
    CardList BeforeOpponentDeadwood;
    std::vector<CardList> AfterPlayerGroups;
    CardList AfterPlayerDeadwood;
    std::vector<CardList> AfterOpponentGroups;
    CardList AfterOpponentDeadwood;
    GameCardRef KnockCard;                    // of the local hand when the player knocked
    bool PlayerWins = false;                  // the round's points
    int PlayerPoints = 0, OpponentPoints = 0; // deadwood after the lay-offs
    int GinPoints = 0;                        // above 0: it ended by gin
    int UnderknockPoints = 0;                 // above 0: the defender undercut the knocker
    bool GameEnds = false;
};

}
