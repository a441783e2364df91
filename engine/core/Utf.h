#pragma once
#include <cstdint>
#include <iterator>
#include <string>
#include <string_view>

namespace kivo {

// Text is UTF-8 everywhere. Bytes that are none read as this sign, a half of a UTF-16 pair as one of it.
inline constexpr char32_t ReplacementSign = 0xFFFD;

// The code point at this byte; moves past it.
char32_t NextCodePoint(std::string_view text, std::size_t& at);
void AppendUtf8(std::string& to, char32_t codePoint);

// for (char32_t c : CodePoints(text))
class CodePoints {
public:
    explicit CodePoints(std::string_view text)
        : text(text) {}

    class Iterator {
    public:
        using iterator_category = std::input_iterator_tag;
        using value_type = char32_t;
        using difference_type = std::ptrdiff_t;
        using pointer = const char32_t*;
        using reference = char32_t;
        Iterator(std::string_view text, std::size_t at)
            : text(text)
            , at(at) {
            Read();
        }
        char32_t operator*() const { return codePoint; }
        Iterator& operator++() {
            at = next;
            Read();
            return *this;
        }
        bool operator==(const Iterator& other) const { return at == other.at; }
        std::size_t Byte() const { return at; }

    private:
        void Read() {
            next = at;
            if (at < text.size())
                codePoint = NextCodePoint(text, next);
        }
        std::string_view text;
        std::size_t at, next = 0;
        char32_t codePoint = 0;
    };
    Iterator begin() const { return {text, 0}; }
    Iterator end() const { return {text, text.size()}; }

private:
    std::string_view text;
};

// What a reader takes for one character: a letter with its accents, a flag, a family of emoji.
// The byte where the next one begins, or where the one before this byte began.
std::size_t NextCharacter(std::string_view text, std::size_t at);
std::size_t PreviousCharacter(std::string_view text, std::size_t at);
// For those who walk along a text themselves, past its tags: whether this code point belongs to the character before
// it. ICU would want the whole text first, and anew for each step.
class CharacterJoiner {
public:
    bool Joins(char32_t codePoint); // code points in their order
private:
    int last = -1;
    bool pictograph = false, joiner = false, halfFlag = false;
};

// Lengths that the server or a limit counts are UTF-16 units.
std::size_t Utf16Length(std::string_view text);
std::string_view Utf16Prefix(std::string_view text, std::size_t units); // never splits a character
std::u16string ToUtf16(std::string_view text);
std::string FromUtf16(std::u16string_view text);
std::string ToValidUtf8(std::string_view text); // for text that leaves the program

// As a language ("tr", "de", …) wants it: Turkish i, German ß, Greek accents.
std::string ToUpper(std::string_view text, std::string_view language);
std::string ToLower(std::string_view text, std::string_view language);
int CompareText(std::string_view a, std::string_view b, std::string_view language); // order of names in a list

// A digit of any script as 0 to 9: players also type ٠١٢٣. Other characters stay as they are.
char32_t ToPlainDigit(char32_t c);

}
