/*
 * Turns text into a tree of nodes and calculates values from it. The parser descends from choices
 * through operators to operands, and checks the argument counts of built-in functions on the way,
 * so that the calculation can index arguments freely. Names and functions that the language
 * doesn't know stay as text in the tree and are looked up through `Names` at each calculation.
 * Errors of either stage carry a character's place: parsing throws `FormatError`, calculating an
 * `Error` with the cause nested inside.
 */
#include "engine/expressions/expression.h"

#include <cmath>

#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "engine/base/time.h"

namespace engine::expressions {
namespace {

// --- values ---

std::optional<double> NumberOf(const Value& value) {
    // A flag becomes 1 or 0. A text that can't be parsed as a number gives none, which `Number`
    // turns into an error and `Compare` into `unordered`.
    if (const bool* const flag = value.If<bool>()) return *flag;
    if (const std::string* const text = value.If<std::string>()) return ParseNumber<double>(*text);
    return value.IsNumber() ? std::optional(value.ToDouble()) : std::nullopt;
}
double Number(const Value& value) {
    if (const auto number = NumberOf(value)) return *number;
    throw Error("expected a number, found " + std::string(NameOf(value.Kind())));
}
std::int64_t Bits(const Value& value) { return Saturated<std::int64_t>(Number(value)); }

// No wider than it has to be.
Value Whole(std::int64_t number) { return std::in_range<std::int32_t>(number) ? Value(std::int32_t(number)) : number; }
// Whole when both sides are, up to where a double stops being exact.
Value KeptWhole(double result, const Value& a, const Value& b) {
    // 2147483647 + 1 becomes a 64-bit whole number, while 3 * 1.5 stays a double. The limit also
    // keeps infinity and NaN away from the cast: 5 % 0 stays NaN, which `Located` then reports.
    return a.IsInteger() && b.IsInteger() && std::abs(result) < 0x1p53 ? Whole(std::int64_t(result)) : result;
}

// The kinds are tried in turn: two texts by their letters, two `Ordered` by their own rule,
// everything else as numbers. So '10' is less than '9', but '10' is greater than 9.
std::partial_ordering Compare(const Value& a, const Value& b) {
    const std::string *const text = a.If<std::string>(), *const other_text = b.If<std::string>();
    if (text && other_text) return *text <=> *other_text;
    if (const auto ordered = a.Object<Ordered>(), other = b.Object<Ordered>(); ordered && other)
        return ordered->Compare(*other);
    const auto number = NumberOf(a), other_number = NumberOf(b);
    return number && other_number ? *number <=> *other_number : std::partial_ordering::unordered;
}
// For comparisons that need an order, including `min` and `max`. Equality uses `Compare` directly,
// since values without an order are simply unequal.
std::partial_ordering Order(const Value& a, const Value& b) {
    const std::partial_ordering order = Compare(a, b);
    if (order == std::partial_ordering::unordered) throw Error("the two values have no order");
    return order;
}

// --- what the language knows ---

enum class Decides { Nothing, OnFalse, OnTrue };

// A higher precedence binds more tightly. `CalculateChain` looks at `decides` before it calculates
// the right side.
struct Operator {
    std::string_view sign;
    int precedence;
    Value (*apply)(const Value& a, const Value& b);
    // The left side alone may decide the result.
    Decides decides = Decides::Nothing;
};

// Runs only when the left side hasn't decided, and then the right side alone is the result: true
// && x is x, and false || x is x. It comes back as a flag, not as the number it was.
Value RightSide(const Value&, const Value& b) { return Number(b) != 0; }
Value Equal(const Value& a, const Value& b) { return Compare(a, b) == 0; }
Value Unequal(const Value& a, const Value& b) { return Compare(a, b) != 0; }

// Of two signs that begin alike the longer one is first.
constexpr Operator operators[]{
    {"||", 0, RightSide, Decides::OnTrue},
    {"or", 0, RightSide, Decides::OnTrue},
    {"&&", 1, RightSide, Decides::OnFalse},
    {"and", 1, RightSide, Decides::OnFalse},
    {"|", 2, [](const Value& a, const Value& b) -> Value { return Bits(a) | Bits(b); }},
    {"^", 3, [](const Value& a, const Value& b) -> Value { return Bits(a) ^ Bits(b); }},
    {"&", 4, [](const Value& a, const Value& b) -> Value { return Bits(a) & Bits(b); }},
    {"==", 5, Equal},
    {"=", 5, Equal},
    {"!=", 5, Unequal},
    {"<>", 5, Unequal},
    {"<<", 7, [](const Value& a, const Value& b) -> Value { return Bits(a) << (Bits(b) & 63); }},
    {">>", 7, [](const Value& a, const Value& b) -> Value { return Bits(a) >> (Bits(b) & 63); }},
    {"<=", 6, [](const Value& a, const Value& b) -> Value { return Order(a, b) <= 0; }},
    {">=", 6, [](const Value& a, const Value& b) -> Value { return Order(a, b) >= 0; }},
    {"<", 6, [](const Value& a, const Value& b) -> Value { return Order(a, b) < 0; }},
    {">", 6, [](const Value& a, const Value& b) -> Value { return Order(a, b) > 0; }},
    {"+", 8, [](const Value& a, const Value& b) -> Value { return KeptWhole(Number(a) + Number(b), a, b); }},
    {"-", 8, [](const Value& a, const Value& b) -> Value { return KeptWhole(Number(a) - Number(b), a, b); }},
    {"*", 9, [](const Value& a, const Value& b) -> Value { return KeptWhole(Number(a) * Number(b), a, b); }},
    {"/", 9, [](const Value& a, const Value& b) -> Value { return Number(a) / Number(b); }},
    {"%", 9, [](const Value& a, const Value& b) -> Value { return KeptWhole(std::fmod(Number(a), Number(b)), a, b); }},
};

// `apply` indexes its arguments without looking at their count. `ParseCall` checks it against
// `fewest` and `most`, and a sign is always given exactly one.
struct BuiltIn {
    std::string_view name;
    std::size_t fewest, most;
    Value (*apply)(Arguments of);
};

// The largest possible size, so the check for too many arguments can't fail.
constexpr std::size_t any_count = SIZE_MAX;

// Signs before a value.
constexpr BuiltIn signs[]{
    {"not", 1, 1, [](Arguments of) -> Value { return Number(of[0]) == 0; }},
    {"!", 1, 1, [](Arguments of) -> Value { return Number(of[0]) == 0; }},
    {"~", 1, 1, [](Arguments of) -> Value { return ~Bits(of[0]); }},
    {"-", 1, 1, [](Arguments of) -> Value { return KeptWhole(-Number(of[0]), of[0], of[0]); }},
};

// `ParseCall` searches this table before it leaves a name to `Names`, so a function added here
// hides one of the same name there. Results such as that of sqrt(-1) need no check here, as
// `Located` refuses them.
constexpr BuiltIn functions[]{
    {"abs", 1, 1, [](Arguments of) -> Value { return std::abs(Number(of[0])); }},
    {"acos", 1, 1, [](Arguments of) -> Value { return std::acos(Number(of[0])); }},
    {"asin", 1, 1, [](Arguments of) -> Value { return std::asin(Number(of[0])); }},
    {"atan", 1, 1, [](Arguments of) -> Value { return std::atan(Number(of[0])); }},
    {"ceiling", 1, 1, [](Arguments of) -> Value { return std::ceil(Number(of[0])); }},
    {"cos", 1, 1, [](Arguments of) -> Value { return std::cos(Number(of[0])); }},
    {"exp", 1, 1, [](Arguments of) -> Value { return std::exp(Number(of[0])); }},
    {"floor", 1, 1, [](Arguments of) -> Value { return std::floor(Number(of[0])); }},
    {"ieeeremainder", 2, 2, [](Arguments of) -> Value { return std::remainder(Number(of[0]), Number(of[1])); }},
    // The second one is the base.
    {"log", 1, 2,
     [](Arguments of) -> Value { return std::log(Number(of[0])) / (of.size() > 1 ? std::log(Number(of[1])) : 1); }},
    {"log10", 1, 1, [](Arguments of) -> Value { return std::log10(Number(of[0])); }},
    {"pow", 2, 2, [](Arguments of) -> Value { return std::pow(Number(of[0]), Number(of[1])); }},
    // To so many digits after the point, halves to the even one.
    {"round", 1, 2,
     [](Arguments of) -> Value {
         const double scale = std::pow(10, of.size() > 1 ? Number(of[1]) : 0);
         // `nearbyint` follows the current rounding mode, by default halves to even: round(0.125,
         // 2) makes 12.5, then 12, then 0.12, and round(3.5) gives 4.
         return std::nearbyint(Number(of[0]) * scale) / scale;
     }},
    {"sign", 1, 1, [](Arguments of) -> Value { return (Number(of[0]) > 0) - (Number(of[0]) < 0); }},
    {"sin", 1, 1, [](Arguments of) -> Value { return std::sin(Number(of[0])); }},
    {"sqrt", 1, 1, [](Arguments of) -> Value { return std::sqrt(Number(of[0])); }},
    {"tan", 1, 1, [](Arguments of) -> Value { return std::tan(Number(of[0])); }},
    {"truncate", 1, 1, [](Arguments of) -> Value { return std::trunc(Number(of[0])); }},
    {"max", 2, 2, [](Arguments of) -> Value { return Order(of[0], of[1]) < 0 ? of[1] : of[0]; }},
    {"min", 2, 2, [](Arguments of) -> Value { return Order(of[0], of[1]) > 0 ? of[1] : of[0]; }},
    // Whether the first one is among the others.
    {"in", 2, any_count,
     [](Arguments of) -> Value {
         // Compares as == does, so in(3, 1, '3') is true, and a value of an unrelated kind is no
         // match rather than an error.
         return std::ranges::any_of(of.subspan(1), [&](const Value& other) { return Compare(of[0], other) == 0; });
     }},
};

} // namespace

// One step of the calculation with the steps it depends on. The parser fills it by position, so
// the order of the fields matters.
struct Expression::Node {
    enum class Kind {
        Constant, // `value`
        Name,     // `value` is the name
        Chain,    // of operators that bind alike, from left to right
        Choice,   // of the second and third part by the first
        BuiltIn,
        Function, // `value` is its name
    };

