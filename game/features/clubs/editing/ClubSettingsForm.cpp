/*
 * Lets the player set a club's description, entry rules, emblem, country and officer powers.
 * ClubSettingsForm keeps no copy of the club: Set spreads a record over the widgets, the player
 * changes them, and Settings and OfficerPowers gather what the widgets show at that time. Emblem
 * and country are picked in two dialogs, which hand their result to a callback when the player
 * confirms and then close. The form sends nothing to the server itself; its owner hears of a
 * chosen emblem through OnEmblemChosen.
 */
#include "game/features/clubs/editing/ClubSettingsForm.h"

#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "game/features/clubs/members/CopiedRows.h"
#include "game/features/clubs/members/OwnClub.h"
#include "game/foundation/helpers/Numbers.h"
#include "game/foundation/logging/LogUtil.h"
#include "game/localization/Translator.h"
#include "game/net/MainServerConnection.h"
#include "game/player/portraits/countries/CountryList.h"
#include "game/player/portraits/countries/FlagLoader.h"
#include "game/services/account/UserRepStorage.h"
#include "game/ui/dialogs/DialogManager.h"
#include "protocol/clients/UserService.h"

namespace kivo {

class EmblemSelectionDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("_emblemTemplate", _emblemTemplate)("_confirmButton", _confirmButton)("_chargesText", _chargesText)(
            "_chargesRoot", _chargesRoot);
    }
    void Inject(Container& c) override {
        container = &c;
        c(dialog, emblems);
    }

    // The price is only shown here, and a price of 0 hides it; charging is left to the caller.
    void Set(std::int64_t price, std::int64_t initial, Callback<std::int64_t> onEmblemSelected) {
        _chargesRoot->SetActive(price > 0);
        _chargesText->SetText(GameUtil::FormatChips(price));
        _confirmButton->SetInteractable(false);
        for (const std::int64_t data : emblems->GetAllPossibleImageDatas()) {
            const Ref<Toggle> choice = choices.Add(*container, _emblemTemplate);
            choice->GetComponentInChildren<ClubEmblemImage>(true)->Set(data);
            choice->OnChanged(this, [this, data, group = choice->Group()](bool on) {
                // A toggle that goes off reports that too. It is ignored, or a switch from one
                // emblem to another could overwrite the new choice with the old one.
                if (!on)
                    return;
                selected = data;
                group->allowSwitchOff = false; // from now on there is always a choice
                _confirmButton->SetInteractable(true);
            });
            // The listener must be attached before this, so that it hears of the initial emblem.
            // With images 3, 5 and 8 and an initial 5, the second toggle goes on, `selected`
            // becomes 5 and the player may confirm at once. If no image matches, the button stays
            // off until one is picked.
            choice->SetOn(data == initial);
        }
        _confirmButton->OnClick(this, [this, onEmblemSelected] {
            onEmblemSelected(selected);
            dialog->CloseDialog();
        });
    }

private:
    Container* container = nullptr;
    Ref<IDialog> dialog;
    ClubEmblemProvider* emblems = nullptr;
    Ref<Toggle> _emblemTemplate;
    Ref<Button> _confirmButton;
    Ref<Text> _chargesText;
    Ref<SceneObject> _chargesRoot;
    CopiedRows choices;
    std::int64_t selected = 0;
};
KIVO_COMPONENT(EmblemSelectionDialog)

class CountrySelectDialog : public KivoBehaviour {
public:
    void Describe(Fields& f) override {
        f("countries", countries)("acceptButton", acceptButton)("autoDetectButton", autoDetectButton)("loadingSpinner",
                                                                                                      loadingSpinner);
    }
    void Inject(Container& c) override { c(dialog, mainServer, user); }

    // Only keeps the values. Start puts them to use, so Set has to come first.
    void Set(std::string code, Callback<const std::string&> onSelected, std::optional<std::string> worldText) {
        initialCode = std::move(code);
        worldName = std::move(worldText);
        _onCountryCodeSelected = std::move(onSelected);
    }

    void Start() override {
        // The world's row is selected for a moment because Selected() is how the dialog gets hold
        // of it for renaming. Its flag and code are handed back unchanged.
        countries->MarkItemAsSelected(ClubCountryChoice::World, false);
        if (const Ref<CountryListItem> world = countries->Selected(); world && worldName)
            world->SetCountryItem(world->FlagSprite(), *worldName, world->CountryCode());
        countries->MarkItemAsSelected(initialCode, true);
        countries->MarkItemAsSelected(countries->SelectedCode(), false); // still the world if that code has no row
        autoDetectButton->OnClick(this, [this] { countries->MarkItemAsSelected(autoDetectedCountry, true); });
        acceptButton->OnClick(this, [this] {
            // The callback is taken out of its field before it runs, so a second press can't run
            // it again.
            std::exchange(_onCountryCodeSelected, nullptr)(countries->SelectedCode());
            dialog->CloseDialog();
        });
        // Asked for as soon as the dialog starts, not on a press. A failure falls back on the
        // country in the player's own record, so the spinner goes away in both cases.
        mainServer->UserService->GetCountryCodeByIp(DataMainServer::User::GetCountryCodeByIpReq())
            .SetTarget(this)
            .OnComplete([this](const DataMainServer::User::GetCountryCodeByIpRes& answer) {
                Detected(answer.CountryCode2Chars);
            })
            .OnFailed([this] {
                LogUtil::LogError("Failed to get country code by IP.");
                Detected(user->UserRepData()->CountryCode);
            });
    }

private:
    void Detected(const std::string& code) {
        autoDetectedCountry = code;
        Tween::Fade(loadingSpinner, 0, 0.3f).OnComplete(this, [this] { loadingSpinner->SetActive(false); });
    }

