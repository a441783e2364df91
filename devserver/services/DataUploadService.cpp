/*
 * Takes files from the game in three steps, stores them and serves them over HTTP. BeginUpload
 * hands out an id and a key, the upload page takes the bytes that come with them, and
 * FinalizeUpload passes those bytes to StoreFile and answers the lasting address. Running uploads
 * live in memory and are dropped after five minutes. Of the stored files, the list of names and
 * sizes is kept with the world, while the bytes sit on disk and in a memory cache. The list's
 * order decides what goes first when room runs out.
 */
#include "devserver/services/DataUploadService.h"

#include "devserver/Client.h"
#include "devserver/Pages.h"
#include "protocol/server/DataUploadService.h"

#include <filesystem>
#include <fstream>

namespace kivo::devserver {

namespace {

namespace upload_wire = DataMainServer::DataUploadService;

constexpr std::size_t largestStoredFile = 1 << 20, largestFileStore = 24 << 20;
constexpr double secondsForAnUpload = 300;
const std::string uploadFolder = "/files/";

// The world is packed twice a second, so only the list is a part of it. Each file is written once, into a folder beside
// the world's own.
struct StoredFileList {
    std::vector<std::pair<std::string, std::size_t>> files; // name and size, the oldest first
    KIVO_KEPT(StoredFileList, files)
};

struct StoredFileBytes {
    std::map<std::string, std::string> byName; // as far as they were needed since the start
};

// An empty path means that the world has no data file, and uploads then live in memory alone.
std::filesystem::path PlaceOfStoredFile(const World& world, const std::string& name) {
    return world.options.dataFile.empty() ? "" : world.options.dataFile + "-files/" + name;
}

void WriteStoredFile(const std::filesystem::path& place, const std::string& bytes) {
    std::filesystem::create_directories(place.parent_path());
    std::filesystem::permissions(place.parent_path(), std::filesystem::perms::owner_all);
    // The flush brings write errors out while the stream can still be tested; those met in the
    // destructor would go unnoticed.
    if (!(std::ofstream(place, std::ios::binary) << bytes << std::flush))
        throw std::runtime_error("the file can't be stored");
}

const std::string& BytesOfStoredFile(World& world, const std::string& name) {
    std::string& bytes = world.Get<StoredFileBytes>().byName[name];
    // Empty can stand for "not loaded yet" because StoreFile refuses empty files. A file that
    // can't be read stays empty and is tried again at the next call.
    if (bytes.empty()) {
        std::ifstream file(PlaceOfStoredFile(world, name), std::ios::binary);
        bytes.assign(std::istreambuf_iterator<char>(file), {});
    }
    return bytes;
}

struct RunningUploads {
    struct Upload {
        std::string userId, key, bytes, address;
    };
    std::map<std::string, Upload> byId;
};

class DataUploads : public Service<DevServer::MainServer::DataUploadServiceHandler> {
    upload_wire::BeginUploadRes BeginUpload(const upload_wire::BeginUploadReq&) override {
        World& world = GetWorld();
        const std::string id = World::NewId(), key = World::NewId();
        world.Get<RunningUploads>().byId[id] = {GetPlayer().Id(), key, {}, {}};
        // The time runs from here and isn't extended by the PUT or by FinalizeUpload. The id is
        // captured by value because this call is long over by then.
        world.schedule.Later(secondsForAnUpload, [&world, id] { world.Get<RunningUploads>().byId.erase(id); });

        upload_wire::BeginUploadRes answer;
        answer.ObjectUID = id;
        answer.PresignedURL = world.WebAddress("/upload?id=" + id + "&key=" + key);
        return answer;
    }

