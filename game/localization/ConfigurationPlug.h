#pragma once
#include "engine/text/TextLayout.h"

#include <optional>

namespace kivo {

// Where the translator learns which languages there are and which one to begin with.
class ConfigurationPlug {
public:
    virtual ~ConfigurationPlug() = default;
    virtual std::string GetCurrentLocale() = 0;                 // the language to use now
    virtual void SetCurrentLocale(std::string_view locale) = 0; // the player chose it
    virtual void ResetCurrentLocale() = 0;                      // forget that choice
    virtual std::string GetFallbackLocale() = 0;                // where missing texts come from
    virtual std::string GetDefaultLocale() = 0;                 // when a language can't be loaded
    virtual std::vector<std::optional<std::string>> GetStringFileContentsForLocale(std::string_view locale) = 0;
    // The font to write in instead of this one; none to keep it.
    virtual std::shared_ptr<Font> GetFontOverride(const std::shared_ptr<Font>& originalFont,
                                                  std::string_view locale) = 0;
    // The same for texts with tags, which always get a font.
    virtual std::shared_ptr<Font> GetFontOverride(std::string_view locale,
                                                  const std::shared_ptr<Font>& originalFont) = 0;
};

}
