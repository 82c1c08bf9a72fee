/*
 * Turns JSON text into a Value and back. Reading is a recursive descent over one position in the
 * text, where the first character decides the kind of value; writing walks the Value and appends
 * to one string. JsonRules steer both: strict reading throws with line and column, while forgiving
 * reading puts null in place of many faults and goes on. Both directions count their depth and
 * throw beyond the same limit, which bounds the recursion.
 */
#include "engine/data/json.h"

#include "engine/base/numbers.h"
#include "engine/base/text.h"

namespace engine {
namespace {

bool EndsWord(char c) { return std::string_view(" \t\n\r\v\f{}[],:\"").find(c) != std::string_view::npos; }

bool IsWhiteSpace(char32_t character) {
    constexpr std::u32string_view others = U"\v\f\x85\u00A0\u1680\u2028\u2029\u202F\u205F\u3000";
    return (character >= 0x2000 && character <= 0x200A) || others.find(character) != others.npos;
}

// Holds a view of the text and a reference to the rules, so both must outlive it. It serves for
// one reading.
class Reader {
public:
    Reader(std::string_view text, const JsonRules& rules) : text_(text), rules_(rules) {}

    Value ReadAll() {
        Value value = ReadValue();
        SkipBlanks();
        if (!IsAtEnd() && !rules_.is_forgiving) Fail("more text after the end");
        return value;
    }

private:
    [[noreturn]] void Fail(std::string_view what) const {
        const std::string_view before = text_.substr(0, at_);
        const auto line = 1 + std::count(before.begin(), before.end(), '\n');
        // Counted in bytes from 1. On the first line `rfind` gives npos, which plus 1 wraps to 0,
        // so position 4 is column 5.
        const std::size_t column = at_ - (before.rfind('\n') + 1) + 1;
        throw FormatError("JSON, line " + ToText(line) + ", column " + ToText(column) + ": " + std::string(what));
    }
    Value Broken(std::string_view what) const {
        if (!rules_.is_forgiving) Fail(what);
        return {};
    }

    bool IsAtEnd() const { return at_ >= text_.size(); }
    // The end looks like a zero byte, so callers that must tell them apart ask IsAtEnd.
    char Peek() const { return IsAtEnd() ? '\0' : text_[at_]; }
    // In bytes; 0 where there is no blank.
    std::size_t BlankLength() const {
        const char c = Peek();
        if (c == ' ' || c == '\n' || c == '\r' || c == '\t') return 1;
        // Strict rules know just the four blanks above. Visible ASCII is turned away before the
        // costly decoding; bytes from 128 up fail this range whether char is signed or not, and go
        // on to be decoded.
        if (!rules_.is_forgiving || (c > ' ' && c < 127) || IsAtEnd()) return 0;
        std::string_view rest = text_.substr(at_);
        return IsWhiteSpace(TakeCharacter(rest)) ? text_.size() - at_ - rest.size() : 0;
    }
    void SkipBlanks() {
        while (const std::size_t length = BlankLength()) at_ += length;
    }
    bool Take(char c) {
        SkipBlanks();
        if (Peek() != c) return false;
        ++at_;
        return true;
    }

    Value ReadValue() {
        SkipBlanks();
        switch (Peek()) {
            case '{':
                return Nested([this] { return ReadDictionary(); });
            case '[':
                return Nested([this] { return ReadList(); });
            case '"':
                return ReadText();
            default:
                return ReadWord();
        }
    }

    Value Nested(auto read) {
        // Fails under forgiving rules too. With a limit of 2, the third bracket of "[[[" throws.
        if (++depth_ > rules_.deepest) Fail("nested too deeply");
        ++at_;
        Value value = read();
        --depth_;
        return value;
    }

    Value ReadDictionary() {
        Dictionary dictionary;
        while (HasNext('}', dictionary.empty())) {
            // Under forgiving rules the entries read so far are dropped for a null, and the
            // enclosing value goes on from here.
            if (Peek() != '"') return Broken("a key expected");
            std::string key = ReadText();
            if (!Take(':')) return Broken("':' expected");
            Value value = ReadValue();
            // Of equal keys the last one counts.
            if (Value* present = dictionary.Find(key))
                *present = std::move(value);
            else
                dictionary.Append(std::move(key), std::move(value));
        }
        return dictionary;
    }

    Value ReadList() {
        List list;
        while (HasNext(']', list.empty())) {
            // Without this check, forgiving rules would add nulls forever, as ReadWord does not
            // advance at the end.
            if (IsAtEnd()) return Broken("the text ends too early");
            list.push_back(ReadValue());
        }
        return list;
    }

