/*
 * Builds a tree of `Yaml` nodes from the events of yaml-cpp, and helps with what people wrote in
 * them. `ReadYaml` feeds one document to a `Reader`, which keeps a stack of open lists and
 * mappings and hangs each new node into the innermost one. Errors of the parser and of the reader
 * both leave as a `Refusal` with file and line. `Words` and `Hint` work on the finished texts.
 */
#include "tools/build_content/yaml.h"

#include <yaml-cpp/eventhandler.h>
#include <yaml-cpp/yaml.h>

#include <sstream>

namespace build_content {

const Yaml* Yaml::Find(std::string_view key) const {
    for (const auto& entry : entries)
        if (entry.key == key) return &entry.value;
    return nullptr;
}

void Refuse(const Line& line, const std::string& why) { throw Refusal(line.Text() + ": " + why); }

namespace {

class Reader final : public YAML::EventHandler {
public:
    explicit Reader(const std::string& name) : name_(name) {}

    Yaml document;

private:
    void OnDocumentStart(const YAML::Mark&) override {}
    void OnDocumentEnd() override {}
    void OnNull(const YAML::Mark& mark, YAML::anchor_t) override { Add(mark, Yaml::Nothing); }
    void OnAlias(const YAML::Mark& mark, YAML::anchor_t) override {
        Refuse(At(mark), "aliases are not read here: start from a template with \"use:\"");
    }
    void OnScalar(const YAML::Mark& mark, const std::string& tag, YAML::anchor_t, const std::string& value) override {
        // Within a mapping, scalars are by turns key and value, and `has_key_` tells which is due.
        // A key makes no node yet, it waits in `key_` until `Add` gets its value.
        if (!has_key_ && !open_.empty() && open_.back()->kind == Yaml::Mapping) {
            if (open_.back()->Find(value)) Refuse(At(mark), value + " stands here a second time");
            key_ = value;
            has_key_ = true;
            return;
        }
        Yaml& added = Add(mark, Yaml::Text);
        added.text = value;
        // yaml-cpp reports the tag "!" for a scalar in quotes that has no tag of its own.
        added.is_quoted = tag == "!";
    }
    void OnSequenceStart(const YAML::Mark& mark, const std::string&, YAML::anchor_t,
                         YAML::EmitterStyle::value) override {
        Open(mark, Yaml::List);
    }
    void OnMapStart(const YAML::Mark& mark, const std::string&, YAML::anchor_t, YAML::EmitterStyle::value) override {
        Open(mark, Yaml::Mapping);
    }
    void OnSequenceEnd() override { open_.pop_back(); }
    void OnMapEnd() override { open_.pop_back(); }

    Line At(const YAML::Mark& mark) const { return {&name_, mark.line + 1}; }
    void Open(const YAML::Mark& mark, Yaml::Kind kind) { open_.push_back(&Add(mark, kind)); }
    // For "a: [1, 2]" the mapping becomes the document, "a" waits as the key, the list is added
    // under it and opened, and 1 and 2 go into its items. Only the innermost open node grows, so
    // the pointers to the outer ones in `open_` hold.
    Yaml& Add(const YAML::Mark& mark, Yaml::Kind kind) {
        Yaml* added = &document;
        if (!open_.empty() && open_.back()->kind == Yaml::List) {
            added = &open_.back()->items.emplace_back();
        } else if (!open_.empty()) {
            // A list, a mapping or a null in the place of a key arrives here while no key is
            // waiting.
            if (!has_key_) Refuse(At(mark), "a key must be a text");
            has_key_ = false;
            added = &open_.back()->entries.emplace_back(std::move(key_)).value;
        }
        added->kind = kind;
        added->line = At(mark);
        return *added;
    }

    const std::string& name_;
    std::vector<Yaml*> open_; // what encloses the next part; it does not move while it is open
    std::string key_;
    bool has_key_ = false;
};

} // namespace

Yaml ReadYaml(const std::string& text, const std::string& name) {
    Reader reader(name);
    try {
        std::istringstream in(text);
        YAML::Parser parser(in);
        parser.HandleNextDocument(reader);
    } catch (const YAML::ParserException& error) {
        Refuse(Line{&name, error.mark.line + 1}, error.msg);
    }
    // An empty text brings no events that add a node, so the document stays `Nothing` and still
    // needs a line for messages.
    if (!reader.document.line.file) reader.document.line = {&name, 1};
    return std::move(reader.document);
}

std::vector<Yaml> Words(const Yaml& text) {
    if (text.kind != Yaml::Text) return text.items;
    std::vector<Yaml> words;
    std::istringstream in(text.text);
    for (std::string word; in >> word;) {
        // The copy gives each word the line and the quoting of the whole text.
        words.push_back(text);
        words.back().text = word;
    }
    return words;
}

std::string Hint(std::string_view wrong, const std::vector<std::string>& names) {
    const auto letters = [](std::string_view text) {
        std::string lowered;
        for (const char c : text)
            if (c != '_' && c != ' ') lowered += char(std::tolower(static_cast<unsigned char>(c)));
        return lowered;
    };
    const std::string from = letters(wrong);
    // The limit grows with the length and must be undercut: five letters give 5 / 3 + 2 = 3, so at
    // most two changes pass. Of equally close names the first wins.
    std::size_t best = from.size() / 3 + 2;
    const std::string* found = nullptr;
    for (const auto& name : names) {
        const std::string to = letters(name);
        // How many letters must be changed, added or taken away.
        std::vector<std::size_t> row(to.size() + 1);
        std::iota(row.begin(), row.end(), 0);
        for (std::size_t i = 0; i < from.size(); ++i) {
            // One row of the distance table is enough: `corner` keeps the value diagonally above,
            // which the loop would otherwise have overwritten.
            std::size_t corner = row[0]++;
            for (std::size_t j = 0; j < to.size(); ++j) {
                const std::size_t changed = corner + (from[i] != to[j]);
                corner = row[j + 1];
                row[j + 1] = std::min({changed, corner + 1, row[j] + 1});
            }
        }
        if (row.back() < best) best = row.back(), found = &name;
    }
    return found ? " (did you mean " + *found + "?)" : "";
}

} // namespace build_content
