#pragma once

#include "engine/scene/component.h"
#include "engine/texts/term.h"
#include "engine/texts/texts.h"

namespace engine::texts {

// Shows a term in the player's language, on the text component of its object.
class LocalizedText final : public scene::Component {
public:
    void SetTerm(const std::string& key);
    // Fills a gap of the text, such as {number}.
    void SetValue(const std::string& gap, std::string value);
    std::vector<std::string> Gaps() const;

    void OnEnable() override;
    void OnDisable() override { changes_.End(); }

    static void Describe(auto& type) {
        type.Field("term", &LocalizedText::term_);
        type.Operation("SetTerm", &LocalizedText::SetTerm);
    }

private:
    void Show();

    Term term_;
    Values values_;
    Subscription changes_;
};

} // namespace engine::texts
