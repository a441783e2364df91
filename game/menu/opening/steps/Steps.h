#pragma once
#include "game/menu/opening/MenuOpening.h"

namespace kivo::opening {

using Step = void(MenuOpening& o);

// MenuSteps.cpp
Step NoteReceivedDice, PlayEntrance, GiveWayToTutorial, ClosestBetRoom, Pause, GiftboxClaimTutorial,
    BackToArenaOrTournament;
// StoreSteps.cpp
Step InterstitialWithPostOffer, StoreAfterAdvert, WatchedAdToDouble, IDFA, PiggyBank, StarterPack, WatchAdOffer,
    PromoCodes, Gifts;
// NewsSteps.cpp
Step NotificationsPermission, AdminMessages, ClubIntroduction, ClubClashNews, RateUs, BackToClubClash;
// PeopleSteps.cpp
Step OfferToUpdateGame, FriendsWhoJoined, InvitationBonuses, FriendRequests, UploadPhotoFeaturePromo,
    SignInWithEmailPromo, YesterdaysRank, FriendInv, ProfileClickPrompt, FriendLimitCloseDialog;
// PassSteps.cpp
Step UncollectedPassRewards, DoubledQuestReward, BattlePass;
// EventSteps.cpp
Step CalendarDice, LeaderboardEventRewards, HotBoardResults;
// RewardSteps.cpp
Step HourlyBonusTicket, FreeWheel, DoubledWheel, BoughtWheel, ScratchCard, LuckyBox, WelcomeBonus;
// CollectionSteps.cpp
Step ExtraGiftboxRewards, Giftbox, ListenForGiftboxes, CollectionsPopupDialog;
// ChatSteps.cpp
Step TryOpenChatFromPushNotification;
// LevelSteps.cpp
Step LevelUps;
// MatchSteps.cpp
Step CarriedMatchmaking, WeeklyRing;
// PopupSteps.cpp
Step EventsAndOffersRoundRobin, LeaderboardEvent;

}
