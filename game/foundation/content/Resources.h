#pragma once
#include "engine/core/Format.h"
#include "engine/core/Templates.h"
#include "engine/core/TypeText.h"

#include <filesystem>
#include <map>

namespace kivo {

// A resource of the content folder, of whatever kind: a Sprite, an AudioClip, settings, a template (SceneObject) or a
// component on a template's root. Nothing where there is none of that kind.
template <class T> auto LoadResource(const std::string& path) {
    if constexpr (std::is_base_of_v<Asset, T>)
        return Asset::Load<T>(path);
    else if constexpr (std::is_same_v<SceneObject, T>)
        return Templates::Load(path);
    else if constexpr (std::is_base_of_v<Component, T>) {
        const Ref<SceneObject> object = Templates::Load(path);
        return object ? object->GetComponent<T>() : Ref<T>();
    } else
        return T::Load(path);
}
template <class T> using ResourceOf = decltype(LoadResource<T>(std::string()));

// The resources below one folder, each bound to a key and kept from its first use until it is released.
template <class Key, class T> class ResourceLoader {
public:
    using Resource = ResourceOf<T>;

    explicit ResourceLoader(std::string pathToResources) // nothing is put between it and the file names
        : pathToResources(std::move(pathToResources)) {}

    void Bind(const Key& key, std::string filename) {
        if (!filenames.emplace(key, std::move(filename)).second)
            throw std::invalid_argument(Format("The key '{0}' is bound already.", key));
    }
    void Unbind(const Key& key) { filenames.erase(key); } // what is loaded stays
    void Rebind(const Key& key, std::string filename) { filenames.insert_or_assign(key, std::move(filename)); }
    bool IsBound(const Key& key) const { return filenames.contains(key); }

    // These throw where there is no such resource.
    void Preload(const Key& key) { Get(key); }
    void PreloadAll() {
        for (const auto& [key, filename] : filenames)
            Get(key);
    }
    Resource Get(const Key& key) {
        const auto known = cache.find(key);
        return known == cache.end() ? Load(key) : known->second;
    }
    std::vector<Resource> GetAll() {
        PreloadAll();
        std::vector<Resource> all;
        for (const auto& [key, resource] : cache)
            all.push_back(resource);
        return all;
    }
    bool Release(const Key& key) { return cache.erase(key) > 0; }
    void ReleaseAll() { cache.clear(); }

private:
    Resource Load(const Key& key) {
        std::string path;
        if (const auto filename = filenames.find(key); filename != filenames.end())
            path = pathToResources + filename->second;
        else
            Log::Error(Format("No binding for key '{0}' found.", key));
        if (const Resource resource = path.empty() ? Resource() : LoadResource<T>(path))
            return cache[key] = resource;
        const std::string problem = Format("Failed to load resource with key '{0}' of type '{1}' at path '{2}'.", key,
                                           TypeText(typeid(T)), path);
        Log::Error(problem);
        throw std::filesystem::filesystem_error(problem, path,
                                                std::make_error_code(std::errc::no_such_file_or_directory));
    }

    std::string pathToResources;
    std::map<Key, std::string> filenames;
    std::map<Key, Resource> cache;
};

}