    Kind kind;
    // Counted from 0. For a chain it is that of its first sign, for a choice that of the question
    // mark or of the word "if".
    std::size_t place;
    Value value;
    std::vector<Node> parts;
    // Points into one of the constant tables, so it is not owned and outlives the tree.
    const BuiltIn* built_in = nullptr;
    // What joins it to the parts of a chain before it.
    const Operator* joined_by = nullptr;
};

// --- from text ---

namespace {

using Node = Expression::Node;

std::string At(std::size_t place) { return " at character " + ToText(place + 1); }

// Reads the text from left to right in one pass, with `at_` as the only position. Each method
// leaves it behind what it has taken. Whoever tries something that doesn't fit, or reports an
// error about an earlier place, must set it back first.
class Parser {
public:
    explicit Parser(std::string_view text) : text_(text) {}

    Node Parse() {
        Node whole = ParseChoice();
        SkipBlanks();
        // Whatever is left over is an error, so "1 2" doesn't pass as 1.
        if (at_ < text_.size()) Fail("did not expect \"" + std::string(text_.substr(at_, 12)) + "\"");
        return whole;
    }

private:
    // Keeps a hostile text from filling the stack.
    struct Nesting {
        explicit Nesting(Parser& parser) : parser(parser) {
            // A pair of parentheses costs two levels, one in `ParseChoice` and one in
            // `ParseOperand`. With the outermost two, 49 pairs around a number reach 100 and still
            // pass. The destructor doesn't run after this throw, but the parse ends with it
            // anyway.
            if (++parser.depth_ > 100) parser.Fail("this is nested too deeply");
        }
        ~Nesting() { --parser.depth_; }
        Parser& parser;
    };

