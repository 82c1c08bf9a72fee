/*
 * Puts the text of a term on the label or text renderer of the same object. The setters, enabling
 * and a change of language all end in `Show`, which looks the term up and fills its gaps afresh.
 */
#include "engine/texts/localized_text.h"

#include "engine/graphics/renderer.h"
#include "engine/ui/text.h"

namespace engine::texts {

void LocalizedText::SetTerm(const std::string& key) {
    term_.key = key;
    Show();
}

void LocalizedText::SetValue(const std::string& gap, std::string value) {
    values_[gap] = std::move(value);
    Show();
}

std::vector<std::string> LocalizedText::Gaps() const { return GapsOf(GetWorld().Part<Texts>().Find(term_.key)); }

void LocalizedText::OnEnable() {
    changes_ = GetWorld().Part<Texts>().Changed.Subscribe(this, &LocalizedText::Show);
    Show();
}

void LocalizedText::Show() {
    const auto& texts = GetWorld().Part<Texts>();
    // Before a language is set, `Find` would log the term as missing.
    if (term_.key.empty() || texts.Language().empty()) return;
    const std::string text = texts.Fill(texts.Find(term_.key), values_);
    if (auto* const label = GetObject().Get<ui::Text>()) label->SetText(text);
    if (auto* const letters = GetObject().Get<graphics::TextRenderer>()) letters->text = text;
}

} // namespace engine::texts
