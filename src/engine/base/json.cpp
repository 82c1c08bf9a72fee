/*
 * Turns JSON text into a tree of values and back. `Reader` moves one position through the text and
 * picks a method by the next character; lists and dictionaries come back to `ReadValue` for their
 * items. Whatever it refuses leaves through `Fail` as an exception, which `TryReadJson` turns into
 * an empty result. `Writer` walks the tree in the same recursive way and appends to one string.
 * Both count their depth against the rules, so that nesting cannot use up the stack, and both let
 * the rules take over numbers.
 */
#include "engine/base/json.h"

#include "engine/base/numbers.h"
#include "engine/base/text.h"

namespace engine {
namespace {

class Reader {
public:
    Reader(std::string_view text, const JsonRules& rules) : text_(text), rules_(rules) {}

    Value ReadAll() {
        Value value = ReadValue();
        SkipBlanks();
        // Without this, "1 2" would pass as 1.
        if (at_ < text_.size()) Fail("more text after the end");
        return value;
    }

private:
    [[noreturn]] void Fail(std::string_view what) const {
        const std::string_view before = text_.substr(0, at_);
        const auto line = 1 + std::count(before.begin(), before.end(), '\n');
        // On the first line `rfind` finds nothing and gives npos, which wraps to 0 when 1 is
        // added. Columns count bytes, starting at 1.
        const std::size_t column = at_ - (before.rfind('\n') + 1) + 1;
        throw FormatError("JSON, line " + ToText(line) + ", column " + ToText(column) + ": " + std::string(what));
    }
    // The end of the text reads as a zero byte. A real zero byte looks the same, so code that must
    // tell them apart compares `at_` with the size.
    char Peek() const { return at_ < text_.size() ? text_[at_] : '\0'; }
    void SkipBlanks() {
        while (at_ < text_.size() &&
               (text_[at_] == ' ' || text_[at_] == '\n' || text_[at_] == '\r' || text_[at_] == '\t'))
            ++at_;
    }
    // Blanks are skipped even when `c` is not found.
    bool Take(char c) {
        SkipBlanks();
        if (Peek() != c) return false;
        ++at_;
        return true;
    }
    // Does not look at what follows: of "truex" it takes "true", and the caller then stumbles over
    // the x.
    bool TakeWord(std::string_view word) {
        if (text_.substr(at_, word.size()) != word) return false;
        at_ += word.size();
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
            case 't':
                if (TakeWord("true")) return true;
                break;
            case 'f':
                if (TakeWord("false")) return false;
                break;
            case 'n':
                if (TakeWord("null")) return {};
                break;
            default:
                if (Peek() == '-' || (Peek() >= '0' && Peek() <= '9')) return ReadNumber();
        }
        // Reached by unknown characters and by words that only begin like true, false or null.
        Fail(at_ < text_.size() ? "a value expected" : "the text ends too early");
    }

    // Steps over the opening bracket, which `ReadValue` has only looked at. A throw leaves
    // `depth_` raised, which does no harm because it ends the whole reading.
    Value Nested(auto read) {
        if (++depth_ > rules_.deepest) Fail("nested too deeply");
        ++at_;
        Value value = read();
        --depth_;
        return value;
    }

    Value ReadDictionary() {
        Dictionary dictionary;
        // The only place where '}' may come without an entry before it; after a comma a key must
        // follow.
        if (Take('}')) return dictionary;
        do {
            SkipBlanks();
            if (Peek() != '"') Fail("a key expected");
            std::string key = ReadText();
            if (!Take(':')) Fail("':' expected");
            Value value = ReadValue();
            // Of equal keys the last one counts.
            if (Value* present = dictionary.Find(key))
                *present = std::move(value);
            else
                dictionary.Append(std::move(key), std::move(value));
        } while (Take(','));
        if (!Take('}')) Fail("',' or '}' expected");
        return dictionary;
    }

    Value ReadList() {
        List list;
        if (Take(']')) return list;
        // At least one value is read here, so "[1,]" fails at the bracket.
        do list.push_back(ReadValue());
        while (Take(','));
        if (!Take(']')) Fail("',' or ']' expected");
        return list;
    }

    Value ReadNumber() {
        const std::size_t start = at_;
        // Gathers whatever characters a number can have, in any order. Whether they form one is
        // decided below.
        while (at_ < text_.size() && std::string_view("+-.eE0123456789").find(text_[at_]) != std::string_view::npos)
            ++at_;
        const std::string_view digits = text_.substr(start, at_ - start);
        // A rule of the caller's gets the raw characters and replaces all the defaults.
        if (rules_.read_number) return rules_.read_number(digits);
        // The narrowest type comes first: 5 becomes int32, 3000000000 is too large for that and
        // becomes int64, and 1.5 becomes double.
        if (const auto small = ParseNumber<std::int32_t>(digits)) return *small;
        if (const auto whole = ParseNumber<std::int64_t>(digits)) return *whole;
        if (const auto real = ParseNumber<double>(digits)) return *real;
        Fail("this is no number");
    }

