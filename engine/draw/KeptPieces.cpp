/*
 * Keeps the pieces of a picture by size and clears out those long unseen. Tidying spans two calls
 * of EndFrame: the first changes Round, so that holders of corners ask again for what they show,
 * and the second releases what has gone unasked. Find marks a piece as asked for.
 */
#include "engine/draw/KeptPieces.h"
#include "engine/core/Time.h"
#include "engine/draw/Gl.h"

#include <unordered_set>

namespace kivo {

namespace {

std::unordered_set<KeptPieces*>& AllKept() {
    static auto& all = *new std::unordered_set<KeptPieces*>; // sprites outlive everything else
    return all;
}

struct {
    std::uint32_t rounds = 0;
    std::int64_t begunAt = 0;
    bool isRunning = false, isAnythingNew = false;
} tidying;

}

KeptPieces::KeptPieces() {
    AllKept().insert(this);
}

KeptPieces::~KeptPieces() {
    AllKept().erase(this);
    if (GraphicsContext())
        ForgetAskedBefore(std::numeric_limits<std::int64_t>::max());
}

std::map<int, KeptPieces::Kept>& KeptPieces::Current() {
    // After a new generation the old places no longer count, so they are dropped without being
    // released.
    if (std::exchange(generation, Atlas::Generation()) != Atlas::Generation())
        sizes.clear();
    return sizes;
}

const AtlasPiece* KeptPieces::Find(int least, int most) {
    // Takes the smallest size that is large enough. Current comes first, as it may empty the map.
    const auto found = Current().lower_bound(least);
    if (found == sizes.end() || found->first > most)
        return nullptr;
    found->second.askedAt = Time::Frame();
    return &found->second.piece;
}

const AtlasPiece* KeptPieces::Nearest(int side) {
    if (Current().empty())
        return nullptr;
    // With sizes 32, 64 and 128, a side of 50 finds 64 and a side of 300 finds 128.
    return Find(std::min(side, sizes.rbegin()->first), std::numeric_limits<int>::max());
}

const AtlasPiece& KeptPieces::Keep(int side, AtlasPiece piece) {
    tidying.isAnythingNew = true;
    // If the side is already there, the earlier piece stays and is returned.
    return Current().emplace(side, Kept{std::move(piece), Time::Frame()}).first->second.piece;
}

void KeptPieces::ForgetOwnTextures() {
    std::erase_if(sizes, [](const auto& size) { return size.second.piece.texture != nullptr; });
}

void KeptPieces::ForgetAskedBefore(std::int64_t frame) {
    std::erase_if(Current(), [frame](const auto& size) {
        if (size.second.askedAt < frame)
            Atlas::Release(size.second.piece);
        return size.second.askedAt < frame;
    });
}

std::uint32_t KeptPieces::Round() {
    return Atlas::Generation() + tidying.rounds;
}

void KeptPieces::EndFrame() {
    constexpr std::int64_t pause = 60, outOfSight = 180; // frames
    if (std::exchange(tidying.isRunning, false)) {
        // Begun at frame 1000 and ended at 1001, this releases what was last asked for before
        // frame 821.
        for (KeptPieces* pieces : AllKept())
            pieces->ForgetAskedBefore(std::min(tidying.begunAt, Time::Frame() - outOfSight));
    } else if (tidying.isAnythingNew && Atlas::IsCrowded() && Time::Frame() > tidying.begunAt + pause) {
        tidying = {tidying.rounds + 1, Time::Frame(), true, false};
    }
}

}
