#include "tools/build_content/sounds/sounds.h"

#include <fluidsynth.h>
#include <fmt/format.h>
#include <vorbis/codec.h>

#include "engine/files/files.h"
#include "tools/build_content/sounds/recording.h"

namespace build_content {
namespace {

// Who changes how sounds are made changes the cached ones, too.
std::string DigestOfTheStudio() {
    std::error_code missing;
    std::string all =
        fmt::format("{} {} {}", fluid_version_str(), vorbis_version_string(), fs::file_size(sound_font, missing));
    for (const char* source : {"recording.h", "performing.cpp", "mastering.cpp", "encoding.cpp"})
        all += ReadFile(fs::path(SOURCE_FOLDER) / "tools/build_content/sounds" / source);
    return Md5(all);
}

// Of what the text means, so that a new comment makes no new sound.
std::string Digest(const Score& score) {
    static const std::string studio = DigestOfTheStudio();
    std::string all = fmt::format("{} {} {} {} {}", studio, score.seconds, score.loops, score.room, score.loudness);
    for (const Voice& voice : score.voices) {
        all += fmt::format("\n{} {}", voice.program, voice.side);
        for (const auto& [start, end, key, force] : voice.notes)
            all += fmt::format(",{} {} {} {}", start, end, key, force);
    }
    return Md5(all);
}

} // namespace

fs::path SharedSoundCache(const fs::path& otherwise) {
    if (const char* caches = std::getenv("XDG_CACHE_HOME")) return fs::path(caches) / "number_grove/sounds";
    if (const char* home = std::getenv("HOME")) return fs::path(home) / ".cache/number_grove/sounds";
    return otherwise;
}

std::shared_future<std::string> MakeSound(const Yaml& text, const fs::path& cache) {
    const Score score = ReadScore(text);
    const fs::path cached = cache / (Digest(score) + (score.loops ? ".ogg" : ".wav"));
    if (fs::exists(cached)) return std::async(std::launch::deferred, ReadFile, cached);

    return std::async(std::launch::async, [score, cached, line = text.line] {
        Recording recording;
        try {
            recording = Master(Perform(score), score);
        } catch (const Refusal& refusal) {
            Refuse(line, refusal.what());
        }
        const std::string file = score.loops ? EncodeVorbis(recording) : EncodeWave(recording);
        // Another checkout may be writing the same just now; a cache that can't be written only costs time.
        std::error_code ignored;
        fs::create_directories(cached.parent_path(), ignored);
        std::ignore = engine::files::WriteFile(cached, file);
        return file;
    });
}

} // namespace build_content
