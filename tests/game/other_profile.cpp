/*
 * Copies and replaces the saved state of all features. The copy holds no names, only JSON texts by
 * position, so it needs one entry for each feature, in the order of the services.
 */
#include "tests/game/other_profile.h"

#include "engine/data/json.h"
#include "library/core/serialize/memento.h"

static const std::vector<core::serialize::IMementoController*>& Features(PlayedGame& game) {
    return game.Program().services.GetAll<core::serialize::IMementoController>();
}

std::vector<std::string> CopyOfProfile(PlayedGame& game) {
    std::vector<std::string> profile;
    for (auto* const feature : Features(game))
        profile.push_back(engine::WriteJson(feature->GetMemento().GetRawDictionary()));
    return profile;
}

void ReplaceProfile(PlayedGame& game, const std::vector<std::string>& profile) {
    // Each step is finished for all features before the next begins, so none runs on new state
    // beside another's old one.
    for (auto* const feature : Features(game)) feature->Stop();
    for (auto memento = profile.begin(); auto* const feature : Features(game))
        feature->SetMemento(core::serialize::DataRepository(engine::ReadJson(*memento++).SharedEntries()));
    for (auto* const feature : Features(game)) feature->Run();
    for (auto* const feature : Features(game)) feature->MementoChanged.Raise(*feature);
}
