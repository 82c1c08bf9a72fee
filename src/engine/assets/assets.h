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

// A packaged file as one string.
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
    // The GUIDs of all assets, in the order of the file. An asset that is a part of another one has a "#" in its GUID.
    std::vector<std::string> AssetGuids() const;
    // The GUID of the asset at this path of the content, for tests and tools. Empty when the bundle has none there.
    std::string GuidByPath(std::string_view path) const;

    // The asset, read from the file when it is first asked for, and then shared. None, with a line in the log, when the
    // bundle lacks it or is closed, or when the asset is damaged.
    std::shared_ptr<Asset> Load(std::string_view guid);
    // The asset, followed by the assets that are parts of it.
    std::vector<std::shared_ptr<Asset>> LoadWithParts(std::string_view guid);
    // Empties the asset for everybody who still holds it. A later `Load` reads it anew.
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
    // The resource at a path without extension. None when there is none, or it is of another type.
    template <class T = Asset>
    std::shared_ptr<T> Resource(std::string_view path) {
        return std::dynamic_pointer_cast<T>(FindResource(path));
    }
    // The names of the resources in a folder, sorted.
    std::vector<std::string> ResourceNames(std::string_view folder) const;
    // All resources in a folder that are a T, sorted by name.
    template <class T = Asset>
    std::vector<std::shared_ptr<T>> ResourcesIn(std::string_view folder) {
        std::vector<std::shared_ptr<T>> found;
        for (const auto& asset : FindResourcesIn(folder))
            if (auto fitting = std::dynamic_pointer_cast<T>(asset)) found.push_back(std::move(fitting));
        return found;
    }

    // --- bundles ---
    // Opens a file of assets. None, with a line in the log, when the file is missing or damaged. A bundle that is open
    // already is not opened twice.
    std::shared_ptr<Bundle> Open(const std::filesystem::path& file);

    // Frees the assets that nobody uses, in all open bundles, and returns how many they were. A later `Load` reads them
    // anew.
    int UnloadUnused();

    // The asset with this GUID, from any open bundle. None, with a line in the log, when no open bundle has it.
    std::shared_ptr<Asset> FindAsset(const Value& guid) override;
    // The asset at a path of the content, such as "art/icons/star", from any open bundle. None when no open bundle has
    // it.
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
