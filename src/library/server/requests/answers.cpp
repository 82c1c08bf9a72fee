/*
 * Finds the error text and the codes in an answer of the backend, whichever of its names the error
 * goes by.
 */
#include "library/server/requests/answers.h"

#include "library/core/runtime/texts.h"
#include "library/core/serialize/change_type.h"

namespace server::requests {

std::string BaseRlvResponse::MessageError() const {
    const auto with_code = [this](const std::string& text) { return text + " rc(" + std::to_string(rc) + ")"; };
    // The first text that isn't empty wins, so `msg` hides the other four.
    for (const std::string* text : {&msg, &message, &error, &Message, &Error})
        if (!text->empty()) return with_code(*text);
    // A code that was never filled in is still -1, which gives "NOT_EXIST_RESPONSE rc(-1)".
    return rc < 0 ? with_code("NOT_EXIST_RESPONSE") : "";
}

void BaseRlvResponse::InitFromDictionary(const engine::Dictionary& answer) {
    const auto text_of = [&](std::string_view key) {
        const engine::Value* value = answer.Find(key);
        return value ? core::runtime::ToText(*value) : "";
    };
    // A text that can't be converted leaves the code as it was.
    rc = core::serialize::ChangeType<int>(text_of("rc")).value_or(rc);
    last_rc = core::serialize::ChangeType<int>(text_of("last_rc")).value_or(last_rc);
    signature = text_of("signature");
    message = GetErrorFromResponse(answer);
}

std::string BaseRlvResponse::GetErrorFromResponse(const engine::Dictionary& answer) {
    // A value that isn't text is passed over, but an empty text ends the search.
    for (const char* const key : {"message", "error", "Message", "Error"})
        if (const engine::Value* value = answer.Find(key); value && value->IsText()) return value->As<std::string>();
    return "";
}

} // namespace server::requests
