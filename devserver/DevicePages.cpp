/*
 * Defines three pages: one tells callers their address, one switches between the two addresses
 * that it can tell, and one redirects a short link with its code. The first two share the
 * PublicAddress that the world holds.
 */
#include "devserver/Pages.h"

// What a device asks of the makers' web site.
namespace kivo::devserver {

namespace {

struct PublicAddress {
    bool isOffice = false;
};

const Page publicAddress("/ip", "the caller's public address", [](World& world, const HttpRequest&) {
    return HttpReply{200, world.Get<PublicAddress>().isOffice ? "203.0.113.10\n" : "198.51.100.7\n"};
});

const Page office("/debug/office", "games that start from now on are in the makers' office: ?inside=0 or 1",
                  [](World& world, const HttpRequest& request) {
                      world.Get<PublicAddress>().isOffice = QueryNumber(request, "inside", 1) != 0;
                  });

const Page shortPromoLink("/s/", "a short link that leads to the promo code behind the slash",
                          [](World& world, const HttpRequest& request) {
                              std::string code = request.path.substr(3);
                              // "/s/AB-12" ends as AB12. The path is already decoded, so without
                              // this a code could bring another parameter or a line break into the
                              // location.
                              std::erase_if(code, [](unsigned char c) { return !std::isalnum(c); });
                              return HttpReply{
                                  .status = 302, .body = {}, .location = world.WebAddress("/ip?promocode=" + code)};
                          });

}

}
