#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "game/player/contacts/club/ClubEmblem.h"
#include "protocol/records/shared/Club.h"

namespace kivo {

class DialogManager;
class FlagLoader;

// A button that shows a country and lets the player choose another.
class ClubCountryChoice : public KivoBehaviour {
public:
    static constexpr const char* World = "??";

    void Describe(Fields& f) override;
    void Inject(Container& c) override;

    void Set(const std::string& countryCode);
    const std::string& Code() const { return code; }
    void Choose();

private:
    Ref<DialogManager> dialogManager;
    FlagLoader* flags = nullptr;
    Ref<Image> flag;
    Ref<Text> countryText;
    std::string worldTextKey; // what the whole world is called here
    std::string code = World;
};

// What founding a club and changing one have in common.
class ClubSettingsForm : public KivoBehaviour {
public:
    using Rank = DataMainServer::ClubService::ClubMemberRank;

    void Describe(Fields& f) override;
    void Inject(Container& c) override;

    void Set(const DataMainServer::ClubService::BasicClubInfo& club, Rank officerPowers);
    DataMainServer::ClubService::BasicClubInfo Settings() const; // all but id, name and rank
    Rank OfficerPowers() const;
    void ChooseEmblem();

    std::int64_t EmblemPrice = 0; // as the choice of emblems names it
    Event<> OnEmblemChosen;

private:
    Ref<DialogManager> dialogManager;
    Ref<InputField> _descriptionInput, _minimumPlayerLevelInput;
    Ref<ClubEmblemImage> _selectedEmblemImage;
    Ref<Toggle> _officerPowersInvite, _officerPowersExpel, _clubTypeOpen, _clubTypeInviteOnly;
    Ref<ClubCountryChoice> _country;
};

}
