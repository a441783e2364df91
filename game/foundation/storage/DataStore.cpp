/*
 * Holds typed values by key and saves them as one image, a CBOR table scrambled with XOR.
 * PersistentFileStore writes the image to a file and keeps the one before as a backup;
 * InMemoryDataStore keeps it in memory and can pass it to a plug. DataStoreService::Get chooses
 * between them and returns a store that has already loaded. Values, saved images and file writes
 * have locks of their own; InMemoryDataStore takes savedBytesLock before the others.
 */
#include "game/foundation/storage/DataStore.h"
#include "engine/core/Format.h"
#include "engine/storage/Files.h"
#include "game/foundation/storage/FileUtils.h"

#include <nlohmann/json.hpp>

namespace kivo {

namespace fs = std::filesystem;

namespace {

constexpr const char* codeword = "RummyTableAndItsDrawers";

std::atomic<bool> useInMemoryService = false;
std::mutex inMemoryBytesLock;
// Outlives the stores, so a second store for the same path finds what the first one saved.
std::map<std::string, std::string> inMemoryBytes;

class InMemoryDataStorePlug : public InMemoryDataStore::SaveLoadPlug {
public:
    explicit InMemoryDataStorePlug(std::string filePath)
        : filePath(std::move(filePath)) {}
    void Saved(const std::string& image) override {
        std::lock_guard guard(inMemoryBytesLock);
        inMemoryBytes[filePath] = image;
    }
    std::optional<std::string> Load() override {
        std::lock_guard guard(inMemoryBytesLock);
        const auto found = inMemoryBytes.find(filePath);
        return found == inMemoryBytes.end() ? std::nullopt : std::optional(found->second);
    }

private:
    std::string filePath;
};

}

void IDataStore::SetValue(const std::string& key, Value value) {
    std::lock_guard guard(valuesLock);
    values[key] = std::move(value);
}
void IDataStore::RemoveValue(const std::string& key) {
    std::lock_guard guard(valuesLock);
    values.erase(key);
}
std::optional<IDataStore::Value> IDataStore::GetValue(const std::string& key) const {
    std::lock_guard guard(valuesLock);
    const auto found = values.find(key);
    // A copy, because the map may change as soon as the lock is gone.
    return found == values.end() ? std::nullopt : std::optional(found->second);
}
void IDataStore::Clear() {
    std::lock_guard guard(valuesLock);
    values.clear();
}

std::string IDataStore::Image() const {
    nlohmann::json table = nlohmann::json::object();
    std::lock_guard guard(valuesLock);
    for (const auto& [key, value] : values)
        std::visit([&, &name = key](const auto& held) { table[name] = held; }, value);
    const std::vector<std::uint8_t> bytes = nlohmann::json::to_cbor(table);
    return XOR(codeword).Encrypt({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

void IDataStore::Restore(const std::string& scrambled) {
    const nlohmann::json table = nlohmann::json::from_cbor(XOR(codeword).Decrypt(scrambled));
    if (!table.is_object())
        throw std::runtime_error("the stored data are no table");
    // Filled aside and moved in at the end: if a value can't be read, the old values stay.
    std::map<std::string, Value> restored;
    // Integers are tested before numbers, as is_number holds for both; what is neither boolean,
    // number nor string throws.
    for (const auto& [key, value] : table.items())
        if (value.is_boolean())
            restored[key] = value.get<bool>();
        else if (value.is_number_integer())
            restored[key] = value.get<std::int64_t>();
        else if (value.is_number())
            restored[key] = value.get<double>();
        else
            restored[key] = value.get<std::string>();
    std::lock_guard guard(valuesLock);
    values = std::move(restored);
}

PersistentFileStore::PersistentFileStore(fs::path file)
    : filePath(std::move(file))
    , filePathBackup(filePath.string() + ".old") {
    Load();
}

// The file before becomes the backup by its new name alone, which needs no room: on a full disk it is what stays.
void PersistentFileStore::Write(const std::string& image) {
    // Save and the writer thread may come here together; rename and write must stay one step.
    std::lock_guard guard(writing);
    std::error_code ignored;
    fs::rename(filePath, filePathBackup, ignored); // none at the first save
    FileUtils::RetryWriteAllBytes(filePath, image, 5);
}

void PersistentFileStore::Save() {
    Write(Image());
}
void PersistentFileStore::SaveAsync() {
    writer.StartThread();
    // The image is taken now, on the calling thread, so later changes aren't in it. The job uses
    // this store, which has to live until it has run.
    writer.Queue([this, image = Image()] { Write(image); });
}

void PersistentFileStore::Load() {
    const std::string main = filePath.string(), backup = filePathBackup.string();
    std::error_code ignored;
    const bool hasBackup = fs::exists(filePathBackup, ignored);
    if (!fs::exists(filePath, ignored) && !hasBackup)
        return Clear();
    // A missing main file reads as empty text, which Restore refuses with an exception. That leads
    // to the backup, as after a save that was cut short behind the rename.
    const auto read = [&] { Restore(ReadFile(filePath).value_or("")); };
    try {
        return read();
    } catch (const std::exception& problem) {
        if (!hasBackup) {
            Log::Error(Format("Couldn't load {0} and got no backup: {1}", main, problem));
            return Clear();
        }
        Log::Warning(Format("Renaming the backup file to be the default file. {0} {1}", backup, main));
        // The backup takes the place of the main file; there is no second copy until the next save
        // makes one.
        fs::rename(filePathBackup, filePath, ignored);
        Log::Warning(Format("Couldn't load the main file, restored backup: {0}", problem));
    }
    try {
        read();
    } catch (const std::exception& problem) {
        Log::Error(Format("Couldn't load {0} after backup restore: {1}", main, problem));
        Clear();
    }
}

void InMemoryDataStore::Save() {
    const std::string image = Image();
    std::lock_guard guard(savedBytesLock);
    savedBytes = image;
    if (saveLoadPlug)
        saveLoadPlug->Saved(image);
}
void InMemoryDataStore::Load() {
    std::lock_guard guard(savedBytesLock);
    // Without an image from the plug the store falls back on its own last save; with neither, the
    // values stay as they are.
    if (std::optional<std::string> image = saveLoadPlug ? saveLoadPlug->Load() : std::nullopt)
        savedBytes = std::move(image);
    if (savedBytes)
        Restore(*savedBytes);
}

std::unique_ptr<IDataStore> DataStoreService::Get(const std::string& filePath) {
    if (!useInMemoryService)
        return std::make_unique<PersistentFileStore>(filePath);
    auto store = std::make_unique<InMemoryDataStore>(std::make_shared<InMemoryDataStorePlug>(filePath));
    // PersistentFileStore does this in its constructor.
    store->Load();
    return store;
}
void DataStoreService::SetUseInMemoryService(bool useInMemory) {
    useInMemoryService = useInMemory;
}
void DataStoreService::ResetInMemoryService() {
    std::lock_guard guard(inMemoryBytesLock);
    inMemoryBytes.clear();
}

std::string XOR::Scramble(std::string_view bytes) const {
    std::string scrambled(bytes);
    // Its own inverse: 0x61 ^ 0x52 is 0x33, and 0x33 ^ 0x52 is 0x61 again. The codeword repeats
    // and must not be empty, or the remainder would divide by zero.
    for (std::size_t i = 0; i < scrambled.size(); ++i)
        scrambled[i] ^= codeword[i % codeword.size()];
    return scrambled;
}
std::string XOR::Encrypt(std::string_view bytes) const {
    return std::string(signature) + Scramble(bytes);
}
std::string XOR::Decrypt(std::string_view bytes) const {
    // The signature stands unscrambled in front, so it can be checked before the rest is touched.
    if (!IsEncrypted(bytes))
        throw std::runtime_error("Signature mismatch");
    return Scramble(bytes.substr(signature.size()));
}

}
