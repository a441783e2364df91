/*
 * Turns a type's description into a table of names, types and offsets, and uses the table to read,
 * copy and clear objects of that type. Take runs the description once with a Taker. Read then
 * matches the source's names to entries and hands each child to its type's reader, which for
 * simple values ends in the ReadField functions here. Bad content goes through the source's Fail,
 * which throws, so a failed read may leave an object partly filled. Bound calls are resolved and
 * checked while reading, and RunBound carries them out later.
 */
#include "engine/core/Fields.h"
#include "engine/core/Log.h"
#include "engine/core/Number.h"
#include "engine/core/SceneObject.h"

namespace kivo {

namespace {

// Stores each field as its distance from the instance being described, so the table fits any other
// object of the same type. The instance itself isn't needed afterwards.
class Taker : public Fields {
public:
    Taker(void* base, FieldTable& table)
        : base(static_cast<char*>(base))
        , table(table) {}
    Fields& Required() override {
        // Applies to the last field even when an operation was described in between, and needs at
        // least one field before it.
        table.fields.back().required = true;
        return *this;
    }

protected:
    void Field(const char* name, const FieldType& type, void* field) override {
        table.fields.push_back({name, &type, static_cast<char*>(field) - base, false});
    }
    void Bound(const char* name, const Operation& operation) override {
        table.operations.emplace_back(name, operation);
    }

private:
    char* base;
    FieldTable& table;
};

// Serves a bare text as a field source. It has no children, so a record read from it gets no
// fields, and a reference can't be resolved. It keeps its own copy of the text, and the view from
// Text lasts only as long as the source.
class PlainText : public FieldSource {
public:
    explicit PlainText(std::string_view text)
        : text(text) {}
    std::string_view Text() const override { return text; }
    std::vector<std::unique_ptr<FieldSource>> Items() const override {
        std::vector<std::unique_ptr<FieldSource>> words;
        // Runs of blanks count as one separator, and blanks at either end give no empty words. The
        // last word has no blank behind it, so its end is limited to the text's size.
        for (std::size_t at = 0; (at = text.find_first_not_of(' ', at)) != std::string::npos;) {
            const std::size_t end = std::min(text.find(' ', at), text.size());
            words.push_back(std::make_unique<PlainText>(std::string_view(text).substr(at, end - at)));
            at = end;
        }
        return words;
    }
    std::unique_ptr<FieldSource> Child(std::string_view) const override { return nullptr; }
    std::vector<std::string> ChildNames() const override { return {}; }
    std::string_view Element() const override { return {}; }
    Object* Find(std::string_view) const override {
        Fail("a reference has no meaning here");
        return nullptr;
    }
    [[noreturn]] void Fail(std::string_view problem) const override {
        throw ContentError("'" + text + "': " + std::string(problem));
    }

private:
    std::string text;
};

// The text is passed apart from the source because it may be just a part of it, such as one half
// of a curve's key; the source is there to report the failure.
template <class T> T Number(const FieldSource& source, std::string_view text) {
    const std::optional<T> number = ParseNumber<T>(text);
    if (!number)
        source.Fail("not a number: '" + std::string(text) + "'");
    return *number;
}

// Takes V to be nothing but floats, so its size gives the count of numbers. A single number fills
// them all: "2" for a Vec3 means 2, 2, 2.
template <class V> void ReadVector(V& field, const FieldSource& source) {
    const auto words = source.Items();
    constexpr std::size_t size = sizeof(V) / sizeof(float);
    if (words.size() != size && words.size() != 1)
        source.Fail("wants " + std::to_string(size) + " numbers");
    for (std::size_t i = 0; i < size; ++i)
        field[i] = Number<float>(source, words[words.size() == 1 ? 0 : i]->Text());
}

}

void FieldSource::LogMissing(std::string_view problem) const {
    // Fail is the one that knows the place in the content, so its exception is caught just for the
    // message.
    try {
        Fail(problem);
    } catch (const ContentError& fault) {
        Log::Error(fault.what());
    }
}

std::unique_ptr<FieldSource> TextSource(std::string_view text) {
    return std::make_unique<PlainText>(text);
}

void ReadField(bool& field, const FieldSource& source) {
    const std::string_view text = source.Text();
    // Only these four spellings pass; "True" or an empty text fails.
    if (text != "true" && text != "false" && text != "1" && text != "0")
        source.Fail("wants true or false");
    field = text == "true" || text == "1";
}
void ReadField(int& field, const FieldSource& source) {
    field = Number<int>(source, source.Text());
}
void ReadField(std::int64_t& field, const FieldSource& source) {
    field = Number<std::int64_t>(source, source.Text());
}
void ReadField(std::uint32_t& field, const FieldSource& source) {
    field = Number<std::uint32_t>(source, source.Text());
}
void ReadField(float& field, const FieldSource& source) {
    field = Number<float>(source, source.Text());
}
void ReadField(double& field, const FieldSource& source) {
    field = Number<double>(source, source.Text());
}
void ReadField(std::string& field, const FieldSource& source) {
    field = source.Text();
}
void ReadField(Vec2& field, const FieldSource& source) {
    ReadVector(field, source);
}
void ReadField(Vec3& field, const FieldSource& source) {
    ReadVector(field, source);
}
void ReadField(Vec4& field, const FieldSource& source) {
    ReadVector(field, source);
}
void ReadField(Quat& field, const FieldSource& source) {
    Vec3 degrees;
    ReadVector(degrees, source);
    field = FromEuler(degrees);
}
void ReadField(Color& field, const FieldSource& source) {
    // FromHex knows nothing of the source, so its complaint is raised again through Fail.
    try {
        field = Color::FromHex(source.Text());
    } catch (const std::invalid_argument& problem) {
        source.Fail(problem.what());
    }
}

// Empty parts are kept: "a||b" has three and an empty text has one. The parts are views into the
// text and must not outlive it.
std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    for (;;) {
        const auto at = text.find(separator);
        parts.push_back(text.substr(0, at));
        if (at == std::string_view::npos)
            return parts;
        text.remove_prefix(at + 1);
    }
}