    template <class... Part>
    static std::vector<Node> Parts(Part... parts) {
        // Pushed one by one, because an initializer list would copy the subtrees instead of moving
        // them.
        std::vector<Node> all;
        (all.push_back(std::move(parts)), ...);
        return all;
    }

    Node ParseChoice() {
        const Nesting nesting(*this);
        Node condition = ParseOperators(0);
        const std::size_t place = Place();
        if (!Take("?")) return condition;
        Node yes = ParseChoice();
        Expect(":");
        // The last part is again a whole choice, so a ? b : c ? d : e means a ? b : (c ? d : e).
        return {Node::Kind::Choice, place, {}, Parts(std::move(condition), std::move(yes), ParseChoice())};
    }

    // Those that bind at least so tightly.
    Node ParseOperators(int precedence) {
        // In 1 + 2 * 3 - 4 the plus asks for a right side of precedence 9 or more. That takes 2 *
        // 3 and stops at the minus, which then continues the chain of the plus: 1, + (2 * 3), - 4.
        Node left = ParseOperand();
        while (true) {
            const std::size_t place = Place();
            const Operator* const joined_by = TakeOneOf(operators, &Operator::sign);
            if (!joined_by || joined_by->precedence < precedence) {
                // A sign that binds too loosely is given back, for a caller further up to take.
                at_ = place;
                return left;
            }
            // One more than its own precedence keeps equals out of the right side, so 10 - 4 - 3
            // is (10 - 4) - 3.
            Node right = ParseOperators(joined_by->precedence + 1);
            right.joined_by = joined_by;
            // A chain holds signs of one precedence only, which `CalculateChain` relies on when it
            // stops early. A left side in parentheses may be continued too, since (a - b) - c is
            // calculated in the same order.
            const bool goes_on =
                left.kind == Node::Kind::Chain && left.parts.back().joined_by->precedence == joined_by->precedence;
            if (!goes_on) left = {Node::Kind::Chain, place, {}, Parts(std::move(left))};
            left.parts.push_back(std::move(right));
        }
    }

