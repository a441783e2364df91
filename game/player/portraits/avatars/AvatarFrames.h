#pragma once
#include "engine/core/Container.h"
#include "engine/draw/Sprite.h"

namespace kivo {

// The collection of frames, as far as those who show players need it.
class AvatarFrames {
public:
    struct Frame {
        int id;
        bool isUnlockedByDefault, canDropFromGiftbox;
    };

    void Inject(Container& c) { container = &c; }
    std::shared_ptr<Sprite> GetSprite(int frameId) const; // none for a frame that this version doesn't know
    std::vector<Frame> All() const;                       // by ascending id
    std::vector<std::shared_ptr<Sprite>> GetAllFrames() const;

private:
    Container* container = nullptr;
};

}