// "0:0 1:5:0:2" makes a key at time 0 with value 0 and one at time 1 with value 5, in tangent 0
// and out tangent 2. The field is assigned only after every key has passed, so a failure leaves
// the old curve.
void ReadField(Curve& field, const FieldSource& source) {
    std::vector<Curve::Key> keys;
    for (const auto& word : source.Items()) {
        const auto parts = Split(word->Text(), ':');
        if (parts.size() != 2 && parts.size() != 4)
            source.Fail("a curve's keys are time:value or time:value:in:out");
        Curve::Key key{Number<float>(source, parts[0]), Number<float>(source, parts[1])};
        if (parts.size() == 4) {
            key.inTangent = Number<float>(source, parts[2]);
            key.outTangent = Number<float>(source, parts[3]);
        }
        // Equal times are refused too, so no two keys share a moment.
        if (!keys.empty() && key.time <= keys.back().time)
            source.Fail("a curve's times must rise");
        keys.push_back(key);
    }
    field = Curve(std::move(keys));
}

void ReadField(Gradient& field, const FieldSource& source) {
    field = {};
    for (const auto& word : source.Items()) {
        const auto parts = Split(word->Text(), '@');
        if (parts.size() != 2)
            source.Fail("a gradient's keys are #RRGGBBAA@time");
        const Color color = Color::FromHex(parts[0]);
        const float time = Number<float>(source, parts[1]);
        // Each key enters both lists at the same time, the second with the alpha alone.
        field.colors.push_back({color, time});
        field.alphas.push_back({color.a, time});
    }
}

// Joins the named values by bits: with A = 1 and B = 2, "A|B" gives 3. Names are not trimmed, so
// "A | B" fails, and so does an empty text unless a member has an empty name.
int ReadEnum(const EnumTable& table, const FieldSource& source) {
    int value = 0;
    for (std::string_view name : Split(source.Text(), '|')) {
        const auto found = table.Find(name);
        if (!found) {
            std::string known;
            for (const auto& member : table.Members())
                known += " " + member.name;
            source.Fail("'" + std::string(name) + "' is none of:" + known);
        }
        value |= *found;
    }
    return value;
}

FieldTable FieldTable::Take(void* base, const std::function<void(Fields&)>& describe) {
    FieldTable table;
    Taker taker(base, table);
    describe(taker);
    return table;
}

const FieldTable::Entry* FieldTable::Find(std::string_view name) const {
    for (const Entry& entry : fields)
        if (entry.name == name)
            return &entry;
    return nullptr;
}

const Operation* FieldTable::FindOperation(std::string_view name) const {
    for (const auto& [known, operation] : operations)
        if (known == name)
            return &operation;
    return nullptr;
}

