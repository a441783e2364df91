#pragma once
#include <filesystem>

namespace kivo {

// Where the program keeps what is its own.
class DataFolder {
public:
    // What stays from run to run: the folder that was chosen, else $KIVO_DATA, else "kivo" in the user's data folder
    // ($XDG_DATA_HOME). It exists when this returns, closed to other users. Where nothing can be made the program runs
    // on a temporary folder and forgets everything afterwards.
    static const std::filesystem::path& Persistent();

    // What the program is delivered with besides its content, such as packed bundles.
    static const std::filesystem::path& Streaming();

    static void Choose(std::filesystem::path persistent); // before the first use; tests choose a folder of their own
    static void ChooseStreaming(std::filesystem::path folder);
};

}
