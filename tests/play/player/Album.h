#pragma once
#include <string>
#include <vector>

namespace kivo::play {

// With KIVO_ALBUM=FOLDER every journey leaves pictures there, and lines in report.txt about what looks wrong.
// KIVO_SIZE=1440x1080 is the window's size, KIVO_LANGUAGE=de the player's language. With KIVO_SURVEY=1 the window is
// also made 4:3 and 21:9 at every new screen, and there are pictures only of what is wrong.
namespace album {

bool IsWanted();
bool TakesPictures();
// The first picture of a name in this journey stays, unless it is taken again.
void Shoot(const std::string& name, bool again = false);
void Remark(const std::string& line);   // into the report
std::vector<std::string> RawTextKeys(); // that stand on the screen
std::vector<std::string> Blemishes();   // texts that leave their box, buttons outside the window

}

}