// Both objects must be of the type the table was taken from, as the offsets are applied unchecked.
// References found in the map are pointed at the copies, and the others keep their target.
void FieldTable::Copy(void* to, const void* from, const CopyMap& map) const {
    for (const Entry& entry : fields)
        entry.type->copy(static_cast<char*>(to) + entry.offset, static_cast<const char*>(from) + entry.offset, map);
}

// Lets go of references, and of lists and records that can hold them. Plain values such as numbers
// and strings stay.
void FieldTable::Clear(void* object) const {
    for (const Entry& entry : fields)
        entry.type->clear(static_cast<char*>(object) + entry.offset);
}

// Fields that the source doesn't name keep their values. Unknown names are returned rather than
// refused, which leaves the decision to the caller; for a nested record, detail::Read fails on
// them.
std::vector<std::string> FieldTable::Read(void* object, const FieldSource& source) const {
    std::vector<std::string> unknown;
    for (const std::string& name : source.ChildNames()) {
        const Entry* entry = Find(name);
        const auto child = entry ? source.Child(name) : nullptr;
        if (child)
            entry->type->read(static_cast<char*>(object) + entry->offset, *child);
        else if (entry) // a text where a record belongs
            source.Fail("this has several fields: write it as an element with attributes");
        else
            unknown.push_back(name);
    }
    // Asks the source and not the object, because a value that is merely a default can't be told
    // from one that was written.
    for (const Entry& entry : fields)
        if (entry.required && !source.Child(entry.name))
            source.Fail("the field " + entry.name + " is missing");
    return unknown;
}

// The named object itself comes first, then the components of a scene object in their order. A
// component that doesn't fit is not exchanged for a neighbour on the same object.
Object* detail::FindFitting(Object* named, const std::function<bool(Object*)>& fits) {
    if (!named || fits(named))
        return named;
    if (auto* object = dynamic_cast<SceneObject*>(named))
        for (const Ref<Component>& component : object->Components())
            if (fits(component.Raw()))
                return component.Raw();
    return nullptr;
}

void ReadField(std::vector<BoundCall>& field, const FieldSource& source) {
    field.clear();
    for (const auto& word : source.Items()) {
        const std::string text(word->Text());
        // The dot is searched backwards from the bracket, so dots inside the argument don't count.
        // In "#pages.Show(settings)" the dot is at 6 and the bracket at 11, which gives 4 letters
        // of operation and 8 of argument.
        const auto open = text.find('('), dot = text.rfind('.', open);
        if (dot == std::string::npos || (open != std::string::npos && !text.ends_with(')')))
            source.Fail("a bound call looks like #id.Operation or #id.Operation(value)");
        BoundCall call;
        call.operation = text.substr(dot + 1, open == std::string::npos ? open : open - dot - 1);
        if (open != std::string::npos)
            call.argument = text.substr(open + 1, text.size() - open - 2);

        Object* named = source.Find(text.substr(0, dot));
        // Asks for the operation and not just for a component, so the first component that offers
        // it is taken.
        Object* owner = detail::FindFitting(named, [&](Object* o) {
            auto* component = dynamic_cast<Component*>(o);
            return component && component->Table().FindOperation(call.operation);
        });
        if (!owner)
            source.Fail("there is no operation " + text);
        // A trial conversion reports a bad argument while reading instead of at the first event.
        // Empty brackets count as no argument, since the event's own value may then take its
        // place.
        if (!call.argument.empty())
            try {
                static_cast<Component*>(owner)->Table().FindOperation(call.operation)->CheckArgument(call.argument);
            } catch (const ContentError& fault) {
                // The inner message comes from a bare text source and lacks the place in the
                // content, so it is passed on through this source.
                source.Fail(text + ": " + fault.what());
            }
        call.target = owner;
        field.push_back(std::move(call));
    }
}

// Looks the operation up again by name, because copying a widget may have pointed the reference at
// another object. A target that no longer exists makes the call do nothing.
void RunBound(const BoundCall& call, const OperationArgument& argument) {
    Guard(call.operation, [&] {
        auto* component = dynamic_cast<Component*>(call.target.Get());
        if (!component)
            return; // gone meanwhile
        const Operation* operation = component->Table().FindOperation(call.operation);
        if (!operation)
            throw ContentError("there is no operation " + call.operation);
        operation->Call(component, argument);
    });
}

}
