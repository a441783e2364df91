/*
 * Turns flat records into JSON text and back, and keeps lists of them in files. Reading never
 * throws on malformed JSON: what can't be used comes out empty with a line in the log.
 */
#include "engine/phone/Records.h"
#include "engine/core/Log.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Files.h"

#include <nlohmann/json.hpp>

namespace kivo {

using Json = nlohmann::json;

static Record Flatten(const Json& object) {
    Record record;
    // A number 4.99 becomes the text "4.99", and a nested object becomes its JSON text, which
    // FromJson can take apart in turn. Anything but an object gives an empty record.
    if (object.is_object())
        for (const auto& [name, value] : object.items())
            record[name] = value.is_string() ? value.get<std::string>() : value.dump();
    return record;
}

static std::filesystem::path FileOf(const std::string& name) {
    return DataFolder::Persistent() / "phone" / (name + ".json");
}

// Texts may hold bytes that are no characters: what players write is not checked here.
static std::string Write(const Json& value, int indent) {
    // Invalid UTF-8 is written as the replacement character; the library's default would throw. An
    // indent of -1 puts everything on one line.
    return value.dump(indent, ' ', false, Json::error_handler_t::replace);
}

std::string ToJson(const Record& record) {
    return Write(Json(record), -1);
}

Record FromJson(std::string_view text) {
    const Json object = Json::parse(text, nullptr, false);
    if (!object.is_object())
        Log::Warning("A text that should be a JSON object is none");
    return Flatten(object);
}

std::vector<Record> LoadRecords(const std::string& name) {
    const auto text = ReadFile(FileOf(name));
    if (!text)
        return {};
    const Json list = Json::parse(*text, nullptr, false);
    if (!list.is_array() && !list.is_object()) {
        Log::Warning("Not readable and left out: " + FileOf(name).string());
        return {};
    }
    std::vector<Record> records;
    // A lone object counts as a list of one, so a file with a single record needs no brackets.
    if (list.is_object())
        records.push_back(Flatten(list));
    else
        for (const Json& object : list)
            records.push_back(Flatten(object));
    return records;
}

void SaveRecords(const std::string& name, const std::vector<Record>& records) {
    // An empty list is written as [], which replaces what the file held before.
    WriteFile(FileOf(name), Write(Json(records), 2) + "\n");
}

}
