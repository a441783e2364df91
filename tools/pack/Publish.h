#pragma once
#include <filesystem>
#include <string>

namespace kivo {

// Packs what lies below a folder of the content into bundles, one for each folder that holds files, and publishes them:
// the bundles, then "catalog.json", then "catalog.json.hash". Bundles of the last time that are no more go. Answers how
// many there are; throws where something can't be read or written.
std::size_t PublishBundles(const std::filesystem::path& content, const std::string& bundlesPath,
                           const std::filesystem::path& target);

}
