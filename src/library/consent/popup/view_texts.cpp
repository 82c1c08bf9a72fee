/*
 * Turns the server's tagged text into the four texts of the popup, and supplies the built-in ones.
 * ParseData undoes the escaped line breaks and hands the text to TaggedText, which lets expat call
 * Enter, Leave and the text handler and collects the results in a map by name. Child then picks
 * out the four names. A FormatError from either step ends in a warning and an empty result, so the
 * caller can turn to other texts.
 */
#include "library/consent/popup/view_texts.h"

#include <expat.h>

#include <map>

#include "engine/base/errors.h"
#include "engine/base/text.h"

namespace consent::popup {
namespace {

// Collects the inner texts of the children of the root "gdpr". Of two with one name the first counts.
class TaggedText {
public:
    // Throws `FormatError`.
    explicit TaggedText(std::string_view xml) {
        // Comes before the parse, which takes the size as an int: 16384 characters pass, 16385 do
        // not.
        if (xml.size() > ViewTextsParseHelper::longest_text) throw engine::FormatError("the text is too long");
        if (!parser_) throw std::bad_alloc();
        XML_Parser parser = parser_.get();
        XML_SetUserData(parser, this);
        XML_SetElementHandler(
            parser, [](void* self, const char* name, const char**) { Of(self).Enter(name); },
            [](void* self, const char*) { Of(self).Leave(); });
        XML_SetCharacterDataHandler(parser, [](void* self, const char* text, int length) {
            if (std::string* const child = Of(self).child_) child->append(text, length);
        });
        // Without a document type there are no entities, which could name files or grow without bound.
        XML_SetStartDoctypeDeclHandler(parser, [](void* self, const char*, const char*, const char*, int) {
            XML_StopParser(Of(self).parser_.get(), XML_FALSE);
        });
        if (XML_Parse(parser, xml.data(), int(xml.size()), XML_TRUE) != XML_STATUS_OK)
            throw engine::FormatError(XML_ErrorString(XML_GetErrorCode(parser)));
    }

    // Throws `FormatError` when there is none.
    const std::string& Child(const std::string& name) const {
        const auto found = children_.find(name);
        if (!is_root_right_ || found == children_.end()) throw engine::FormatError("there is no gdpr/" + name);
        return found->second;
    }

private:
    static TaggedText& Of(void* self) { return *static_cast<TaggedText*>(self); }

    // The root is at depth 1 and its children at depth 2. A tag inside a child, at depth 3, leaves
    // child_ as it is, so its text joins the child's: a body of "a", a nested "b" and "c" becomes
    // "abc".
    void Enter(std::string_view name) {
        if (++depth_ == 1) is_root_right_ = name == "gdpr";
        if (depth_ != 2) return;
        const auto [child, is_new] = children_.emplace(name, "");
        // The pointer stays valid while more children are added, since a std::map does not move
        // its elements. Null for a repeated name makes the text handler drop the second text.
        child_ = is_new ? &child->second : nullptr;
    }
    void Leave() {
        if (--depth_ < 2) child_ = nullptr;
    }

    const std::unique_ptr<XML_ParserStruct, decltype(&XML_ParserFree)> parser_{XML_ParserCreate("UTF-8"),
                                                                               XML_ParserFree};
    std::map<std::string, std::string> children_;
    std::string* child_ = nullptr;
    int depth_ = 0;
    bool is_root_right_ = false;
};

} // namespace

LocalizedViewData LocalizedViewData::Default() {
    LocalizedViewData texts{
        .header = "Privacy Policy has been updated",
        .body =
            "By choosing Accept, I agree with the Privacy Policy. It explains how your data is processed along "
            "with your rights over that data.",
        .learn_more = "Learn more",
        .button_yes = "Accept"};
    texts.raw_data = "<gdpr>\n<header>" + texts.header + "</header>\n<body>" + texts.body + "</body>\n<button_yes>" +
                     texts.button_yes + "</button_yes>\n</gdpr>\n";
    return texts;
}

std::optional<LocalizedViewData> ViewTextsParseHelper::ParseData(std::string_view tagged_text,
                                                                 core::logging::ILogging* logger) {
    if (tagged_text.empty()) return {};
    // Done before the length is measured, so 16385 characters with one escaped line break still
    // pass: its two characters become one.
    const std::string xml = engine::Replaced(std::string(tagged_text), "\\n", "\n");
    try {
        const TaggedText text(xml);
        return LocalizedViewData{text.Child("header"), text.Child("body"), text.Child("button_more"),
                                 text.Child("button_yes"), xml};
    } catch (const engine::FormatError& error) {
        core::logging::IsWarn(logger, "ViewTextsParseHelper")
            .Log(std::string("Parsing error in LocalizedViewData: ") + error.what());
        return {};
    }
}

} // namespace consent::popup
