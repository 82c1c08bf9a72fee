// Turns what people wrote into the values that the program reads, as the type of each field wants them.
#pragma once

#include <set>

#include "tools/build_content/types.h"

namespace build_content {

// All assets of the content, by path and by GUID.
class Catalogue {
public:
    struct Entry {
        std::string path; // below the content folder, without extension
        std::string type; // "graphics.Sprite", "scene.Template", or the class of a data asset
        std::string guid;
        std::string bundle;
        Line line;
    };

    // Adds an asset. Refuses a path that another one has.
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

// The GUID of the asset at this path. An asset that is a part of another one has a path such as "skins/winter#board".
std::string AssetGuid(const std::string& path);
std::string BundleGuid(const std::string& name);

// Everything that content can refer to by name.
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
    // Reads the fields of a mapping, without its keys for the type and for the parts of an asset.
    engine::Dictionary ReadFields(const Yaml& mapping, const TypeDescription& type);
    // Reads a material: a shader and its values, which are numbers, lists of up to four numbers, colours and pictures.
    engine::Dictionary ReadMaterial(const Yaml& mapping);

    // The assets that the fields hold directly, and which must therefore be loaded together with their owner.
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
