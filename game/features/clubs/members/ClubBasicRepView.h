#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/player/contacts/club/ClubEmblem.h"
#include "protocol/records/shared/Club.h"

namespace kivo {

class FlagLoader;

// A club's name, emblem and flag, as far as the template has them. Without a club it stays as it is.
class ClubBasicRepView : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override;

    void Set(const Shared<DataMainServer::ClubService::BasicClubInfo>& club) { Show(club); }
    void Set(const Shared<DataMainServer::BasicUserClubInfoRep>& badge) { Show(badge); }

private:
    template <class Club> void Show(const Shared<Club>& club) {
        if (club)
            Show(club->ClubName, club->EmblemData, club->CountryCode);
    }
    void Show(const std::string& name, std::int64_t emblem, const std::string& country);

    FlagLoader* flags = nullptr;
    Ref<ClubEmblemImage> _emblem;
    Ref<Text> _clubNameText;
    Ref<Image> _flag;
};

}
