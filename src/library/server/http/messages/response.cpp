/*
 * Holds the body of an answer and reads it on demand: as bytes, as text, as a ready object, or as
 * JSON that `GetAs` in the header converts. Copies of a body share one `Bytes`, so a file named by
 * `OfFile` is read once for all of them, at the first `AsBytes`; `AsString`, and through it
 * `Nested` and the log, rest on that call. `Nested` throws when the text is no JSON, and `GetAs`
 * turns that into a log line and no result.
 */
#include "library/server/http/messages/response.h"

#include "engine/files/files.h"
#include "library/server/http/messages/secrets.h"

namespace server::http {

using core::logging::TypeLog;
using engine::Value;

ResponseData::ResponseData(std::string bytes, std::any object) : bytes_(std::make_shared<Bytes>(std::move(bytes))) {
    if (object.has_value()) object_ = std::make_shared<std::any>(std::move(object));
}

ResponseData ResponseData::OfFile(std::filesystem::path path) {
    ResponseData data("");
    data.bytes_->unread = std::move(path);
    return data;
}

const std::string& ResponseData::AsBytes() const {
    static const std::string none;
    if (!bytes_) return none;
    // The path is emptied before the reading, so a file that cannot be read gives an empty text
    // and is not tried again.
    if (!bytes_->unread.empty()) bytes_->read = engine::files::ReadFile(std::exchange(bytes_->unread, {})).value_or("");
    return bytes_->read;
}

std::string_view ResponseData::AsString() const {
    constexpr std::string_view byte_order_mark = "\xEF\xBB\xBF";
    // The view points into the shared bytes, so it must not outlive the last copy that holds them.
    const std::string_view bytes = AsBytes();
    return bytes.starts_with(byte_order_mark) ? bytes.substr(byte_order_mark.size()) : bytes;
}

const std::any& ResponseData::Object() const {
    static const std::any none;
    return object_ ? *object_ : none;
}

ResponseData ResponseData::WithObject(std::any object) const {
    ResponseData data = *this;
    data.object_ = std::make_shared<std::any>(std::move(object));
    return data;
}

Value ResponseData::Nested(std::span<const std::string> keys) const {
    Value value;
    if (const auto* dictionary = std::any_cast<engine::Dictionary>(&Object())) {
        value = *dictionary;
    } else if (!AsString().empty()) {
        const auto read = ReadAnswer(AsString());
        if (!read) throw engine::FormatError("the answer is no JSON");
        value = *read;
    }
    for (const std::string& key : keys) {
        // `inner` points into `value`, so it is copied before `value` is overwritten. With the
        // keys "a", "b", {"a":{"b":7}} becomes {"b":7} and then 7; a key that is not found leaves
        // an empty Value.
        const Value* inner = value.IsDictionary() ? value.As<engine::Dictionary>().Find(key) : nullptr;
        value = inner ? Value(*inner) : Value();
    }
    return value;
}

// The reason is left out: it would quote the answer.
void ResponseData::LogCannotConvert(const std::type_info& wanted) {
    core::logging::StaticLogger::Log(TypeLog::Exception, "ResponseExtensions", "GetAs",
                                     "Can't convert to(" + engine::NameOf(wanted) + ") from(the answer)");
}

void ResponseHttpData::GetLog(TypeLog level, std::string& text) const {
    if (level == TypeLog::None || level == TypeLog::Info) return;
    core::logging::LogBuilder log(text);
    log.AddNewLine().AppendConcreteWithBrackets("ResponseHttpData").AddNewLine();
    text += "Headers:\n";
    for (const auto& [name, value] : Headers) log.AddNode(name, MaskedField(name, value)).AddNewLine();
    text += "Body:\n";
    // The body is written, masked, when the type names no ContentType or names None.
    const auto content = engine::ParseEnum<ContentType>(request_type, engine::Enumeration::Letters::AnyCase);
    if (content && content != ContentType::None)
        text += "Body log disabled by log options for request(ContentType." + request_type + ")";
    else
        text += Masked(Body.AsString());
}

std::string ResponseHttpData::ToString() const {
    return core::logging::LogStringFactory::CreateString(TypeLog::All, *this);
}

std::optional<Value> ReadAnswer(std::string_view text) {
    // A forgiving reader would take the first half of an answer for a whole one.
    engine::JsonRules rules = core::serialize::general_codec;
    rules.is_forgiving = false;
    return engine::TryReadJson(text, nullptr, rules);
}

} // namespace server::http