    Node ParseOperand() {
        const Nesting nesting(*this);
        const std::size_t place = Place();
        // The sign takes just the next operand and so binds more tightly than any operator: not a
        // = b means (not a) = b.
        if (const BuiltIn* const sign = TakeOneOf(signs, &BuiltIn::name))
            return {Node::Kind::BuiltIn, place, {}, Parts(ParseOperand()), sign};
        if (Take("(")) {
            Node inner = ParseChoice();
            Expect(")");
            return inner;
        }
        if (Take("[")) return {Node::Kind::Name, place, TakeUntil(']')};
        if (Take("#")) return {Node::Kind::Constant, place, ParseDate(TakeUntil('#'))};
        if (Take("'")) return {Node::Kind::Constant, place, ParseText()};
        // `Take` accepts whole words only, so "trueish" is still read as a name.
        if (Take("true")) return {Node::Kind::Constant, place, true};
        if (Take("false")) return {Node::Kind::Constant, place, false};
        if (IsDigit(Next()) || Next() == '.') return {Node::Kind::Constant, place, ParseNumberHere()};

        // Words such as "and" are operators, not names. Without this test "1 + and" would look up
        // a value called "and".
        const std::string_view name = TakeOneOf(operators, &Operator::sign) ? "" : TakeWhile(IsNameLetter);
        if (name.empty()) {
            at_ = place;
            Fail("expected a value");
        }
        return Take("(") ? ParseCall(name, place) : Node{Node::Kind::Name, place, name};
    }

    Node ParseCall(std::string_view name, std::size_t place) {
        std::vector<Node> parts;
        if (!Take(")")) {
            do parts.push_back(ParseChoice());
            while (Take(","));
            Expect(")");
        }
        const auto check = [&](std::size_t fewest, std::size_t most) {
            if (parts.size() >= fewest && parts.size() <= most) return;
            // By now `at_` is behind the closing parenthesis; the message should point at the
            // function's name.
            at_ = place;
            Fail(std::string(name) + " can't take " + ToText(parts.size()) + " arguments");
        };
        if (EqualIgnoringCase(name, "if")) {
            check(3, 3);
            // The same node as for a ? b : c, not a built-in function, whose arguments would all
            // be calculated.
            return {Node::Kind::Choice, place, {}, std::move(parts)};
        }
        for (const BuiltIn& built_in : functions)
            if (EqualIgnoringCase(name, built_in.name)) {
                check(built_in.fewest, built_in.most);
                return {Node::Kind::BuiltIn, place, {}, std::move(parts), &built_in};
            }
        return {Node::Kind::Function, place, name, std::move(parts)};
    }

