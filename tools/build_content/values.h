// Turns what people wrote into the values that the program reads, as the type of each field wants them.
#pragma once

#include <set>

#include "tools/build_content/types.h"

namespace build_content {

// Everything that can be referred to.
class Catalogue {
public:
    struct Entry {
        std::string path; // below the content folder, without extension
        std::string type; // "graphics.Sprite", "scene.Template", or the class of a data asset
        std::string guid;
        std::string bundle;
        Line line;
    };

    // Refuses a path that is taken.
    void Add(std::string path, std::string type, const Line& line);
    const std::vector<Entry>& All() const { return entries_; }
    std::vector<Entry>& All() { return entries_; }
    const Entry* Find(const std::string& path) const;
    const Entry* FindGuid(const std::string& guid) const;

    // The asset that a field means. Pictures, templates, fonts and sounds are looked for in their own folders, so that
    // "icons/star" is content/art/icons/star.svg for a field that wants a picture.
    const Entry& Need(const Yaml& path, const std::vector<std::string>& types) const;

private:
    std::vector<Entry> entries_;
    std::map<std::string, std::size_t, std::less<>> by_path_, by_guid_;
};

// An asset that is part of another has a path such as "skins/winter#board", and its name in its identity, too.
std::string AssetGuid(const std::string& path);
std::string BundleGuid(const std::string& name);

// What can be named in a text.
struct Vocabulary {
    Types types;
    Catalogue catalogue;
    std::map<std::string, std::string> colours;
    std::map<std::string, Yaml> templates; // by path below content/templates
    std::vector<std::string> bundles;
    std::vector<std::string> terms;    // what the texts are called
    std::vector<std::string> products; // the ids of what the shop sells
};

class ValueReader {
public:
    explicit ValueReader(const Vocabulary& words) : words_(words) {}
    virtual ~ValueReader() = default;

    engine::Value Read(const Yaml& text, const Shape& shape);
    // The fields of a mapping; its type and its parts are none of them.
    engine::Dictionary ReadFields(const Yaml& mapping, const TypeDescription& type);
    // A shader and values for it, which may be numbers, up to four in a list, colours and pictures.
    engine::Dictionary ReadMaterial(const Yaml& mapping);

    // The assets that were named by fields that hold them: these are needed as soon as the owner is.
    std::set<std::string> uses;

protected:
    // A reference to another object, and a call of one of its operations. Only templates have them.
    virtual engine::Value ReadObject(const Yaml& path, const Shape& shape);
    virtual engine::Value ReadCall(const Yaml& call);

    const Vocabulary& words_;

private:
    engine::Value ReadAny(const Yaml& text);
    engine::Value ReadColour(const Yaml& text);
    engine::Value ReadAsset(const Yaml& path, const Shape& shape);
};

} // namespace build_content
