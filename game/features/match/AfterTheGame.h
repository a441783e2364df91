#pragma once
#include "engine/core/Container.h"
#include "game/net/NetworkGameData.h"

// Where features above the match take part in its end.
namespace kivo {

class SequenceRunner;

// One for the whole run.
struct MatchEvents {
    Event<> AfterEndDialog;  // the result has been on the screen for a moment
    Event<> OnGameAbandoned; // the player won't get back to the table
};

// The next main menu looks for another opponent, once the player has read its news. Whoever sits down at a table before
// that, or goes on with another account, has no such wish any more.
class MainMenuStartMatchMaking : public Initializable, public Mortal {
public:
    void Inject(Container& c) { container = &c; }
    void Initialize() override;

    bool ShouldStartMatchMaking() const { return MatchData.has_value(); }
    void RequestMatchMaking(const kivo::MatchData& matchData) {
        MatchData = matchData;
        MatchData->FromInvite = false; // whoever comes next was invited by nobody
    }
    void Clear() { MatchData.reset(); }

    std::optional<kivo::MatchData> MatchData;

private:
    Container* container = nullptr;
};

// These two are bound in the scene.
class IInterstitialAdverts {
public:
    virtual ~IInterstitialAdverts() = default;
    virtual void AddTryShowAdToSequence(SequenceRunner& sequence, const std::string& location) = 0;
};

// Offers the player's own table for the next game, below the root: a strip of at least 900 x 100.
class IBoardSwitchEnablerPopup {
public:
    virtual ~IBoardSwitchEnablerPopup() = default;
    virtual void Show(const Ref<SceneObject>& dialog, const Ref<Transform>& root) = 0;
    virtual void Hide() = 0;
};

}
