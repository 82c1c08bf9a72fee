// Everything that the program loads from its content.
//
//     const auto prices = assets.Resource<shop::Prices>("Configs/Shop/Prices");
//
//     const auto bundle = assets.Open(folder / hash);
//     const auto window = std::dynamic_pointer_cast<scene::Template>(bundle->Load(guid));
#pragma once

#include <filesystem>
#include <map>

#include "engine/data/type.h"

namespace engine::assets {

// A packaged file that is read as it stands.
struct TextAsset final : Asset {
    std::string text;
    void Empty() override { text.clear(); }
};
// Names and what they stand for, such as the texts of one language.
struct TableAsset final : Asset {
    Dictionary entries;
    void Empty() override { entries.Clear(); }
};

class Archive;
class Assets;

// An open file of assets.
class Bundle : public std::enable_shared_from_this<Bundle> {
public:
    ~Bundle();
    Bundle(const Bundle&) = delete;

    const std::string& Guid() const { return guid_; }
    const std::string& Name() const { return name_; }
    // In the order of the file. Those of assets that belong to another one hold a "#".
    std::vector<std::string> AssetGuids() const;
    // Of the content at this path, for tests and tools; empty when it is elsewhere.
    std::string GuidByPath(std::string_view path) const;

    // The one shared object of this asset, made when it is first asked for. None, with a log line, when the bundle
    // lacks it, it is damaged, or the bundle is closed.
    std::shared_ptr<Asset> Load(std::string_view guid);
    // The asset, then those that belong to it.
    std::vector<std::shared_ptr<Asset>> LoadWithParts(std::string_view guid);
    // The object becomes dead for everybody who holds it. A later load makes a new one.
    void Unload(std::string_view guid);

    enum class Loaded { StaysUsable, Dies };
    // The packaged bundle is never closed.
    void Close(Loaded loaded);

private:
    friend class Assets;
    struct Entry {
        std::string guid, path, type;
        std::vector<std::string> parts;
        std::shared_ptr<Asset> loaded;
    };

    explicit Bundle(Assets& assets) : assets_(assets) {}
    void ReadIndex();
    Entry* Find(std::string_view guid);
    std::shared_ptr<Asset> Make(Entry& entry);

    Assets& assets_;
    // Sounds that were not played yet read from it even when the bundle is closed.
    std::shared_ptr<const Archive> archive_;
    std::string guid_, name_;
    std::vector<Entry> entries_;
    std::map<std::string, std::size_t, std::less<>> by_guid_;
};

// Outlives its bundles.
class Assets final : public ReferenceSource {
public:
    // The folder of the files that are packaged with the program.
    explicit Assets(std::filesystem::path packaged_files);
    ~Assets() override;

    const std::filesystem::path& PackagedFiles() const { return packaged_files_; }

    // --- packaged resources: always there, loaded at once ---
    // By path without extension. None when it is missing or of another type.
    template <class T = Asset>
    std::shared_ptr<T> Resource(std::string_view path) {
        return std::dynamic_pointer_cast<T>(FindResource(path));
    }
    // What is in a folder, by name.
    std::vector<std::string> ResourceNames(std::string_view folder) const;
    // All in a folder that are a T, by name.
    template <class T = Asset>
    std::vector<std::shared_ptr<T>> ResourcesIn(std::string_view folder) {
        std::vector<std::shared_ptr<T>> found;
        for (const auto& asset : FindResourcesIn(folder))
            if (auto fitting = std::dynamic_pointer_cast<T>(asset)) found.push_back(std::move(fitting));
        return found;
    }

    // --- bundles ---
    // None, with a log line, when the file is missing or damaged. The same object for a bundle that is open already.
    std::shared_ptr<Bundle> Open(const std::filesystem::path& file);

    // Lets go of the assets that nobody holds, in all open bundles; a later load makes them anew. Says how many.
    int UnloadUnused();

    // An asset of any open bundle. None, with a log line, when no open bundle has it.
    std::shared_ptr<Asset> FindAsset(const Value& guid) override;
    // The same by its path in the content, "art/icons/star", and without the log line.
    std::shared_ptr<Asset> FindByPath(std::string_view path);
    Object* FindObject(const Value&) override { return nullptr; }

private:
    friend class Bundle;
    std::shared_ptr<Asset> FindResource(std::string_view path);
    std::vector<std::shared_ptr<Asset>> FindResourcesIn(std::string_view folder);

    std::filesystem::path packaged_files_;
    std::vector<Bundle*> open_;
    std::shared_ptr<Bundle> packaged_;
    std::map<std::string, std::string, std::less<>> resources_; // guids by path
};

} // namespace engine::assets
