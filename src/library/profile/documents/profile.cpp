/*
 * Keeps the local and the server's document in memory and writes them to the storage under
 * separate keys. Changes are first made in memory; `Save` then stores the document and tells the
 * listeners which keys changed, whereas `SetData` replaces all of it at once. `ProfileObject`
 * loads, saves and empties the two together.
 */
#include "library/profile/documents/profile.h"

#include "engine/base/version.h"
#include "library/core/runtime/texts.h"
#include "library/profile/storage/save_keys.h"

namespace profile {

using core::logging::IsException;
using core::logging::IsTrace;
using core::logging::LogBuilder;
using core::serialize::JsonConverter;

// --- what both documents have in common ---

Dictionary& Profile::Document() const {
    // Read on first use. From then on this copy may be ahead of the stored one until the next
    // `Save`.
    if (!document_) document_ = GetData();
    return *document_;
}

bool Profile::IsEmpty() const {
    const bool is_empty = Document().empty();
    LogBuilder(IsTrace(logger_, this)).AddNode("IsEmpty", is_empty).Build();
    return is_empty;
}

void Profile::SetData(const Dictionary& document) {
    SetData(engine::WriteJson(document, core::serialize::general_codec));
}

void Profile::SetData(std::string_view text) {
    // An empty text leaves the document as it is. An empty document arrives as "{}" and does
    // replace it.
    if (text.empty()) return;
    document_ = utils::ReadDocument(text);
    Store();
    // The default arguments mean `Internal` without keys, which listeners read as a change of the
    // whole document.
    ChangeEvent.RaiseSafely({});
}

void Profile::Clear() {
    // Otherwise a later `Save` would report keys of the document that is gone.
    dirty_keys_.clear();
    if (!Document().empty()) SetData(Dictionary());
}

void Profile::SetPair(const std::string& key, const engine::Value& value) {
    // A key is noted only if `utils::Set` reports a change, so setting nothing new causes no
    // write.
    if (utils::Set(Document(), key, value)) dirty_keys_.insert(key);
}

void Profile::RemoveKey(const std::string& key) {
    if (utils::TryRemoveValueFromDict(Document(), key)) dirty_keys_.insert(key);
}

void Profile::Apply(const ProfileOperation& operation) {
    if (operation.Type() == OperationType::Set) SetPair(operation.key, operation.val);
    if (operation.Type() == OperationType::Unset) RemoveKey(operation.key);
}

void Profile::Save() {
    if (dirty_keys_.empty()) return;
    Store();
    // Emptied before the event, so that a listener can change and save the document again without
    // repeating these keys.
    const Keys keys = std::exchange(dirty_keys_, {});
    ChangeEvent.RaiseSafely({TypeChangeProfile::External, std::vector(keys.begin(), keys.end())});
}

// For operations that are in the document already: `AddOperationsWithSkipDuplicates` changes it
// without noting any keys, so without this call `Save` would not know of them.
void Profile::Save(const Operations& operations) {
    for (const ProfileOperation& operation : operations) dirty_keys_.insert(operation.key);
    Save();
}

// When the document can't be written as JSON, the stored one stays as it is.
void Profile::Store() {
    std::string text =
        JsonConverter::ToJson(Document(), "", [this](const auto& failure) { IsException(logger_, this).Log(failure); });
    if (!text.empty()) storage_.Save(key_, std::move(text));
}

void Profile::OnStopLoadData() { IsException(logger_, this).Log(engine::StateError("Impossible stop load data")); }

// --- the document on the device ---

LocalProfile::LocalProfile(ProfileStorage& storage, core::logging::ILogging* logger)
    : Profile(storage, save_keys::local_user_profile, logger) {}

Operations LocalProfile::AddOperationsWithSkipDuplicates(const Operations& operations, Operations* skipped) {
    return utils::ApplyProfileChangesWithResult(Document(), operations, skipped);
}

Operations LocalProfile::AddOperationsWithSkipDuplicates(const Dictionary& diff) {
    return utils::ApplyDiffToTarget(Document(), diff);
}

void LocalProfile::OnLoadData() {
    Document();
    TaskSuccess();
}

// --- the document that the server has ---

RemoteProfile::RemoteProfile(ProfileStorage& storage, core::logging::ILogging* logger, std::string application_version)
    : Profile(storage, save_keys::server_user_profile, logger), application_version_(std::move(application_version)) {}

// Gives an empty set when the stored text holds no list.
Keys RemoteProfile::GetSkipKeys() const {
    const engine::Value list = JsonConverter::FromJson(storage_.Load(save_keys::skip_keys_profile));
    Keys keys;
    if (list.IsList())
        for (const engine::Value& key : list.As<List>()) keys.insert(core::runtime::ToText(key));
    return keys;
}

void RemoteProfile::SetSkipKeys(const Keys& keys) {
    const ProfileStorage::Change change(storage_);
    storage_.Save(save_keys::skip_keys_profile, JsonConverter::ToJson(List(keys.begin(), keys.end())));
    // `OnComplete` compares this version with the running one to decide whether the keys still
    // count.
    storage_.Save(save_keys::skip_keys_profile_version, application_version_);
}

void RemoteProfile::ResetSkipKeys() {
    if (!GetSkipKeys().empty()) SetSkipKeys({});
}

void RemoteProfile::OnLoadData() {
    Document();
    ExternalLoadEvent.RaiseSafely();
}

void RemoteProfile::OnComplete() {
    const auto refused_in = engine::Version::Parse(storage_.Load(save_keys::skip_keys_profile_version));
    // Keys refused in 1.4.0 are released when 1.5.0 runs, but stay refused in 1.4.0 itself or an
    // older version. They also stay when either version can't be read.
    if (!refused_in || refused_in >= engine::Version::Parse(application_version_)) return;
    const ProfileStorage::Change change(storage_);
    // Read before the list is emptied, because the listeners need the released keys.
    const Keys keys = GetSkipKeys();
    SetSkipKeys({});
    SkipKeysExpiredTimeEvent.RaiseSafely(keys);
}

// --- both documents together ---

void ProfileObject::Load() {
    // The flag is set only at the end, so a load that threw can be tried again.
    if (is_loaded_) return;
    try {
        IsTrace(logger_, this).Log("Start load data");
        remote.Start();
        local.Start();
        LogBuilder(IsTrace(logger_, this))
            .AddNode("End load data.")
            .AddNode("Local profile isEmpty", local.Value().empty())
            .AddNode("Server profile isEmpty", remote.Value().empty())
            .Build();
        is_loaded_ = true;
    } catch (...) {
        IsException(logger_, this).Log(std::current_exception());
        throw;
    }
}

void ProfileObject::Save() {
    local.Save();
    remote.Save();
}

void ProfileObject::Clear() {
    local.Clear();
    remote.Clear();
    // The skipped keys are stored apart from the document, so `Clear` on `remote` doesn't touch
    // them.
    remote.ResetSkipKeys();
}

void ProfileObject::Reset(const Dictionary& document) {
    remote.ResetSkipKeys();
    // First, as the listeners of the local document may look into the other copies.
    remote.SetData(document);
    local.SetData(document);
}

} // namespace profile