    std::string ParseText() {
        std::string text;
        while (Next() != '\'') {
            // `Next` gives 0 at the end, which is not a quote, so the loop goes on and the missing
            // quote is found here.
            if (at_ >= text_.size()) Fail("expected '");
            char letter = text_[at_++];
            // A backslash before any letter but n, r, t and u leaves that letter as it is, which
            // is how a quote or a backslash gets into a text.
            if (letter == '\\' && at_ < text_.size()) {
                letter = text_[at_++];
                if (letter == 'n') letter = '\n';
                if (letter == 'r') letter = '\r';
                if (letter == 't') letter = '\t';
                if (letter == 'u') {
                    AppendCharacter(text, ParseCode());
                    continue;
                }
            }
            text += letter;
        }
        ++at_;
        return text;
    }
    char32_t ParseCode() {
        const std::string_view digits = text_.substr(at_, 4);
        const auto code = ParseHexadecimal(digits);
        // The length is checked too, as fewer than four characters may be left.
        if (!code || digits.size() < 4) Fail("expected four digits from 0 to f");
        at_ += 4;
        return *code;
    }

    Value ParseNumberHere() {
        const std::size_t start = at_;
        // Takes letters along with the digits, so that "12abc" fails as one bad number instead of
        // being split into 12 and a name.
        TakeWhile(IsNameLetter);
        if (Next() == '.') ++at_, TakeWhile(IsNameLetter);
        // An exponent may have a sign: 1e+20.
        if ((Next() == '+' || Next() == '-') && (text_[at_ - 1] | 0x20) == 'e') ++at_, TakeWhile(IsNameLetter);
        const std::string_view text = text_.substr(start, at_ - start);
        // Tried as a whole number first, so 3 is whole and can stay so in sums, while a text that
        // is none is tried as a double.
        if (const auto whole = ParseNumber<std::int64_t>(text)) return Whole(*whole);
        if (const auto number = ParseNumber<double>(text)) return *number;
        at_ = start;
        Fail(std::string(text) + " is no number");
    }

    Value ParseDate(std::string_view text) {
        for (const std::string_view day : {"yyyy-M-d", "M/d/yyyy"})
            for (const std::string_view time : {"", " H:m:s", "'T'H:m:s", " H:m"})
                if (const auto date = ParseDateTime(text, std::string(day) + std::string(time))) return Wrapped(*date);
        // Goes back over the closing # and the text to the first character of the date. For
        // "#2025-13-01#" that is 12 - 11 = 1, reported as character 2.
        at_ -= text.size() + 1;
        Fail(std::string(text) + " is no date such as 2025-01-31 or 2025-01-31 18:00:00");
    }

    // --- letters ---

    static bool IsDigit(char letter) { return letter >= '0' && letter <= '9'; }
    static bool IsNameLetter(char letter) {
        // Setting the bit 0x20 turns an upper-case ASCII letter into its lower-case one. A point
        // is no name letter, so a name that has one needs brackets.
        return IsDigit(letter) || letter == '_' || ((letter | 0x20) >= 'a' && (letter | 0x20) <= 'z');
    }

    void SkipBlanks() {
        while (at_ < text_.size() && std::string_view(" \t\r\n").find(text_[at_]) != std::string_view::npos) ++at_;
    }
    // 0 at the end.
    char Next() const { return at_ < text_.size() ? text_[at_] : '\0'; }
    std::size_t Place() {
        SkipBlanks();
        return at_;
    }
    bool Take(std::string_view sign) {
        SkipBlanks();
        // Upper and lower case are alike, so "AND" is an operator too. A failed attempt moves
        // `at_` past blanks only, which lets callers try one sign after another.
        if (!EqualIgnoringCase(text_.substr(at_, sign.size()), sign)) return false;
        const std::size_t end = at_ + sign.size();
        // "order" does not begin with "or".
        if (IsNameLetter(sign.back()) && end < text_.size() && IsNameLetter(text_[end])) return false;
        at_ = end;
        return true;
    }
    template <class T, std::size_t count>
    const T* TakeOneOf(const T (&all)[count], std::string_view T::* sign) {
        for (const T& one : all)
            if (Take(one.*sign)) return &one;
        return nullptr;
    }
    void Expect(std::string_view sign) {
        if (!Take(sign)) Fail("expected " + std::string(sign));
    }
    std::string_view TakeWhile(bool (*is_part)(char)) {
        const std::size_t start = at_;
        while (at_ < text_.size() && is_part(text_[at_])) ++at_;
        return text_.substr(start, at_ - start);
    }
    std::string_view TakeUntil(char end) {
        const std::size_t start = at_;
        // `npos` is brought down to the end of the text, so the message about the missing sign
        // points there.
        at_ = std::min(text_.find(end, start), text_.size());
        if (at_ == text_.size()) Fail(std::string("expected ") + end);
        return text_.substr(start, at_++ - start);
    }
    [[noreturn]] void Fail(const std::string& problem) const { throw FormatError(problem + At(at_)); }

