/*
 * Declares the reader that turns one XML text into a tree of scene objects, and the field source
 * through which values are taken out of that text. The reader owns the parsed document, while the
 * nodes in its lists and in each XmlSource are mere handles into it. An XmlSource also keeps a
 * reference to its reader for errors and places, so it must not outlive the reader.
 */
#pragma once
#include "engine/core/Templates.h"

#include <pugixml.hpp>

namespace kivo {

// What a part offers to the files that use it: attributes that reach into it.
struct PartParameter {
    std::string name;
    std::vector<std::string> targets; // "#label.text"; "#slot" alone for the place of children
};
struct PartInterface {
    std::vector<PartParameter> parameters;
    const PartParameter* Find(std::string_view name) const;
};

// Turns one file into sleeping objects.
class TemplateReader {
public:
    TemplateReader(std::string_view xml, std::string_view name);
    Ref<SceneObject> ReadTemplate();
    pugi::xml_node RootElement() const { return document.document_element(); }

    SceneObject* FindId(std::string_view id) const;
    // Doesn't return, so callers may go on as if the value they checked were good.
    [[noreturn]] void Fail(const pugi::xml_node& at, std::string_view problem) const;
    std::string PlaceOf(const pugi::xml_node& node) const;

private:
    friend class XmlSource;
    Ref<SceneObject> ReadObject(const pugi::xml_node& element, SceneObject* parent);
    Ref<SceneObject> MakeObject(const pugi::xml_node& element);
    void FillObject(const pugi::xml_node& element, SceneObject& object);
    void Apply(SceneObject& object, std::string_view name, const FieldSource& source);
    static SceneObject* FindInside(SceneObject& object, std::string_view idPath);

    std::string name, text;
    pugi::xml_document document;
    std::map<std::string, SceneObject*, std::less<>> ids;
    std::vector<std::pair<pugi::xml_node, SceneObject*>> objects;
    std::vector<std::pair<pugi::xml_node, Component*>> components;
    std::shared_ptr<PartInterface> interface;
    SceneObject* root = nullptr;
};

// A field's text or element in the file being read.
class XmlSource : public FieldSource {
public:
    // Takes the element's first piece of direct text: "x" for <a>x<b/>y</a>, and an empty string
    // if there is none.
    XmlSource(const TemplateReader& reader, pugi::xml_node node)
        : reader(reader)
        , node(node)
        , text(node.child_value()) {}
    XmlSource(const TemplateReader& reader, pugi::xml_node node, std::string text)
        : reader(reader)
        , node(node)
        , text(std::move(text))
        , plain(true) {}

    std::string_view Text() const override { return text; }
    std::vector<std::unique_ptr<FieldSource>> Items() const override;
    std::unique_ptr<FieldSource> Child(std::string_view name) const override;
    std::vector<std::string> ChildNames() const override;
    std::string_view Element() const override { return node.name(); }
    Object* Find(std::string_view id) const override;
    [[noreturn]] void Fail(std::string_view problem) const override { reader.Fail(node, problem); }
    std::string Place() const override { return reader.PlaceOf(node); }

private:
    const TemplateReader& reader;
    pugi::xml_node node;
    // A copy of its own; the view that Text() hands out ends with this source.
    std::string text;
    bool plain = false; // an attribute or a word of one: nothing below it
};

}
