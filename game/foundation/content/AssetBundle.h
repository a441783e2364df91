#pragma once
#include "engine/draw/Texture.h"
#include "game/foundation/content/WebContentLoader.h"

#include <future>

namespace kivo {

// A thing out of a bundle, under the path by which it was found.
struct BundleAsset {
    std::string name;
    std::shared_ptr<Texture> texture; // none for what is no picture
};

// Pictures and other files that are published together as one: a list of their names and lengths, then their bytes.
class AssetBundle {
public:
    struct File {
        std::string name; // in lower case, with its extension
        std::string_view bytes;
    };
    static std::string Pack(const std::vector<File>& files);
    // None for what isn't a whole bundle.
    static std::shared_ptr<AssetBundle> FromMemory(std::string name, ContentBytes bytes);

    const std::string& Name() const { return name; }
    const std::vector<File>& Files() const { return files; }
    bool Contains(std::string_view asset) const { return Find(asset) != nullptr; }

    // Pictures are unpacked beside the frames: wait until the answer is ready, then take it. Who asks while somebody
    // still shows the picture gets the same.
    std::future<PixelImage> Unpack(std::string_view asset) const;
    BundleAsset Take(std::string_view asset, std::future<PixelImage>& unpacked);

private:
    const File* Find(std::string_view asset) const;

    std::string name;
    ContentBytes bytes;
    std::vector<File> files;
    std::map<std::string, std::weak_ptr<Texture>, std::less<>> shown;
};

}
