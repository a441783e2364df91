#pragma once
#include "engine/core/Container.h"
#include "engine/ui/Image.h"
#include "game/foundation/behaviours/KivoBehaviour.h"
#include "game/foundation/content/DelayedAssets.h"

namespace kivo {

class SpriteWithId : public Asset {
public:
    void Describe(Fields& f) override;
    int Id() const { return _id; }
    std::shared_ptr<Sprite> MainSprite() const { return _mainSpriteProxy.Load<Sprite>(); }

private:
    int _id = 0;
    DelayedAsset _mainSpriteProxy;
};

// The emblems in content/clubemblems. A club names one by the first eight binary digits of its emblem data; the one
// with the lowest id stands for all that are unknown, and can't be chosen.
class ClubEmblemProvider {
public:
    using Emblem = std::shared_ptr<SpriteWithId>;

    std::shared_ptr<Sprite> GetMainSprite(std::int64_t emblemData);
    std::int64_t GetRandomData(std::string_view seed);    // the same for the same seed
    std::vector<std::int64_t> GetAllPossibleImageDatas(); // ascending
    const std::vector<Emblem>& Emblems();
    const Emblem& Default();
    static std::string GetNBitsAsString(std::int64_t data, std::size_t start, std::size_t count);

private:
    void TryLoadAllEmblems();
    std::vector<Emblem> _emblems;
    Emblem _defaultEmblem;
};

// <ClubEmblem id="emblem" size="128 128"/>, then emblem->Set(club->EmblemData).
class ClubEmblemImage : public KivoBehaviour {
public:
    void Describe(Fields& f) override;
    void Inject(Container& c) override { c(provider); }

    void Set(std::int64_t emblemData);
    void SetRandom(std::string_view seed) { Set(provider->GetRandomData(seed)); }
    std::int64_t Data() const { return data; }

private:
    ClubEmblemProvider* provider = nullptr;
    Ref<Image> _img; // the one beside it unless the template names another
    std::int64_t data = 0;
};

}
