/*
 * Binds the inventory's services into the project's container, passes them their parts of the
 * log-in's answer and clears an account's belongings when the account changes. Inventory is the
 * way in: it binds the general services, then BindItems adds the catalogue and a set of services
 * for each of five collections, and TakeFromLogin registers what is read from the answer. The
 * collections share their types, so their services are told apart by collection id.
 */
#include "engine/core/SceneServices.h"
#include "game/net/LoginSteps.h"
#include "game/player/inventory/BattlePassRepresentation.h"
#include "game/player/inventory/BoardsForWins.h"
#include "game/player/inventory/ChargesManager.h"
#include "game/player/inventory/PiggyBankInfoRepresentation.h"
#include "game/player/inventory/giftboxes/CollectionGiftboxTracker.h"
#include "game/player/inventory/giftboxes/GiftReceived.h"
#include "game/player/inventory/giftboxes/GiftboxList.h"
#include "game/player/inventory/giftboxes/WinPointManager.h"
#include "game/player/inventory/items/CollectionSets.h"
#include "game/player/inventory/items/SelectableManager.h"
#include "game/player/inventory/items/UsageStatistics.h"
#include "game/services/account/AuthenticationManager.h"

namespace kivo {

namespace {

// The catalogue as reward views see it.
class ItemsOfRewards : public ICollectableProvider {
public:
    // Passes a lookup straight on to CollectableProvider, so reward views need to know just the
    // interface.
    void Inject(Container& c) { c(provider); }
    std::shared_ptr<const ICollectable> Get(int itemId, const std::string& collectionId) override {
        return provider->Get(itemId, collectionId);
    }

private:
    CollectableProvider* provider = nullptr;
};

// What somebody owns, uses or has opened belongs to one account. A log-in's answer may leave some of it out.
class BelongingsOwner : public Initializable, public Mortal {
public:
    void Inject(Container& c) { c(authentication, giftboxes, collections); }
    void Initialize() override {
        authentication->OnAccountChanging.Subscribe(this, [this] {
            giftboxes->ForgetOpenedBoxes();
            // The resolver is asked by type, so a further collection bound with BindCollection is
            // covered without a change here.
            for (auto* tracker : collections->ResolveAll<CollectionGiftboxTracker>())
                tracker->Forget();
            for (auto* owned : collections->ResolveAll<ICollectableManager>()) {
                // A state that names the collection but lists nothing replaces what the former
                // account owned. It takes the same SetAuthInfo path as real data, so the manager
                // needs no separate way to be emptied.
                DataMainServer::CollectablesService::CollectionUserState nothing;
                nothing.CollectionId = owned->CollectionId();
                owned->SetAuthInfo(nothing);
            }
            for (auto* active : collections->ResolveAll<SelectableManager>())
                active->Forget();
        });
    }

private:
    AuthenticationManager* authentication = nullptr;
    GiftboxManager* giftboxes = nullptr;
    AllCollectionResolver* collections = nullptr;
};

// Binds the services that one collection needs, under its id. The manager is the part that varies:
// boards and tables use the plain SelectableManager, while emotes, avatar frames and dice bring
// their own. Whoever injects one of these services has to name the id as well, as
// BoardsForWinsHelper does for the tables.
template <class Manager> void BindCollection(Container& project, const std::string& id) {
    project.Bind<CollectableList>().With(id).WithInterfaces().WithId(id).Eager();
    project.Bind<CollectionSets>().With(id).WithInterfaces().WithId(id).Eager();
    project.Bind<SelectableConfig>().With(id).As<CollectableConfig>().WithId(id).Eager();
    project.Bind<Manager>().With(id).WithInterfaces().WithId(id).Eager();
    // Dice have a statistics type of their own, which is not told the id; the other collections
    // share one type that needs it.
    if (id == CollectionIds::Dice)
        project.Bind<DiceStatsMap>().WithInterfaces().WithId(id).Eager();
    else
        project.Bind<SelectableStatsMap>().With(id).WithInterfaces().WithId(id).Eager();
    project.Bind<CollectionGiftboxTracker>().With(id).WithId(id).Eager();
    project.Bind<LastSeenUnlockedDialogTimeProvider>().WithId(id).Eager();
}

void BindItems(Container& project) {
    // This one is an asset, so it is loaded from its resource and not constructed by the
    // container.
    project.Bind<EasilyAccessableImages>().FromFunction(
        [](Container&) { return Asset::Load<EasilyAccessableImages>(EasilyAccessableImages::resource).get(); });
    project.Bind<CollectableProvider>();
    project.Bind<SelectableProvider>();
    project.Bind<ItemsOfRewards>().Only<ICollectableProvider>();
    project.Bind<AllCollectionResolver>();
    project.Bind<DiceViewProvider>().Eager();
    project.Bind<CollectableManagerAuthInfoProvider>();
    project.Bind<SelectableManagerAuthInfoProvider>();
    // The helper asks for the list and manager of the tables and the resetter for the dice
    // manager, which the BindCollection calls below provide under those ids.
    project.Bind<BoardsForWinsRepStorage>();
    project.Bind<BoardsForWinsHelper>();
    project.Bind<BoardsForWinsClaimer>();
    project.Bind<ActiveDiceResetter>();

    BindCollection<SelectableManager>(project, CollectionIds::Boards);
    BindCollection<SelectableManager>(project, CollectionIds::Tables);
    BindCollection<SelectableManager_ClientOnlyServer>(project, CollectionIds::Emotes);
    BindCollection<SelectableManagerAvatarFrames>(project, CollectionIds::AvatarFrames);
    BindCollection<DiceSelectableManager>(project, CollectionIds::Dice);
}

void TakeFromLogin(Container& project) {
    using Answer = const AuthenticateRes&;
    OnLogin<PiggyBankInfoRepresentation>(
        project, 14, [](auto& piggy, Answer a) { piggy.SetPiggyBankInfo(a.PiggyBankInfo, a.PiggyCoinLimit); });
    OnLogin<WinPointManager>(project, 19, [](auto& points, Answer a) { points.SetWinPoints(a.GiftboxInfo); });
    // The user's id goes along because unreported charges are kept per account: SetInfo compares
    // it with the stored owner before it uses the new balance.
    OnLogin<ChargesManager>(project, 20,
                            [](auto& charges, Answer a) { charges.SetInfo(a.ChargesInfo, a.UserRep->UserId); });
    // Reads the same part of the answer as the win points above, so the two services start from
    // one state.
    OnLogin<GiftboxManager>(project, 21, [](auto& boxes, Answer a) { boxes.SetGiftboxInfo(a.GiftboxInfo); });
    OnLogin<BattlePassRepresentation>(project, 26, [](auto& pass, Answer a) {
        pass.SetFullInto(a.BattlePassFullInfo, a.HighestPlayedSeasonPassNumber);
    });
    OnLogin<CollectableManagerAuthInfoProvider>(project, 32,
                                                [](auto& owned, Answer a) { owned.Set(a.CollectablesAuthInfo); });
    OnLogin<SelectableManagerAuthInfoProvider>(
        project, 33, [](auto& active, Answer a) { active.Set(a.AllUserActivatableCollectionsState); });
    OnLogin<BoardsForWinsRepStorage>(project, 34, [](auto& wins, Answer a) { wins.Set(a.BoardsForWinsProgress); });
    // The dice managers are reached through the resolver, since they are bound under a collection
    // id. They read ChargesInfo, the part that ChargesManager takes too.
    OnLogin<AllCollectionResolver>(project, 37, [](AllCollectionResolver& collections, Answer a) {
        for (auto* dice : collections.ResolveAll<DiceSelectableManager>())
            dice->SetDiceAuthInfo(a.ChargesInfo);
    });
}

}

namespace install {

void Inventory(Container& project) {
    project.Bind<PiggyBankInfoRepresentation>();
    project.Bind<WinPointManager>();
    // With its interfaces it can also be asked for as IFreeChargeLimit, so code that needs just
    // the limit does not depend on the whole manager.
    project.Bind<ChargesManager>().WithInterfaces();
    project.Bind<GiftboxManager>();
    project.Bind<GiftboxList>().Eager();
    project.Bind<GiftboxOpeningObserver>().Eager();
    project.Bind<GiftReceivedObserver>().Eager();
    project.Bind<BelongingsOwner>();
    project.Bind<BattlePassRepresentation>();
    BindItems(project);
    // The handlers name services bound above or in BindItems, so a new handler needs its binding
    // there too.
    TakeFromLogin(project);

    // Bound for the scene and not for the project: GiftboxStopper exists in the main menu alone,
    // the notification shower in the menu and in the game.
    ForScene(project, "MainMenu", [](Container& scene) { scene.Bind<GiftboxStopper>(); });
    for (const char* name : {"MainMenu", "Game"})
        ForScene(project, name, [](Container& scene) { scene.Bind<GiftReceivedNotificationShower>(); });
}

}

}
