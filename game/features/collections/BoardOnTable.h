#pragma once
#include "engine/core/Container.h"

namespace kivo {

// Lays the player's board on the card table, under the piles. Only its owner sees it.
class BoardOnTable : public Initializable, public Mortal {
public:
    void Inject(Container& c) { scene = &c; }
    void Initialize() override;

private:
    Container* scene = nullptr;
};

}
