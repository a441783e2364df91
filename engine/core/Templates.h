#pragma once
#include "engine/core/Content.h"
#include "engine/core/SceneObject.h"

namespace kivo {

// Screens and other objects that stand in files, one a file. How the files are written: see content/README.md.
class Templates {
public:
    // The sleeping original; copy it through Container::Instantiate. None, with a line in the log, if missing or
    // broken.
    static Ref<SceneObject> Load(std::string_view resource);
    static void ReadAhead(std::string_view resource); // for a later Load; files of other kinds stay unread
    static Ref<SceneObject> Parse(std::string_view xml, std::string_view name); // throws ContentError
    static void Forget(); // files are read anew; originals in use stay
    // Loads everything below the content folder. Answers what is wrong, a line a fault.
    static std::vector<std::string> CheckAll();
    // Files with this root element are read by another part of the engine, whose check throws for a broken one.
    static bool RegisterOther(const char* rootElement, void (*check)(const std::string& file));
};

// A field that names a template and loads it when first asked.
class TemplatePath {
public:
    TemplatePath() = default;
    explicit TemplatePath(std::string path)
        : path(std::move(path)) {}
    bool IsEmpty() const { return path.empty(); }
    const std::string& Path() const { return path; }
    Ref<SceneObject> Load() const { return IsEmpty() ? nullptr : Templates::Load(path); }

private:
    std::string path;
};
void ReadField(TemplatePath& field, const FieldSource& source);

// A record of settings in a file of its own, shared by everybody who asks for its path.
class Asset {
public:
    virtual ~Asset() = default;
    virtual void Describe(Fields& f) = 0;
    // Fills it from its file; for kinds that are more than a table of fields.
    virtual void Read(const FieldSource& source);
    const std::string& Path() const { return path; }
    std::string Name() const { return path.substr(path.rfind('/') + 1); }

    template <class T> static std::shared_ptr<T> Load(std::string_view resource) {
        return std::dynamic_pointer_cast<T>(LoadAny(resource));
    }
    // Every asset of this kind in a folder, in the order of their file names.
    template <class T> static std::vector<std::shared_ptr<T>> LoadAll(std::string_view folder) {
        std::vector<std::shared_ptr<T>> all;
        for (const std::string& resource : Content::List(folder, ".xml"))
            if (auto asset = Load<T>(resource))
                all.push_back(std::move(asset));
        return all;
    }
    static std::shared_ptr<Asset> LoadAny(std::string_view resource);
    static std::shared_ptr<Asset> Parse(std::string_view xml, std::string_view name); // throws ContentError
    static void Forget();
    static bool Register(const char* name, std::shared_ptr<Asset> (*create)());

private:
    std::string path;
};

// A field that shares a settings file: named by its path, or written in place as an element of its own. Using none
// throws.
template <class T> class AssetRef {
public:
    AssetRef() = default;
    AssetRef(std::nullptr_t) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> AssetRef(std::shared_ptr<U> asset)
        : asset(std::move(asset)) {}

    explicit operator bool() const { return asset != nullptr; }
    T* operator->() const {
        if (!asset)
            throw NullReference(typeid(T));
        return asset.get();
    }
    T& operator*() const { return *operator->(); }
    const std::shared_ptr<T>& Shared() const { return asset; }
    friend bool operator==(const AssetRef&, const AssetRef&) = default;

private:
    std::shared_ptr<T> asset;
};

template <class T> void ReadField(AssetRef<T>& field, const FieldSource& source) {
    const std::string path(source.Text());
    if (path.empty() && source.ChildNames().empty()) {
        field = nullptr;
        return;
    }
    auto asset = path.empty() ? std::make_shared<T>() : Asset::Load<T>(path);
    if (!asset)
        source.Fail("there are no such settings: " + path);
    if (path.empty())
        asset->Read(source);
    field = std::move(asset);
}

}

// Makes a kind of settings file known by its root element. Stands in the source file, inside the class's namespace.
#define KIVO_ASSET(Class)                                                                                              \
    [[maybe_unused]] static const bool registered##Class =                                                             \
        ::kivo::Asset::Register(#Class, []() -> std::shared_ptr<::kivo::Asset> { return std::make_shared<Class>(); });
