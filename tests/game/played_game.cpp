#include "tests/game/played_game.h"

#include "game/composition/composition.h"

WatchedLog::~WatchedLog() {
    std::vector<std::string> absent = expected_;
    for (const engine::LogLine& line : log.Lines()) {
        if (line.channel != engine::LogChannel::Error && line.channel != engine::LogChannel::Exception) continue;
        const auto fits = [&](const std::string& text) { return line.text.find(text) != std::string::npos; };
        if (std::ranges::none_of(expected_, fits)) ADD_FAILURE() << "logged by " << line.sender << ": " << line.text;
        std::erase_if(absent, fits);
    }
    for (const std::string& text : absent) ADD_FAILURE() << "not logged: " << text;
}

PlayedGame::PlayedGame(Begin prepare)
    : Playtest([prepare = std::move(prepare)](engine::application::Application& application) {
          composition::Assemble(application);
          if (prepare) prepare(application);
          composition::Launch(application);
      }) {}

void PlayedGame::SavePicture(const std::string& name) {
    const auto file = std::filesystem::path(CONTENT_FOLDER).parent_path() / "pictures" / (name + ".png");
    std::filesystem::create_directories(file.parent_path());
    EXPECT_TRUE(TakePicture(file)) << file;
}