    std::string_view text_;
    std::size_t at_ = 0;
    int depth_ = 0;
};

// --- to a value ---

Value Calculate(const Node& node, const Names& names);

// What `calculate` throws says where it happened.
template <class Calculation>
Value Located(const Node& node, Calculation calculate) {
    // Callers calculate the parts of a node before they come here, so a failure below isn't
    // wrapped again at each level and the message names the innermost place.
    try {
        Value value = calculate();
        const double* const number = value.If<double>();
        // Division by zero gives infinity or NaN without throwing; here it becomes an error.
        if (number && !std::isfinite(*number)) throw Error("the result is no number");
        return value;
    } catch (const std::exception&) {
        std::throw_with_nested(Error("can't calculate it" + At(node.place)));
    }
}

std::vector<Value> CalculateParts(const Node& node, const Names& names) {
    std::vector<Value> values;
    values.reserve(node.parts.size());
    for (const Node& part : node.parts) values.push_back(Calculate(part, names));
    return values;
}

// Folds the parts from left to right, each joined to the result so far by its own operator.
Value CalculateChain(const Node& chain, const Names& names) {
    Value result = Calculate(chain.parts[0], names);
    for (const Node& part : std::span(chain.parts).subspan(1)) {
        const Operator& joined_by = *part.joined_by;
        if (joined_by.decides != Decides::Nothing) {
            const Value left = Located(chain, [&] { return Number(result) != 0; });
            // Leaving at once skips all the later parts, which is right because the signs of one
            // chain share a precedence and so decide alike. In false && x && y neither x nor y is
            // calculated. The result is the flag, so 5 or x gives true, not 5.
            if (left == Value(joined_by.decides == Decides::OnTrue)) return left;
        }
        const Value right = Calculate(part, names);
        // A failure here is reported at the right-hand part, as that tells which sign of a long
        // chain is meant.
        result = Located(part, [&] { return joined_by.apply(result, right); });
    }
    return result;
}

Value Calculate(const Node& node, const Names& names) {
    switch (node.kind) {
        case Node::Kind::Constant:
            return node.value;
        case Node::Kind::Name:
            return Located(node, [&] {
                const auto& name = node.value.As<std::string>();
                if (auto value = names.FindValue(name)) return *std::move(value);
                throw Error("there is no value [" + name + "]");
            });
        case Node::Kind::Chain:
            return CalculateChain(node, names);
        case Node::Kind::Choice: {
            const Value condition = Calculate(node.parts[0], names);
            const Value is_met = Located(node, [&] { return Number(condition) != 0; });
            // The other part is left alone, so if([N] = 0, 0, 10 / [N]) doesn't divide by zero
            // when N is 0.
            return Calculate(node.parts[is_met == Value(true) ? 1 : 2], names);
        }
        case Node::Kind::BuiltIn: {
            const std::vector<Value> arguments = CalculateParts(node, names);
            return Located(node, [&] { return node.built_in->apply(arguments); });
        }
        case Node::Kind::Function: {
            const Function* const function = names.FindFunction(node.value.As<std::string>());
            if (!function) return {};
            const std::vector<Value> arguments = CalculateParts(node, names);
            return Located(node, [&] { return (*function)(arguments); });
        }
    }
    return {};
}

} // namespace

// Copies of an expression share this tree, which is constant from here on.
Expression::Expression(std::string_view text) : root_(std::make_shared<Node>(Parser(text).Parse())) {}

// The namespace has to be named, because the member of the same name hides the free function.
Value Expression::Calculate(const Names& names) const { return expressions::Calculate(*root_, names); }

} // namespace engine::expressions
