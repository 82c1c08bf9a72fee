/*
 * Builds the bundles from the content folder in two passes. The first takes each file, enters its
 * assets in the catalogue and keeps a recipe for each; the second runs the recipes, once the texts
 * are checked, each asset has its bundle and the drawings lie in atlas pages. So an asset can name
 * another whatever the order of their files. Mistakes are collected on the way, and the second
 * pass starts only if the first found none. The recipes report which assets they use, and from
 * that come the dependencies between bundles, the search for circles among templates and the
 * contents of the packs.
 */
#include "tools/build_content/build.h"

#include "engine/assets/packed.h"
#include "engine/base/text.h"
#include "engine/data/json.h"
#include "engine/graphics/resources/material.h"
#include "engine/graphics/resources/packed_image.h"
#include "engine/texts/texts.h"
#include "tools/build_content/bundle_plan.h"
#include "tools/build_content/configs.h"
#include "tools/build_content/fonts.h"
#include "tools/build_content/lesson_names.h"
#include "tools/build_content/lessons.h"
#include "tools/build_content/pictures.h"
#include "tools/build_content/reward_pictures.h"
#include "tools/build_content/rules.h"
#include "tools/build_content/sounds/sounds.h"
#include "tools/build_content/templates.h"
#include "tools/build_content/windows.h"

namespace build_content {

using engine::Dictionary;
using engine::List;
using engine::Value;

namespace {

std::string Pack(const Value& value) {
    engine::assets::Packer out;
    out.AddValue(value);
    return std::move(out.bytes);
}

// In any order.
std::vector<std::string> Gaps(const std::string& text) {
    std::vector<std::string> gaps = engine::texts::GapsOf(text);
    std::ranges::sort(gaps);
    return gaps;
}

// Recipes hold `this` and references to members, so a Builder has to stay where it is until Build
// returns. Recipe i belongs to entry i of the catalogue.
class Builder {
public:
    Builder(const fs::path& content, const fs::path& types, const fs::path& cache)
        : content_(content),
          cache_(cache),
          words_{Types(ReadFile(types)), {}, {}, {}, {}, {}},
          plan_(ReadText("bundles.yaml")) {}

    // Mistakes found so far, each once. As long as there is one, nothing may be written.
    std::vector<std::string> problems;

    std::vector<Bundle> Build(const fs::path& generated) {
        words_.bundles = plan_.Names();
        // Each file is guarded by itself, so a mistake in one does not hide those in the others.
        for (const auto& file : Files(content_)) Guarded([&] { Take(file); });
        if (!generated.empty())
            for (const auto& file : Files(generated)) Guarded([&] { TakeGenerated(generated, file); });
        // Needs the texts of all languages, and fills the list of terms that later steps can use.
        CheckTexts();
        for (auto& entry : words_.catalogue.All())
            Guarded([&] { entry.bundle = plan_.BundleOf(entry.path, entry.line); });
        // Drawings are grouped by bundle, so this has to follow the loop that assigns bundles. It
        // adds entries of its own to the catalogue.
        PackPictures();
        // What can't be read would be missed by everything that names it.
        if (!problems.empty()) return {};
        for (std::size_t i = 0; i < recipes_.size(); ++i) {
            const auto& entry = words_.catalogue.All()[i];
            Guarded([&] { Make(entry, recipes_[i]); });
        }
        // Follows the uses that Make has recorded, so it waits until the recipes of all entries
        // have run.
        for (const auto& entry : words_.catalogue.All()) Guarded([&] { RefuseCircle(entry); });
        // What a pack holds follows from the dependencies between bundles, which are complete only
        // now.
        if (problems.empty()) Guarded([&] { StorePacks(); });
        return plan_.Finish();
    }

private:
    // Makes the stored form of an asset and tells which others it can't do without.
    using Recipe = std::function<std::string(std::set<std::string>& uses)>;

