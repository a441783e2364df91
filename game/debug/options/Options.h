#pragma once
#include "game/debug/console/DebugOptions.h"
#include "game/debug/monkey/Monkey.h"

namespace kivo {

// The device, the adverts and the console itself.
class DebugConsoleExternalOptions : public ContainerDebugOptions {
    void List() override;
    void ListAdverts();
    void PrintPushToken();

    std::string FilterAll, DeepLinkUrl, MonkeyIgnoreErrorsWithThis, DialogToShowName;
    bool IgnoreProcessedLinks = false;
    int HapticTimeMs = 100, HapticAmplitude = 100;
};

// Adverts as a scene shows them.
class DebugConsoleExternalSceneOptions : public ContainerDebugOptions {
    void List() override;
};

// The servers, the table's handling, resets and the monkey.
class DebugConsoleProjectOptions : public ContainerDebugOptions {
    void List() override;
    void ListServers();
    void ListNotifications();

    TestingSpeed Speed = TestingSpeed::X2;
    TestingKind Kind = TestingKind::SMART_MONKEY;
    bool HapticButton = false;
};

KIVO_ENUM(CheatCollection, AvatarFrames, Emotes, Tables)

// What a test server gives away.
class DebugConsoleCheats : public ContainerDebugOptions {
    void List() override;
    void ListFriends();
    void ListCollections();
    void ListEvents();
    void AddRandomFriends(int count);
    void AddFriend(const std::string& userId, const std::string& name, const char* otherwise);

    std::string FriendUserId, FriendName;
    int CoinsAmount = 1000, ExperienceAmount = 100, DesiredLevel = 20, ChargesAmount = 1, BoxAmount = 1;
    int WinPointsAmount = 1, PiggyBankCoins = 10000, TournamentRank = 1, AdventKeys = 100, SetId = 1, BPPoints = 500;
    int LuckyBoxTier = 0, PointsToAdd = 0, BoardBrawlPointsToAdd = 0;
    CheatCollection CollectionId = CheatCollection::AvatarFrames;
};

class DebugConsoleMainMenuOptions : public ContainerDebugOptions {
    void List() override;
    void SetHourlyBonusStage();

    int HourlyBonusStage = 2;
};

class DebugConsoleGameOptions : public ContainerDebugOptions {
    void List() override;
};

// Title and text keys of every notification that the game or its server can send.
struct NotificationPairsFinder {
    static std::vector<std::pair<std::string, std::string>> FindNotificationPairs();
};

}
