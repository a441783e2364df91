/*
 * Sends coins and charges flying to counters and checks what the counters show before, during and
 * after. The fixture installs the services in a project and a scene container, and ShowInjected
 * puts counters on the screen. A claim has a fixed order: pause the kind, let the counter learn
 * its new amount, then play the flight, which lifts the pause. Tests compare the text, the hits a
 * TestCounter has counted and the callbacks in done and ended. The last tests cover a flying
 * picture and the reward view.
 */
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/ui/dialogs/DialogInstaller.h"
#include "game/ui/earning/EarningAnimations.h"
#include "game/ui/earning/ImageBasedEarning.h"
#include "game/ui/earning/ParticleFlight.h"
#include "game/ui/rewards/RewardView.h"
#include "tests/engine/ui/Fixture.h"
#include "tests/ui/Surroundings.h"

namespace kivo {

class TestCounter : public EarningTarget {
public:
    // The base describes its own fields first; charges is added so that the XML can choose the
    // kind of a counter.
    void Describe(Fields& f) override {
        EarningTarget::Describe(f);
        f("charges", charges);
    }
    void Inject(Container& c) override {
        EarningTarget::Inject(c);
        c(kinds);
    }
    kivo::EarningKind* EarningKind() const override { return charges ? &kinds->Charges : &kinds->Coins; }
    void OnParticleSpawned(bool) override { ++spawned; }
    void OnParticleHit(bool accepted, bool) override { ++(accepted ? taken : refused); }
    void OnFirstParticleHit(bool) override { ++first; }
    // Keeps how many hits had been told by then, which shows whether this call comes before or
    // after the last particle's own hit.
    void OnLastParticleHit(bool) override { ++last, hitsBeforeLast = taken + refused; }

    EarningKinds* kinds = nullptr;
    bool charges = false;
    int spawned = 0, taken = 0, refused = 0, first = 0, last = 0, hitsBeforeLast = 0;
};
KIVO_COMPONENT(TestCounter)

class EarningTest : public UITest {
protected:
    EarningTest() {
        // Services are bound before either container is completed, and the project is completed
        // before the scene, whose parent it is. Only then are the two pointers fetched.
        Surroundings::Bind(project);
        EarningInstaller::InstallProject(project);
        DialogInstaller::InstallProject(project);
        DialogInstaller::InstallScene(scene);
        EarningInstaller::InstallScene(scene);
        project.Complete();
        scene.Complete();
        earnings = scene.Get<EarningAnimatorManager>();
        kinds = scene.Get<EarningKinds>();
    }
    ~EarningTest() override { world.ClearScene(); } // as in the game: the counters go before their services

    // The scene container makes the copy, so its components get their services. The parsed
    // template is destroyed at once, or its counters would exist beside the real ones, and one
    // frame lets the copy start.
    SceneObject& ShowInjected(const std::string& xml) {
        const auto screen = Templates::Parse("<Object><Canvas referenceSize='0 0'/>" + xml + "</Object>", "test.xml");
        root = scene.Instantiate(screen);
        screen->DestroyNow();
        Frame();
        return *root;
    }
    // One object plays every part: it carries the text, is the aim of the flight and is what the
    // hits scale.
    static std::string Counter(const std::string& name, const std::string& fields = "") {
        return "<Object id='" + name + "'><Text/><TestCounter _currencyText='#" + name +
            "' _earningAnimationTarget='#" + name + "' _scaleAnimationTarget='#" + name + "' " + fields + "/></Object>";
    }
    std::string Shown(const std::string& name) { return At<Text>(name).GetText(); }
    // The two callbacks are counted apart, so a test can tell when each comes and that neither
    // comes twice. unpauseAfterAnim makes the flight lift the pause that the test has set.
    Earning Coins(std::int64_t count) {
        return {.earningKind = &kinds->Coins,
                .count = count,
                .sourceScreenPosition = Vec2(800, 100),
                .onDone = [this] { ++done; },
                .unpauseAfterAnim = true,
                .onLastParticleHit = [this] { ++ended; }};
    }

