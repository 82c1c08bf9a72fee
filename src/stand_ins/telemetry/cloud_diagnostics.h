/*
 * Keeps metadata, the environment and the wish to capture exceptions in public fields, where they
 * can be looked up afterwards. Initialize takes its delay and its failure from the behaviour,
 * which is read when the object is constructed.
 */
#pragma once

#include <map>

#include "engine/outside/cloud_diagnostics.h"
#include "engine/waiting/waits.h"
#include "stand_ins/common/own_files.h"

namespace stand_ins::telemetry {

// A collector of crash reports that sends nothing, and only remembers its settings.
class CloudDiagnostics final : public engine::outside::ICloudDiagnostics {
public:
    std::map<std::string, std::string> metadata;
    bool captures_exceptions = false;
    std::string environment;

    struct Behaviour {
        // When it is not empty, `Initialize` throws it.
        std::string fails_with;
        // In real seconds; a failure is delayed by them as well.
        float seconds_of_initialization = 0;

        static void Describe(auto& type) {
            type.Field("fails_with", &Behaviour::fails_with);
            type.Field("seconds_of_initialization", &Behaviour::seconds_of_initialization);
        }
    };
    Behaviour behaviour = ReadBehaviour<Behaviour>("CloudDiagnostics");

    // A second value for the same key replaces the first.
    void SetUserMetadata(const std::string& key, std::string value) override { metadata[key] = std::move(value); }
    void CaptureExceptions() override { captures_exceptions = true; }
    engine::Task<> Initialize(std::string wanted_environment) override {
        co_await engine::RealSeconds(behaviour.seconds_of_initialization);
        if (!behaviour.fails_with.empty()) throw engine::StateError(behaviour.fails_with);
        // Reached only after the wait and without a configured failure, so an environment that is
        // still empty can mean that initialization is unfinished or has failed.
        environment = std::move(wanted_environment);
    }
};

} // namespace stand_ins::telemetry