    Ref<IDialog> dialog;
    Ref<MainServerConnection> mainServer;
    UserRepStorage* user = nullptr;
    Ref<CountryList> countries;
    Ref<Button> acceptButton, autoDetectButton;
    Ref<CanvasGroup> loadingSpinner;
    std::string initialCode, autoDetectedCountry;
    std::optional<std::string> worldName;
    Callback<const std::string&> _onCountryCodeSelected;
};
KIVO_COMPONENT(CountrySelectDialog)

KIVO_COMPONENT(ClubCountryChoice)
KIVO_COMPONENT(ClubSettingsForm)

void ClubCountryChoice::Describe(Fields& f) {
    f("flag", flag)("countryText", countryText)("worldTextKey", worldTextKey)("Choose", &ClubCountryChoice::Choose);
}

void ClubCountryChoice::Inject(Container& c) {
    c(dialogManager, flags);
}

static std::optional<std::string> WorldText(const std::string& key) {
    return key.empty() ? std::nullopt : std::optional(Translator::T(key));
}

// Every code for which the loader names the world's flag is stored as World, so Code() gives one
// value for all of them, and the flag and the name agree.
void ClubCountryChoice::Set(const std::string& countryCode) {
    code = FlagLoader::FlagName(countryCode) == FlagLoader::WorldFlag ? World : countryCode;
    flag->SetSprite(flags->GetFlag(code));
    countryText->SetText(CountryNameFinder::GetCountryNameInEnglish(code, WorldText(worldTextKey)));
}

// The choice comes back through Set, so it is normalised like any other code, and flag, text and
// code change together.
void ClubCountryChoice::Choose() {
    dialogManager->CreateDialog<CountrySelectDialog>("UI/CountrySelectDialog")
        ->Set(code, {this, &ClubCountryChoice::Set}, WorldText(worldTextKey));
}

void ClubSettingsForm::Describe(Fields& f) {
    f("_descriptionInput", _descriptionInput)("_minimumPlayerLevelInput", _minimumPlayerLevelInput)("_country",
                                                                                                    _country);
    f("_selectedEmblemImage", _selectedEmblemImage)("_officerPowersInvite", _officerPowersInvite);
    f("_officerPowersExpel", _officerPowersExpel)("_clubTypeOpen", _clubTypeOpen)("_clubTypeInviteOnly",
                                                                                  _clubTypeInviteOnly);
    f("ChooseEmblem", &ClubSettingsForm::ChooseEmblem);
}

void ClubSettingsForm::Inject(Container& c) {
    c(dialogManager);
}

// The description goes into its field as it was written, not in display order: it will be sent back.
void ClubSettingsForm::Set(const ClubWire::BasicClubInfo& club, Rank officerPowers) {
    // Rank is one value, not a set of flags, so the rank with both powers has to be counted for
    // each of the two toggles.
    const bool both = officerPowers == Rank::Officer_InvitesExpels,
               open = club.MemberAquireMethod == ClubWire::MemberAquireMethod::Join;
    _descriptionInput->SetText(club.Description);
    _minimumPlayerLevelInput->SetText(std::to_string(std::max<int>(0, club.MinRequiredLevelToJoinOrRequestInv)));
    _selectedEmblemImage->Set(club.EmblemData);
    _country->Set(club.CountryCode);
    _officerPowersInvite->SetOn(both || officerPowers == Rank::Officer_Invites);
    _officerPowersExpel->SetOn(both || officerPowers == Rank::Officer_Expels);
    (open ? _clubTypeOpen : _clubTypeInviteOnly)->SetOn(true);
    (open ? _clubTypeInviteOnly : _clubTypeOpen)->SetOn(false);
}

ClubWire::BasicClubInfo ClubSettingsForm::Settings() const {
    ClubWire::BasicClubInfo club;
    club.Description = _descriptionInput->GetText();
    // An empty field, or one that holds no number, counts as level 0, which is also the lowest
    // that Set shows.
    club.MinRequiredLevelToJoinOrRequestInv = ParseNumber<int>(_minimumPlayerLevelInput->GetText()).value_or(0);
    club.EmblemData = _selectedEmblemImage->Data();
    club.CountryCode = _country->Code();
    club.MemberAquireMethod =
        _clubTypeOpen->IsOn() ? ClubWire::MemberAquireMethod::Join : ClubWire::MemberAquireMethod::RequestInvitation;
    return club;
}

ClubSettingsForm::Rank ClubSettingsForm::OfficerPowers() const {
    // The first index is the invite toggle, the second the expel toggle, each 0 or 1. Invite on
    // and expel off gives [1][0], which is Officer_Invites; this is the reverse of what Set does
    // with the rank.
    constexpr Rank byInviteAndExpel[2][2] = {{Rank::Officer, Rank::Officer_Expels},
                                             {Rank::Officer_Invites, Rank::Officer_InvitesExpels}};
    return byInviteAndExpel[_officerPowersInvite->IsOn()][_officerPowersExpel->IsOn()];
}

void ClubSettingsForm::ChooseEmblem() {
    dialogManager->CreateDialog<EmblemSelectionDialog>("UI/EmblemSelectionDialog")
        ->Set(EmblemPrice, _selectedEmblemImage->Data(), {this, [this](std::int64_t data) {
                                                              // The image is set before the event is raised, so a
                                                              // listener that asks Settings() gets the new emblem.
                                                              // Confirming the same emblem again raises the event
                                                              // too.
                                                              _selectedEmblemImage->Set(data);
                                                              OnEmblemChosen.Raise();
                                                          }});
}

}