    Container project, scene{&project, "scene"};
    EarningAnimatorManager* earnings = nullptr;
    EarningKinds* kinds = nullptr;
    int done = 0, ended = 0;
};

TEST_F(EarningTest, CountsUpWhenTheFirstCoinArrivesAndShowsTheRealAmountAfterwards) {
    ShowInjected(Counter("purse"));
    auto& purse = At<TestCounter>("purse");
    const std::size_t standing = world.Roots().size();
    // An endless turn that has nothing to do with coins. The hits scale the same transform and
    // must not stop it, which the end of the test checks.
    Tween::Sequence().Append(Tween::RotateBy(&purse.GetTransform(), {0, 0, 360}, 1)).Loops(-1);
    purse.SetCurrency(1000);
    // The pause must come before the new amount, or the counter would show 1,300 before any coin
    // has arrived.
    earnings->TogglePause(&kinds->Coins, true);
    purse.SetCurrency(1300); // the server knows of more than this flight
    earnings->PlayEarning(Coins(250));
    // Ends the waiting loop after five seconds if no coin ever arrives; the check behind it then
    // fails.
    const double latest = Time::Now() + 5;

    while (purse.first == 0 && Time::Now() < latest) {
        EXPECT_EQ(Shown("purse"), "1,000");
        Frame();
    }
    EXPECT_EQ(purse.first, 1);
    Frame(24); // half-way through the counting
    // Counting goes from 1,000 towards 1,000 + 250, so halfway is about 1,125. The other 50 of the
    // 1,300 appear only when counting is over.
    EXPECT_GT(purse.VisibleCurrency(), 1100);
    EXPECT_LT(purse.VisibleCurrency(), 1250);
    EXPECT_EQ(done, 0);
    Frame(28);
    EXPECT_EQ(Shown("purse"), "1,300");
    EXPECT_EQ(done, 1);

    Frame(200);
    EXPECT_EQ(purse.spawned, 16);
    EXPECT_EQ(purse.taken, 16);
    EXPECT_EQ(purse.last, 1);
    EXPECT_EQ(purse.hitsBeforeLast, 15); // the last one
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(world.Roots().size(), standing); // the flight has gone
    EXPECT_EQ(purse.GetTransform().LocalScale(), Vec3(1));
    // Two readings one frame apart differ only if the turning still goes on.
    const Quat before = purse.GetTransform().LocalRotation();
    Frame();
    EXPECT_NE(purse.GetTransform().LocalRotation(), before) << "it goes on turning under the coins";
}

TEST_F(EarningTest, TheCounterShownLastTakesTheFlights) {
    ShowInjected(Counter("below") + Counter("above"));
    EXPECT_EQ(earnings->GetCurrentTargetForEarning(&kinds->Coins), &At<TestCounter>("above"));
    // The counters of a kind form an order by when they were shown: if the latest is switched off,
    // the one before it takes over, and with none left there is no target.
    At<TestCounter>("above").SetActive(false);
    EXPECT_EQ(earnings->GetCurrentTargetForEarning(&kinds->Coins), &At<TestCounter>("below"));
    At<TestCounter>("below").SetActive(false);
    EXPECT_FALSE(earnings->GetCurrentTargetForEarning(&kinds->Coins));
}

TEST_F(EarningTest, WhoeverWaitsForAFlightIsToldHoweverItEnds) {
    earnings->PlayEarning(Coins(5)); // nothing counts coins yet
    // No frame has run, so without a target both callbacks are called within PlayEarning itself.
    EXPECT_EQ(std::pair(done, ended), std::pair(1, 1));

    ShowInjected(Counter("purse"));
    auto& purse = At<TestCounter>("purse");
    earnings->TogglePause(&kinds->Coins, true);
    purse.SetCurrency(7);
    earnings->PlayEarning(Coins(7));
    Frame(5);
    // The flight is the newest root of the world. Destroying it must still call both callbacks and
    // lift the pause, so that the 7 is shown.
    world.Roots().back()->Destroy(); // the flight, before anything has arrived
    Frame(60);
    EXPECT_EQ(std::pair(done, ended), std::pair(2, 2));
    EXPECT_EQ(Shown("purse"), "7");

    const auto spent = [&] { ++done; };
    earnings->TogglePause(&kinds->Coins, true);
    // No new amount is set afterwards, so the 3 comes from the spending alone: 7 - 4.
    earnings->PlaySpending(
        {.earningKind = &kinds->Coins, .count = 4, .targetScreenPosition = Vec2(10), .onDone = spent});
    Frame(200);
    EXPECT_EQ(done, 3);
    EXPECT_EQ(Shown("purse"), "3");
}

TEST_F(EarningTest, ACounterThatHasGoneHearsNothingOfItsFlight) {
    ShowInjected(Counter("purse"));
    const Ref<TestCounter> purse = &At<TestCounter>("purse");
    earnings->PlayEarning(Coins(5));
    purse->Owner().Destroy(); // its dialog closes before the first coin is thrown
    Frame(200);
    // Raw() still reaches the destroyed counter, because the Ref keeps its memory. Nothing may
    // have been told to it, while the caller hears of the end once.
    EXPECT_EQ(purse.Raw()->spawned + purse.Raw()->taken, 0);
    EXPECT_EQ(std::pair(done, ended), std::pair(1, 1));
}

TEST_F(EarningTest, NoCounterStaysFrozenHoweverItsFlightIsInterrupted) {
    // ShakeOnParticleHit serves as the mark by which a running flight is found. If there is none
    // any more, nothing is done.
    const auto endFlight = [&] {
        if (const auto flight = world.Find<ShakeOnParticleHit>())
            flight->Owner().Destroy();
    };
    const auto hideForAWhile = [&] {
        At<TestCounter>("purse").SetActive(false);
        Frame(5);
        At<TestCounter>("purse").SetActive(true);
    };
    const auto hideBoth = [&] {
        endFlight();
        hideForAWhile();
    };
    // Three interruptions at six moments make 18 runs. Each sets done and ended back and removes
    // its screen, so that \"purse\" names one counter again.
    for (const std::function<void()>& interrupt : {std::function<void()>(endFlight), {hideForAWhile}, {hideBoth}})
        for (const int frames :
             {0, 1, 20, 70, 90, 110}) { // from before the first coin leaves to the last one's arrival
            ShowInjected(Counter("purse"));
            auto& purse = At<TestCounter>("purse");
            purse.SetCurrency(10);
            earnings->TogglePause(&kinds->Coins, true);
            purse.SetCurrency(30);
            done = ended = 0;
            earnings->PlayEarning(Coins(20));
            Frame(frames);
            interrupt();
            Frame(300);
            EXPECT_FALSE(purse.Paused()) << frames;
            EXPECT_EQ(Shown("purse"), "30") << frames;
            EXPECT_EQ(std::pair(done, ended), std::pair(1, 1)) << frames;
            root->DestroyNow();
        }
}

// Claims that cross each other, while counters come in front of each other, are switched off and vanish with a dialog.
TEST_F(EarningTest, EveryCounterTellsTheTruthAfterAnyDisorder) {
    for (std::uint64_t seed = 1; seed <= 12 && !HasFailure(); ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        Random random(seed);
        ShowInjected(Counter("menu") + Counter("panel", "") + Counter("dialog"));
        std::vector<Ref<TestCounter>> counters;
        for (const char* name : {"menu", "panel", "dialog"})
            counters.emplace_back(&At<TestCounter>(name));
        std::int64_t owned = 100;
        // All living counters learn the amount, whether they are in front, behind or switched off,
        // so each must be able to show it later.
        const auto serverSays = [&](std::int64_t amount) {
            owned = amount;
            for (const Ref<TestCounter>& counter : counters)
                if (counter)
                    counter->SetCurrency(owned);
        };
        serverSays(owned);
        done = ended = 0;
        int claims = 0;
        const auto disturb = [&] {
            const Ref<TestCounter> any = counters[static_cast<std::size_t>(random.Below(3))];
            // Of 60 numbers one destroys a counter, 14 switch one on or off and five destroy a
            // flight. If the chosen counter has gone, the numbers below 15 go to the flight, too.
            const int what = random.Below(60);
            if (any && what == 0)
                any->Owner().Destroy();
            else if (any && what < 15)
                any->SetActive(!any->Owner().IsActiveSelf());
            else if (const auto flight = world.Find<ShakeOnParticleHit>(); flight && what < 20)
                flight->Owner().Destroy();
            Frame(random.Below(30));
        };
        for (int step = 0; step < 40; ++step) {
            // Each pause has its counterpart: a granted claim is released by its flight, a refused
            // one by hand. One left over would freeze a counter and fail the checks at the end.
            earnings->TogglePause(&kinds->Coins, true);
            disturb();
            if (random.Below(4)) {
                serverSays(owned + 10);
                earnings->PlayEarning(Coins(10));
                ++claims;
            } else // refused
                earnings->TogglePause(&kinds->Coins, false);
            disturb();
        }
        Frame(300);
        EXPECT_EQ(std::pair(done, ended), std::pair(claims, claims));
        for (const Ref<TestCounter>& counter : counters)
            if (counter) {
                // Checked without a frame in between, so a counter that was switched off has to be
                // right as soon as it is back. owned is at most 100 + 40 * 10 = 500, so its text
                // has no thousands separator.
                counter->SetActive(true);
                EXPECT_FALSE(counter->Paused()) << counter->Name();
                EXPECT_EQ(Shown(counter->Name()), std::to_string(owned)) << counter->Name();
                EXPECT_EQ(counter->GetTransform().LocalScale(), Vec3(1));
            }
        root->DestroyNow();
    }
}

TEST_F(EarningTest, AFullCounterRefusesWhatTheServerHasCutOff) {
    struct Case {
        int shown, count, total;
        bool accepted;
    };
    // The counter holds 10. Particles are refused only if it is full and the count is 0 of a total
    // of 2; with room for one more, or with the whole total counted, all eight are taken.
    for (const Case& c : {Case{10, 0, 2, false}, Case{9, 0, 2, true}, Case{10, 2, 2, true}}) {
        ShowInjected(Counter("dice", "charges='true' _showMax='true'"));
        auto& dice = At<TestCounter>("dice");
        dice.SetCurrency(c.shown);
        EXPECT_EQ(Shown("dice"), std::to_string(c.shown) + "/10");
        earnings->PlayEarning({.earningKind = &kinds->Charges,
                               .count = c.count,
                               .sourceScreenPosition = Vec2(500),
                               .totalEarnedCount = c.total});
        Frame(150);
        EXPECT_EQ(std::pair(dice.taken, dice.refused), c.accepted ? std::pair(8, 0) : std::pair(0, 8));
        root->DestroyNow();
    }
}

TEST_F(EarningTest, ACounterThatIsShakenByManyStaysInItsPlace) {
    ShowInjected(Counter("dice", "charges='true'"));
    At<TestCounter>("dice").SetCurrency(10);
    // Flights start seven frames apart and overlap, so many shakes begin while another has the
    // counter out of place. If one took that for its home, the counter would drift and not end at
    // exactly (0, 0).
    for (int flight = 0; flight < 20; ++flight) {
        earnings->PlayEarning(
            {.earningKind = &kinds->Charges, .count = 0, .sourceScreenPosition = Vec2(500), .totalEarnedCount = 1});
        Frame(7);
    }
    Frame(150);
    EXPECT_GT(At<TestCounter>("dice").refused, 100);
    EXPECT_EQ(At<RectTransform>("dice").AnchoredPosition(), Vec2(0));
}

TEST_F(EarningTest, CountersWriteTheirAmounts) {
    ShowInjected(Counter("plain") + Counter("format", "_textFormatOverride='{0} of {1}' charges='true'"));
    auto& plain = At<TestCounter>("plain");
    plain.SetCurrency(1200000);
    // The colour is wrapped round the text as a tag without its alpha, and resetting must remove
    // the whole tag.
    plain.SetTextColor({1, 0, 0, 1});
    EXPECT_EQ(Shown("plain"), "<color=#FF0000>1,200,000</color>");
    plain.ResetTextColor();
    EXPECT_EQ(Shown("plain"), "1,200,000");
    // {0} is the amount and {1} the most the counter holds, which is 10 for charges.
    At<TestCounter>("format").SetCurrency(3);
    EXPECT_EQ(Shown("format"), "3 of 10");
}

TEST_F(EarningTest, APictureFliesAndBursts) {
    const auto item = scene.Instantiate<ImageBasedEarning>("UI/Earning/Item");
    std::string told;
    item->Show(
        Vec3(100, 100, 0), Vec3(900, 400, 0), [&] { told += "hit "; }, [&] { told += "done"; });
    // The hit falls between frames 120 and 140. The end follows within another 60, and by then the
    // picture has destroyed itself.
    Frame(120);
    EXPECT_EQ(told, "");
    Frame(20);
    EXPECT_EQ(told, "hit ");
    Frame(60);
    EXPECT_EQ(told, "hit done");
    EXPECT_FALSE(item);
}

// --- rewards

TEST_F(EarningTest, ARewardViewShowsWhatItIsGivenAndNothingOfWhatWasBefore) {
    using Reward = RewardView::Reward;
    ShowInjected("<Reward id='view'/>");
    auto& view = At<RewardView>("view");
    // Joins the names of the active kinds, a space after each, with the texts of the active
    // labels. A part left over from an earlier reward would therefore change the string.
    const auto seen = [&] {
        std::string parts;
        for (const Ref<Transform>& kind : view.GetTransform().FindChild("contents/Kinds")->Children())
            if (kind->Owner().IsActiveSelf())
                parts += kind->Owner().Name() + " ";
        for (const char* text : {"amount", "itemName"})
            if (const auto& label = At<Text>("view/contents/" + std::string(text)); label.Owner().IsActiveSelf())
                parts += label.GetText();
        return parts;
    };
    struct Case {
        std::function<void(Reward&)> fill;
        const char* seen;
        bool usable, flies;
    };
    // Edge cases: a single coin adds no amount to the name, and 0 coins count as no coins, so the
    // charges are shown. Tickets of the first two tiers are added, 2 + 3 = 5, the third tier has a
    // kind of its own, and a lucky box ticket shows nothing.
    const Case cases[] = {
        {[](Reward& r) { r.CoinReward.Edit().CoinAmount = 1500; }, "coins 1,500", false, true},
        {[](Reward& r) { r.CoinReward.Edit().CoinAmount = 1; }, "coins ", false, true},
        {[](Reward& r) { r.CollectableReward.Edit().CollectionId = "Emotes"; }, "item A gem", true, false},
        {[](Reward& r) { r.CoinReward.Edit().CoinAmount = 0, r.Charges = 3; }, "charges 3", false, true},
        {[](Reward& r) { r.ScratchcardTicketsByTiers[0] = 2, r.ScratchcardTicketsByTiers[1] = 3; }, "scratchcard 5",
         false, false},
        {[](Reward& r) { r.ScratchcardTicketsByTiers[2] = 4; }, "scratchcards 4", false, false},
        {[](Reward& r) { r.LuckyBoxTicketsByTiers[1] = 1; }, "", false, false},
    };
    // One view takes all rewards in turn and is not cleared in between, so each Set has to remove
    // what the last one showed.
    for (const Case& c : cases) {
        const auto reward = Shared<Reward>::New();
        c.fill(*reward);
        view.Set(reward);
        EXPECT_EQ(seen(), c.seen);
        EXPECT_EQ(view.GetComponent<Button>()->IsSelfInteractable(), c.usable) << c.seen;
        EXPECT_EQ(view.CanAnimateEarning(), c.flies) << c.seen;
    }
}

}
