#include "engine/assets/assets.h"

#include <zip.h>

#include "engine/assets/kinds.h"
#include "engine/assets/packed.h"
#include "engine/base/log.h"
#include "engine/data/json.h"
#include "engine/files/files.h"

namespace engine::assets {

class Archive {
public:
    // Throws `FormatError` when the file can't be opened.
    explicit Archive(const std::filesystem::path& file) {
        int code = 0;
        zip_.reset(zip_open(file.c_str(), ZIP_RDONLY, &code));
        if (!zip_) {
            zip_error_t error;
            zip_error_init_with_code(&error, code);
            const std::string why = zip_error_strerror(&error);
            zip_error_fini(&error);
            throw FormatError(why);
        }
        size_ = std::filesystem::file_size(file);
    }

    // Throws `FormatError` when it is missing or damaged.
    std::string ReadFile(const std::string& file) const {
        zip_stat_t about;
        if (zip_stat(zip_.get(), file.c_str(), 0, &about) != 0) throw FormatError("there is no " + file);
        // Nothing is compressed, so no part is larger than the whole.
        if (about.size > size_) throw FormatError(file + " is damaged");
        const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> opened(zip_fopen(zip_.get(), file.c_str(), 0),
                                                                        &zip_fclose);
        std::string bytes(about.size, '\0');
        // Reads the check sum, too, when the end is reached.
        char past_end;
        if (!opened || zip_fread(opened.get(), bytes.data(), bytes.size()) != zip_int64_t(bytes.size()) ||
            zip_fread(opened.get(), &past_end, 1) != 0)
            throw FormatError(file + " can't be read");
        return bytes;
    }

private:
    std::unique_ptr<zip_t, decltype(&zip_discard)> zip_{nullptr, &zip_discard};
    std::uintmax_t size_ = 0;
};

// ---- one bundle

Bundle::~Bundle() { std::erase(assets_.open_, this); }

void Bundle::ReadIndex() {
    const Value json = ReadJson(archive_->ReadFile("bundle.json"));
    const auto text = [](const Dictionary& data, std::string_view key) {
        const Value* value = data.Find(key);
        return value && value->IsText() ? value->As<std::string>()
                                        : throw FormatError(std::string(key) + " is missing");
    };
    const auto& index = json.As<Dictionary>();
    const Value* format = index.Find("format");
    if (!format || format->ToInt64() != 1) throw FormatError("its format is not known");
    guid_ = text(index, "guid");
    name_ = text(index, "name");
    const Value* assets = index.Find("assets");
    for (const Value& value : assets ? assets->As<List>() : List()) {
        const auto& data = value.As<Dictionary>();
        Entry entry{text(data, "id"), text(data, "path"), text(data, "type"), {}, nullptr};
        if (const Value* parts = data.Find("subs"))
            for (const Value& part : parts->As<List>()) entry.parts.push_back(part.As<std::string>());
        by_guid_[entry.guid] = entries_.size();
        entries_.push_back(std::move(entry));
    }
}

std::string Bundle::GuidByPath(std::string_view path) const {
    const auto found = std::ranges::find(entries_, path, &Entry::path);
    return found == entries_.end() ? "" : found->guid;
}

std::vector<std::string> Bundle::AssetGuids() const {
    std::vector<std::string> guids;
    for (const Entry& entry : entries_) guids.push_back(entry.guid);
    return guids;
}

Bundle::Entry* Bundle::Find(std::string_view guid) {
    const auto found = by_guid_.find(guid);
    return found == by_guid_.end() ? nullptr : &entries_[found->second];
}

std::shared_ptr<Asset> Bundle::Load(std::string_view guid) {
    Entry* const entry = archive_ ? Find(guid) : nullptr;
    if (!entry) {
        LogError("assets.Bundle",
                 name_ + (archive_ ? " has no asset " : " is closed, it can't load ") + std::string(guid));
        return nullptr;
    }
    if (entry->loaded && entry->loaded->IsDead()) entry->loaded = nullptr;
    if (!entry->loaded) {
        // Those that are being made, and whether they were asked for meanwhile.
        static std::map<const Entry*, bool> needs_itself;
        if (const auto [known, is_new] = needs_itself.try_emplace(entry, false); !is_new) {
            known->second = true;
            return nullptr;
        }
        try {
            entry->loaded = Make(*entry);
            if (needs_itself[entry]) throw FormatError("it needs itself");
        } catch (const std::exception& error) {
            entry->loaded = nullptr;
            LogError("assets.Bundle", entry->path + " of " + name_ + ": " + error.what());
        }
        needs_itself.erase(entry);
    }
    return entry->loaded;
}

std::shared_ptr<Asset> Bundle::Make(Entry& entry) {
    const FileReader read_file = [archive = archive_, path = entry.path] { return archive->ReadFile(path); };
    const auto name = [&](Asset& asset) {
        asset.guid = entry.guid;
        asset.name = entry.path.substr(entry.path.find_last_of("/#") + 1);
    };
    for (const Kind& kind : Kinds()) {
        if (kind.name != entry.type) continue;
        auto made = kind.read(read_file, assets_);
        name(*made);
        return made;
    }
    const Type* const type = TypeList::Common().Find(entry.type);
    const auto asset = type && type->share ? std::dynamic_pointer_cast<Asset>(type->share()) : nullptr;
    if (!asset) throw FormatError("there is no type of asset " + entry.type);
    name(*asset);
    // Data may refer to other data in a circle.
    entry.loaded = asset;
    type->Read(Unpacker(read_file()).TakeValue().As<Dictionary>(), dynamic_cast<void*>(asset.get()), &assets_);
    return asset;
}

std::vector<std::shared_ptr<Asset>> Bundle::LoadWithParts(std::string_view guid) {
    std::vector<std::shared_ptr<Asset>> loaded;
    const auto add = [&](std::string_view which) {
        if (auto asset = Load(which)) loaded.push_back(std::move(asset));
    };
    add(guid);
    if (const Entry* const entry = Find(guid); entry && !loaded.empty())
        for (const std::string& part : entry->parts) add(part);
    return loaded;
}

void Bundle::Unload(std::string_view guid) {
    Entry* const entry = Find(guid);
    if (!entry || !entry->loaded) return;
    entry->loaded->Kill();
    entry->loaded = nullptr;
}

void Bundle::Close(Loaded loaded) {
    if (this == assets_.packaged_.get()) return;
    for (Entry& entry : entries_) {
        if (entry.loaded && loaded == Loaded::Dies) entry.loaded->Kill();
        entry.loaded = nullptr;
    }
    archive_ = nullptr;
    std::erase(assets_.open_, this);
}

// ---- all of them

Assets::Assets(std::filesystem::path packaged_files) : packaged_files_(std::move(packaged_files)) {
    const std::filesystem::path folder = packaged_files_ / "BundleResources";
    const auto manifest = TryReadJson(files::ReadFile(folder / "manifest.json").value_or(""));
    const Dictionary* const data = manifest ? manifest->If<Dictionary>() : nullptr;
    const Value* const bundles = data ? data->Find("bundles") : nullptr;
    for (const Value& bundle : bundles ? bundles->As<List>() : List()) {
        const auto& about = bundle.As<Dictionary>();
        const Value *const name = about.Find("BundleName"), *const hash = about.Find("Hash");
        if (name && hash && *name == Value("packaged")) packaged_ = Open(folder / "bundles" / hash->As<std::string>());
    }
    if (!packaged_) {
        LogError("assets.Assets", "there is no content in " + packaged_files_.string());
        return;
    }
    constexpr std::string_view resources = "resources/";
    for (const auto& entry : packaged_->entries_)
        if (entry.path.starts_with(resources)) resources_[entry.path.substr(resources.size())] = entry.guid;
}

Assets::~Assets() = default;

std::shared_ptr<Bundle> Assets::Open(const std::filesystem::path& file) {
    const std::shared_ptr<Bundle> bundle(new Bundle(*this));
    try {
        bundle->archive_ = std::make_shared<Archive>(file);
        bundle->ReadIndex();
    } catch (const Error& error) {
        LogError("assets.Assets", file.string() + " can't be opened: " + error.what());
        return nullptr;
    }
    for (Bundle* const other : open_)
        if (other->guid_ == bundle->guid_) return other->shared_from_this();
    open_.push_back(bundle.get());
    return bundle;
}

int Assets::UnloadUnused() {
    int unloaded = 0;
    // One that goes may have been the last to hold another.
    for (int before = -1; before != unloaded;) {
        before = unloaded;
        for (Bundle* const bundle : open_)
            for (Bundle::Entry& entry : bundle->entries_)
                if (entry.loaded.use_count() == 1) {
                    entry.loaded = nullptr;
                    ++unloaded;
                }
    }
    return unloaded;
}

std::shared_ptr<Asset> Assets::FindAsset(const Value& guid) {
    if (!guid.IsText()) return nullptr;
    for (Bundle* const bundle : open_)
        if (bundle->Find(guid.As<std::string>())) return bundle->Load(guid.As<std::string>());
    LogError("assets.Assets", "no open bundle has the asset " + guid.As<std::string>());
    return nullptr;
}

std::shared_ptr<Asset> Assets::FindByPath(std::string_view path) {
    for (Bundle* const bundle : open_)
        if (const std::string guid = bundle->GuidByPath(path); !guid.empty()) return bundle->Load(guid);
    return nullptr;
}

std::shared_ptr<Asset> Assets::FindResource(std::string_view path) {
    const auto found = resources_.find(path);
    return found == resources_.end() ? nullptr : packaged_->Load(found->second);
}

std::vector<std::string> Assets::ResourceNames(std::string_view folder) const {
    std::vector<std::string> names;
    const std::string prefix = std::string(folder) + "/";
    for (auto place = resources_.lower_bound(prefix); place != resources_.end() && place->first.starts_with(prefix);
         ++place)
        if (place->first.find('/', prefix.size()) == std::string::npos)
            names.push_back(place->first.substr(prefix.size()));
    return names;
}

std::vector<std::shared_ptr<Asset>> Assets::FindResourcesIn(std::string_view folder) {
    std::vector<std::shared_ptr<Asset>> found;
    for (const std::string& name : ResourceNames(folder))
        if (auto asset = FindResource(std::string(folder) + "/" + name)) found.push_back(std::move(asset));
    return found;
}

} // namespace engine::assets
