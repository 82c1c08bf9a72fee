// The words of the consent popup: those of the server, or the built-in ones.
#pragma once

#include "library/core/logging/logging.h"

namespace consent::popup {

struct LocalizedViewData {
    // The built-in texts. They are English, whatever the player's language.
    static LocalizedViewData Default();

    std::string header, body, learn_more, button_yes;
    // The tagged text that they were read from.
    std::string raw_data;
};

struct ViewTextsParseHelper {
    static constexpr std::size_t longest_text = 16 * 1024;

    // Reads <gdpr><header/><body/><button_yes/><button_more/></gdpr>, in which a backslash and an "n" are a line break.
    // None for an empty text. None, with a warning, when one of the four is missing, or the text is too long, is no
    // well-formed XML or has a document type.
    static std::optional<LocalizedViewData> ParseData(std::string_view tagged_text, core::logging::ILogging* logger);
};

} // namespace consent::popup
