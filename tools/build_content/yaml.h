// Text that people wrote, with the line on which each part of it stands.
#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "tools/build_content/files.h"

namespace build_content {

struct Line {
    const std::string* file = nullptr; // as people know it: "content/templates/windows/win.yaml"
    int number = 0;
    std::string Text() const { return file ? *file + ":" + std::to_string(number) : ""; }
};

struct YamlEntry;
struct Yaml {
    enum Kind { Nothing, Text, List, Mapping };

    Kind kind = Nothing;
    Line line;
    std::string text;
    bool is_quoted = false;
    std::vector<Yaml> items;
    std::vector<YamlEntry> entries; // in the order of the file

    // Null when the key is missing.
    const Yaml* Find(std::string_view key) const;
    bool IsText(std::string_view wanted) const { return kind == Text && text == wanted; }
};
struct YamlEntry {
    std::string key;
    Yaml value;
};

// Throws a `Refusal` that names the file and the line.
[[noreturn]] void Refuse(const Line& line, const std::string& why);
[[noreturn]] inline void Refuse(const Yaml& at, const std::string& why) { Refuse(at.line, why); }

// Parses YAML. `name` is the name of the file in messages, and must live as long as the result.
Yaml ReadYaml(const std::string& text, const std::string& name);

// The items of a list, or the words of a text: [1, 2] and 1 2 are the same.
std::vector<Yaml> Words(const Yaml& text);

// " (did you mean X?)" when one of the names is close, else nothing.
std::string Hint(std::string_view wrong, const std::vector<std::string>& names);

} // namespace build_content
