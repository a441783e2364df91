/*
 * Builds a sleeping object tree from a template's XML, with parts pulled in as clones of other
 * templates. It works in two passes: ReadObject makes objects and components and notes the element
 * each came from, then ReadTemplate fills their fields, because a reference may point to something
 * further down the file. XmlSource hands elements and attribute values to the field tables, and
 * Apply finds the field an attribute means, going through a part's parameters where it has them.
 * The reader's Fail throws a ContentError with the template's name and line.
 */
#include "engine/core/TemplateReader.h"

#include <algorithm>

namespace kivo {

namespace {

std::vector<std::string> Words(std::string_view text) {
    std::vector<std::string> words;
    for (const auto& word : TextSource(text)->Items())
        words.emplace_back(word->Text());
    return words;
}

// Attributes that say what an object is, not what stands in its fields.
constexpr std::array reserved{"id", "name", "active", "layer", "tag", "template"};

bool IsReserved(std::string_view name) {
    return std::find(reserved.begin(), reserved.end(), name) != reserved.end();
}

}

// A list can be written as child elements or as words: a value of "a b c" gives three items.
// Elements win when there are both.
std::vector<std::unique_ptr<FieldSource>> XmlSource::Items() const {
    std::vector<std::unique_ptr<FieldSource>> items;
    if (!plain)
        for (const pugi::xml_node& child : node.children())
            if (child.type() == pugi::node_element)
                items.push_back(std::make_unique<XmlSource>(reader, child));
    if (items.empty())
        for (std::string& word : Words(text))
            items.push_back(std::make_unique<XmlSource>(reader, node, std::move(word)));
    return items;
}

std::unique_ptr<FieldSource> XmlSource::Child(std::string_view name) const {
    if (plain)
        return nullptr;
    // pugixml wants a terminated string, which a string_view need not be. An attribute wins over a
    // child element of the same name.
    const std::string key(name);
    if (const auto attribute = node.attribute(key.c_str()))
        return std::make_unique<XmlSource>(reader, node, attribute.value());
    if (const auto element = node.child(key.c_str()))
        return std::make_unique<XmlSource>(reader, element);
    return nullptr;
}

std::vector<std::string> XmlSource::ChildNames() const {
    std::vector<std::string> names;
    for (const auto& attribute : node.attributes())
        names.emplace_back(attribute.name());
    for (const auto& child : node.children())
        if (child.type() == pugi::node_element)
            names.emplace_back(child.name());
    return names;
}

Object* XmlSource::Find(std::string_view id) const {
    if (id.empty())
        return nullptr;
    if (!id.starts_with('#'))
        Fail("references look like #id, not '" + std::string(id) + "'");
    SceneObject* found = reader.FindId(id.substr(1));
    if (!found)
        Fail("there is nothing with the id " + std::string(id));
    return found;
}

const PartParameter* PartInterface::Find(std::string_view name) const {
    for (const PartParameter& parameter : parameters)
        if (parameter.name == name)
            return &parameter;
    return nullptr;
}

TemplateReader::TemplateReader(std::string_view xml, std::string_view name)
    : name(name)
    , text(xml) {
    const auto result =
        document.load_buffer(text.data(), text.size(), pugi::parse_default | pugi::parse_ws_pcdata_single);
    if (result)
        return;
    const auto line =
        1 + std::count(text.begin(), text.begin() + std::min<std::ptrdiff_t>(result.offset, std::ssize(text)), '\n');
    throw ContentError(this->name + ":" + std::to_string(line) + ": " + result.description());
}

std::string TemplateReader::PlaceOf(const pugi::xml_node& node) const {
    const auto offset = std::clamp<std::ptrdiff_t>(node.offset_debug(), 0, std::ssize(text));
    return name + ":" + std::to_string(1 + std::count(text.begin(), text.begin() + offset, '\n'));
}

void TemplateReader::Fail(const pugi::xml_node& at, std::string_view problem) const {
    throw ContentError(PlaceOf(at) + ": <" + at.name() + "> " + std::string(problem));
}

SceneObject* TemplateReader::FindInside(SceneObject& object, std::string_view idPath) {
    const auto slash = idPath.find('/');
    const std::string_view id = idPath.substr(0, slash);
    SceneObject* found = nullptr;
    // Looks at the object itself, then through its branch, inactive objects too; the first match
    // wins. For "row/icon" it finds row and then searches for icon inside it, so two rows can each
    // have an icon.
    object.Visit(true, [&](const SceneObject& inner) {
        if (inner.Id() != id)
            return true;
        found = const_cast<SceneObject*>(&inner);
        return false;
    });
    return found && slash != std::string_view::npos ? FindInside(*found, idPath.substr(slash + 1)) : found;
}

SceneObject* TemplateReader::FindId(std::string_view id) const {
    const auto slash = id.find('/');
    // The map knows only ids written in this file; something inside a used part is reached by a
    // path such as okButton/label.
    const auto found = ids.find(id.substr(0, slash));
    if (found == ids.end())
        return nullptr;
    return slash == std::string_view::npos ? found->second : FindInside(*found->second, id.substr(slash + 1));
}

Ref<SceneObject> TemplateReader::ReadTemplate() {
    const pugi::xml_node element = RootElement();
    interface = std::make_shared<PartInterface>();
    const Ref<SceneObject> object = ReadObject(element, nullptr);

    // Everything exists now, so references can point anywhere in the file.
    for (const auto& [node, filled] : objects)
        FillObject(node, *filled);
    // Runs after FillObject, so a value in a component's own element wins over one given as an
    // attribute on its object.
    for (const auto& [node, component] : components) {
        const XmlSource source(*this, node);
        for (const std::string& unknown : component->Table().Read(component, source))
            if (unknown != "enabled")
                Fail(node, "has no field " + unknown);
    }
    // The whole branch is told, cloned parts too, because attributes and overrides may have
    // written into them.
    object->Visit(true, [](const SceneObject& each) {
        for (const Ref<Component>& component : each.Components())
            component->OnFieldsChanged();
        return true;
    });
    for (const auto& [node, component] : components)
        if (const std::string fault = component->FindFault(); !fault.empty())
            Fail(node, fault);
    if (interface->parameters.empty())
        return object; // a part made of another one offers what that one does
    // The file's own parameters win over inherited ones of the same name.
    if (object->part)
        for (const PartParameter& inherited : object->part->parameters)
            if (!interface->Find(inherited.name))
                interface->parameters.push_back(inherited);
    // Set last: until here the root's attributes go through the parameters of the part it was made
    // from.
    object->part = interface;
    return object;
}

Ref<SceneObject> TemplateReader::MakeObject(const pugi::xml_node& element) {
    const std::string tag = element.name();
    const bool space = tag == "Space"; // an object in the 3D world
    // Only Object is made with a rect; Space and Scene go without.
    if (tag == "Object" || space || tag == "Scene")
        return SceneObject::CreateDetached(tag, !space && tag != "Scene");

    const std::string path = tag == "Use" ? element.attribute("template").as_string() : "UI/Parts/" + tag;
    if (tag == "Use" && path.empty())
        Fail(element, "wants template=\"path\"");
    if (!Content::Exists(path, ".xml"))
        Fail(element, tag == "Use" ? "there is no template " + path : "is neither a component nor a part");
    const Ref<SceneObject> original = Templates::Load(path);
    if (!original)
        Fail(element, "uses a broken template: " + path);
    // A clone, so that what this file changes doesn't reach the template.
    return original->Clone();
}

Ref<SceneObject> TemplateReader::ReadObject(const pugi::xml_node& element, SceneObject* parent) {
    Ref<SceneObject> object = MakeObject(element);
    if (!root)
        root = object.Raw();
    if (const auto id = element.attribute("id")) {
        object->id = id.value();
        // Ids inside a cloned part are not noted here, so two copies of a part don't clash.
        if (!ids.emplace(object->id, object.Raw()).second)
            Fail(element, "the id " + object->id + " stands twice in this file");
    }
    // The name comes first, then the id, then for the root the last piece of the template's path:
    // UI/Parts/Button becomes Button. Otherwise the tag or the part's own name stays.
    if (const auto given = element.attribute("name"))
        object->name = given.value();
    else if (element.attribute("id"))
        object->name = object->id;
    else if (!parent)
        object->name = name.substr(name.rfind('/') + 1);
    if (const auto active = element.attribute("active"))
        object->activeSelf = active.as_bool();
    if (const auto tag = element.attribute("tag"))
        object->tag = tag.value();
    // A layer given here goes to this object alone; one taken from the parent goes to the whole
    // branch, a part's inner objects included.
    if (const auto layer = element.attribute("layer"))
        object->layer = layer.value();
    else if (parent)
        object->SetLayer(parent->layer, true);
    objects.emplace_back(element, object.Raw());

    SceneObject* place = object.Raw(); // where children go: a part may keep them in a slot
    // A parameter named children with the target #content puts child objects below the one whose
    // id is content.
    if (object->part)
        if (const PartParameter* slot = object->part->Find("children"))
            place = FindInside(*object, slot->targets.at(0).substr(1));
    for (const pugi::xml_node& child : element.children()) {
        if (child.type() != pugi::node_element)
            continue;
        const std::string tag = child.name();
        if (tag == "Param" || tag == "Override")
            continue; // read when everything exists
        if (const ComponentType* type = ComponentType::Find(tag)) {
            // Components go on the object itself, not into the slot.
            const Ref<Component> component = object->Add(*type);
            component->enabled = child.attribute("enabled").as_bool(true);
            components.emplace_back(child, component.Raw());
        } else {
            const Ref<SceneObject> below = ReadObject(child, place);
            below->transform->SetParent(place->transform, false);
        }
    }
    return object;
}

void TemplateReader::FillObject(const pugi::xml_node& element, SceneObject& object) {
    for (const pugi::xml_node& child : element.children("Param")) {
        if (&object != root)
            Fail(child, "stands directly below the file's root");
        // A "to" of "#title.text #hint.text" makes one parameter that writes two fields.
        interface->parameters.push_back(
            {child.attribute("name").as_string(), Words(child.attribute("to").as_string())});
    }
    for (const auto& attribute : element.attributes())
        if (!IsReserved(attribute.name()))
            Apply(object, attribute.name(), XmlSource(*this, element, attribute.value()));
    // Overrides come after the attributes, so they win where both reach the same field.
    for (const pugi::xml_node& child : element.children("Override")) {
        SceneObject* inner = FindInside(object, std::string_view(child.attribute("id").as_string()));
        if (!inner)
            Fail(child, "there is nothing with this id inside");
        if (child.find_child([](const pugi::xml_node& node) { return node.type() == pugi::node_element; }))
            Fail(child, "changes fields only; nothing can be added inside it");
        if (const auto active = child.attribute("active"))
            inner->activeSelf = active.as_bool();
        for (const auto& attribute : child.attributes())
            if (!IsReserved(attribute.name()))
                Apply(*inner, attribute.name(), XmlSource(*this, child, attribute.value()));
    }
}

// Finds who knows the attribute: the part's own parameters, then the place on the screen, then any component.
void TemplateReader::Apply(SceneObject& object, std::string_view attribute, const FieldSource& source) {
    if (object.part)
        if (const PartParameter* parameter = object.part->Find(attribute)) {
            for (const std::string& target : parameter->targets) {
                const auto dot = target.find('.');
                // For #title.text the dot is at 6, which gives the id title and the field text.
                // For #.color the id is empty and means this object. A slot's target such as
                // #content has no dot and fails below.
                const std::string_view id = std::string_view(target).substr(1, dot - 1);
                SceneObject* inner = id.empty() ? &object : FindInside(object, id);
                if (!inner || dot == std::string::npos)
                    source.Fail("the part's parameter leads nowhere: " + target);
                const std::string field = target.substr(dot + 1);
                if (field == "active") // also switched on by a picture or text that it needs
                    inner->activeSelf = !source.Text().empty() && source.Text() != "false";
                else if (inner == &object && field == attribute) {
                    // Applying it would find the same parameter again and never end.
                    source.Fail("the part's parameter leads to itself: " + target);
                } else
                    Apply(*inner, field, source);
            }
            // Even a parameter without targets ends the search, so it hides a component's field of
            // the same name.
            return;
        }
    if (auto* rect = dynamic_cast<RectTransform*>(object.transform); rect && rect->ReadShorthand(attribute, source))
        return;
    for (const Ref<Component>& component : object.components)
        if (const FieldTable::Entry* entry = component->Table().Find(attribute)) {
            // The offset counts from the Component pointer, so it is added to Raw() as it is,
            // without a cast to the derived type first. Only the first component with such a field
            // is written.
            entry->type->read(reinterpret_cast<char*>(component.Raw()) + entry->offset, source);
            return;
        }
    source.Fail("nothing here has a field " + std::string(attribute));
}

}