    // The game asks again when an answer gets lost.
    upload_wire::FinalizeUploadRes FinalizeUpload(const upload_wire::FinalizeUploadReq& request) override {
        auto& uploads = GetWorld().Get<RunningUploads>().byId;
        const auto found = uploads.find(request.ObjectUID);
        if (found == uploads.end() || found->second.userId != GetPlayer().Id())
            throw std::runtime_error("there is no such upload");
        // The address marks an upload as stored, so a repeated request gets the same address
        // instead of a second file. Without a PUT the bytes are empty and StoreFile throws.
        if (found->second.address.empty())
            found->second.address = StoreFile(GetWorld(), std::exchange(found->second.bytes, {}));
        upload_wire::FinalizeUploadRes answer;
        answer.FinalURL = found->second.address;
        return answer;
    }
};

const MainService<DataUploads> dataUploadsOffered;

const Page uploadPage("/upload", "takes the bytes of an upload by PUT", [](World& world, const HttpRequest& request) {
    auto& uploads = world.Get<RunningUploads>().byId;
    const auto found = uploads.find(QueryText(request, "id"));
    if (request.method != "PUT" || found == uploads.end() || found->second.key != QueryText(request, "key") ||
        !found->second.address.empty())
        return HttpReply{403, "not allowed\n"};
    if (request.body.size() > largestStoredFile)
        return HttpReply{413, "too large\n"};
    // Until the upload is finalized, a repeated PUT replaces the earlier bytes.
    found->second.bytes = request.body;
    return HttpReply{200, "taken\n"};
});

const AtStart renewPhotographs([](World& world) {
    for (const auto& player : world.Players())
        if (!player->rep.PictureURL.empty())
            RenewUploads(world, player->rep.PictureURL.Edit());
});

const Page filePage(uploadFolder, "what players have uploaded", [](World& world, const HttpRequest& request) {
    const std::string wanted = request.path.substr(request.path.rfind('/') + 1);
    // Only a name from the list leads to the disk, and the size must match too, so a file that is
    // missing or cut short gives 404.
    for (const auto& [name, size] : world.Get<StoredFileList>().files)
        if (name == wanted && BytesOfStoredFile(world, name).size() == size) {
            const std::string& bytes = BytesOfStoredFile(world, name);
            return HttpReply{200, bytes, bytes.starts_with("\xFF\xD8") ? "image/jpeg" : "application/octet-stream"};
        }
    return HttpReply{404, "there is no such file\n"};
});

}

std::string StoreFile(World& world, std::string bytes) {
    if (bytes.empty() || bytes.size() > largestStoredFile)
        throw std::runtime_error("the file is empty or too large");
    const std::string name = World::NewId();
    // The disk comes before the list: if writing throws, the list doesn't name a file that isn't
    // there.
    if (const std::filesystem::path place = PlaceOfStoredFile(world, name); !place.empty())
        WriteStoredFile(place, bytes);
    auto& files = world.Get<StoredFileList>().files;
    files.emplace_back(name, bytes.size());
    world.Get<StoredFileBytes>().byName[name] = std::move(bytes);

    const auto isWorn = [&](const auto& file) {
        return std::ranges::any_of(world.Players(), [&](const auto& player) {
            return player->rep.PictureURL.find(file.first) != std::string::npos;
        });
    };
    std::size_t total = 0;
    for (const auto& file : files)
        total += file.second;
    while (total > largestFileStore) {
        // The search leaves out the last entry, the file just added, and returns it when all older
        // ones are worn. With 24 full files stored, a 25th makes 25 MiB, and the oldest unworn one
        // goes.
        const auto oldest = std::find_if_not(files.begin(), files.end() - 1, isWorn);
        if (oldest == files.end() - 1) // the new one: photographs alone may take more room
            break;
        std::error_code ignored;
        std::filesystem::remove(PlaceOfStoredFile(world, oldest->first), ignored);
        world.Get<StoredFileBytes>().byName.erase(oldest->first);
        total -= oldest->second;
        files.erase(oldest);
    }
    return world.WebAddress(uploadFolder + name);
}

// Judges the form alone, not whether the file exists: one plain name must follow the folder, so an
// empty name, a leading dot or a further slash is refused.
bool IsUpload(const World& world, std::string_view address) {
    const std::string folder = world.WebAddress(uploadFolder);
    return address.starts_with(folder) && address.size() > folder.size() && address[folder.size()] != '.' &&
        address.find_first_of("/\\%?#", folder.size()) == address.npos;
}

// Replaces the part up to the end of the port's digits and leaves the path. Text without a local
// address, or with another path behind the port, stays as it is.
void RenewUploads(const World& world, std::string& text) {
    constexpr std::string_view anyPort = "http://127.0.0.1:";
    const std::size_t begin = text.find(anyPort);
    const std::size_t end =
        begin == text.npos ? text.npos : text.find_first_not_of("0123456789", begin + anyPort.size());
    if (end != text.npos && text.compare(end, uploadFolder.size(), uploadFolder) == 0)
        text.replace(begin, end - begin, world.WebAddress(""));
}

}
