/*
 * Packs files into one string and reads them back: a mark, the number of files, a name and a
 * length for each, then the contents in the same order. Reading copies the names only; the
 * contents stay views into the shared bytes, which the bundle therefore keeps. For a picture,
 * Unpack decodes in another thread and Take makes the texture, remembered only as long as somebody
 * holds it.
 */
#include "game/foundation/content/AssetBundle.h"
#include "engine/draw/Pictures.h"

namespace kivo {

static constexpr std::string_view beginning = "KivoBundle1\n";

// Numbers are 64 bits, the lowest byte first.
static void Write(std::string& to, std::uint64_t number) {
    // 300 becomes the bytes 44 and 1, then six zeros, as 300 = 1 * 256 + 44.
    for (int shift = 0; shift < 64; shift += 8)
        to += static_cast<char>(number >> shift & 255);
}

// Takes a piece off the front; where too little is left, the view stays as it was.
static std::optional<std::string_view> Cut(std::string_view& from, std::uint64_t length) {
    if (from.size() < length)
        return std::nullopt;
    const std::string_view piece = from.substr(0, length);
    from.remove_prefix(length);
    return piece;
}

static std::optional<std::uint64_t> ReadNumber(std::string_view& from) {
    const auto bytes = Cut(from, 8);
    if (!bytes)
        return std::nullopt;
    std::uint64_t number = 0;
    for (int i = 7; i >= 0; --i)
        number = number << 8 | static_cast<unsigned char>((*bytes)[static_cast<std::size_t>(i)]);
    return number;
}

std::string AssetBundle::Pack(const std::vector<File>& files) {
    std::string bundle(beginning);
    Write(bundle, files.size());
    for (const File& file : files) {
        Write(bundle, file.name.size());
        bundle += file.name;
        Write(bundle, file.bytes.size());
    }
    for (const File& file : files)
        bundle += file.bytes;
    return bundle;
}

std::shared_ptr<AssetBundle> AssetBundle::FromMemory(std::string name, ContentBytes bytes) {
    std::string_view rest = *bytes;
    // Data shorter than the mark gives no piece, which is unequal too.
    if (Cut(rest, beginning.size()) != beginning)
        return nullptr;
    const auto count = ReadNumber(rest);
    if (!count)
        return nullptr;

    const auto bundle = std::make_shared<AssetBundle>();
    std::vector<std::uint64_t> lengths;
    // The count isn't used to reserve memory: one that is too large ends at the first entry that
    // can't be read.
    for (std::uint64_t i = 0; i < *count; ++i) {
        const auto nameLength = ReadNumber(rest);
        const auto fileName = nameLength ? Cut(rest, *nameLength) : std::nullopt;
        const auto length = fileName ? ReadNumber(rest) : std::nullopt;
        if (!length)
            return nullptr;
        bundle->files.push_back({std::string(*fileName), {}});
        lengths.push_back(*length);
    }
    for (std::size_t i = 0; i < lengths.size(); ++i) {
        const auto content = Cut(rest, lengths[i]);
        if (!content)
            return nullptr;
        bundle->files[i].bytes = *content;
    }
    bundle->name = std::move(name);
    bundle->bytes = std::move(bytes);
    return bundle;
}

const AssetBundle::File* AssetBundle::Find(std::string_view asset) const {
    const auto found = std::find_if(files.begin(), files.end(), [&](const File& file) { return file.name == asset; });
    return found == files.end() ? nullptr : &*found;
}

std::future<PixelImage> AssetBundle::Unpack(std::string_view asset) const {
    const auto known = shown.find(asset);
    const File* file = Find(asset);
    // An invalid future means that there is nothing to wait for: the asset isn't here, or its
    // texture is still in use.
    if (!file || (known != shown.end() && !known->second.expired()))
        return {};
    // The copy of the shared bytes keeps the view valid while the thread works, even if the bundle
    // goes.
    return std::async(std::launch::async, [all = bytes, picture = file->bytes] { return DecodePicture(picture); });
}

BundleAsset AssetBundle::Take(std::string_view asset, std::future<PixelImage>& unpacked) {
    std::weak_ptr<Texture>& known = shown[std::string(asset)];
    std::shared_ptr<Texture> texture = known.lock();
    if (!texture && unpacked.valid())
        known = texture = Texture::FromImage(unpacked.get());
    return {std::string(asset), std::move(texture)};
}

}
