#pragma once

namespace kivo {

class ApplicationQuit {
public:
    static void Quit(); // saves first; nothing happens in a browser or while the automatic tester runs
};

}
