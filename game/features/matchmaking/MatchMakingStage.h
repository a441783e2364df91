/*
 * Declares the visual side of a search, driven from outside by three calls: Begin once to set it
 * up, SetSearching as the search starts and stops, and ShowOpponent when somebody is found.
 * Between them it moves by itself through Update and the Lightning routine.
 */
#pragma once
#include "engine/draw/Particles.h"
#include "game/foundation/audio/AudioUnit.h"
#include "game/player/portraits/views/UserView.h"
#include "game/ui/dialogs/IDialog.h"

namespace kivo {

// What the search looks like: the player, sparks, and a reel of faces that comes to rest on the opponent.
class MatchMakingStage : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;
    void Update() override;

    void Begin(const Shared<DataMainServer::UserRep>& player, std::int64_t betCoins);
    void SetSearching(bool searching);
    void ShowOpponent(const Shared<DataMainServer::UserRep>& user);

private:
    void TurnReel(float to);
    void StopReel(const Shared<DataMainServer::UserRep>& user);
    void ShowEffects(bool found);
    Routine Lightning();

    Ref<UserView> me, opponent;
    Ref<SceneObject> reelWindow;
    std::vector<Ref<Image>> reel, lightningEffectImages;
    std::vector<std::shared_ptr<Sprite>> matchMakingAvatarSprites;
    std::vector<Ref<ParticleSystem>> matchFoundEffects;
    Ref<Text> betText;
    AssetRef<AudioUnit> scrollStepSound, matchFoundSound, matchAcceptSound;
    float avatarScrollSpeed = 5; // faces a second
    float lightningAnimFrameTime = 0.03f, lightningAnimWaitTime = 1.3f, lightningAnimInitialWaitTime = 0.3f;

    // Grows without wrapping; TurnReel folds it onto the reel, so 7.5 on five faces lies halfway
    // between faces 2 and 3.
    float reelPosition = 0; // in faces
    // The reel turns from the first Update on, whether or not a search is under way.
    bool isSpinning = true, isSearching = false, isFound = false;
    RoutineHandle lightning;
    AvatarPictureRenderManager* avatars = nullptr;
    Ref<IDialog> dialog;
};

}
