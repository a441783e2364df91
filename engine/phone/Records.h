#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace kivo {

// One flat JSON object. Values that are no texts keep their JSON form.
using Record = std::map<std::string, std::string>;

std::string ToJson(const Record& record);
Record FromJson(std::string_view text); // empty, with a line in the log, where the text is no object

// The phone's memory: small files below "phone" in the data folder, which a person may edit as well.
std::vector<Record> LoadRecords(const std::string& name);
void SaveRecords(const std::string& name, const std::vector<Record>& records);

}
