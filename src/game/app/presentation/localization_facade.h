/*
 * Joins the engine's texts with the player's choice of language. SetMemento has to come before
 * Run, which fills the list and applies the choice. The texts belong to the world, so the world
 * must outlive this object.
 */
#pragma once

#include "engine/scene/world.h"
#include "engine/texts/texts.h"
#include "game/app/api/localization.h"
#include "game/game_foundation/saving/save_utils.h"
#include "library/core/serialize/memento.h"

namespace app::localization {

class LocalizationModuleFacade final : public ILocalizationModuleFacade, public core::serialize::IMementoController {
public:
    explicit LocalizationModuleFacade(engine::scene::World& world) : texts_(world.Part<engine::texts::Texts>()) {}

    using ILocalizationModuleFacade::GetValue;
    std::string GetValue(std::string_view key, const Parameters& parameters) const override;
    ui_framework::values::IDynamicValueModelReadonly<std::string>& CurrentLanguage() override { return current_; }
    const std::vector<std::string>& AvailableLanguages() const override { return available_; }
    void SetLanguage(const std::string& language) override;
    void SetNextLanguage() override;

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::LocalizationSaveKey; }
    core::serialize::IDataRepository GetMemento() override;
    // Only remembers the name. The texts and CurrentLanguage take it on in Run and show the former
    // language until then.
    void SetMemento(const core::serialize::IDataRepository& memento) override { chosen_ = memento.Get("language", ""); }
    void Run() override;
    void Stop() override {}

private:
    // The name must match exactly, upper and lower case included.
    bool IsAvailable(const std::string& language) const { return std::ranges::count(available_, language) > 0; }

    engine::texts::Texts& texts_;
    // Empty until Run, and so long SetLanguage refuses every name and SetNextLanguage throws.
    std::vector<std::string> available_;
    std::string chosen_;
    // The same object for the whole run, so that views which have subscribed to it keep hearing of changes when another
    // profile is loaded.
    ui_framework::values::DynamicValueModel<std::string> current_;
};

} // namespace app::localization
