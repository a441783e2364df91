/*
 * Takes a player from the menu to a table, through a match and back. A match ends either by
 * touches, turn after turn, or by Decide, which lets the server's table name the winner. Steps
 * without which a test can't go on throw with a description of the screen, while a missing end
 * dialog is only an expectation that fails.
 */
#include "tests/play/player/Matches.h"

#include "devserver/tables/Tables.h"
#include "game/cards/CardSetGrouper.h"
#include "game/features/match/playing/NetworkGameControllerBase.h"
#include "game/table/controls/PassButton.h"
#include "game/table/hand/HandCardsController.h"
#include "game/table/piles/DiscardPile.h"
#include "game/table/piles/StockPile.h"
#include "game/table/players/ControllerUser.h"

namespace kivo::play {

namespace {

// A broken connection takes the table away at any moment, so nothing of it is kept over a frame.
bool IsAtTable(Player& player) {
    return static_cast<bool>(player.Find<ControllerUser>());
}

bool IsInState(Player& player, ControllerTurnState state) {
    const Ref<ControllerUser> user = player.Find<ControllerUser>();
    return user && user->TurnState == state;
}

Vec2 Seen(Player& player, Vec3 place) {
    return player.Get<Camera>("MainCamera").WorldToScreen(place);
}

// Cards overlap: the left edge is what can be touched of each.
Vec2 EdgeOf(Player& player, const GameCard& card) {
    return Seen(player, card.transform->TransformPoint({-0.08f, 0, 0.05f}));
}

// The cards that remain outside all sets in the best grouping. With one more, it tells how the
// hand would stand after picking that card.
CardList DeadwoodOf(Player& player, std::optional<Card> withOneMore = {}) {
    CardList cards;
    for (const GameCardRef& card : player.Get<HandCardsController>().GetAllCards())
        cards.push_back(card->card);
    if (withOneMore)
        cards.push_back(*withOneMore);
    return CardSetGrouper::CreateDefault()
        .GroupCards(cards, CardSetGrouper::ResultChooseMethod::MINIMIZE_DEADWOOD)
        .RemainingCards;
}

bool TapIfOffered(Player& player, std::string_view button) {
    if (!player.CanTouch(button))
        return false;
    player.Tap(*sight::Reach(*sight::FindAll(button).front()));
    player.Pass(0.7f);
    return true;
}

void TakeCard(Player& player) {
    auto& discards = player.Get<DiscardPile>();
    auto& stock = player.Get<StockPile>();
    const GameCardRef offered = discards.AllowPick() ? discards.GetCardToPick({}) : nullptr;
    // The open card must leave fewer loose cards than there are now. With 5 loose ones, a card
    // that makes a set with two of them leaves 3 and is taken. One that just lengthens a finished
    // set leaves 5, and one that fits nowhere leaves 6; both are refused.
    const bool fits = offered && DeadwoodOf(player, offered->card).size() < DeadwoodOf(player).size();
    if (!fits && player.Get<PassButton>().PassEnabled()) {
        TapIfOffered(player, "passFace");
        return;
    }
    // The cast gives both branches one common type, as a conditional needs.
    CardPile& pile = fits ? static_cast<CardPile&>(discards) : stock;
    const GameCard& last = *player.Get<HandCardsController>().GetAllCards().back();
    // From the pile's top card to a place just right of the last card in the hand.
    player.Drag(Seen(player, pile.GetPosForCard(pile.Count() - 1)), EdgeOf(player, last) + Vec2(60, 0));
    player.Pass(0.6f);
}

void EndTurn(Player& player) {
    // Sorting moves the cards, so it comes before any place in the hand is looked up. Gin is tried
    // before knocking, and a card is thrown off only if neither was offered and a discard is still
    // due.
    TapIfOffered(player, "sort");
    if (TapIfOffered(player, "ginFace") || TapIfOffered(player, "knockFace") ||
        !IsInState(player, ControllerTurnState::DISCARD))
        return;
    const CardList deadwood = DeadwoodOf(player);
    const GameCards& cards = player.Get<HandCardsController>().GetAllCards();
    // A loose card weighs its number, a card in a set nothing: a loose 9 gives 1 * 9, a 12 in a
    // set 0 * 12, so the 9 goes. Among equals the first goes, and likewise when no card is loose.
    const auto burden = [&](const GameCardRef& card) {
        return std::count(deadwood.begin(), deadwood.end(), card->card) * card->card.Number;
    };
    const GameCardRef worst = std::ranges::max(cards, {}, burden);
    player.Drag(EdgeOf(player, *worst), Seen(player, player.Get<DiscardPile>().GetPosForCard(0)));
    player.Pass(0.3f);
}

// The deal is awaited first, since the table is looked up only once and has to be there by then.
void Decide(Player& player, bool forThePlayer) {
    AwaitDeal(player);
    devserver::Table* table = devserver::TableOf(player.Account());
    if (!table)
        throw std::runtime_error("the player sits at no table");
    const bool hasFirstSeat = table->GetSetup().seats[0].userId == std::string(player.Account().rep.UserId);
    // Seat 0 wins if the player sits there and shall win, or sits in the other seat and shall
    // lose. In the two other cases it is seat 1.
    table->WinForTesters(hasFirstSeat == forThePlayer ? 0 : 1);
    EXPECT_TRUE(player.PassUntil([&] { return SeesTheEnd(player); }, 60)) << sight::Describe();
}

}

// Turns back as far as it goes, then forward through all pages, and stops as soon as the button
// can be touched. If it is on no page, this returns without complaint and the caller's touch has
// to notice.
void GoToRoom(Player& player, std::string_view button) {
    constexpr int mostPages = 20;
    for (const char* turn : {"PreviousRoom", "NextRoom"})
        for (int page = 0; !player.CanTouch(button) && player.CanTouch(turn); ++page) {
            if (page == mostPages) // a lesson lets no touch through, for one
                throw std::runtime_error("the rooms don't turn\n" + sight::Describe());
            player.Touch(turn);
            player.Pass(0.8f);
        }
}

void SitDown(Player& player, std::string_view button) {
    GoToRoom(player, button);
    player.Touch(button);
    AwaitDeal(player);
}

// The controller can be there before the cards are, so ten cards in the hand are awaited too.
void AwaitDeal(Player& player) {
    const auto isDealt = [&] { return IsAtTable(player) && player.Get<HandCardsController>().Count() >= 10; };
    if (!player.PassUntil(isDealt, 90))
        throw std::runtime_error("no cards are dealt\n" + sight::Describe());
}

// An open dialog covers the table, so a turn counts only without one.
bool IsOnTurn(Player& player) {
    return (IsInState(player, ControllerTurnState::DRAW) || IsInState(player, ControllerTurnState::DISCARD)) &&
        player.ForemostDialog().empty();
}

void PlayTurn(Player& player) {
    if (!player.PassUntil([&] { return IsOnTurn(player) || SeesTheEnd(player); }, 200))
        throw std::runtime_error("the player's turn doesn't come\n" + sight::Describe());
    player.Pass(0.4f);
    // The state is asked anew after taking a card: the discard belongs to the same turn, but after
    // passing there may be none.
    if (IsInState(player, ControllerTurnState::DRAW))
        TakeCard(player);
    if (IsInState(player, ControllerTurnState::DISCARD))
        EndTurn(player);
}

void PlayToTheEnd(Player& player) {
    constexpr int mostTurns = 500;
    for (int turn = 0; turn < mostTurns && !SeesTheEnd(player); ++turn)
        PlayTurn(player);
    EXPECT_TRUE(SeesTheEnd(player)) << sight::Describe();
}

bool SeesTheEnd(Player& player) {
    return IsAtTable(player) && (player.Sees("GameEndRematchDialog") || player.Sees("GameEndDialog"));
}

void Win(Player& player) {
    Decide(player, true);
}

void Lose(Player& player) {
    Decide(player, false);
}

void Resign(Player& player) {
    player.Touch("TableMenu");
    player.Touch("resign");
    player.Touch("ConfirmationDialog/RESIGN_BUTTON");
}

void LeaveTable(Player& player) {
    // Closing dialogs has to stop at the end dialog, or its leave button would be lost. Whatever
    // else lies above the table is closed for up to a second per step.
    const auto seesWayOut = [&] { return !IsAtTable(player) || player.ForemostDialog().starts_with("GameEnd"); };
    for (int step = 0; step < 100 && IsAtTable(player); ++step) {
        if (!TapIfOffered(player, "leave"))
            player.CloseDialogsUntil(seesWayOut, 1);
        player.PassUntil([&] { return !IsAtTable(player); }, 0.5f);
    }
    player.AwaitScene("MainMenu");
}

void WinAMatch(Player& player, std::string_view button) {
    SitDown(player, button);
    Win(player);
    LeaveTable(player);
}

}
