// What a config says: one copy of it, or the packaged and the server's copy seen as one.
#pragma once

#include "library/core/modules/parameters.h"

namespace engine::assets {
class Assets;
}

namespace remote_configs {

using engine::Dictionary;
using engine::List;
using engine::Value;

// Its values can also be read by key, as the kind that is wanted.
class IConfig : public core::modules::Parameters {
public:
    // JSON; empty when there is nothing.
    virtual std::string AsString() const = 0;
    virtual Value Content() const = 0;
    const Value* Find(std::string_view key) const override = 0;

    // Empty when the content is of another kind. The dictionary is the config's own: leave it as it is.
    std::shared_ptr<Dictionary> ContentAsCollections() const;
    List ContentAsCollection() const;
    std::vector<std::string> Keys() const;
    // Of a dictionary or a list.
    List Values() const;
};

// One copy. It is given as a text or as a value, and makes the other form when that is first asked for.
class ConfigDataProvider final : public IConfig {
public:
    using Pointer = std::shared_ptr<ConfigDataProvider>;

    static Pointer FromText(std::string json);
    static Pointer FromObject(Value content);
    // A function is called once at most.
    static Pointer FromText(std::function<std::string()> json);
    static Pointer FromObject(std::function<Value()> content);
    static Pointer FromJsonFile(std::filesystem::path path);
    static Pointer FromJsonResources(engine::assets::Assets& assets, std::string path);

    // A file is not read for this. An empty dictionary exists, an empty text does not.
    bool IsExist() const;

    std::string AsString() const override;
    Value Content() const override;
    const Value* Find(std::string_view key) const override;

private:
    void CallSource() const;

    std::filesystem::path file_;
    mutable std::function<std::string()> make_text_;
    mutable std::function<Value()> make_content_;
    mutable std::string text_;
    mutable Value content_;
};

// Dictionaries are merged by their outermost keys; lists are never joined.
//   Default: the server's copy, whole, when there is one
//   Union: the keys of both, with the server's values
//   Override: the packaged keys, with the server's values
//   OnlyLocal: the packaged copy alone
NAMED_ENUM(MergeType, std::int32_t, Default, Union, Override, OnlyLocal)

// Either copy may be null.
class HybridConfigData final : public IConfig {
public:
    HybridConfigData(std::shared_ptr<const IConfig> local, std::shared_ptr<const IConfig> external, MergeType rule)
        : local_(std::move(local)), external_(std::move(external)), rule_(rule) {}

    std::string AsString() const override;
    Value Content() const override;
    const Value* Find(std::string_view key) const override;

private:
    std::string MergedText() const;

    const std::shared_ptr<const IConfig> local_, external_;
    const MergeType rule_;
    mutable std::string text_;
};

} // namespace remote_configs