    // A refusal ends the rest of this piece of work, and the build goes on with the next.
    // Exceptions of other kinds pass through and end the build in BuildContent.
    void Guarded(const std::function<void()>& work) {
        try {
            work();
        } catch (const Refusal& refusal) {
            // What many templates use is wrong only once.
            if (std::ranges::find(problems, refusal.what()) == problems.end()) problems.push_back(refusal.what());
        }
    }

    // Sorted, because the file system gives files in no fixed order, and the catalogue, the
    // atlases and the list of problems follow this one. A leading dot hides a file only by its own
    // name: files inside a folder with a dot are still taken.
    static std::vector<fs::path> Files(const fs::path& folder) {
        std::vector<fs::path> files;
        for (const auto& file : fs::recursive_directory_iterator(folder))
            if (file.is_regular_file() && !file.path().filename().string().starts_with('.'))
                files.push_back(file.path().lexically_relative(folder));
        std::ranges::sort(files);
        return files;
    }

    // As people call the file; kept for as long as lines refer to it.
    const std::string& NameOf(const fs::path& file) {
        // Elements of a set never move, so a Line can keep a pointer to the name. Asking again for
        // the same file gives the same string.
        return *names_.insert((fs::path("content") / file).string()).first;
    }
    // The text stays where it is.
    const Yaml& ReadText(const fs::path& file) {
        // A deque keeps its elements in place as it grows at the end; recipes and lessons hold
        // references to them. Each call reads the file anew and keeps another copy.
        return texts_.emplace_back(ReadYaml(ReadFile(content_ / file), NameOf(file)));
    }

    // ---- what there is

    void Take(const fs::path& file) {
        // For art/map/pin.svg the folder is "art" and the path "art/map/pin". The branches below
        // are tried in order, so the rules of a folder come before the general ones for .yaml at
        // the end.
        const std::string folder = file.begin()->string(), ending = file.extension().string();
        const std::string path = fs::path(file).replace_extension().string();
        const Line line{&NameOf(file), 1};
        // The constructor has already read this one, as the plan of the bundles.
        if (file == "bundles.yaml") return;
        // A part is stored as the path of its owner, # and its name, so a file with # in its path
        // could be taken for one.
        if (path.find('#') != path.npos) Refuse(line, "# stands before the name of a part, not in that of a file");
        if (file == "colours.yaml") {
            for (const auto& [name, colour] : ReadText(file).entries) {
                if (!engine::Color::Parse(colour.text))
                    Refuse(colour, "a colour is written as \"#RRGGBB\" or \"#RRGGBBAA\"");
                words_.colours[name] = colour.text;
            }
        } else if (folder == "art" && ending == ".svg") {
            TakeDrawing(file, path, line);
        } else if (folder == "templates" && ending == ".yaml") {
            const Yaml& text = ReadText(file);
            // Templates are known by their path below the folder: templates/map/map is "map/map"
            // here, while its path in the catalogue stays whole.
            words_.templates[fs::path(path).lexically_relative(folder).string()] = text;
            AddTemplate(path, text);
        } else if (folder == "lessons" && ending == ".yaml") {
            TakeLesson(path, ReadText(file));
        } else if (folder == "texts" && ending == ".yaml") {
            TakeTexts(path, ReadText(file));
        } else if (folder == "fonts" && ending == ".yaml") {
            // The letters are gathered when the recipe runs. At this point the texts are not read
            // yet, as "fonts" sorts before "texts".
            Add(path, "graphics.Font", line,
                [this, &text = ReadText(file)](auto&) { return BakeFont(text, LettersOfTexts(), cache_); });
        } else if (folder == "shaders" && ending == ".shader") {
            TakeShader(path, line, ReadFile(content_ / file));
        } else if (folder == "materials" && ending == ".yaml") {
            Add(path, "graphics.Material", line, [this, &text = ReadText(file)](auto& uses) {
                ValueReader reader(words_);
                const Dictionary material = reader.ReadMaterial(text);
                uses.merge(reader.uses);
                return Pack(material);
            });
        } else if (folder == "configs" && ending == ".json") {
            std::string text = ReadFile(content_ / file), problem;
            // The file must be strict JSON. It is then read a second time as YAML, which gives the
            // checks values that know their lines.
            if (!engine::TryReadJson(text, &problem)) Refuse(line, problem);
            const Yaml config = ReadYaml(text, *line.file);
            CheckConfig(file.stem(), config, words_.types.configs);
            if (file.stem() == "store_config") words_.products = ProductIds(config);
            // Only the name of the file counts here; folders below configs are dropped from the
            // path. The GUIDs are filled in by the recipe, when the catalogue is complete.
            Add("resources/ExternalConfigs/" + file.stem().string(), "assets.Text", line,
                [this, text, line](auto&) { return WithGuids(text, line); });
        } else if (folder == "resources" && ending == ".svg") {
            AddFile(path, "assets.Text", line, AsPng(Draw(file, line)));
        } else if (folder == "resources" && ending != ".yaml") {
            AddFile(path, "assets.Text", line, ReadFile(content_ / file));
        } else if (folder == "sounds" && (ending == ".ogg" || ending == ".wav")) {
            AddFile(path, "audio.Clip", line, ReadFile(content_ / file));
        } else if (folder == "sounds" && ending == ".yaml") {
            // MakeSound is called while files are still being taken; the recipe only fetches its
            // result.
            Add(path, "audio.Clip", line,
                [sound = MakeSound(ReadText(file), SharedSoundCache(cache_))](auto&) { return sound.get(); });
        } else if (path.ends_with(".assets") && ending == ".yaml") {
            for (const auto& [name, asset] : ReadText(file).entries)
                AddData(fs::path(path).replace_extension().string() + "/" + name, asset);
        } else if (ending == ".yaml") {
            const Yaml& text = ReadText(file);
            // Among the resources a file without a type is a template. Elsewhere AddData refuses
            // it.
            folder == "resources" && !text.Find("type") ? AddTemplate(path, text) : AddData(path, text);
        } else {
            Refuse(line, "a file of this kind has no meaning here");
        }
    }

