#pragma once

namespace kivo {

class Container;

// Each binds the services of one feature that live as long as the program. They stand in features/, a file each.
// A feature's services for every scene join through SceneServices, those of one scene through that scene's installers.
namespace features {
void Foundation(Container& project);
void Content(Container& project);
void Sounds(Container& project);
void Interface(Container& project);
void Table(Container& project);
void Tutorial(Container& project);
}

void InstallFeatures(Container& project);

}
