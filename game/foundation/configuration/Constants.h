/*
 * Gathers the client's fixed numbers, texts and keys in one struct without state, and declares the
 * asset that holds addresses and account ids. The first are compiled in, apart from the package
 * name, which is asked from the device. The second are plain strings reached through
 * Deployment::Current(), so they can differ between deployments while the code stays the same.
 */
#pragma once
#include "engine/core/Templates.h"
#include "engine/phone/Device.h"

namespace kivo {

// Fixed values of the client.
struct Constants {
    // The constexpr members are implicitly inline, so they need no definition in a source file,
    // and they can be used where the compiler needs a constant.
    static constexpr bool ONLINE_ONLY = true;
    static constexpr int AD_PURCHASE_TO_REMOVEADS_SHOW_INTERVAL = 1;
    // A function, since the value is known only at run time.
    static const std::string& ANDROID_PACKAGE_NAME() { return Device::Current().packageId; }

    static constexpr int DEFAULT_CARD_COUNT = 10, MAX_KNOCK_POINTS = 10;
    // Nothing derives these from each other: whoever changes the count must also change the half
    // (24 / 2 = 12) and LAST_POINT_INDEX (24 - 1 = 23).
    static constexpr int POINTS_COUNT = 24, POINTS_COUNT_HALF = 12;
    // Points count from 0 to 23, and home lies outside that range at -1, so it must not be used as
    // an array index. The home board takes 0 to 5, six points.
    static constexpr int HOME_POINT_INDEX = -1, FIRST_POINT_INDEX = 0, LAST_POINT_INDEX = 23, LAST_HOME_BOARD_INDEX = 5;
    // A point can hold more checkers than a row shows: all 15 on one point would be three rows of
    // 5.
    static constexpr int CHECKERS_PER_PLAYER = 15, MAX_CHECKERS_IN_POINT_ROW = 5;
    // The distance is in inches and not in pixels, so it has to be scaled by the screen's density
    // before it is compared with a touch. The duration is in seconds: 75 ms.
    static constexpr float CONSIDER_TAP_DURATION = 0.075f, CONSIDER_TAP_DISTANCE_INCHES = 0.0393701f; // 1 mm

    // Seconds.
    static constexpr float WEBSOCKET_PING_TIME = 3, WEBSOCKET_PING_REPEAT_TIME = 6, WEBSOCKET_PONG_TIMEOUT = 15;
    static constexpr float GAMESERVER_CONNECT_ATTEMPT_TIMEOUT = 6, WEB_IMAGE_OFFER_TIMEOUT = 6;
    static constexpr float CLIENT_DOUBLE_OR_NOTHING_TIMEOUT = 15, INGAME_EMOTICONS_COOLDOWN = 3;
    // Whole seconds, unlike the float values above.
    static constexpr int MAX_MICROPHONE_RECORDING_TIME_SEC = 45;

    static constexpr int ARENA_REQUIRED_WIN_COUNT = 3;
    static constexpr int CHAT_MESSAGES_PAGE_SIZE = 100, CLUB_CHAT_MESSAGES_PAGE_SIZE = 40;
    static constexpr int QUESTS_MIN_REQUIRED_LEVEL = 12, TOURNAMENTS_MIN_REQUIRED_LEVEL = 20,
                         LEADERBOARD_MIN_REQUIRED_LEVEL = 6, CLUBS_MIN_REQUIRED_LEVEL = 6;
    static constexpr int LAST_TOURNAMENT_RANK_NO = 5, TOURNAMENT_ENTER_WARNING_HOURS = 9;
    static constexpr float AVATAR_PICTURE_TARGET_SCREEN_HEIGHT = 1080;
    static constexpr int SHOW_OFFERS_LEVEL = 4, STARTER_PACK_LEVEL_BOOST_LEVEL_LIMIT = 20;
    static constexpr int CONSIDER_LOW_CHARGES = 20, DEFAULT_DICE_ID = 0;
    static constexpr bool SHOW_DICE_ROLL_STATS_DEFAULT = true;

