#pragma once
#include "engine/core/Templates.h"
#include "game/foundation/behaviours/Singletons.h"

#include <map>

namespace kivo {

// Values to try out, as developers keep them in content/easytweak. The file's name is the tag.
class EasyTweakConfig : public Asset {
public:
    struct Item {
        void Describe(Fields& f) { f("Key", Key)("Value", Value); }
        std::string Key, Value;
    };
    void Describe(Fields& f) override;
    std::vector<Item> ValueByParamName;
};

// Numbers under tuning, by tag and name. Players always get the production value that stands where they are read.
class EasyTweak : public KivoBehaviourSingleton<EasyTweak> {
public:
    using Text = const std::string&;
    static std::string String(Text /*tag*/, Text /*paramName*/, std::string production) { return production; }
    static bool Bool(Text /*tag*/, Text /*paramName*/, bool production) { return production; }
    static int Int(Text /*tag*/, Text /*paramName*/, int production) { return production; }
    static float Float(Text /*tag*/, Text /*paramName*/, float production) { return production; }
    static double Double(Text /*tag*/, Text /*paramName*/, double production) { return production; }

    std::optional<std::string> TryString(Text tag, Text paramName) const; // what is being tried out
    void ReloadFromResources();

private:
    std::map<std::string, std::map<std::string, std::string>> ConfigByConfigTag;
};

}
