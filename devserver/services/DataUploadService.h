#pragma once
#include "devserver/World.h"

namespace kivo::devserver {

// Keeps a picture or a recording and answers the address at which anybody can fetch it. Throws for one that is empty or
// larger than a megabyte. When the store is full, the oldest files go, but never the photographs that players wear.
std::string StoreFile(World& world, std::string bytes);

bool IsUpload(const World& world, std::string_view address); // whether an uploaded file may lie there

// An address names the port of the run that gave it out. Where one is kept, this puts the present port in its place.
void RenewUploads(const World& world, std::string& text);

}
