/*
 * Gets from an Android plug-in the ids under which this application and others know the device.
 * The plug-in answers through callbacks with JSON, which is split into a current and a previous
 * set and then merged into one list. Each load is meant to end in Succeed or HandleFailure, and
 * log lines from the plug-in take a path of their own.
 */
#include "library/core/serialize/json.h"
#include "library/device_services/sharing_device_id/providers.h"

namespace device_services::sharing_device_id {
namespace {

using core::logging::IsException;
using core::logging::TypeLog;
using core::serialize::EngineJsonConverter;

// An application, and the id under which it knows the device.
struct StringKeyValue {
    std::string key, value;
    static void Describe(auto& type) {
        type.Field("key", &StringKeyValue::key);
        type.Field("value", &StringKeyValue::value);
    }
};

struct IdSet {
    std::string package_device_id;
    std::vector<StringKeyValue> other_packages_device_id;

    // The other applications come before this one. With current uid A and other B, previous uid C
    // and other D, the ids are offered in the order B, A, D, C.
    void AddTo(SharedData& all) const {
        for (const StringKeyValue& other : other_packages_device_id) all.Add(other.value);
        all.Add(package_device_id);
    }
};

// The record as the plug-in writes it; the strings below must match its JSON names exactly,
// capitals included.
struct IdSetNative {
    std::string uid, previous_uid;
    std::vector<StringKeyValue> others, previous_others;
    static void Describe(auto& type) {
        type.Field("UID", &IdSetNative::uid);
        type.Field("UID_previous", &IdSetNative::previous_uid);
        type.Field("UidMap", &IdSetNative::others);
        type.Field("UidMap_previous", &IdSetNative::previous_others);
    }
};

struct LogMessage {
    std::string message;
    int type = 0;

    // Type 0 and unknown numbers, such as 7, count as Debug.
    TypeLog Level() const { return type == 1 ? TypeLog::Warning : type == 2 ? TypeLog::Error : TypeLog::Debug; }
    static void Describe(auto& type) {
        type.Field("message", &LogMessage::message);
        type.Field("messageType", &LogMessage::type);
    }
};

} // namespace

AndroidSharingDeviceIdProvider::AndroidSharingDeviceIdProvider(engine::outside::IAndroidDeviceIdPlugin& plugin,
                                                               Logger logger)
    : plugin_(plugin), logger_(std::move(logger)) {
    try {
        plugin_.InitializeEngineMainThreadHandler();
    } catch (...) {
        // Only logged, so the provider is still created and OnLoadData can still be tried.
        IsException(logger_.get(), this).Log(std::current_exception());
    }
}

void AndroidSharingDeviceIdProvider::OnLoadData() {
    using Self = AndroidSharingDeviceIdProvider;
    // The plug-in may answer when nobody is left to hear it.
    const auto calling = [this](void (Self::*take)(const std::string&)) {
        // The raw pointer is used only after the lock has succeeded, and kept holds the provider
        // until the handler returns. This needs a provider owned by a shared_ptr, as
        // CreateProvider makes it; otherwise the lock would fail and each answer would be dropped.
        return [this, take, alive = weak_from_this()](const std::string& text) {
            if (const auto kept = alive.lock()) (this->*take)(text);
        };
    };
    try {
        plugin_.GetDeviceIdSet({.log = calling(&Self::OnLogMessageReceived),
                                .success = calling(&Self::HandleSuccessCallback),
                                .failure = calling(&Self::HandleFailure)});
    } catch (...) {
        // An exception from the call itself ends the load in the same way as a failure the plug-in
        // reports.
        HandleFailure(engine::Describe(std::current_exception()));
    }
}

void AndroidSharingDeviceIdProvider::HandleSuccessCallback(const std::string& json) {
    // The details of a parse error go to the log here; the failure below carries only a short
    // text.
    const auto record = EngineJsonConverter::TryFromJson<IdSetNative>(
        json, [this](const auto& error) { IsException(logger_.get(), this).Log(error); });
    if (!record) return HandleFailure("SharedData fail convert. Check log.");

    const IdSet current{record->uid, record->others}, previous{record->previous_uid, record->previous_others};
    SharedData all;
    current.AddTo(all);
    previous.AddTo(all);
    // Two ids at least have been offered by now, so an empty list means that Add accepted none.
    if (all.uids.empty()) return HandleFailure("SharedData is not valid");
    // Logs the number of ids and not the ids. It must precede Succeed, which takes the list away.
    core::logging::LogBuilder(core::logging::IsInfo(logger_.get(), this))
        .AddNode("Load SharedData success.")
        .AddNode("ids", all.uids.size())
        .Build();
    Succeed(std::move(all.uids));
}

void AndroidSharingDeviceIdProvider::OnLogMessageReceived(const std::string& json) {
    // A line that cannot be parsed is dropped silently and does not affect the load.
    if (const auto line = EngineJsonConverter::TryFromJson<LogMessage>(json))
        core::logging::LoggerFacade(logger_.get(), line->Level(), this, {}).Log(line->message);
}

} // namespace device_services::sharing_device_id
