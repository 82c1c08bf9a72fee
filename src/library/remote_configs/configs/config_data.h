// The content of a config: of a single copy, or of the packaged copy and the server's copy merged.
#pragma once

#include "library/core/modules/parameters.h"

namespace engine::assets {
class Assets;
}

namespace remote_configs {

using engine::Dictionary;
using engine::List;
using engine::Value;

// The base class reads values by their key and converts them to the type that the caller wants.
class IConfig : public core::modules::Parameters {
public:
    // The content as JSON; an empty string when there is none.
    virtual std::string AsString() const = 0;
    virtual Value Content() const = 0;
    const Value* Find(std::string_view key) const override = 0;

    // The content as a dictionary or a list; empty when it is of another kind. The dictionary is shared with the config
    // and must not be changed.
    std::shared_ptr<Dictionary> ContentAsCollections() const;
    List ContentAsCollection() const;
    std::vector<std::string> Keys() const;
    // The values of a dictionary, or the items of a list.
    List Values() const;
};

// A single copy of a config. It is made from a JSON string or from a value, and is converted into the other form when
// that is first needed.
class ConfigDataProvider final : public IConfig {
public:
    using Pointer = std::shared_ptr<ConfigDataProvider>;

    static Pointer FromText(std::string json);
    static Pointer FromObject(Value content);
    // The function is called when the content is first needed, and only once.
    static Pointer FromText(std::function<std::string()> json);
    static Pointer FromObject(std::function<Value()> content);
    static Pointer FromJsonFile(std::filesystem::path path);
    static Pointer FromJsonResources(engine::assets::Assets& assets, std::string path);

    // Whether there is any content. An empty dictionary counts as content, an empty string does not. A file only has to
    // exist; it is not read for this.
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

// How the packaged copy and the server's copy of a config are merged. Dictionaries are merged by their outermost keys;
// lists are never joined.
//   Default: the server's copy, whole, when there is one
//   Union: the keys of both copies, with the server's values
//   Override: the keys of the packaged copy, with the server's values
//   OnlyLocal: the packaged copy alone
NAMED_ENUM(MergeType, std::int32_t, Default, Union, Override, OnlyLocal)

// The packaged copy and the server's copy (`external`) of a config, merged. Either may be null.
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
