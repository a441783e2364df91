#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Enum.h"
#include "engine/core/Math.h"
#include "engine/core/Ref.h"

#include <cstring>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <vector>

namespace kivo {

class Component;
class SceneObject;
class Fields;

// A broken template or settings file. The text names the file and the line.
class ContentError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

// What a content file says for one field: an attribute's text, or an element with children.
class FieldSource {
public:
    virtual ~FieldSource() = default;
    virtual std::string_view Text() const = 0;
    // The elements below, for lists and records; for a list written as text, its words.
    virtual std::vector<std::unique_ptr<FieldSource>> Items() const = 0;
    virtual std::unique_ptr<FieldSource>
    Child(std::string_view name) const = 0; // an attribute or element; none if absent
    virtual std::vector<std::string> ChildNames() const = 0;
    virtual std::string_view Element() const = 0; // the element's tag
    // The object "#id" or "#id/inner" of the same file; throws when dangling. "" answers none.
    virtual Object* Find(std::string_view id) const = 0;
    [[noreturn]] virtual void Fail(std::string_view problem) const = 0;
    // For what a screen can do without, such as a picture or a font: the log says where it is missing, and the screen
    // is shown all the same.
    void LogMissing(std::string_view problem) const;
    virtual std::string Place() const { return {}; } // "file:line", for what can only be judged later
};

// Where references to the source's objects point after a copy.
using CopyMap = std::unordered_map<const Object*, Object*>;

// What the engine knows of one type that fields can have.
struct FieldType {
    const std::type_info& type;
    void (*read)(void* field, const FieldSource& source);
    void (*copy)(void* to, const void* from, const CopyMap& map);
    void (*clear)(void* field); // lets go of other objects
    int channels = 0;           // how many numbers an animation can move here
    void (*get)(const void* field, float* values) = nullptr;
    void (*set)(void* field, const float* values) = nullptr;
};

template <class T> const FieldType& FieldTypeOf();

// A value handed to an operation that a template bound: what the widget reports, and the text written in the template.
struct OperationArgument {
    std::string_view text;
    const std::type_info* type = nullptr;
    const void* value = nullptr;
};

// An operation of a component that templates, clips and the console can call by name.
class Operation {
public:
    template <class C, class... Params> explicit Operation(void (C::*operation)(Params...)) {
        static_assert(sizeof...(Params) <= 1, "bound operations take one value at most");
        using Pointer = void (C::*)(Params...);
        static_assert(sizeof(Pointer) <= sizeof(storage));
        std::memcpy(storage, &operation, sizeof(operation));
        invoke = [](const unsigned char* stored, Component* object, const OperationArgument& argument) {
            Pointer pointer;
            std::memcpy(&pointer, stored, sizeof(pointer));
            C* target = static_cast<C*>(object);
            if constexpr (sizeof...(Params) == 0)
                (target->*pointer)();
            else
                (target->*pointer)(Convert<std::remove_cvref_t<Params>...>(argument));
        };
        if constexpr (sizeof...(Params) == 1)
            check = [](std::string_view text) { Convert<std::remove_cvref_t<Params>...>({text}); };
    }
    void Call(Component* object, const OperationArgument& argument = {}) const { invoke(storage, object, argument); }
    // Throws when a written argument can't be what the operation takes.
    void CheckArgument(std::string_view text) const {
        if (check)
            check(text);
    }

private:
    template <class T> static T Convert(const OperationArgument& argument);

    alignas(8) unsigned char storage[16] = {};
    void (*invoke)(const unsigned char*, Component*, const OperationArgument&) = nullptr;
    void (*check)(std::string_view) = nullptr;
};

// Visits a component's fields and operations: see Component::Describe.
// Fields are direct members of the described object, so that one description serves all its copies.
class Fields {
public:
    virtual ~Fields() = default;

    template <class T> Fields& operator()(const char* name, T& field) {
        Field(name, FieldTypeOf<T>(), &field);
        return *this;
    }
    template <class C, class... Params> Fields& operator()(const char* name, void (C::*operation)(Params...)) {
        Bound(name, Operation(operation));
        return *this;
    }
    // Marks the field described last as one that every template must fill.
    virtual Fields& Required() { return *this; }

protected:
    virtual void Field(const char* name, const FieldType& type, void* field) = 0;
    virtual void Bound(const char*, const Operation&) {}
};

// The description of one type, taken once from an instance.
class FieldTable {
public:
    struct Entry {
        std::string name;
        const FieldType* type;
        std::ptrdiff_t offset;
        bool required;
    };
    std::vector<Entry> fields;
    std::vector<std::pair<std::string, Operation>> operations;

