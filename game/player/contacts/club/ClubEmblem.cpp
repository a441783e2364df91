/*
 * Finds the sprite for a club's emblem data and hands it to an image. The emblems are loaded at
 * the first question and sorted by id, and the lowest is taken out as the default; that is why the
 * lookups go through Emblems() or Default() before they touch the list. ClubEmblemImage keeps the
 * data it was given, so that it can be read back.
 */
#include "game/player/contacts/club/ClubEmblem.h"

#include "game/foundation/logging/LogUtil.h"

#include <bitset>

namespace kivo {

KIVO_ASSET(SpriteWithId)
KIVO_COMPONENT(ClubEmblemImage)

void SpriteWithId::Describe(Fields& f) {
    f("_id", _id).Required()("_mainSpriteProxy", _mainSpriteProxy).Required();
}

void ClubEmblemProvider::TryLoadAllEmblems() {
    // The default doubles as the sign that loading is done; without a single emblem, at(0) below
    // throws.
    if (_defaultEmblem)
        return;
    _emblems = Asset::LoadAll<SpriteWithId>("ClubEmblems");
    std::ranges::sort(_emblems, {}, &SpriteWithId::Id);
    _defaultEmblem = _emblems.at(0);
    _emblems.erase(_emblems.begin());
    for (int id = 1; id < std::ssize(_emblems); ++id)
        if (const auto count = std::ranges::count(_emblems, id, &SpriteWithId::Id); count != 1)
            LogUtil::Log_OnlyDebugBuilds("Expected 1 emblem with id {0}, got {1}.", id, static_cast<int>(count));
}

const std::vector<ClubEmblemProvider::Emblem>& ClubEmblemProvider::Emblems() {
    TryLoadAllEmblems();
    return _emblems;
}

const ClubEmblemProvider::Emblem& ClubEmblemProvider::Default() {
    TryLoadAllEmblems();
    return _defaultEmblem;
}

// Digits count from the highest set bit, not from bit 63: 643 is 1010000011, so its first eight
// are 10100000, or 160. Shorter numbers come whole, 5 as 101, and 0 as a single 0, so stoi in
// GetMainSprite has a digit to read.
std::string ClubEmblemProvider::GetNBitsAsString(std::int64_t data, std::size_t start, std::size_t count) {
    const std::string all = std::bitset<64>(static_cast<std::uint64_t>(data)).to_string();
    return all.substr(std::min(std::min(all.find('1'), all.size() - 1) + start, all.size()), count);
}

std::shared_ptr<Sprite> ClubEmblemProvider::GetMainSprite(std::int64_t emblemData) {
    const int id = std::stoi(GetNBitsAsString(emblemData, 0, 8), nullptr, 2);
    if (const auto found = std::ranges::find(Emblems(), id, &SpriteWithId::Id); found != _emblems.end())
        return (*found)->MainSprite();
    if (id != 0)
        LogUtil::LogWarning_OnlyDebugBuilds("Emblem with id {0} was not found.", id);
    return Default()->MainSprite();
}

std::int64_t ClubEmblemProvider::GetRandomData(std::string_view seed) {
    const std::size_t count = Emblems().size();
    return _emblems.at(std::hash<std::string_view>()(seed) % std::max<std::size_t>(count, 1))->Id();
}

// An id from 1 to 255 has at most eight binary digits and so is valid emblem data as it stands.
std::vector<std::int64_t> ClubEmblemProvider::GetAllPossibleImageDatas() {
    std::vector<std::int64_t> all;
    for (const Emblem& emblem : Emblems())
        all.push_back(emblem->Id());
    return all;
}

void ClubEmblemImage::Describe(Fields& f) {
    f("_img", _img);
}

void ClubEmblemImage::Set(std::int64_t emblemData) {
    data = emblemData;
    (_img ? _img : GetComponent<Image>())->SetSprite(provider->GetMainSprite(data));
}

}
