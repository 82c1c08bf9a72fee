// The paths of all files of the diagnostics. A path is empty when its folder can't be made.
#pragma once

#include <filesystem>

namespace diagnostics {

using Path = std::filesystem::path;

struct Paths {
    static Path ModulePath();
    static Path SessionsPath() { return ModulePath() / "Sessions"; }
    static Path ReportsPath() { return ModulePath() / "Reports"; }
    static Path CommonPath() { return ModulePath() / "Common"; }

    static std::string InfoFile(std::string_view name) { return "__" + std::string(name) + "__.txt"; }
    static std::string SessionsFile() { return InfoFile("Sessions"); }
    static std::string ReportStatesFile() { return InfoFile("ReportStates"); }
    static std::string CryptStateFile() { return InfoFile("Crypt"); }
    static Path ReportStatesPath() { return ReportsPath() / ReportStatesFile(); }
    static Path SessionsFilePath() { return CommonPath() / SessionsFile(); }

    static Path Join(const Path& folder, const Path& name) { return folder.empty() ? Path() : folder / name; }
    // Makes the folder. A failure is not logged, because the log itself asks for its folder here.
    static Path Made(const Path& folder);
};

} // namespace diagnostics
