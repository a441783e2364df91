/*
 * Holds the level and experience that the log-in or an XP event last reported, and tells listeners
 * after each update.
 */
#include "game/services/account/UserExpRepresentation.h"
#include "game/net/MainServerConnection.h"
#include "protocol/clients/UserService.h"

namespace kivo {

void UserExpRepresentation::Inject(Container& c) {
    auto* users = c.Get<MainServerConnection>()->UserService;
    users->OnEarnedXP.Subscribe(this, [this](const DataMainServer::User::EarnedXPEvt& event) {
        const auto& info = *event.UserXPInfo;
        SetEarnedValues(info.CurrentLevel, info.CurrentXP, info.XPNeededToLevelUp);
    });
}

void UserExpRepresentation::SetInitialValues(int newLevel, int newExp, int newExpToLevelUp) {
    level = newLevel;
    exp = newExp;
    expToLevelUp = newExpToLevelUp;
    OnExpChange.Raise();
}

void UserExpRepresentation::SetEarnedValues(int newLevel, int newExp, int newExpToLevelUp) {
    // Going from 4 to 5 records the time, while more experience within level 5 leaves it alone. It
    // is set before OnExpChange is raised, so listeners can already read it.
    if (level < newLevel)
        lastLevelUpTime = DateTime::UtcNow();
    SetInitialValues(newLevel, newExp, newExpToLevelUp);
}

}