    // Steps over the comma before the next item, or over the bracket behind the last one.
    bool HasNext(char bracket, bool is_first) {
        // Forgiving rules take any number of commas, or none, between items: [,1,,2,] reads as [1,
        // 2]. Strict rules take exactly one, and a comma before the closing bracket fails in the
        // read that follows.
        while (rules_.is_forgiving && Take(',')) {
        }
        if (Take(bracket)) return false;
        if (!is_first && !rules_.is_forgiving && !Take(',')) Fail(std::string("',' or '") + bracket + "' expected");
        SkipBlanks();
        return true;
    }

    Value ReadWord() {
        const std::size_t start = at_;
        while (!IsAtEnd() && !EndsWord(text_[at_]) && !BlankLength()) ++at_;
        const std::string_view word = text_.substr(start, at_ - start);
        if (!word.empty() && (word[0] == '-' || (word[0] >= '0' && word[0] <= '9'))) return ReadNumber(word);
        if (word == "true") return true;
        if (word == "false") return false;
        if (word == "null") return {};
        if (!rules_.is_forgiving) {
            // Back to the start, so that the error points at the word, and IsAtEnd is true only if
            // there was no word at all.
            at_ = start;
            Fail(IsAtEnd() ? "the text ends too early" : "a value expected");
        }
        // A comma or bracket that has no place here is passed over.
        if (word.empty() && !IsAtEnd()) ++at_;
        return {};
    }

    Value ReadNumber(std::string_view word) const {
        if (rules_.read_number) return rules_.read_number(word);
        // The order gives the narrowest type that holds the number: 5 becomes 32-bit, 3000000000
        // signed 64-bit, 10000000000000000000 unsigned, and 1.5 a double. It relies on ParseNumber
        // giving nothing for a number out of range.
        if (const auto small = ParseNumber<std::int32_t>(word)) return *small;
        if (const auto whole = ParseNumber<std::int64_t>(word)) return *whole;
        if (const auto large = ParseNumber<std::uint64_t>(word)) return *large;
        if (const auto real = ParseNumber<double>(word); real && std::isfinite(*real)) return *real;
        return Broken("this is no number");
    }

    std::string ReadText() {
        const std::size_t start = ++at_;
        while (at_ < text_.size() && text_[at_] != '"' && text_[at_] != '\\' && std::uint8_t(text_[at_]) >= 32) ++at_;
        std::string text(text_.substr(start, at_ - start));
        // The loop above copies a plain run in one go; from its first escape or control character
        // on, the rest is taken piece by piece. Raw control characters are kept.
        while (!IsAtEnd() && text_[at_] != '"') {
            if (text_[at_] == '\\')
                ReadEscape(text);
            else
                text += text_[at_++];
        }
        if (IsAtEnd())
            Broken("a text without end");
        else
            ++at_;
        return text;
    }

    void ReadEscape(std::string& text) {
        // A backslash at the very end adds nothing; ReadText then finds the text without an end.
        if (++at_ == text_.size()) return;
        const char c = text_[at_++];
        // The two strings run in parallel: 'n' is at place 5 in the first, and the line feed at
        // place 5 in the second.
        static constexpr std::string_view letters = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
        const std::size_t place = letters.find(c);
        if (place != std::string_view::npos) {
            text += meanings[place];
            return;
        }
        if (c != 'u') {
            Broken("an unknown escape");
            return;
        }
        char32_t character = ReadUnit();
        const bool is_first_half = character >= 0xD800 && character < 0xDC00;
        if (is_first_half && text_.substr(at_, 2) == "\\u") {
            const std::size_t back = at_;
            at_ += 2;
            const char32_t second = ReadUnit();
            // Joins two halves: D83D and DE00 give 0x10000 + 0xF400 + 0x200 = 0x1F600. If the
            // second is no lower half, the position goes back so that it is read as an escape of
            // its own.
            if (second >= 0xDC00 && second < 0xE000)
                character = 0x10000 + ((character - 0xD800) << 10) + (second - 0xDC00);
            else
                at_ = back;
        }
        AppendCharacter(text, character);
    }

    char32_t ReadUnit() {
        const std::string_view digits = text_.substr(at_, 4);
        const auto unit = ParseHexadecimal(digits);
        if (!unit || digits.size() < 4) Fail("four hexadecimal digits expected");
        at_ += 4;
        return *unit;
    }

    std::string_view text_;
    const JsonRules& rules_;
    std::size_t at_ = 0;
    int depth_ = 0;
};

class Writer {
public:
    explicit Writer(const JsonRules& rules) : rules_(rules) {}

