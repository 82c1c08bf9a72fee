// What `cmake --install` leaves on a player's machine.
#include "engine/files/files.h"
#include "game/app/api/deep_links.h"
#include "tests/engine/files/temporary_folder.h"
#include "tests/game/composition/process.h"

namespace composition {
namespace {

namespace fs = std::filesystem;
using namespace std::chrono_literals;
using testing::HasSubstr;

class Installation : public testing::Test {
protected:
    // True when the command succeeds.
    static bool Run(const std::string& command) { return std::system(command.c_str()) == 0; }
    // The build folder is the parent of CONTENT_FOLDER. The text in `variables` goes in front of
    // the command, so the shell sets them for this one call of cmake. The single quotes keep a
    // prefix with spaces in one piece, so neither path may contain a single quote itself.
    static bool Install(const fs::path& prefix, const std::string& variables = "") {
        const fs::path build = fs::path(CONTENT_FOLDER).parent_path();
        return Run(variables + " cmake --install '" + build.string() + "' --prefix '" + prefix.string() +
                   "' >/dev/null");
    }
    static std::string EntryIn(const fs::path& prefix) {
        const fs::path entry = prefix / "share/applications/number_grove.desktop";
        // A malformed entry fails the test here, but its text is still returned. If it can't be
        // read, the result is an empty text, on which the callers' matchers fail.
        EXPECT_TRUE(Run("desktop-file-validate '" + entry.string() + "'"));
        return engine::files::ReadFile(entry).value_or("");
    }

    const TemporaryFolder home;
};

TEST_F(Installation, StartsWithoutTheCheckoutAndTheBuild) {
    const fs::path prefix = home.path / "my games";
    ASSERT_TRUE(Install(prefix));
    const std::string program = prefix / "bin/number_grove";
    // The program sees an empty folder in place of the checkout. Not every machine allows that.
    std::vector<std::string> command{program};
    // The probe runs `true` in namespaces of its own. After `sh -c` and the script, the next
    // argument becomes $0 and the one after it $1, here the checkout and the program. `exec`
    // replaces the shell, so the process that `Process` watches is the game itself.
    if (Run("unshare --map-root-user --mount true 2>/dev/null"))
        command = {"/usr/bin/unshare",
                   "--map-root-user",
                   "--mount",
                   "/bin/sh",
                   "-c",
                   "mount -t tmpfs none \"$0\" && exec \"$1\"",
                   SOURCE_FOLDER,
                   program};
    Process game(command, home.path);
    game.Listen(120s, "All commands execution completed");
    EXPECT_THAT(game.said, HasSubstr("All commands execution completed"));
    EXPECT_THAT(game.said, testing::Not(testing::ContainsRegex("(warning|error|exception): ")));
}

TEST_F(Installation, TheDesktopKnowsTheGameItsIconAndItsLinks) {
    // A percent sign begins a field code in the Exec line of a desktop entry, so a literal one has
    // to be doubled there: "100% my games" becomes "100%% my games". The spaces make the quotes
    // around the path necessary.
    const fs::path prefix = home.path / "100% my games";
    ASSERT_TRUE(Install(prefix));
    const std::string scheme(
        app::deep_links::DeeplinkUrlPrefix.substr(0, app::deep_links::DeeplinkUrlPrefix.find(':')));
    EXPECT_THAT(EntryIn(prefix),
                AllOf(HasSubstr("\nExec=env \"" + (home.path / "100%% my games/bin/number_grove").string() + "\" %u\n"),
                      HasSubstr("\nMimeType=x-scheme-handler/" + scheme + ";\n"), HasSubstr("\nIcon=number_grove\n")));
    EXPECT_TRUE(fs::exists(prefix / "share/icons/hicolor/scalable/apps/number_grove.svg"));
    EXPECT_TRUE(fs::exists(prefix / "share/doc/number_grove/NOTICES.txt"));

    // With DESTDIR the files land below the temporary folder, in home/usr, but the entry has to
    // name the place where they will be used, /usr/bin.
    ASSERT_TRUE(Install("/usr", "DESTDIR='" + home.path.string() + "'"));
    EXPECT_THAT(EntryIn(home.path / "usr"), HasSubstr("\nExec=/usr/bin/number_grove %u\n"));
}

} // namespace
} // namespace composition
