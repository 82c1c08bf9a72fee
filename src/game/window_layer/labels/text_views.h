// Labels that show the text of their view model.
#pragma once

#include "engine/graphics/renderer.h"
#include "engine/ui/text.h"
#include "game/window_layer/views/bound_view.h"

namespace window_layer::labels {

class TextViewModel final : public IViewModelMarkup {
public:
    // `text_format` may surround the text, which takes the place of "{0}" in it.
    explicit TextViewModel(std::string text, std::string text_format = "")
        : text_format(std::move(text_format)), text_(std::move(text)) {}

    // With "x{0}" and the text "5" a view shows "x5". Left empty, the text is shown as it is.
    const std::string text_format;
    IDynamicValueModelReadonly<std::string>& TextToken() { return text_; }
    void UpdateText(std::string text) { text_.SetValue(std::move(text)); }

private:
    DynamicValueModel<std::string> text_;
};

// Settles when the text is shown and how it is formatted. Derived classes decide only which kind
// of label receives it.
class BaseTextView : public BaseSpecificUiElementView<TextViewModel> {
protected:
    // Gets the finished text, with the format already applied.
    virtual void SetText(const std::string& text) = 0;

private:
    // Shows the text as soon as the model is there. `OnButtonsSubscribe` follows changes and shows
    // it once more.
    void OnModelResolve() override { Show(); }
    void OnButtonsSubscribe(ButtonsPool&) override;
    // Takes no argument and reads the token itself, so it serves as the handler of `ModelChanged`
    // as well as a direct call.
    void Show();
};

class UiTextView final : public BaseTextView {
public:
    Ref<engine::ui::Text> text;

    static void Describe(auto& type) {
        type.template Base<BaseTextView>();
        type.Field("text", &UiTextView::text);
    }

private:
    void SetText(const std::string& content) override { text->SetText(content); }
};

class WorldTextView final : public BaseTextView {
public:
    Ref<engine::graphics::TextRenderer> text;

    static void Describe(auto& type) {
        type.template Base<BaseTextView>();
        type.Field("text", &WorldTextView::text);
    }

private:
    void SetText(const std::string& content) override { text->text = content; }
};

} // namespace window_layer::labels
