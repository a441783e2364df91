/*
 * Callers announce an event through one interface, and whichever implementation is bound decides
 * whether it is heard: one plays an audio reference for each event, the other stays silent. A
 * separate asset holds a picture.
 */
#pragma once
#include "engine/draw/Sprite.h"
#include "game/foundation/audio/AudioUnit.h"

namespace kivo {

class INotificationAudioPlayer {
public:
    virtual ~INotificationAudioPlayer() = default;
    virtual void ChatMessage() = 0;
    virtual void FriendRequest() = 0;
    virtual void PlayTogether() = 0;
    virtual void FriendOnline() = 0;
};

// How news of friends sound.
class NotificationAudioPlayer : public Asset, public INotificationAudioPlayer {
public:
    void Describe(Fields& f) override;
    // Plays the reference unchecked, relying on Describe having marked it as required.
    void ChatMessage() override { chatMessage->Play(); }
    void FriendRequest() override { friendRequest->Play(); }
    void PlayTogether() override { playTogether->Play(); }
    void FriendOnline() override { friendOnline->Play(); }

private:
    AssetRef<AudioUnit> chatMessage, friendRequest, playTogether, friendOnline;
};

// To bind in its place where no such news shall be heard.
class NotificationAudioPlayerDummy : public INotificationAudioPlayer {
public:
    // Empty bodies spare the callers a check of whether sounds are wanted.
    void ChatMessage() override {}
    void FriendRequest() override {}
    void PlayTogether() override {}
    void FriendOnline() override {}
};

// Pictures for banners.
class NotificationImages : public Asset {
public:
    void Describe(Fields& f) override;
    std::shared_ptr<Sprite> WatchAd;
};

}