    const Entry* Find(std::string_view name) const;
    const Operation* FindOperation(std::string_view name) const;

    void Copy(void* to, const void* from, const CopyMap& map) const;
    void Clear(void* object) const;
    // Fills from the source's attributes and elements. Answers names that no field has.
    std::vector<std::string> Read(void* object, const FieldSource& source) const;

    template <class T> static FieldTable Of(T& instance) {
        return Take(&instance, [&](Fields& f) { instance.Describe(f); });
    }
    static FieldTable Take(void* base, const std::function<void(Fields&)>& describe);
};

// A record of fields inside a component: any default-constructible struct with `void Describe(Fields&)`.
template <class T> const FieldTable& RecordTable() {
    static const FieldTable table = [] {
        T instance;
        return FieldTable::Of(instance);
    }();
    return table;
}

// Types from elsewhere join in by offering `void ReadField(T&, const FieldSource&)` in their namespace.
void ReadField(bool& field, const FieldSource& source);
void ReadField(int& field, const FieldSource& source);
void ReadField(std::int64_t& field, const FieldSource& source);
void ReadField(std::uint32_t& field, const FieldSource& source);
void ReadField(float& field, const FieldSource& source);
void ReadField(double& field, const FieldSource& source);
void ReadField(std::string& field, const FieldSource& source);
void ReadField(Vec2& field, const FieldSource& source);
void ReadField(Vec3& field, const FieldSource& source);
void ReadField(Vec4& field, const FieldSource& source); // left, bottom, right, top where it means edges
void ReadField(Quat& field, const FieldSource& source); // Euler degrees
void ReadField(Color& field, const FieldSource& source);
void ReadField(Curve& field, const FieldSource& source);         // "t:v t:v:in:out …"
void ReadField(Gradient& field, const FieldSource& source);      // "#RRGGBB@t #RRGGBBAA@t …"
int ReadEnum(const EnumTable& table, const FieldSource& source); // "A" or "A|B"

namespace detail {

template <class T> inline constexpr bool isVector = false;
template <class T, class A> inline constexpr bool isVector<std::vector<T, A>> = true;
template <class T> inline constexpr bool isRef = false;
template <class T> inline constexpr bool isRef<Ref<T>> = true;
template <class T>
concept Record = requires(T& t, Fields& f) {
    t.Describe(f);
};

template <class T> struct RefTarget;
template <class T> struct RefTarget<Ref<T>> { using Type = T; };

// "#id" names an object; a field that wants a component takes the first fitting one on it.
Object* FindFitting(Object* named, const std::function<bool(Object*)>& fits);

template <class T> void Read(void* field, const FieldSource& source) {
    T& value = *static_cast<T*>(field);
    if constexpr (isRef<T>) {
        using Target = typename RefTarget<T>::Type;
        Object* named = source.Find(source.Text());
        Object* found = FindFitting(named, [](Object* o) { return dynamic_cast<Target*>(o) != nullptr; });
        if (named && !found)
            source.Fail("the object has no component of the wanted kind");
        value = found ? T(dynamic_cast<Target*>(found)) : T();
    } else if constexpr (isVector<T>) {
        value.clear();
        for (const auto& item : source.Items()) {
            value.emplace_back();
            Read<typename T::value_type>(&value.back(), *item);
        }
    } else if constexpr (NamedEnum<T>)
        value = static_cast<T>(ReadEnum(EnumTableOf(T()), source));
    else if constexpr (requires { ReadField(value, source); })
        ReadField(value, source);
    else {
        static_assert(Record<T>, "this type can't be a field: give it Describe(Fields&) or ReadField");
        for (const std::string& unknown : RecordTable<T>().Read(&value, source))
            source.Fail("there is no field " + unknown);
    }
}

template <class T> void Copy(void* to, const void* from, const CopyMap& map) {
    T& target = *static_cast<T*>(to);
    const T& source = *static_cast<const T*>(from);
    if constexpr (isRef<T>) {
        const auto moved = map.find(T::ToObject(source.Raw()));
        target = moved == map.end() ? source : T(dynamic_cast<typename RefTarget<T>::Type*>(moved->second));
    } else if constexpr (isVector<T>) {
        if constexpr (std::is_same_v<T, std::vector<bool>>)
            target = source;
        else {
            target.resize(source.size());
            for (std::size_t i = 0; i < source.size(); ++i)
                Copy<typename T::value_type>(&target[i], &source[i], map);
        }
    } else if constexpr (Record<T>) {
        target = source;
        RecordTable<T>().Copy(to, from, map);
    } else
        target = source;
}

template <class T> void Clear(void* field) {
    T& value = *static_cast<T*>(field);
    if constexpr (isRef<T>)
        value = nullptr;
    else if constexpr (isVector<T>) {
        if constexpr (isRef<typename T::value_type> || Record<typename T::value_type>)
            value.clear();
    } else if constexpr (Record<T>)
        RecordTable<T>().Clear(field);
}

template <class T>
concept FloatTuple =
    std::is_same_v<T, Vec2> || std::is_same_v<T, Vec3> || std::is_same_v<T, Vec4> || std::is_same_v<T, Color>;

template <class T> FieldType MakeType() {
    FieldType type{typeid(T), &Read<T>, &Copy<T>, &Clear<T>};
    if constexpr (FloatTuple<T>) {
        type.channels = sizeof(T) / sizeof(float);
        type.get = [](const void* field, float* values) { std::memcpy(values, field, sizeof(T)); };
        type.set = [](void* field, const float* values) { std::memcpy(field, values, sizeof(T)); };
    } else if constexpr (std::is_arithmetic_v<T>) {
        type.channels = 1;
        type.get = [](const void* field, float* values) {
            *values = static_cast<float>(*static_cast<const T*>(field));
        };
        type.set = [](void* field, const float* values) {
            if constexpr (std::is_same_v<T, bool>)
                *static_cast<T*>(field) = *values > 0.5f;
            else
                *static_cast<T*>(field) = static_cast<T>(*values);
        };
    } else if constexpr (std::is_same_v<T, Quat>) {
        type.channels = 3;
        type.get = [](const void* field, float* values) {
            const Vec3 euler = ToEuler(*static_cast<const Quat*>(field));
            std::memcpy(values, &euler, sizeof(euler));
        };
        type.set = [](void* field, const float* v) { *static_cast<Quat*>(field) = FromEuler({v[0], v[1], v[2]}); };
    }
    return type;
}

}

template <class T> const FieldType& FieldTypeOf() {
    static const FieldType type = detail::MakeType<T>();
    return type;
}

// A source made of nothing but text, for arguments of operations.
std::unique_ptr<FieldSource> TextSource(std::string_view text);
// What stands between the separators of a written value: "0.3:1:OutSine" has three parts.
std::vector<std::string_view> Split(std::string_view text, char separator);

template <class T> T Operation::Convert(const OperationArgument& argument) {
    if (argument.value && *argument.type == typeid(T))
        return *static_cast<const T*>(argument.value);
    T value{};
    detail::Read<T>(&value, *TextSource(argument.text));
    return value;
}

// A call that a template binds to a widget's event: "#root.UI_Close", "#pages.Show(settings)"; several with blanks
// between.
struct BoundCall {
    Ref<Object> target;
    std::string operation, argument;
    void Describe(Fields& f) { f("target", target)("operation", operation)("argument", argument); }
};

// A widget's event: calls bound by its template, which always stay, and subscribers of the running program. A copied
// widget has the calls only.
template <class... Args> class WidgetEvent {
public:
    WidgetEvent() = default;
    WidgetEvent(const WidgetEvent& other)
        : bound(other.bound) {}
    WidgetEvent& operator=(const WidgetEvent& other) {
        bound = other.bound;
        return *this;
    }

    template <class Owner, class Action>
    void Subscribe(Owner* owner, Action action, std::source_location where = std::source_location::current()) {
        listeners.Subscribe(owner, std::move(action), where);
    }
    template <class Owner, class Base, class... Params>
    void Unsubscribe(Owner* owner, void (Base::*operation)(Params...)) {
        listeners.Unsubscribe(owner, operation);
    }
    void RemoveListeners() { listeners.Clear(); }
    std::size_t BoundCount() const { return bound.size(); }
    void Raise(Args... args) const;
    Event<Args...>& Listeners() { return listeners; }

    void Describe(Fields& f) { f("calls", bound); }
    std::vector<BoundCall> bound;

private:
    Event<Args...> listeners;
};

void ReadField(std::vector<BoundCall>& field, const FieldSource& source);
void RunBound(const BoundCall& call, const OperationArgument& argument);

template <class... Args> void ReadField(WidgetEvent<Args...>& field, const FieldSource& source) {
    ReadField(field.bound, source);
}

template <class... Args> void WidgetEvent<Args...>::Raise(Args... args) const {
    for (const BoundCall& call : bound) {
        OperationArgument argument{call.argument};
        if constexpr (sizeof...(Args) == 1)
            if (call.argument.empty())
                ((argument.type = &typeid(Args), argument.value = &args), ...);
        RunBound(call, argument);
    }
    listeners.RaiseGuarded("event", args...);
}

}
