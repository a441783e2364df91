/*
 * Offers translation behind an interface, with one implementation that remembers what the main
 * server answered. Callers can ask IsCached first, to learn whether a text is at hand, and then
 * call Translate, which reports through one of two callbacks.
 */
#pragma once
#include "engine/core/Container.h"
#include "game/foundation/helpers/Caches.h"

namespace kivo {

class MainServerConnection;

// Translates what players wrote. An empty source language is found out by whoever translates.
class ITranslator {
public:
    virtual ~ITranslator() = default;
    virtual bool IsCached(const std::string& sourceLanguage, const std::string& targetLanguage,
                          const std::string& message) const = 0;
    // The answer comes in a later frame.
    virtual void Translate(const std::string& sourceLanguage, const std::string& targetLanguage,
                           const std::string& message, Callback<const std::string&> onComplete,
                           Callback<> onFailed) = 0;
};

class MainServerTranslatorCached : public ITranslator {
public:
    static constexpr std::size_t MAX_TRANSLATIONS = 500;

    // Must run before the first Translate that misses the cache, since that one dereferences
    // mainServer.
    void Inject(Container& c);
    bool IsCached(const std::string& sourceLanguage, const std::string& targetLanguage,
                  const std::string& message) const override;
    void Translate(const std::string& sourceLanguage, const std::string& targetLanguage, const std::string& message,
                   Callback<const std::string&> onComplete, Callback<> onFailed) override;

private:
    MainServerConnection* mainServer = nullptr;
    // Lives as long as this object and holds at most MAX_TRANSLATIONS texts, so an earlier true
    // from IsCached is no lasting promise.
    DictionaryWithCapacity<std::string, std::string> translations{MAX_TRANSLATIONS};
};

}