    // These files lie outside the content folder, so their names in messages lack the "content/"
    // in front. Their bytes are stored as they are, whatever the ending.
    void TakeGenerated(const fs::path& folder, const fs::path& file) {
        const Line line{&*names_.insert((folder / file).string()).first, 1};
        AddFile(("resources" / file).replace_extension().string(), "assets.Text", line, ReadFile(folder / file));
    }

    void Add(const std::string& path, const std::string& type, const Line& line, Recipe recipe) {
        // The catalogue comes first: if it throws, no recipe is added and the two lists still
        // match index by index.
        words_.catalogue.Add(path, type, line);
        recipes_.push_back(std::move(recipe));
    }
    void TakeShader(const std::string& path, const Line& line, std::string text) {
        try {
            // Read only to find mistakes; what is stored is the text. The format error becomes a
            // Refusal so that Guarded lists it among the problems.
            const engine::graphics::Shader read(*line.file, text);
        } catch (const engine::FormatError& error) {
            throw Refusal(error.what());
        }
        AddFile(path, "graphics.Shader", line, std::move(text));
    }
    // A config names an asset by its GUID, which people write as "asset:templates/map/map".
    std::string WithGuids(std::string config, const Line& line) const {
        constexpr std::string_view mark = "\"asset:";
        for (std::size_t at = 0; (at = config.find(mark, at)) != config.npos;) {
            // `at` is the opening quote and `end` the closing one, which exists because the text
            // has passed as JSON. Only what lies between them is replaced, so
            // "asset:templates/map/map" becomes the GUID in the same quotes, and the search goes
            // on from there.
            const std::size_t begin = at + mark.size(), end = config.find('"', begin);
            const std::string path = config.substr(begin, end - begin);
            const auto* entry = words_.catalogue.Find(path);
            if (!entry) Refuse(line, "there is no asset " + path);
            config.replace(at + 1, end - at - 1, entry->guid);
        }
        return config;
    }
    // What is stored as it stands.
    void AddFile(const std::string& path, const std::string& type, const Line& line, std::string bytes) {
        Add(path, type, line, [bytes = std::move(bytes)](auto&) { return bytes; });
    }
    void AddTemplate(const std::string& path, const Yaml& text) {
        Add(path, "scene.Template", text.line, [this, path, &text](auto& uses) {
            return PackTemplate(fs::path(path).filename().string(), text, words_, uses);
        });
    }
    void TakeLesson(const std::string& path, const Yaml& text) {
        // The recipe below gets its own copy of the lesson, since this vector moves its elements
        // as it grows.
        lessons_.push_back({path, &text});
        const auto& type = words_.types.Need(text.line, "graph.GraphConfig", TypeDescription::DataAsset);
        Add(path, type.name, text.line, [this, lesson = lessons_.back(), &type](auto&) {
            return Pack(ValueReader(words_).ReadFields(GraphOfLesson(lesson, words_), type));
        });
    }
    // With the entries that follow from other files.
    Yaml Completed(const Yaml& data, const std::string& type) {
        if (type.ends_with(".WindowsBundlesBundlesConfig")) return WithAllWindows(data, words_);
        if (type == "graph.AllScenariosConfig") return WithLessonStarts(data, lessons_);
        if (type == "steps.TutorialGraphConfig") return WithAllLessons(data, lessons_);
        const Yaml* const config = data.Find(rewards_key);
        if (!config) return data;
        if (!fs::is_regular_file(content_ / config->text)) Refuse(*config, "there is no file " + config->text);
        return WithRewardPictures(data, ReadText(config->text));
    }
    void AddData(const std::string& path, const Yaml& text) {
        const Yaml* type = text.Find("type");
        if (!type) Refuse(text, "\"type\" is missing: the class that the data is for");
        // An unknown type is refused here, in the first pass, with the line where it is named.
        const auto& described = words_.types.Need(type->line, type->text, TypeDescription::DataAsset);
        Add(path, described.name, text.line, [this, &text, &described](auto& uses) {
            ValueReader reader(words_);
            const Dictionary fields = reader.ReadFields(Completed(text, described.name), described);
            uses.merge(reader.uses);
            CheckRules(words_, described.name, fields, text.line);
            return Pack(fields);
        });
        // If the class has a field "parts" of its own, the entry is plain data for that field.
        // Otherwise each part becomes an asset, as in "path#name", with its own type and perhaps
        // parts of its own.
        const Yaml* parts = described.FindField("parts") ? nullptr : text.Find("parts");
        if (!parts) return;
        for (const auto& [name, part] : parts->entries) {
            AddData(path + "#" + name, part);
            // Make stores these GUIDs with the owner. Only the direct parts are listed; parts of a
            // part are listed under that part.
            parts_[path].push_back(AssetGuid(path + "#" + name));
        }
    }

