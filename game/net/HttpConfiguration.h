#pragma once

namespace kivo {

class HttpConfiguration {
public:
    // Connections check certificates and limit themselves; what is left is to choose the TLS implementation.
    static void ConfigureKivoDefaults();

    // False on devices that are known to need the platform's own TLS. Without a second implementation, as here, the
    // answer changes nothing but the log.
    static bool DetermineUseAlternateSSL();
};

}
