/*
 * Fills the page with made-up players, rewards and tooltip options, and counts presses. Start
 * hands the page itself to the player's tooltip as the provider of options, so GetOptions supplies
 * the two buttons. It then shows the winners and builds the prize pages from one template.
 */
#include "tests/play/catalogue/pages/ButtonsShowroom.h"
#include "game/localization/LocText.h"
#include "game/ui/lists/KivoScrollSnap.h"

namespace kivo {

KIVO_COMPONENT(ButtonsShowroom)
KIVO_COMPONENT(ShowroomPlayer)

using Reward = DataMainServer::ClaimableReward::Reward;

void ButtonsShowroom::Describe(Fields& f) {
    f("player", player)("dimmed", dimmed)("countdown", countdown)("presses", presses)("winners", winners);
    f("prizes", prizes)("prize", prize);
    f("Allow", &ButtonsShowroom::Allow)("StartCountdown", &ButtonsShowroom::StartCountdown);
    f("CountPress", &ButtonsShowroom::CountPress);
}

static Shared<Reward> Coins(std::int64_t amount) {
    const auto reward = Shared<Reward>::New();
    reward->CoinReward.Edit().CoinAmount = amount;
    return reward;
}

void ButtonsShowroom::Start() {
    player->Set(Ref<ITooltipOptionProvider>(this), "Magdalena");

    static constexpr const char* names[] = {"Magdalena", "Konstantin", "Aoife"};
    // The three names repeat if the scene has more winners, while the pictures count on from
    // Avatar_2. The first winner gets 25000 coins, the third an empty reward, and the others a
    // single coin, so the views show large, missing and smallest amounts.
    for (std::size_t i = 0; i < winners.size(); ++i) {
        const auto user = Shared<DataMainServer::UserRep>::New();
        user->Name = names[i % std::size(names)];
        user->AvatarData = "People/Avatar_" + std::to_string(i + 2);
        winners[i]->Show(user, i == 2 ? Shared<Reward>() : Coins(i == 0 ? 25000 : 1));
    }

    std::vector<DynamicPageFiller::TemplateWithInitialization> items;
    // Each setup function keeps its own copy of the amount, as it outlives this loop.
    for (const int amount : {1, 500, 1, 12500, 75000, 1})
        items.push_back({prize, [amount](const Ref<SceneObject>& item) {
                             item->GetComponent<RewardViewBase>()->Set(Coins(amount));
                         }});
    prizes->SpawnItems(items);
    // The snapping collects its pages from the children, so this comes after SpawnItems.
    const auto pages = prizes->GetComponent<KivoScrollSnapBase>();
    pages->InitialiseChildObjectsFromScene();
    pages->UpdateLayout();
}

TooltipWithOptions::Options ButtonsShowroom::GetOptions() {
    using Color = OptionButtonItem::ButtonColor;
    return {{Color::Green, {}, LocText::PLAY_WITH_FRIEND()}, {Color::Red, {}, LocText::CLOSE_BUTTON()}};
}

void ButtonsShowroom::CountPress() {
    presses.SetText(std::to_string(++pressCount));
}

// Without a user, the name and picture stay as they were. Both switches are ignored here.
void ShowroomPlayer::Set(const Shared<DataMainServer::UserRep>& user, bool, bool) {
    if (!user)
        return;
    playerName->SetText(user->Name);
    picture->SetSprite(Sprite::Load(user->AvatarData));
}

}
