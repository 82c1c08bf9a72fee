/*
 * Edits strings byte by byte where ASCII is enough, and decodes UTF-8 where whole characters
 * count. TakeCharacter and AppendCharacter are the two ends of every conversion: ToUtf16 and
 * Utf16Length read through the first, ToUtf8 writes through the second. Both put the same
 * replacement in place of what is not a character, so bad input never stops a conversion.
 */
#include "engine/base/text.h"

#include <algorithm>

namespace engine {

static constexpr char32_t replacement = 0xFFFD;

// Bytes of longer UTF-8 characters are all 0x80 or above, so changing case byte by byte cannot
// damage them.
static char Lower(char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; }
static char Upper(char c) { return c >= 'a' && c <= 'z' ? char(c - 32) : c; }

// The result points into the caller's text and must not outlive it; the same goes for the pieces
// from Split.
std::string_view Trimmed(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n\f\v";
    const std::size_t first = text.find_first_not_of(blanks);
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    for (std::size_t start = 0;;) {
        const std::size_t end = text.find(separator, start);
        // Without a further separator, end is npos and substr cuts the huge count down to what is
        // left. "a," ends with start at the text's size, which yields a last, empty piece.
        pieces.push_back(text.substr(start, end - start));
        if (end == std::string_view::npos) return pieces;
        start = end + 1;
    }
}

std::string Joined(const std::vector<std::string>& pieces, std::string_view separator) {
    std::string text;
    for (const std::string& piece : pieces) {
        // Compares addresses, not contents, so a later piece equal to the first still gets its
        // separator.
        if (&piece != pieces.data()) text += separator;
        text += piece;
    }
    return text;
}

std::string Replaced(std::string text, std::string_view what, std::string_view with) {
    // An empty text is found everywhere, and the loop below would not end.
    if (what.empty()) return text;
    // The search goes on behind the inserted text, so replacing "a" with "aa" ends.
    for (std::size_t at = 0; (at = text.find(what, at)) != std::string::npos; at += with.size())
        text.replace(at, what.size(), with);
    return text;
}

std::string Lowered(std::string_view text) {
    std::string out(text);
    std::transform(out.begin(), out.end(), out.begin(), Lower);
    return out;
}
std::string Raised(std::string_view text) {
    std::string out(text);
    std::transform(out.begin(), out.end(), out.begin(), Upper);
    return out;
}
bool EqualIgnoringCase(std::string_view a, std::string_view b) {
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) { return Lower(x) == Lower(y); });
}

char32_t TakeCharacter(std::string_view& text) {
    // Reads 0 behind the end, which is no continuation byte, so a character that is cut off counts
    // as invalid.
    const auto byte = [&](std::size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0u; };
    const unsigned first = byte(0);
    const int length = first < 0x80 ? 1 : first >= 0xF0 && first < 0xF5 ? 4 : first >= 0xE0 ? 3 : 2;
    if (length == 1) {
        text.remove_prefix(1);
        return first;
    }
    // Keeps the payload bits of the first byte. For E2 82 AC that is 2, and the loop makes it 0x82
    // and then 0x20AC, the euro sign.
    char32_t character = first & (0x7Fu >> length);
    bool valid = first >= 0xC2 && first < 0xF5;
    for (int i = 1; valid && i < length; ++i) {
        valid = (byte(std::size_t(i)) & 0xC0) == 0x80;
        character = character << 6 | (byte(std::size_t(i)) & 0x3F);
    }
    // The least character that needs each length, by length. Longer spellings of a smaller one,
    // such as E0 80 80, are refused.
    static constexpr char32_t least[] = {0, 0, 0x80, 0x800, 0x10000};
    valid = valid && character >= least[length] && character <= 0x10FFFF && (character < 0xD800 || character > 0xDFFF);
    // After an error only one byte is skipped, so an intact character right behind it is still
    // read: E2 41 gives the replacement and then "A".
    text.remove_prefix(valid ? std::size_t(length) : 1);
    return valid ? character : replacement;
}

void AppendCharacter(std::string& text, char32_t c) {
    if (c > 0x10FFFF || (c >= 0xD800 && c <= 0xDFFF)) c = replacement;
    if (c < 0x80) {
        text += char(c);
    } else if (c < 0x800) {
        text += {char(0xC0 | c >> 6), char(0x80 | (c & 0x3F))};
    } else if (c < 0x10000) {
        text += {char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
    } else {
        text += {char(0xF0 | c >> 18), char(0x80 | (c >> 12 & 0x3F)), char(0x80 | (c >> 6 & 0x3F)),
                 char(0x80 | (c & 0x3F))};
    }
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string out;
    // Enough for any input, because no character takes more UTF-16 units than it has bytes.
    out.reserve(text.size());
    while (!text.empty()) {
        const char32_t c = TakeCharacter(text);
        if (c < 0x10000) {
            out += char16_t(c);
        } else {
            // 0xD7C0 is 0xD800 less the 0x40 that 0x10000 leaves after the shift. U+1F600 becomes
            // D83D DE00.
            out += char16_t(0xD7C0 + (c >> 10));
            out += char16_t(0xDC00 + (c & 0x3FF));
        }
    }
    return out;
}

std::string ToUtf8(std::u16string_view text) {
    std::string out;
    out.reserve(text.size());
    for (std::size_t i = 0; i < text.size(); ++i) {
        char32_t c = text[i];
        // A half without its partner is passed on as it is, and AppendCharacter replaces it.
        const bool pair =
            c >= 0xD800 && c < 0xDC00 && i + 1 < text.size() && text[i + 1] >= 0xDC00 && text[i + 1] < 0xE000;
        if (pair) c = 0x10000 + ((c - 0xD800) << 10) + (text[++i] - 0xDC00u);
        AppendCharacter(out, c);
    }
    return out;
}

// Has to agree with the size of what ToUtf16 returns, but builds no string.
std::size_t Utf16Length(std::string_view text) {
    std::size_t length = 0;
    while (!text.empty()) length += TakeCharacter(text) < 0x10000 ? 1 : 2;
    return length;
}

} // namespace engine