    std::string ReadText() {
        // Steps over the opening quote and then copies everything up to the first escape in one
        // piece. Texts without escapes need no more than that.
        const std::size_t start = ++at_;
        while (at_ < text_.size() && text_[at_] != '"' && text_[at_] != '\\' && std::uint8_t(text_[at_]) >= 32) ++at_;
        std::string text(text_.substr(start, at_ - start));
        while (Peek() != '"') {
            // `Peek` gives zero at the end, which is no quote either, so the end needs its own
            // test.
            if (at_ >= text_.size()) Fail("a text without end");
            if (Peek() == '\\')
                ReadEscape(text);
            else
                text += text_[at_++];
        }
        ++at_;
        return text;
    }

    void ReadEscape(std::string& text) {
        ++at_;
        const char c = Peek();
        ++at_;
        // The two strings run in parallel: n is at place 5 of the first, and the line break at
        // place 5 of the second.
        static constexpr std::string_view letters = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
        const std::size_t place = letters.find(c);
        if (c != '\0' && place != std::string_view::npos) {
            text += meanings[place];
            return;
        }
        if (c != 'u') Fail("an unknown escape");
        char32_t character = ReadUnit();
        const bool is_first_half = character >= 0xD800 && character < 0xDC00;
        if (is_first_half && text_.substr(at_, 2) == "\\u") {
            // If the second unit is no second half, reading goes back to its backslash, so that it
            // counts as a character of its own.
            const std::size_t back = at_;
            at_ += 2;
            const char32_t second = ReadUnit();
            if (second >= 0xDC00 && second < 0xE000)
                character = 0x10000 + ((character - 0xD800) << 10) + (second - 0xDC00);
            else
                at_ = back;
        }
        AppendCharacter(text, character);
    }

    char32_t ReadUnit() {
        char32_t unit = 0;
        for (int i = 0; i < 4; ++i, ++at_) {
            const std::size_t digit = std::string_view("0123456789abcdef").find(Lowered(text_.substr(at_, 1)));
            // At the end of the text the piece to look up is empty, and `find` reports an empty
            // piece at 0, like the digit 0. The test of `at_` catches that.
            if (at_ >= text_.size() || digit == std::string_view::npos) Fail("four hexadecimal digits expected");
            unit = unit * 16 + char32_t(digit);
        }
        return unit;
    }

    std::string_view text_;
    // A reference, so the rules must outlive the reader, as must the characters behind `text_`.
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
                WriteJsonText(out, entry.first);
                out += rules_.indent ? ": " : ":";
                Write(entry.second);
            });
        else if (const std::string* text = value.If<std::string>())
            WriteJsonText(out, *text);
        else if (const bool* flag = value.If<bool>())
            out += *flag ? "true" : "false";
        else if (value.IsNumber())
            WriteNumber(value);
        else
            out += "null";
    }

    std::string out;

private:
    // A uint64 comes before the other integers because its upper half does not fit into an int64.
    // A float is written as a float, since 0.1f widened to double would show many more digits.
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
        // The limit also ends the walk through a list that holds itself, which would otherwise go
        // on until the stack is full.
        if (++depth_ > rules_.deepest) throw FormatError("JSON: nested too deeply, or holding itself");
        out += open;
        bool is_first = true;
        for (const auto& item : items) {
            // `exchange` returns the old flag and clears it, so only the first item goes without a
            // comma.
            if (!std::exchange(is_first, false)) out += ',';
            BreakLine();
            write(item);
        }
        // Lowered before the last line break, so that the closing bracket is indented like the
        // line that opened it. With no items there is no break, and the result is "[]" or "{}".
        --depth_;
        if (!is_first) BreakLine();
        out += close;
    }
    void BreakLine() {
        // With an indent of 2 and a depth of 3, a line break and 6 spaces.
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
        // Set only on failure. Exceptions that are no `Error` go on to the caller.
        if (error) *error = reason.what();
        return std::nullopt;
    }
}

std::string WriteJson(const Value& value, const JsonRules& rules) {
    Writer writer(rules);
    writer.Write(value);
    // `out` is a member, so without the move it would be copied.
    return std::move(writer.out);
}

void WriteJsonText(std::string& out, std::string_view text) {
    out += '"';
    for (const char c : text) {
        if (c == '"' || c == '\\') {
            out += {'\\', c};
        } else if (std::uint8_t(c) >= 32) {
            // Bytes from 128 up pass unchanged, which keeps UTF-8 whole. Without the cast they
            // would be negative where char is signed, and be taken for control characters.
            out += c;
        } else if (const std::size_t place = std::string_view("\n\r\t\b\f").find(c); place != std::string_view::npos) {
            out += {'\\', "nrtbf"[place]};
        } else {
            static constexpr char digits[] = "0123456789abcdef";
            out += std::string("\\u00") + digits[c >> 4] + digits[c & 15];
        }
    }
    out += '"';
}

} // namespace engine
