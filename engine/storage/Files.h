#pragma once
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace kivo {

// The whole file, or nothing when it is missing or can't be read.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

// Writes under a temporary name beside the file and then takes its place: whoever reads sees the old content or the new
// one, whenever the program dies. Only the file's owner can read it. A failure is logged and leaves the old file as it
// was.
bool WriteFile(const std::filesystem::path& file, std::string_view bytes);

// One program at a time holds the lock of a file or folder; none while another does. A killed one gives it back.
std::shared_ptr<void> TryLock(const std::filesystem::path& place);

// A few bytes that the file system keeps beside a file's content, until the file is replaced. Some file systems keep
// none: then nothing is stored, and nothing answered.
void SetFileNote(const std::filesystem::path& file, const char* name, std::string_view value);
std::optional<std::string> FileNote(const std::filesystem::path& file, const char* name);

}
