// Small requests that are no events, and their answers.
#pragma once

#include <map>

#include "library/server/requests/protocols.h"

namespace server {

// Each request model gives its name through `Type` and writes its parameters through `ApplyTo`,
// while the answer structs list their keys in `Describe`, so that a reader or writer can go over
// them without knowing the struct. A model's fields are set once in its constructor and are const
// or references, so the same model can be applied again when a request repeats. The models that
// need the application's parameters keep only a reference to them.
class RequestParameters;

// Asks about the application as a whole: for the server's variables, the store or updates.
class AskRequestModel final : public http::IHttpRequestModel {
public:
    // `server_variables`, `store` or `application_updates`.
    AskRequestModel(requests::RlvTypeRequest question, const RequestParameters& parameters)
        : question_(question), parameters_(parameters) {}
    // The text comes from the enum value itself, which lets one class serve three kinds of
    // request.
    std::string Type() const override { return engine::ToText(question_); }
    void ApplyTo(http::RequestHttpDataBuilder& builder) override;

private:
    const requests::RlvTypeRequest question_;
    // Not a copy: the parameters must outlive this model, and so also whatever protocol or request
    // still holds it.
    const RequestParameters& parameters_;
};

// --- whether the player has ever paid ---

class PayableRequestModel final : public http::IHttpRequestModel {
public:
    explicit PayableRequestModel(const RequestParameters& parameters) : parameters_(parameters) {}
    std::string Type() const override { return requests::RlvProtocols::Payable; }
    void ApplyTo(http::RequestHttpDataBuilder& builder) override;
    // True without comparing anything, so no two asks are told apart here.
    bool IsChanged() override { return true; }

private:
    const RequestParameters& parameters_;
};

struct PayableResponseModel {
    // Needed because the other constructor suppresses the implicit one. Without it, no empty model
    // could be made and then filled field by field.
    PayableResponseModel() = default;
    // Throws `FormatError` for a count whose text is no whole number.
    PayableResponseModel(bool pay, const engine::Dictionary& all_counts);

    bool is_any_pay = false;
    std::map<std::string, std::int32_t> counts;

    // The keys are spelled unlike the members. A member can be renamed freely, but a changed
    // string changes which key is read.
    static void Describe(auto& type) {
        type.Field("IsAnyPay", &PayableResponseModel::is_any_pay);
        type.Field("Counts", &PayableResponseModel::counts);
    }
};
requests::RlvProtocol PayableProtocol(requests::RlvProtocols::Model request);

// --- files on the backend; whoever sends these sets their path ---

class DirRequestModel final : public http::IHttpRequestModel {
public:
    enum class Depth { Flat, Recursive };
    DirRequestModel(std::string folder, Depth depth) : folder_(std::move(folder)), depth_(depth) {}
    std::string Type() const override { return requests::RlvProtocols::Dir; }
    void ApplyTo(http::RequestHttpDataBuilder& builder) override;

private:
    const std::string folder_;
    const Depth depth_;
};

struct DirResponseModel {
    // A key that leaves its list unfilled shows up as an empty list, which looks the same as a
    // folder without such entries.
    std::vector<std::string> files, dirs, links;

    static void Describe(auto& type) {
        type.Field("files", &DirResponseModel::files);
        type.Field("dirs", &DirResponseModel::dirs);
        type.Field("links", &DirResponseModel::links);
    }
};

class LinkRequestModel final : public http::IHttpRequestModel {
public:
    explicit LinkRequestModel(std::string file) : file_(std::move(file)) {}
    std::string Type() const override { return requests::RlvProtocols::Link; }
    // The file goes out under the key `path`: a model made with "a/b.txt" adds path = a/b.txt.
    void ApplyTo(http::RequestHttpDataBuilder& builder) override { builder.AddRequestParameter("path", file_); }

private:
    const std::string file_;
};

struct LinkResponseModel {
    std::string link;
    static void Describe(auto& type) { type.Field("link", &LinkResponseModel::link); }
};

// --- the answer to "get_user_info" ---

struct GetUserInfoResponseModel : requests::BaseRlvResponse {
    std::string user_uid, device_uid;
    bool profile_server_changed = false;
    std::string profile_game_data_hash;

    static void Describe(auto& type) {
        // The base is described as well, so that its fields belong to the same flat answer. The
        // word `template` is required since `type` has a deduced type; without it the `<` would be
        // parsed as a comparison.
        type.template Base<BaseRlvResponse>();
        type.Field("user_uid", &GetUserInfoResponseModel::user_uid);
        type.Field("device_uid", &GetUserInfoResponseModel::device_uid);
        type.Field("profile_server_changed", &GetUserInfoResponseModel::profile_server_changed);
        type.Field("profile_game_data_hash", &GetUserInfoResponseModel::profile_game_data_hash);
    }
};

} // namespace server
