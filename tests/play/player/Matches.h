#pragma once
#include "tests/play/player/Player.h"

// How a test's player gets through matches. The opponent is a resident unless somebody else looks for the same room.
//
//     WinAMatch(anna);              // from the menu back to the menu, whose opening is still to come
//
//     SitDown(anna, "BetRoomButton0x1");
//     PlayTurn(anna);
//     Lose(anna);                   // in front of the end dialog
//     LeaveTable(anna);
namespace kivo::play {

inline constexpr char firstRoom[] = "BetRoomButton0x0";

void GoToRoom(Player& player, std::string_view button);            // turns the menu's pages until it is within reach
void SitDown(Player& player, std::string_view button = firstRoom); // until the first cards are dealt
void AwaitDeal(Player& player);                                    // the same for a match that is on its way

// --- by touching cards
bool IsOnTurn(Player& player);
void PlayTurn(Player& player); // waits for it; nothing is played once the match is over
void PlayToTheEnd(Player& player);
bool SeesTheEnd(Player& player); // the dialog that ends a match, of whichever kind

// --- the server decides at once. Not for an OtherPlayer.
void Win(Player& player);
void Lose(Player& player);

void Resign(Player& player);     // through the table's menu
void LeaveTable(Player& player); // through all that follows a match, to the first frames of the menu

void WinAMatch(Player& player, std::string_view button = firstRoom);

}
