#pragma once
#include "engine/storage/Preferences.h"
#include "protocol/NetworkUtil.h"

namespace kivo {

// The small values that the game keeps on the device, by key. A value of another kind under the key counts as absent.
// Nothing reaches the disk before Save. Main thread only.
class KivoPlayerPrefs {
public:
    class IPlayerPrefs {
    public:
        virtual ~IPlayerPrefs() = default;
        virtual void DeleteAll() = 0;
        virtual void DeleteKey(std::string_view key) = 0;
        virtual float GetFloat(std::string_view key, float defaultValue = 0) = 0;
        virtual int GetInt(std::string_view key, int defaultValue = 0) = 0;
        virtual std::string GetString(std::string_view key, std::string_view defaultValue = {}) = 0;
        virtual bool HasKey(std::string_view key) = 0;
        virtual void Save() = 0;
        virtual void SetFloat(std::string_view key, float value) = 0;
        virtual void SetInt(std::string_view key, int value) = 0;
        virtual void SetString(std::string_view key, std::string_view value) = 0;
    };

    static void SetImplementation(std::shared_ptr<IPlayerPrefs> implNew); // none brings the program's own back

    static void DeleteAll() { Impl().DeleteAll(); }
    static void DeleteKey(std::string_view key) { Impl().DeleteKey(key); }
    static bool HasKey(std::string_view key) { return Impl().HasKey(key); }
    static void Save() { Impl().Save(); }

    static float GetFloat(std::string_view key, float defaultValue = 0) { return Impl().GetFloat(key, defaultValue); }
    static int GetInt(std::string_view key, int defaultValue = 0) { return Impl().GetInt(key, defaultValue); }
    static std::string GetString(std::string_view key, std::string_view defaultValue = {}) {
        return Impl().GetString(key, defaultValue);
    }
    static bool GetBool(std::string_view key, bool defaultValue = false) { return GetInt(key, defaultValue) == 1; }
    static std::optional<std::string> TryGetString(std::string_view key) {
        return HasKey(key) ? std::optional(GetString(key)) : std::nullopt;
    }

    static void SetFloat(std::string_view key, float value) { Impl().SetFloat(key, value); }
    static void SetInt(std::string_view key, int value) { Impl().SetInt(key, value); }
    static void SetString(std::string_view key, std::string_view value) { Impl().SetString(key, value); }
    static void SetBool(std::string_view key, bool value) { SetInt(key, value); }

    // Entries of up to 255 UTF-16 units; one that is longer is refused with a line in the log, and nothing is stored.
    static bool SetStringArray(std::string_view key, const std::vector<std::string>& entries);
    static std::vector<std::string> GetStringArray(std::string_view key); // empty where there is none to read
    static std::vector<std::string> GetStringArray(std::string_view key, std::string_view defaultValue,
                                                   std::size_t defaultSize);

    static void SetThrift(std::string_view key, const wire::Record& data);
    template <class T> static Shared<T> GetThrift(std::string_view key) { // none where there is none to read
        auto record = Shared<T>::New();
        return ReadThrift(key, *record) ? record : nullptr;
    }

private:
    static IPlayerPrefs& Impl();
    static bool ReadThrift(std::string_view key, wire::Record& record);
};

// The program's stored preferences, which answer from memory. A prefix keeps the values of one environment apart from
// another's; deleting everything deletes those of all.
class PlayerPrefsEngineCached : public KivoPlayerPrefs::IPlayerPrefs {
public:
    explicit PlayerPrefsEngineCached(std::string prefix = {}, Preferences& store = Preferences::Program())
        : prefix(std::move(prefix))
        , store(store) {}

    std::string GetFinalKey(std::string_view key) const { return prefix + std::string(key); }

    void DeleteAll() override { store.DeleteAll(); }
    void DeleteKey(std::string_view key) override { store.DeleteKey(GetFinalKey(key)); }
    float GetFloat(std::string_view key, float value) override { return store.GetFloat(GetFinalKey(key), value); }
    int GetInt(std::string_view key, int value) override { return store.GetInt(GetFinalKey(key), value); }
    std::string GetString(std::string_view key, std::string_view value) override {
        return store.GetString(GetFinalKey(key), value);
    }
    bool HasKey(std::string_view key) override { return store.HasKey(GetFinalKey(key)); }
    void Save() override { store.Save(); }
    void SetFloat(std::string_view key, float value) override { store.SetFloat(GetFinalKey(key), value); }
    void SetInt(std::string_view key, int value) override { store.SetInt(GetFinalKey(key), value); }
    void SetString(std::string_view key, std::string_view value) override { store.SetString(GetFinalKey(key), value); }

private:
    std::string prefix;
    Preferences& store;
};

// Forgets everything with the run.
class PlayerPrefsInMemory : public KivoPlayerPrefs::IPlayerPrefs {
public:
    void DeleteAll() override { values.clear(); }
    void DeleteKey(std::string_view key) override { values.erase(std::string(key)); }
    float GetFloat(std::string_view key, float value) override { return Get(key, value); }
    int GetInt(std::string_view key, int value) override { return Get(key, value); }
    std::string GetString(std::string_view key, std::string_view value) override {
        return Get(key, std::string(value));
    }
    bool HasKey(std::string_view key) override { return values.contains(std::string(key)); }
    void Save() override {}
    void SetFloat(std::string_view key, float value) override { values[std::string(key)] = value; }
    void SetInt(std::string_view key, int value) override { values[std::string(key)] = value; }
    void SetString(std::string_view key, std::string_view value) override {
        values[std::string(key)] = std::string(value);
    }

private:
    template <class T> T Get(std::string_view key, T fallback) const {
        const auto found = values.find(std::string(key));
        const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
        return value ? *value : fallback;
    }
    std::unordered_map<std::string, std::variant<int, float, std::string>> values;
};

}