    // ---- texts

    void TakeTexts(const std::string& path, const Yaml& file) {
        // The table stays in place while other languages are added, because a map does not move
        // its values. The recipe reads it later.
        auto& table = languages_[path];
        // Flattens the groups: "play" inside the group "menu" gets the key "menu/play". The lambda
        // receives itself as an argument to be able to recurse.
        const auto take = [&](const auto& self, const std::string& above, const Yaml& group) -> void {
            for (const auto& [key, text] : group.entries) {
                if (text.kind == Yaml::List) Refuse(text, "a text expected, found a list");
                if (text.kind == Yaml::Mapping)
                    self(self, above + key + "/", text);
                else
                    table.emplace_back(above + key, &text);
            }
        };
        take(take, "", file);
        Add("resources/Texts/" + fs::path(path).filename().string(), "assets.Table", file.line, [&](auto&) {
            // What is not translated yet is said in English.
            Dictionary texts;
            // The English texts go in first and those of this language replace them, so the order
            // of the two loops matters.
            for (const auto& [key, text] : languages_[english]) texts[key] = text->text;
            for (const auto& [key, text] : table) texts[key] = text->text;
            return Pack(texts);
        });
    }

    // Compares each language with the English one. English passes through the same check and
    // agrees with itself; if it is missing, every text of the others is refused.
    void CheckTexts() {
        std::map<std::string, std::string> originals;
        for (const auto& [key, text] : languages_[english]) {
            originals[key] = text->text;
            words_.terms.push_back(key);
        }
        const auto check = [&](const std::string& key, const Yaml& text) {
            const auto original = originals.find(key);
            if (original == originals.end())
                Refuse(text, key + " is not among the English texts" + Hint(key, words_.terms));
            // Both lists are sorted, so a translation may change the order of the gaps but not
            // their number: a gap used twice in English has to be there twice.
            if (Gaps(text.text) != Gaps(original->second))
                Refuse(text, key + " has other gaps than the English text \"" + original->second + "\"");
        };
        for (const auto& [language, texts] : languages_)
            for (const auto& [key, text] : texts) Guarded([&] { check(key, *text); });
    }

