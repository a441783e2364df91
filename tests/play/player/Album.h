#pragma once
#include "engine/core/Math.h"

#include <string>
#include <vector>

namespace kivo::play {

// With KIVO_ALBUM=FOLDER every journey leaves pictures there, and lines in three files: what looks wrong (report.txt),
// what buttons there are and which are pressed (buttons.txt), and after which touch of which journey a screen appears
// (contents.txt). KIVO_SIZE=1440x1080 is the window's size, KIVO_LANGUAGE=de the player's language.
// With KIVO_SURVEY=1 the window is also made 4:3 and 21:9 at every new screen, and there are pictures only of what is
// wrong. KIVO_SURVEY=0 leaves all looking out: there are only buttons.txt and contents.txt.
namespace album {

bool IsWanted();
bool TakesPictures();
// The first picture of a name in this journey stays, unless it is taken again.
void Shoot(const std::string& name, bool again = false);
void KeepPicture(const std::string& name); // of what a test has laid out: nothing on it is examined
void NotePlayer(bool isNewcomer);
void NoteTouch(Vec2 at);
void Remark(const std::string& line);   // into the report
std::vector<std::string> RawTextKeys(); // that stand on the screen
std::vector<std::string> Blemishes();   // texts without room or too small to read, covered buttons and titles

}

}
