#pragma once
#include "game/foundation/behaviours/SequentialActionRunnner.h"

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <variant>

namespace kivo {

// A small table of named values that is saved as a whole. From any thread.
class IDataStore {
public:
    using Value = std::variant<bool, std::int64_t, double, std::string>;

    virtual ~IDataStore() = default;
    virtual void Save() = 0;
    virtual void SaveAsync() = 0; // on a thread of its own, saves in their order
    virtual void Load() = 0;

    void SetValue(const std::string& key, Value value);
    void RemoveValue(const std::string& key);
    bool HasValue(const std::string& key) const { return GetValue(key).has_value(); }
    std::optional<Value> GetValue(const std::string& key) const;
    void Clear();

protected:
    std::string Image() const;                  // scrambled
    void Restore(const std::string& scrambled); // throws for what is no image

private:
    mutable std::mutex valuesLock;
    std::map<std::string, Value> values;
};

// In one file, with the one before it beside it ("….old"). A damaged or missing file gives way to that.
class PersistentFileStore : public IDataStore {
public:
    explicit PersistentFileStore(std::filesystem::path file);
    void Save() override;
    void SaveAsync() override;
    void Load() override;

private:
    void Write(const std::string& image);
    std::filesystem::path filePath, filePathBackup;
    std::mutex writing;
    SequentialActionRunnner writer;
};

// The same without a file. What is saved outlives the store where a plug takes it over.
class InMemoryDataStore : public IDataStore {
public:
    class SaveLoadPlug {
    public:
        virtual ~SaveLoadPlug() = default;
        virtual void Saved(const std::string& image) = 0;
        virtual std::optional<std::string> Load() = 0;
    };
    explicit InMemoryDataStore(std::shared_ptr<SaveLoadPlug> saveLoadPlug = {})
        : saveLoadPlug(std::move(saveLoadPlug)) {}
    void Save() override;
    void SaveAsync() override { Save(); }
    void Load() override; // throws where the image is damaged

private:
    std::mutex savedBytesLock;
    std::optional<std::string> savedBytes;
    std::shared_ptr<SaveLoadPlug> saveLoadPlug;
};

// Picks the kind of store. In memory, images stay by path until the program ends.
class DataStoreService {
public:
    static std::unique_ptr<IDataStore> Get(const std::string& filePath);
    static void SetUseInMemoryService(bool useInMemory);
    static void ResetInMemoryService();
};

// Keeps curious eyes off a file; no protection. A signature, then every byte xor the codeword.
class XOR {
public:
    explicit XOR(std::string codeword)
        : codeword(std::move(codeword)) {}
    std::string Encrypt(std::string_view bytes) const;
    std::string Decrypt(std::string_view bytes) const; // throws "Signature mismatch"
    static bool IsEncrypted(std::string_view bytes) { return bytes.starts_with(signature); }

private:
    static constexpr std::string_view signature = "KIVOENC";
    std::string Scramble(std::string_view bytes) const;
    std::string codeword;
};

}
