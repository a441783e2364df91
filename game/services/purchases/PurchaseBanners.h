#pragma once

namespace kivo {

// What the player is told of a purchase that didn't go through, in place of all other banners.
struct PurchaseBanners {
    static void Failed();
    static void Pending();
};

}
