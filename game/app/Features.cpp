/*
 * Installs the whole game into one project container. GameInitialize goes first, then a fixed
 * table of functions, one for each feature, runs from front to back. Each function gets the same
 * container, so the table alone decides in which order the features are installed.
 */
#include "game/app/Features.h"

#include "engine/core/Container.h"
#include "game/app/GameInitialize.h"
#include "game/net/Install.h"

namespace kivo {

namespace install {

using Folder = void(Container& project);
// Folder is a function type, so one declaration serves for all. A new feature needs its name here
// and in the table: a name that is only declared is not called.
Folder Foundation, WebContent, Sounds, Interface, Banners, Device, Analytics, Account, Notifications, MenuQueue,
    Purchases, Calendar, Rooms, Table, Tutorial, Inventory, Portraits, Contacts, Match, Matchmaking, Adverts, Login,
    Collections, Lobby, Giftboxes, Store, Leaderboards, Quests, Competition, TableExtras, Clubs, Chat, Friends, Profile,
    Rewards, BattlePass, Events, Menu, Debug;

// In this order services are initialised and called in each frame.
constexpr Folder* folders[] = {
    Foundation,  WebContent,    Sounds,      InstallConnections,
    Interface,   Banners,       Device,      Analytics,
    Account,     Notifications, MenuQueue,   Purchases,
    Calendar,    Rooms,         Table,       Tutorial,
    Inventory,   Portraits,     Contacts,    Match,
    Matchmaking, Adverts,       Login,       Collections,
    Lobby,       Giftboxes,     Store,       Leaderboards,
    Quests,      Competition,   TableExtras, Clubs,
    Chat,        Friends,       Profile,     Rewards,
    BattlePass,  Events,        Menu,        Debug,
};

}

void InstallFeatures(Container& project) {
    GameInitialize::Install(project);
    for (install::Folder* folder : install::folders)
        folder(project);
}

}
