#pragma once
#include "engine/core/Container.h"
#include "engine/core/Enum.h"

namespace kivo {

// One line of the console. Every value is read and written as a text.
struct DebugOption {
    enum class Kind { Action, Value, Switch, Number, Text, Choice };

    Kind kind;
    std::string category, name;
    std::function<std::string()> get = {};
    std::function<void(const std::string&)> set = {}; // of an action: runs it
    std::vector<std::string> choices = {};
    std::string shortcut = {};    // "Shift+G+1"
    bool withEveryLetter = false; // a text that acts while it is written
};

// Options that come and go together:
//   Category("Debug").Number("CoinsAmount", CoinsAmount).Action("AddCoins", [this] { … }, "Shift+C");
class DebugOptions {
public:
    virtual ~DebugOptions() = default;
    const std::vector<DebugOption>& All() const { return options; }

    DebugOptions& Category(std::string name);
    DebugOptions& Action(std::string name, std::function<void()> action, std::string shortcut = {});
    DebugOptions& Value(std::string name, std::function<std::string()> get);
    DebugOptions& Switch(std::string name, bool& value);
    DebugOptions& Switch(std::string name, std::function<bool()> get, std::function<void(bool)> set);
    DebugOptions& Number(std::string name, int& value, int least = INT32_MIN, int most = INT32_MAX);
    DebugOptions& Text(std::string name, std::string& value, std::function<void()> changed = {});
    DebugOptions& Choice(std::string name, const EnumTable& members, std::function<int()> get,
                         std::function<void(int)> set);
    template <NamedEnum E, class Get, class Set> DebugOptions& Choice(std::string name, Get get, Set set) {
        return Choice(
            std::move(name), EnumTableOf(E()), [get] { return static_cast<int>(get()); },
            [set](int value) { set(static_cast<E>(value)); });
    }
    template <NamedEnum E> DebugOptions& Choice(std::string name, E& value) {
        return Choice<E>(
            std::move(name), [&value] { return value; }, [&value](E chosen) { value = chosen; });
    }

private:
    DebugOptions& Add(DebugOption option);

    std::vector<DebugOption> options;
    std::string category;
};

class DebugConsoleEnabler;

// Options that stand in the console as long as their container lives.
class ContainerDebugOptions : public DebugOptions, public Initializable, public Disposable, public Mortal {
public:
    void Inject(Container& c);
    void Initialize() final;
    void Dispose() final;

protected:
    virtual void List() = 0;
    template <class T> T& The(const BindingId& id = {}) const { return *container->Get<T>(id); } // at the click
    void Hide() const;                                                                           // the panel

    Container* container = nullptr;
    DebugConsoleEnabler* enabler = nullptr;
};

}
