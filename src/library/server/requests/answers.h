// Every answer of the backend is a JSON object with a code, "rc", of which 0 is success. A library declares what else
// it expects:
//
//     struct GiftResponse : BaseRlvResponse {
//         int coins = 0;
//         static void Describe(auto& type) {
//             type.template Base<BaseRlvResponse>();
//             type.Field("coins", &GiftResponse::coins);
//         }
//     };
#pragma once

#include "engine/data/type.h"

namespace server::requests {

struct BaseRlvResponse {
    std::string type;
    // The backend has five ways to name an error.
    std::string msg, message, error, Error, Message;
    int rc = -1, last_rc = -1;
    // Nobody verifies it.
    std::string signature;
    // Not part of the answer: the client notes here why the answer is not what was expected.
    std::string ResponseError;

    int ResponseCode() const { return rc; }
    int LastResponseCode() const { return last_rc; }
    const std::string& Signature() const { return signature; }
    const std::string& Type() const { return type; }
    bool IsValid() const { return rc != -1 && !type.empty(); }
    // "bad rc(5)"; empty when the answer names no error.
    std::string MessageError() const;

    // Takes the codes, the signature and the error, but neither "type" nor "msg".
    void InitFromDictionary(const engine::Dictionary& answer);
    static std::string GetErrorFromResponse(const engine::Dictionary& answer);

    static void Describe(auto& type) {
        type.Field("type", &BaseRlvResponse::type);
        type.Field("msg", &BaseRlvResponse::msg);
        type.Field("message", &BaseRlvResponse::message);
        type.Field("error", &BaseRlvResponse::error);
        type.Field("Error", &BaseRlvResponse::Error);
        type.Field("Message", &BaseRlvResponse::Message);
        type.Field("rc", &BaseRlvResponse::rc);
        type.Field("last_rc", &BaseRlvResponse::last_rc);
        type.Field("signature", &BaseRlvResponse::signature);
    }
};

// --- parts of answers ---

// For an answer of which nobody reads more than the code.
struct EmptyResponseModel {
    static void Describe(auto&) {}
};

struct DataDictModel {
    engine::Dictionary Default;

    // Null for a key that is not there.
    engine::Value Get(std::string_view key) const {
        const engine::Value* value = Default.Find(key);
        return value ? *value : engine::Value();
    }
};

struct DataArrayModel {
    engine::List Default;
};

// The condition of a typed in-game event.
struct Condition {
    std::string name, value_type, value, selection, compare;

    static void Describe(auto& type) {
        type.Field("name", &Condition::name);
        type.Field("value_type", &Condition::value_type);
        type.Field("value", &Condition::value);
        type.Field("selection", &Condition::selection);
        type.Field("compare", &Condition::compare);
    }
};

// For enumerations whose numbers are answer codes.
struct ResponseCodeHelper {
    template <engine::NamedEnum T>
    static T GetResponseCode(int code, T fallback) {
        return engine::EnumerationOf<T>().NameOf(code).empty() ? fallback : T(code);
    }
    // Ascending, with those below zero last.
    template <engine::NamedEnum T>
    static std::vector<int> GetMoreThan(int code) {
        std::vector<int> codes;
        for (const auto& [name, number] : engine::EnumerationOf<T>().Values())
            if (number > code) codes.push_back(int(number));
        std::ranges::sort(codes, {}, [](int number) { return std::uint32_t(number); });
        return codes;
    }
};

} // namespace server::requests
