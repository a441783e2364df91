#pragma once
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <variant>

namespace kivo {

// Small values that stay from run to run: whole numbers, fractions and texts, one under each key. Everything is
// answered from memory; what changed reaches the disk with Save. What Save has answered true for survives the death of
// the process at any later moment. Of a damaged file everything readable stays, and the rest as an earlier run
// left it. Main thread only.
class Preferences {
public:
    static Preferences& Program(); // the program's own, in its data folder, opened at the first use

    explicit Preferences(std::filesystem::path file);
    ~Preferences(); // saves
    Preferences(const Preferences&) = delete;

    bool HasKey(std::string_view key) const { return values.contains(key); }

    // The fallback where the key is absent or holds a value of another kind.
    int GetInt(std::string_view key, int fallback = 0) const { return Get(key, fallback); }
    float GetFloat(std::string_view key, float fallback = 0) const { return Get(key, fallback); }
    std::string GetString(std::string_view key, std::string_view fallback = {}) const;

    void SetInt(std::string_view key, int value) { Set(key, value); }
    void SetFloat(std::string_view key, float value) { Set(key, value); }
    void SetString(std::string_view key, std::string_view value) { Set(key, std::string(value)); }

    void DeleteKey(std::string_view key);
    void DeleteAll();
    void Refresh(); // takes over what another program has saved in the file
    bool Save();    // false, with a line in the log, where the disk refuses; the next Save tries the same again

private:
    struct Database;
    struct Hash {
        using is_transparent = void;
        std::size_t operator()(std::string_view key) const { return std::hash<std::string_view>()(key); }
    };
    using Value = std::variant<std::monostate, int, float, std::string>; // none marks a deletion to be saved
    using Values = std::unordered_map<std::string, Value, Hash, std::equal_to<>>;

    template <class T> T Get(std::string_view key, T fallback) const {
        const auto found = values.find(key);
        const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
        return value ? *value : fallback;
    }
    void Set(std::string_view key, Value value);
    bool Open();
    void Adopt(Values stored);
    void KeepCopy();
    int Commit(); // answers the library's result
    bool StartAnew(std::size_t fromCopy);

    std::filesystem::path file;
    std::unique_ptr<Database> database;
    Values values, unsaved;
    bool clearFirst = false; // everything was deleted since the last Save
    bool isCopyOld = false;
    std::string problem; // why the file couldn't be opened
};

}
