#include "devserver/clubs/Clubs.h"
#include "devserver/store/Products.h"

namespace kivo::devserver {

static const Seller shields([](Sale& sale) {
    if (sale.declared.ClubClashShields > 0)
        AddShields(sale.player, 1); // one for the price, whatever a game declares
});

}
