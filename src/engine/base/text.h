// Work with strings, which are UTF-8 throughout.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

std::string_view Trimmed(std::string_view text);
// "a,,b" has three pieces; an empty text has one empty piece.
std::vector<std::string_view> Split(std::string_view text, char separator);
std::string Joined(const std::vector<std::string>& pieces, std::string_view separator);
std::string Replaced(std::string text, std::string_view what, std::string_view with);
// Change the case of the letters a to z and leave all others alone.
std::string Lowered(std::string_view text);
std::string Raised(std::string_view text);
bool EqualIgnoringCase(std::string_view a, std::string_view b);

// Invalid input becomes the replacement character, in both directions.
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);
// How many UTF-16 units the text has: the length that saved files and limits count.
std::size_t Utf16Length(std::string_view text);
// Takes one character off the front of a text that is not empty.
char32_t TakeCharacter(std::string_view& text);
void AppendCharacter(std::string& text, char32_t character);

} // namespace engine
