#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace kivo {

// Prepares text of a right-to-left language for drawing: joins letters and puts them in display order, each paragraph
// by itself. Paragraphs without such letters stay as they are.
std::string ShapeRightToLeft(std::string_view utf8, bool vowelMarks = false, bool easternDigits = false);

// Whether most words of a paragraph are Hebrew or Arabic, joined or not, or its first and its last one. Without any
// words: what the caller thinks.
bool ReadsRightToLeft(std::u32string_view paragraph, bool otherwise = false);

bool IsRightToLeft(char32_t c); // also the forms that letters have once they are joined
bool IsLeftToRightLetter(char32_t c);
bool HasRightToLeftLetters(std::string_view utf8);

// Where a character of the source stands in the text for display. Some have melted into the one before.
struct ShownLetter {
    std::uint32_t source, length, shown, shownLength; // bytes
    bool rightToLeft;
};
// ShapeRightToLeft for a text that is being written: all its marks stay, and one can tell what stands where. Without
// any right-to-left letters the text is as it was, and no letters are told.
std::string ShapeForWriting(std::string_view utf8, std::vector<ShownLetter>& letters);

}
