#include "game/app/Features.h"

namespace kivo {

// In this order services are initialised and called in each frame.
void InstallFeatures(Container& project) {
    for (const auto install : {features::Foundation, features::Content, features::Sounds, features::Interface,
                               features::Table, features::Tutorial})
        install(project);
}

}