    std::set<char32_t> LettersOfTexts() const {
        std::set<char32_t> letters;
        for (const auto& [language, texts] : languages_)
            for (const auto& [key, text] : texts)
                for (std::string_view rest = text->text; !rest.empty();) {
                    // TakeCharacter shortens `rest`, which is what ends the loop. Characters below
                    // the space, such as line breaks, need no letter in a font.
                    const char32_t letter = engine::TakeCharacter(rest);
                    if (letter >= U' ') letters.insert(letter);
                }
        return letters;
    }

    // ---- pictures

    struct Drawing {
        Picture picture;
        std::string texture; // the guid of its page in an atlas
        Atlas::Place place;
    };

    Picture Draw(const fs::path& file, const Line& line) const {
        try {
            return DrawPicture(content_ / file);
        } catch (const Refusal& refusal) {
            // The refusal is raised again with the line of the file, so that the message tells
            // where the drawing is.
            Refuse(line, refusal.what());
        }
    }

    void TakeDrawing(const fs::path& file, const std::string& path, const Line& line) {
        Drawing& drawing = drawings_[path];
        drawing.picture = Draw(file, line);
        // Holding a reference is possible because the map keeps its values in place, and needed
        // because the texture and the place are not known yet.
        Add(path, "graphics.Sprite", line, [&drawing](auto& uses) {
            const auto& [picture, texture, place] = drawing;
            uses.insert(texture);
            return Pack(Dictionary{
                {"texture", texture},
                {"place", List{place.x, place.y, picture.width, picture.height}},
                {"pivot", List{picture.pivot_x * float(picture.width), picture.pivot_y * float(picture.height)}},
                {"borders", List(picture.border.begin(), picture.border.end())},
                {"pixels_per_unit", 100 * picture.detail}});
        });
    }

    // The small pictures of a bundle share their textures.
    void PackPictures() {
        std::map<std::string, std::vector<Drawing*>> by_bundle;
        for (auto& [path, drawing] : drawings_)
            if (const auto* entry = words_.catalogue.Find(path); entry && !entry->bundle.empty())
                by_bundle[entry->bundle].push_back(&drawing);
        for (const auto& [bundle, drawings] : by_bundle) {
            std::vector<const Picture*> pictures;
            for (const Drawing* drawing : drawings) pictures.push_back(&drawing->picture);
            Atlas atlas = PackAtlas(pictures);
            const auto path = [&](int page) { return "atlas/" + bundle + "/" + std::to_string(page); };
            for (std::size_t i = 0; i < drawings.size(); ++i) {
                drawings[i]->place = atlas.places[i];
                // The GUID follows from the path alone, so it can be set before the page is in the
                // catalogue. The loop below must add the page under the same path, such as
                // atlas/map/0.
                drawings[i]->texture = AssetGuid(path(atlas.places[i].page));
            }
            for (std::size_t i = 0; i < atlas.pages.size(); ++i) {
                Add(path(int(i)), "graphics.Texture", {}, [page = std::move(atlas.pages[i])](auto&) {
                    engine::assets::Packer out;
                    out.Add(std::int32_t(page.width));
                    out.Add(std::int32_t(page.height));
                    return out.bytes + engine::graphics::PackedImage::Of(page.pixels, page.width).bytes;
                });
                // The loop that assigns bundles has already run, so the page gets its bundle here
                // and needs no entry in bundles.yaml.
                words_.catalogue.All().back().bundle = bundle;
            }
        }
    }

