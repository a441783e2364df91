/*
 * Loads templates and settings files by resource name and keeps what was read, so that later
 * requests share one object. Both ways run alike: look in the map, read the file, parse it, and
 * store the result only once it is complete. The root element decides the kind of a file, by way
 * of tables that other source files fill through the Register functions. The maps are shared
 * without a lock, so calls must not overlap between threads.
 */
#include "engine/core/Templates.h"
#include "engine/core/TemplateReader.h"

#include <set>

namespace kivo {

namespace {

std::map<std::string, Ref<SceneObject>, std::less<>>& Originals() {
    // Never ends: originals refer to themselves, and what they hold may be gone when the program closes.
    static auto& loaded = *new std::map<std::string, Ref<SceneObject>, std::less<>>;
    return loaded;
}

std::map<std::string, std::shared_ptr<Asset>, std::less<>>& Assets() {
    static std::map<std::string, std::shared_ptr<Asset>, std::less<>> loaded;
    return loaded;
}

using MakeAsset = std::shared_ptr<Asset> (*)();
// Built at the first call, so a Register that runs while the program's statics are still being set
// up finds it ready, whatever the order of the source files.
std::map<std::string, MakeAsset, std::less<>>& AssetKinds() {
    static std::map<std::string, MakeAsset, std::less<>> kinds;
    return kinds;
}

std::set<std::string, std::less<>> loading; // a template that contains itself would never end

// Goes around the map of originals and lets errors through to the caller. If a holds b and b asks
// for a again, the name a is still in the set, so the third call throws instead of going deeper.
Ref<SceneObject> ReadFile(std::string_view resource) {
    const std::string file = Content::FileOf(resource, ".xml");
    if (!loading.emplace(resource).second)
        throw ContentError(file + ": contains itself");
    // Takes the name out again on return and on an exception alike; otherwise a file that failed
    // once would later count as containing itself. It stands after the check, so a refused inner
    // call leaves the outer call's entry alone.
    struct Done {
        std::string_view resource;
        ~Done() { loading.erase(loading.find(resource)); }
    } done{resource};
    return Templates::Parse(Content::ReadText(file), file);
}

}

Ref<SceneObject> Templates::Parse(std::string_view xml, std::string_view name) {
    return TemplateReader(xml, name).ReadTemplate();
}

// However its folders are written.
static std::string NameOnDisk(std::string_view resource) {
    std::string name(resource);
    // Lowers the folders only: "UI/Shop/BuyButton" becomes "ui/shop/BuyButton". Without a slash,
    // npos + 1 wraps to 0, the range is empty and the name stays as it is.
    std::transform(name.begin(), name.begin() + static_cast<std::ptrdiff_t>(name.rfind('/') + 1), name.begin(),
                   [](unsigned char letter) { return static_cast<char>(std::tolower(letter)); });
    return name;
}

Ref<SceneObject> Templates::Load(std::string_view wanted) {
    const std::string resource = NameOnDisk(wanted);
    const auto known = Originals().find(resource);
    if (known != Originals().end())
        return known->second;
    // Stays null if the file is missing or reading it throws. Nothing is stored then, so the next
    // Load tries again.
    Ref<SceneObject> object;
    if (!Content::Exists(resource, ".xml"))
        Log::Error("there is no template " + std::string(wanted));
    else
        Guard("loading a template", [&] { object = ReadFile(resource); });
    if (object) { // named like its resource, without folders
        object->SetName(resource.substr(resource.rfind('/') + 1));
        Originals().emplace(resource, object);
    }
    return object;
}

void Templates::Forget() {
    Originals().clear();
}

static auto& OtherKinds() {
    static std::map<std::string, void (*)(const std::string&), std::less<>> kinds;
    return kinds;
}
// The first check for a root element stays; a second one for the same name is dropped and answered
// with false.
bool Templates::RegisterOther(const char* rootElement, void (*check)(const std::string& file)) {
    return OtherKinds().emplace(rootElement, check).second;
}

static bool IsOfOtherKind(const TemplateReader& reader) {
    const std::string_view root = reader.RootElement().name();
    return OtherKinds().contains(root) || AssetKinds().contains(root);
}

void Templates::ReadAhead(std::string_view resource) {
    if (Originals().contains(NameOnDisk(resource)))
        return;
    const std::string file = Content::FileOf(resource, ".xml");
    Guard("reading ahead", [&] {
        // This reader serves only to learn the root element. No objects are made from it, and Load
        // reads the file afresh.
        if (!IsOfOtherKind(TemplateReader(Content::ReadText(file), file)))
            Load(resource);
    });
}

std::vector<std::string> Templates::CheckAll() {
    std::vector<std::string> faults;
    for (const std::string& resource : Content::List("", ".xml", true)) {
        const std::string file = Content::FileOf(resource, ".xml");
        // Caught file by file, so a broken one adds its line and the rest are still checked. Only
        // the first fault of a file is told, because the exception ends its reading.
        try {
            const std::string text = Content::ReadText(file);
            TemplateReader reader(text, file);
            if (const auto other = OtherKinds().find(reader.RootElement().name()); other != OtherKinds().end())
                other->second(file);
            else if (AssetKinds().contains(reader.RootElement().name()))
                Asset::Parse(text, file);
            else
                ReadFile(resource);
        } catch (const std::exception& problem) {
            faults.emplace_back(problem.what());
        }
    }
    return faults;
}

// Only checks that the file exists and doesn't load it, so a wrong path shows up while the field
// is read, and the template's own content waits until Load. An empty text is allowed and means
// none.
void ReadField(TemplatePath& field, const FieldSource& source) {
    const std::string path(source.Text());
    if (!path.empty() && !Content::Exists(path, ".xml"))
        source.Fail("there is no template " + path);
    field = TemplatePath(path);
}

bool Asset::Register(const char* name, MakeAsset create) {
    return AssetKinds().emplace(name, create).second;
}

std::shared_ptr<Asset> Asset::Parse(std::string_view xml, std::string_view name) {
    const TemplateReader reader(xml, name);
    const pugi::xml_node element = reader.RootElement();
    const auto kind = AssetKinds().find(std::string_view(element.name()));
    if (kind == AssetKinds().end())
        reader.Fail(element, "is no kind of settings");
    auto asset = kind->second();
    // The source refers to the local reader, so a Read must not keep it beyond this call.
    asset->Read(XmlSource(reader, element));
    return asset;
}

void Asset::Read(const FieldSource& source) {
    const FieldTable table = FieldTable::Take(this, [this](Fields& f) { Describe(f); });
    // With an XmlSource, Fail throws, so the first unknown name ends the reading.
    for (const std::string& unknown : table.Read(this, source))
        source.Fail("has no field " + unknown);
}

// Answers null for a missing file without a message of its own; it is for the caller to complain,
// as the ReadField of AssetRef does.
std::shared_ptr<Asset> Asset::LoadAny(std::string_view resource) {
    const auto known = Assets().find(resource);
    if (known != Assets().end())
        return known->second;
    std::shared_ptr<Asset> asset;
    if (Content::Exists(resource, ".xml"))
        Guard("loading settings", [&] {
            const std::string file = Content::FileOf(resource, ".xml");
            asset = Parse(Content::ReadText(file), file);
        });
    if (asset) {
        // Set only after reading, so Path() is still empty while Read runs.
        asset->path = resource;
        Assets().emplace(resource, asset);
    }
    return asset;
}

void Asset::Forget() {
    Assets().clear();
}

}