    void Write(const Value& value) {
        if (const List* list = value.If<List>())
            WriteItems('[', ']', *list, [this](const Value& item) { Write(item); });
        else if (const Dictionary* dictionary = value.If<Dictionary>())
            WriteItems('{', '}', *dictionary, [this](const Dictionary::Entry& entry) {
                WriteJsonText(out, entry.first, rules_);
                out += rules_.indent ? ": " : ":";
                Write(entry.second);
            });
        else if (const std::string* text = value.If<std::string>())
            WriteJsonText(out, *text, rules_);
        else if (const bool* flag = value.If<bool>())
            out += *flag ? "true" : "false";
        else if (value.IsNumber())
            WriteNumber(value);
        else if (!value.IsNull() && rules_.write_object)
            rules_.write_object(out, value);
        else
            out += "null";
    }

    std::string out;

private:
    // Large unsigned numbers come before ToInt64, which could not hold them. Infinity and NaN have
    // no form in JSON and become null. A float is not widened, since 0.1 as a double is about
    // 0.100000001.
    void WriteNumber(const Value& value) {
        if (rules_.write_number)
            rules_.write_number(out, value);
        else if (const auto* large = value.If<std::uint64_t>())
            out += ToText(*large);
        else if (value.IsInteger())
            out += ToText(value.ToInt64());
        else if (!std::isfinite(value.ToDouble()))
            out += "null";
        else
            out += value.If<float>() ? ToText(value.As<float>()) : ToText(value.As<double>());
    }

    void WriteItems(char open, char close, const auto& items, auto write) {
        if (++depth_ > rules_.deepest) throw FormatError("JSON: nested too deeply, or holding itself");
        out += open;
        bool is_first = true;
        for (const auto& item : items) {
            if (!std::exchange(is_first, false)) out += ',';
            BreakLine();
            write(item);
        }
        --depth_;
        // The depth is lowered first, so the closing bracket stands at the indent of its opener.
        // Empty lists and dictionaries stay on one line.
        if (!is_first) BreakLine();
        out += close;
    }
    void BreakLine() {
        if (rules_.indent) out += '\n' + std::string(std::size_t(rules_.indent * depth_), ' ');
    }

    const JsonRules& rules_;
    int depth_ = 0;
};

} // namespace

Value ReadJson(std::string_view text, const JsonRules& rules) { return Reader(text, rules).ReadAll(); }

std::optional<Value> TryReadJson(std::string_view text, std::string* error, const JsonRules& rules) {
    try {
        return ReadJson(text, rules);
    } catch (const Error& reason) {
        if (error) *error = reason.what();
        return std::nullopt;
    }
}

std::string WriteJson(const Value& value, const JsonRules& rules) {
    // Long texts grow in memory that is there already.
    thread_local std::string buffer;
    Writer writer(rules);
    // The buffer is taken out while in use, so a rule's function that calls WriteJson again gets
    // an empty one of its own. If writing throws, just the kept memory is lost.
    writer.out = std::exchange(buffer, {});
    writer.Write(value);
    // Copied, not moved, so that the grown memory stays for the next call.
    std::string text = writer.out;
    writer.out.clear();
    buffer = std::move(writer.out);
    return text;
}

void WriteJsonText(std::string& out, std::string_view text, const JsonRules& rules) {
    const auto write_unit = [&out](char32_t unit) {
        static constexpr char digits[] = "0123456789abcdef";
        out += {'\\', 'u', digits[unit >> 12], digits[unit >> 8 & 15], digits[unit >> 4 & 15], digits[unit & 15]};
    };
    // With 255 as the last, the bytes of UTF-8 characters pass unchanged; with 126, they are
    // decoded and escaped.
    const auto is_plain = [last = rules.is_ascii_only ? 126 : 255](char c) {
        return std::uint8_t(c) >= 32 && std::uint8_t(c) <= last && c != '"' && c != '\\';
    };
    out += '"';
    while (true) {
        const auto plain = std::size_t(std::find_if_not(text.begin(), text.end(), is_plain) - text.begin());
        out += text.substr(0, plain);
        text.remove_prefix(plain);
        if (text.empty()) break;
        const char32_t character = TakeCharacter(text);
        const std::size_t place = std::u32string_view(U"\"\\\n\r\t\b\f").find(character);
        if (place != std::u32string_view::npos) {
            out += {'\\', "\"\\nrtbf"[place]};
        } else if (character < 0x10000) {
            write_unit(character);
        } else {
            // 0xD7C0 is 0xD800 less the 0x40 that 0x10000 adds after the shift: 0x1F600 gives D83D
            // and DE00, the reverse of ReadEscape.
            write_unit(0xD7C0 + (character >> 10));
            write_unit(0xDC00 + (character & 0x3FF));
        }
    }
    out += '"';
}

} // namespace engine
