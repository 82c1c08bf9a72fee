#include "engine/application/only_copy.h"

#include <SDL.h>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include "engine/base/log.h"

namespace engine::application {

OnlyCopy::OnlyCopy(const std::filesystem::path& data_folder)
    : folder_(open(data_folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)),
      is_taken_(folder_ >= 0 && flock(folder_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {}

OnlyCopy::~OnlyCopy() {
    if (folder_ >= 0) close(folder_);
}

void OnlyCopy::TellPlayer() {
    constexpr const char* text = "Number Grove is running already.";
    Log("application.OnlyCopy", text);
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, "Number Grove", text, nullptr);
}

} // namespace engine::application