    // ---- bundles

    void Make(const Catalogue::Entry& entry, const Recipe& recipe) {
        std::set<std::string> uses;
        std::string bytes = recipe(uses);
        for (const auto& guid : uses) plan_.Depend(entry, *words_.catalogue.FindGuid(guid));
        plan_.Store(entry.bundle, {entry.guid, entry.path, entry.type, std::move(bytes), parts_[entry.path]});
        uses_[entry.guid] = std::move(uses);
    }

    // Data exists before its fields are read, and so may stand in a circle. A template does not.
    void RefuseCircle(const Catalogue::Entry& entry) {
        if (entry.type != "scene.Template") return;
        std::set<std::string> seen;
        const auto follow = [&](const auto& self, const std::string& guid, const std::string& way) -> void {
            for (const std::string& used : uses_[guid]) {
                // Visiting each asset once also ends the search in circles that this template is
                // not part of, as in a -> b -> c -> b.
                if (!seen.insert(used).second) continue;
                const std::string further = way + " -> " + words_.catalogue.FindGuid(used)->path;
                if (used == entry.guid) Refuse(entry.line, "a template needs itself: " + further);
                self(self, used, further);
            }
        };
        follow(follow, entry.guid, entry.path);
    }

    // The program reads the packs as a data asset.
    void StorePacks() {
        const auto packs = plan_.Packs();
        if (packs.empty()) return;
        const TypeDescription* type = words_.types.FindClass("CommonBundlesModel");
        if (!type) throw Refusal("content/bundles.yaml: the program has no CommonBundlesModel to read the packs from");
        std::string text = "type: " + type->name + "\nbundles_pack_models:\n";
        for (const auto& [pack, bundles] : packs) {
            text += "  - { pack_name: \"" + pack + "\", references: [";
            for (const auto& name : bundles) text += (name == *bundles.begin() ? "\"" : ", \"") + name + "\"";
            text += "] }\n";
        }
        const std::string path = "resources/Configs/BundleConfigs/CommonBundlesModel";
        AddData(path, texts_.emplace_back(ReadYaml(text, NameOf("bundles.yaml"))));
        // The text has no parts, so the last entry and the last recipe are those just added. The
        // loops of Build are over, so the bundle and the stored form are made here.
        auto& entry = words_.catalogue.All().back();
        entry.bundle = plan_.BundleOf(path, entry.line);
        Make(entry, recipes_.back());
    }

    static constexpr const char* english = "texts/English";

    // The order of the members matters: the plan is read with ReadText during construction, which
    // needs the folder, the names and the texts to exist already.
    fs::path content_, cache_;
    std::set<std::string> names_;
    std::deque<Yaml> texts_;
    Vocabulary words_;
    BundlePlan plan_;
    std::vector<Recipe> recipes_; // of each entry of the catalogue
    // By the path of the owner, in the order of its file.
    std::map<std::string, std::vector<std::string>> parts_;
    std::map<std::string, std::set<std::string>> uses_; // by guid
    // By the path of the text file, with flattened keys; the pointers lead into texts_.
    std::map<std::string, std::vector<std::pair<std::string, const Yaml*>>> languages_;
    std::map<std::string, Drawing> drawings_;
    std::vector<Lesson> lessons_;
};

} // namespace

std::vector<std::string> BuildContent(const fs::path& content, const fs::path& types, const fs::path& output,
                                      const fs::path& generated) {
    try {
        // The cache lies beside the output: for "out" it is "out_cache". A mistake in bundles.yaml
        // is thrown by the constructor, before anything is guarded, and so comes back alone.
        Builder builder(content, types, output.string() + "_cache");
        std::vector<Bundle> bundles = builder.Build(generated);
        if (builder.problems.empty()) WriteBundles(std::move(bundles), output);
        return builder.problems;
    } catch (const std::exception& error) {
        return {error.what()};
    }
}

} // namespace build_content