    // 1024 * 1024 bytes, one mebibyte.
    static constexpr std::int64_t MAX_FILE_SIZE_SAVABLE_ON_DISK_BYTES = 1048576;
    static constexpr int WEB_OFFERS_IMAGE_COUNT = 5, CHAT_IMAGES_COUNT = 20;
    // Folder names only, to be put under a base folder by whoever uses them.
    static constexpr const char *WEB_OFFERS_RELATIVE_PATH = "WebImageCache",
                                *CHAT_IMAGES_RELATIVE_PATH = "ChatImagesCache";

    static constexpr int DICE_MADNESS_DEFAULT_DICE_ROLL_MULTIPLIER = 1, DICE_MADNESS_PREMIUM_DICE_ROLL_MULTIPLIER = 3;
    // The premium reward is seven times the base one here and five times in the next line; both
    // are written out, so a new base doesn't move the premium value.
    static constexpr int LUCKY_SEVEN_BASE_REWARD_POINTS = 7, LUCKY_SEVEN_PREMIUM_REWARD_POINTS = 49;
    static constexpr int DOUBLE_BLAST_BASE_REWARD_POINTS = 1, DOUBLE_BLAST_PREMIUM_REWARD_POINTS = 5;

    // These are bare char pointers: == between two of them compares addresses, so make one a
    // std::string before comparing text.
    static constexpr const char* AVATAR_FRAME_TAG = "AvatarFrame";
    static constexpr const char* SPIN_TIER_KEY = "SPIN_TIER_KEY";
    static constexpr const char* EXTRA_REWARDS_TICKET = "EXTRA_REWARDS_TICKET";
    static constexpr const char* WATCH_AD_TO_DOUBLE_DIALOG_TICKET_CACHE_KEY =
        "WATCH_AD_TO_DOUBLE_DIALOG_TICKET_CACHE_KEY";
    static constexpr const char* DEBUG_LEVEL_UP_TO_20_PREFS_KEY = "DEBUG_LEVEL_UP_TO_20_PREFS_KEY";
};

// Where this product's servers, pages and accounts are: content/settings/Deployment.xml.
class Deployment : public Asset {
public:
    static const Deployment& Current();
    void Describe(Fields& f) override;

    // Two addresses for each environment; production and staging are separate fields, so the
    // choice between them is the reader's.
    std::string MAINSERVER_PRODUCTION_WSS_1, MAINSERVER_PRODUCTION_WSS_2, MAINSERVER_STAGING_WSS_1,
        MAINSERVER_STAGING_WSS_2;
    std::string MIN_VERSION_CHECK_URL_PRODUCTION, MIN_VERSION_CHECK_URL_STAGING;
    std::string URL_UPLOADS; // the folder of what players send each other; nothing is fetched from elsewhere
    std::string APPLE_APP_ID, URL_APPLE_APPSTORE, APPSFLYER_DEVKEY;
    std::string URL_PRIVACY_POLICY, URL_TERMS_OF_SERVICE, URL_FAQ, URL_COMPANY_WEBSITE;
    std::string URL_COMPANY_TWITTER, URL_COMPANY_TWITTER_IOS, URL_COMPANY_TWITTER_ANDROID;
    std::string URL_COMPANY_FACEBOOK, URL_COMPANY_FACEBOOK_IOS, URL_COMPANY_FACEBOOK_ANDROID;
    std::string URL_PELRANDO_FACEBOOK, URL_PELRANDO_FACEBOOK_IOS, URL_PELRANDO_FACEBOOK_ANDROID;
    std::string ADMOB_APPID_IOS, ADMOB_APPID_ANDROID;
    std::string ADMOB_UNIT_INTERSTITIAL_IOS, ADMOB_UNIT_INTERSTITIAL_ANDROID, ADMOB_UNIT_REWARDED_IOS,
        ADMOB_UNIT_REWARDED_ANDROID;
    // Test units stand beside the live ones, again per platform, so that a build can show ads
    // without touching the live units.
    std::string ADMOB_UNIT_INTERSTITIAL_TEST_IOS, ADMOB_UNIT_INTERSTITIAL_TEST_ANDROID, ADMOB_UNIT_REWARDED_TEST_IOS,
        ADMOB_UNIT_REWARDED_TEST_ANDROID;
    std::string HUAWEI_UNIT_INTERSTITIAL, HUAWEI_UNIT_REWARDED;
};

}
