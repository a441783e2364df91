/*
 * Declares the dialog that celebrates new levels and pays out their rewards. Call Set before
 * anything can trigger Claim, since Claim works through the notifications that Set stores and
 * finishes at once if there are none. OnClose is raised at the end, after the dialog has been told
 * to close.
 */
#pragma once
#include "game/ui/dialogs/IDialog.h"
#include "game/ui/dialogs/KeyInputHandler.h"
#include "game/ui/earning/PausedCounter.h"
#include "protocol/records/shared/PersistentNotifications.h"

namespace kivo {

class AudioClip;
class Button;
class Text;

// Celebrates the levels that were reached since the last visit of the menu. However it is left, it claims their
// rewards.
class LevelUpDialog : public KivoBehaviour, public IKeyInputHandler {
public:
    using Notification = Shared<DataMainServer::PersistentNotifications::PersistentNotification>;
    static constexpr char resource[] = "UI/LevelUpDialog";

    void Describe(Fields& f) override;
    void Inject(Container& c) override { container = &c; }
    void Start() override;
    // Set pauses the coin counter, so it is released here even if the dialog goes away before the
    // claims are done.
    void OnDestroy() override { coinCounter.Release(); }
    bool KeyDown(Key keycode) override;

    void Set(std::vector<Notification> notifications, int levelAfterLastLevelUp); // the last is claimed first
    void Claim();

    Callback<> OnClose;

private:
    void AnimateStars();
    void ClaimNext();
    void Finish();
    void Close();
    Vec2 ButtonPosition() const;

    Container* container = nullptr;
    Ref<Text> titleText, coinsText;
    Ref<Button> confirmButton;
    Ref<SceneObject> coinsRoot;
    std::vector<Ref<Transform>> starsList;
    std::shared_ptr<AudioClip> fireworksSound, successSound;
    std::vector<std::shared_ptr<AudioClip>> starSounds;

    // Shrinks from the back as claims are sent; empty means that the dialog can finish.
    std::vector<Notification> notificationStack;
    // Sum of the coins in the answers so far, which Finish shows flying.
    std::int64_t _combinedCoins = 0;
    PausedCounter coinCounter;
    bool isClaiming = false;
};

}
