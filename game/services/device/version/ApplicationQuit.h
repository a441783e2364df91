#pragma once

namespace kivo {

class ApplicationQuit {
public:
    static inline bool Prevented = false; // while the monkey tester runs

    static void Quit(); // saves first; a page in a browser can't end itself
};

}
