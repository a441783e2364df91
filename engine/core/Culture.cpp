/*
 * Answers how a language writes numbers and dates from a fixed table, and asks ICU for month and
 * day names and for the short dates of whole locales. Find picks a table entry by language.
 * OfLocale copies that entry once for each locale and may replace its short date, while Current
 * hands out what SetCurrent stored last. Names and locales are cached on first use, each cache
 * under its own lock.
 */
#include "engine/core/Culture.h"
#include "engine/core/Utf.h"

#include <atomic>
#include <map>
#include <mutex>
#include <unicode/udat.h>

namespace kivo {

namespace {

#define NBSP "\u00A0"

// language, decimal, group, percent, short date, long date, short time, long time, before noon, after noon
const Culture invariant{"", ".", ",", "n %", "MM/dd/yyyy", "dddd, dd MMMM yyyy", "HH:mm", "HH:mm:ss", "AM", "PM"};

// The first entry is the current culture until SetCurrent is called. Find compares languages
// exactly after lowering the code, so they must stand here in lower case.
const Culture cultures[] = {
    {"en", ".", ",", "n%", "M/d/yyyy", "dddd, MMMM d, yyyy", "h:mm tt", "h:mm:ss tt", "AM", "PM"},
    {"tr", ",", ".", "%n", "d.MM.yyyy", "d MMMM yyyy dddd", "HH:mm", "HH:mm:ss", "ÖÖ", "ÖS"},
    {"ru", ",", NBSP, "n" NBSP "%", "dd.MM.yyyy", "dddd, d MMMM yyyy", "HH:mm", "HH:mm:ss", "AM", "PM"},
    {"pl", ",", NBSP, "n%", "dd.MM.yyyy", "dddd, d MMMM yyyy", "HH:mm", "HH:mm:ss", "AM", "PM"},
    {"de", ",", ".", "n" NBSP "%", "dd.MM.yyyy", "dddd, d. MMMM yyyy", "HH:mm", "HH:mm:ss", "AM", "PM"},
    {"es", ",", ".", "n" NBSP "%", "d/M/yyyy", "dddd, d 'de' MMMM 'de' yyyy", "H:mm", "H:mm:ss", "a. m.", "p. m."},
    {"fr", ",", NBSP, "n" NBSP "%", "dd/MM/yyyy", "dddd d MMMM yyyy", "HH:mm", "HH:mm:ss", "AM", "PM"},
    {"it", ",", ".", "n%", "dd/MM/yyyy", "dddd d MMMM yyyy", "HH:mm", "HH:mm:ss", "AM", "PM"},
    {"el", ",", ".", "n%", "d/M/yyyy", "dddd, d MMMM yyyy", "h:mm tt", "h:mm:ss tt", "π.μ.", "μ.μ."},
    {"iw", ".", ",", "n%", "d.M.yyyy", "dddd, d MMMM yyyy", "H:mm", "H:mm:ss", "AM", "PM"},
    {"ar", ".", ",", "n%", "d/M/yyyy", "dddd, d MMMM yyyy", "HH:mm", "HH:mm:ss", "ص", "م"},
    {"ro", ",", ".", "n" NBSP "%", "dd.MM.yyyy", "dddd, d MMMM yyyy", "HH:mm", "HH:mm:ss", "a.m.", "p.m."},
};

// Holds an address and no copy, so a culture given to SetCurrent must outlive its use. Entries of
// the table and of OfLocale's map do.
std::atomic<const Culture*> current = &cultures[0];

// The system's own month and day names, read once for each language.
const std::vector<std::string>& Names(const std::string& language, UDateFormatSymbolType type) {
    static std::mutex lock;
    static std::map<std::pair<std::string, int>, std::vector<std::string>> cache;
    std::lock_guard guard(lock);
    // An empty list means it was not read yet. Map nodes don't move and a filled list stays
    // unchanged, so callers may use the reference after the lock is gone.
    std::vector<std::string>& names = cache[{language, type}];
    if (!names.empty())
        return names;
    UErrorCode status = U_ZERO_ERROR;
    UDateFormat* format = udat_open(UDAT_DEFAULT, UDAT_DEFAULT, language.empty() ? "en" : language.c_str(), nullptr, 0,
                                    nullptr, 0, &status);
    const int count = U_SUCCESS(status) ? udat_countSymbols(format, type) : 0;
    for (int i = 0; i < count; ++i) {
        char16_t name[64];
        // ICU does nothing when handed a failed status, so it starts afresh for each name. A name
        // too long for the buffer becomes an empty string and the indexes stay in step.
        status = U_ZERO_ERROR;
        const int length = udat_getSymbols(format, type, i, name, 64, &status);
        names.push_back(U_SUCCESS(status) ? FromUtf16({name, static_cast<std::size_t>(length)}) : "");
    }
    if (format)
        udat_close(format);
    // Guarantees the indexes used below, 0 to 11 for months and 1 to 7 for days, even when ICU
    // failed. The list is then no longer empty, so a failure is cached too.
    names.resize(std::max<std::size_t>(names.size(), 13));
    return names;
}

// The system's pattern with all four digits of the year, and without the marks for direction that Arabic ones have.
std::string ShortDateOf(const std::string& locale) {
    UErrorCode status = U_ZERO_ERROR;
    UDateFormat* format =
        udat_open(UDAT_NONE, UDAT_SHORT, (locale + "@calendar=gregorian").c_str(), nullptr, 0, nullptr, 0, &status);
    char16_t letters[64];
    const int length = U_SUCCESS(status) ? udat_toPattern(format, false, letters, 64, &status) : 0;
    if (format)
        udat_close(format);
    if (U_FAILURE(status))
        return invariant.shortDate;
    std::string pattern;
    // The first y of a run writes all four, and the next are skipped because the pattern already
    // ends in y: dd/MM/yy becomes dd/MM/yyyy.
    for (const char16_t letter : std::u16string_view(letters, static_cast<std::size_t>(length)))
        if (letter != u'y')
            pattern += letter == u'\u200F' ? "" : FromUtf16({&letter, 1});
        else if (!pattern.ends_with('y'))
            pattern += "yyyy";
    return pattern;
}

}

const std::string& Culture::MonthName(int month, bool abbreviated) const {
    return Names(language, abbreviated ? UDAT_SHORT_MONTHS : UDAT_MONTHS).at(month - 1);
}
const std::string& Culture::DayName(int day, bool abbreviated) const {
    // ICU leaves index 0 of its weekdays unused, so Sunday, 0 here, is entry 1 and Saturday is
    // entry 7.
    return Names(language, abbreviated ? UDAT_SHORT_WEEKDAYS : UDAT_WEEKDAYS).at(day + 1);
}
std::string Culture::ToUpper(std::string_view text) const {
    return kivo::ToUpper(text, language);
}
std::string Culture::ToLower(std::string_view text) const {
    return kivo::ToLower(text, language);
}

const Culture& Culture::Invariant() {
    return invariant;
}

const std::vector<const Culture*>& Culture::All() {
    static const std::vector<const Culture*> all = [] {
        std::vector<const Culture*> list;
        for (const Culture& culture : cultures)
            list.push_back(&culture);
        return list;
    }();
    return all;
}

const Culture& Culture::Find(std::string_view code) {
    // "en_GB.UTF-8" is cut to "en"; a code without a separator is taken whole.
    std::string wanted = kivo::ToLower(code.substr(0, code.find_first_of("-_.@")), "");
    if (wanted == "he")
        wanted = "iw";
    for (const Culture& culture : cultures)
        if (culture.language == wanted)
            return culture;
    return invariant;
}

const Culture& Culture::OfLocale(const std::string& locale) {
    static std::mutex lock;
    static std::map<std::string, Culture> known;
    std::lock_guard guard(lock);
    const auto [entry, isNew] = known.try_emplace(locale, Find(locale));
    Culture& culture = entry->second;
    if (!isNew)
        return culture;
    // Where the country writes as its language does, the pattern above holds, though the system's may differ a little.
    const std::string shortDate = ShortDateOf(locale);
    // Both sides come from the system, so only a real difference between country and language
    // replaces the table's pattern. A locale without a culture has an empty language and takes the
    // system's pattern in any case.
    if (culture.language.empty() || shortDate != ShortDateOf(culture.language))
        culture.shortDate = shortDate;
    return culture;
}

const Culture& Culture::Current() {
    return *current;
}
void Culture::SetCurrent(const Culture& culture) {
    current = &culture;
}

}
