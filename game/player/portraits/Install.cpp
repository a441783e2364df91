/*
 * Registers the services for avatars, frames, flags and made-up profiles, and adapts them to the
 * picture interface of the card table. The adapter holds no pictures itself: it finds the frame
 * that belongs to an image and passes the work to the injected services. Most services live in the
 * project container, the made-up profiles in that of their scene, and a log-in step fills in an
 * avatar where there is none.
 */
#include "engine/core/SceneServices.h"
#include "game/localization/Translator.h"
#include "game/net/LoginSteps.h"
#include "game/player/portraits/avatars/AvatarFrames.h"
#include "game/player/portraits/avatars/AvatarPictureRenderManager.h"
#include "game/player/portraits/avatars/FacebookPictureUpdater.h"
#include "game/player/portraits/avatars/PlayerAvatarService.h"
#include "game/player/portraits/countries/FlagLoader.h"
#include "game/player/portraits/invented/FakeProfiles.h"
#include "game/player/portraits/invented/FakeUserRep.h"
#include "game/table/interfaces/PlayerServices.h"

namespace kivo {

// Faces and flags as the card table asks for them.
class TablePlayerPictures : public IPlayerPictures {
public:
    // All three are borrowed from the container and must be there before the table asks for a
    // picture.
    void Inject(Container& c) { c(avatars, flags, randomAvatars); }

    // The table's pictures stand in the part "Avatar": in a mask, with the frame beside that.
    void ShowAvatar(const Ref<Image>& target, const Shared<DataMainServer::UserRep>& user) override {
        // From the image one step up to the mask, and one more to the part that holds both mask
        // and frame. If either is missing, or no child is called "frame", the avatar is drawn
        // without one.
        const Transform* mask = target->GetTransform().Parent();
        const Transform* frame = mask && mask->Parent() ? mask->Parent()->FindChild("frame") : nullptr;
        avatars->SetAvatarImage(target, user, {}, false, frame ? frame->GetComponent<Image>() : nullptr);
    }
    void ShowFlag(const Ref<Image>& target, const std::string& countryCode) override {
        target->SetSprite(flags->GetFlag(countryCode));
    }
    std::string RandomAvatar(const std::string& seed) override {
        // Without a seed the face is left to chance and may be a man's or a woman's; with one, a
        // man's is asked for.
        return seed.empty() ? randomAvatars->GetRandom() : randomAvatars->GetRandomMale(seed);
    }
    std::string RandomMaleName() override {
        const std::string& language = Translator::Instance().CurrentLanguage();
        const std::vector<std::string> known = FakeUserName::CountriesWeHaveDataFor();
        // The player's language serves as the country code here. If there are no names for it,
        // "us" stands in, so the name always comes from a listed country or from that one.
        return FakeUserName::RandomMale(std::ranges::find(known, language) != known.end() ? language : "us");
    }

private:
    AvatarPictureRenderManager* avatars = nullptr;
    FlagLoader* flags = nullptr;
    AvatarImageProvider* randomAvatars = nullptr;
};

}

namespace kivo::install {

void Portraits(Container& project) {
    // The catalogue comes from an asset, not from a constructor; the parser and the image provider
    // below both read from it.
    project.Bind<AvatarData>().From(Asset::Load<AvatarData>(AvatarData::resource));
    project.Bind<AvatarDataParser>().Eager();
    project.Bind<AvatarImageProvider>();
    project.Bind<AvatarFrames>();
    project.Bind<AvatarTextureRenderer>().Eager();
    project.Bind<PlayerAvatarService>();
    project.Bind<AvatarPictureRenderManager>().FromTemplate("Avatar/AvatarPictureRenderManager").Eager();
    project.Bind<AvatarPictureLoggedInUserCacher>();
    project.Bind<AvatarFreshAccount>();
    project.Bind<FacebookPictureUpdater>();
    project.Bind<FlagLoader>().Eager();
    project.Bind<CountryNameFinder>().Eager();
    project.Bind<FakeUserRep>();
    // Bound under the interface, so the table needs to know nothing of the services behind it.
    project.Bind<TablePlayerPictures>().As<IPlayerPictures>();

    // The log-in answer isn't used; the step acts on the account alone.
    OnLogin<AvatarFreshAccount>(
        project, 16, [](AvatarFreshAccount& fresh, const AuthenticateRes&) { fresh.SetRandomAvatarIfEmpty(); });
    // Registered with the scene's container, not the project's, so each of the two belongs to its
    // own scene.
    ForScene(project, "MainMenu", [](Container& scene) { scene.Bind<MainMenuFakeProfile>(); });
    ForScene(project, "Game", [](Container& scene) { scene.Bind<GameFakeProfileDataStorage>(); });
}

}
