#pragma once
#include "engine/phone/AdvertConsent.h"
#include "engine/phone/Adverts.h"
#include "engine/phone/AnrShield.h"
#include "engine/phone/CloudStore.h"
#include "engine/phone/CrashLog.h"
#include "engine/phone/EventSink.h"
#include "engine/phone/Links.h"
#include "engine/phone/NotificationTray.h"
#include "engine/phone/OtherApps.h"
#include "engine/phone/Permissions.h"
#include "engine/phone/PhonePictures.h"
#include "engine/phone/Purchases.h"
#include "engine/phone/PushMessages.h"
#include "engine/phone/RemoteConfiguration.h"
#include "engine/phone/SocialNetwork.h"

namespace kivo {

// The services of the phone that is in use, each as its header tells. What they remember lies below "phone" in the data
// folder. All of them answer on the main thread, in a later frame than the question.
class Phone : public Mortal {
public:
    Phone(); // takes part in the frames of the present World and is the current one from now on
    ~Phone() override;
    static Phone& Current(); // made at the first use where the program has made none

    Purchases purchases;
    Adverts adverts;
    AdvertConsent advertConsent;
    Permissions permissions;
    PushMessages pushMessages;
    NotificationTray notifications{permissions};
    Links links;
    PhonePictures pictures;
    OtherApps otherApps;
    SocialNetwork socialNetwork;
    CloudStore cloudStore;
    RemoteConfiguration remoteConfiguration;
    EventSink analytics{"analytics"}, engineAnalytics{"engine"};
    Attribution attribution;
    CrashLog crashLog;
    AnrShield anrShield;

    void Update();

private:
    Phone* previous;
};

}
