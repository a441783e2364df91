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
    static bool SetBool(std::string_view key, bool value); // false where the back-end fails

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

// The program's stored preferences as they are.
class PlayerPrefsEngine : public KivoPlayerPrefs::IPlayerPrefs {
public:
    explicit PlayerPrefsEngine(Preferences& store = Preferences::Program())
        : store(store) {}

    void DeleteAll() override { store.DeleteAll(); }
    void DeleteKey(std::string_view key) override { store.DeleteKey(key); }
    float GetFloat(std::string_view key, float value) override { return store.GetFloat(key, value); }
    int GetInt(std::string_view key, int value) override { return store.GetInt(key, value); }
    std::string GetString(std::string_view key, std::string_view value) override { return store.GetString(key, value); }
    bool HasKey(std::string_view key) override { return store.HasKey(key); }
    void Save() override { store.Save(); }
    void SetFloat(std::string_view key, float value) override { store.SetFloat(key, value); }
    void SetInt(std::string_view key, int value) override { store.SetInt(key, value); }
    void SetString(std::string_view key, std::string_view value) override { store.SetString(key, value); }

private:
    Preferences& store;
};

// The same behind a prefix, which keeps the values of one environment apart from another's; deleting everything deletes
// those of all. The store itself answers from memory and writes only what changed.
class PlayerPrefsEngineCached : public PlayerPrefsEngine {
public:
    explicit PlayerPrefsEngineCached(std::string prefix = {}, Preferences& store = Preferences::Program())
        : PlayerPrefsEngine(store)
        , prefix(std::move(prefix)) {}

    std::string GetFinalKey(std::string_view key) const { return prefix + std::string(key); }

    void DeleteKey(std::string_view key) override { Base::DeleteKey(GetFinalKey(key)); }
    float GetFloat(std::string_view key, float value) override { return Base::GetFloat(GetFinalKey(key), value); }
    int GetInt(std::string_view key, int value) override { return Base::GetInt(GetFinalKey(key), value); }
    std::string GetString(std::string_view key, std::string_view value) override {
        return Base::GetString(GetFinalKey(key), value);
    }
    bool HasKey(std::string_view key) override { return Base::HasKey(GetFinalKey(key)); }
    void SetFloat(std::string_view key, float value) override { Base::SetFloat(GetFinalKey(key), value); }
    void SetInt(std::string_view key, int value) override { Base::SetInt(GetFinalKey(key), value); }
    void SetString(std::string_view key, std::string_view value) override { Base::SetString(GetFinalKey(key), value); }

private:
    using Base = PlayerPrefsEngine;
    std::string prefix;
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

protected:
    std::unordered_map<std::string, std::variant<int, float, std::string>> values;
};

// A browser's way: everything in one JSON text under one name, {"int": {…}, "string": {…}, "float": {…}}. Here that is
// a file in the data folder.
class PlayerPrefsWebGLLocalStorage : public PlayerPrefsInMemory {
public:
    explicit PlayerPrefsWebGLLocalStorage(std::string key);
    void DeleteAll() override {
        PlayerPrefsInMemory::DeleteAll();
        Save();
    }
    void Save() override;

private:
    std::filesystem::path file;
};

}
