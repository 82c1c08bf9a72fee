// Opens archives with the program `unzip`, as a developer would.
#pragma once

#include <gmock/gmock.h>

#include <fstream>

#include "engine/base/text.h"
#include "library/core/io/system_io.h"
#include "tests/engine/files/temporary_folder.h"

namespace diagnostics::reports {

// An opened archive. The test fails when `unzip` finds an error in it.
class Unzipped {
public:
    // The stream is a temporary, so the file is written and closed at the end of its statement,
    // before `unzip -t` checks it.
    explicit Unzipped(const std::string& archive) {
        std::ofstream(folder_.path / "archive.zip", std::ios::binary) << archive;
        Run("-t");
    }

    std::vector<std::string> Names() const {
        std::vector<std::string> names;
        const std::string lines = Run("-Z1");
        // Trimming removes the last line break, which would otherwise add an empty name. The views
        // point into `lines`, so they are copied into strings before it goes.
        for (const std::string_view name : engine::Split(engine::Trimmed(lines), '\n')) names.emplace_back(name);
        return names;
    }
    std::string Listing() const { return Run("-ZT"); }
    std::string Bytes(const std::string& name) const { return Run("-p", name); }
    // The text of an entry, no longer scrambled.
    std::string Text(const std::string& name, core::io::Encoding encoding = core::io::Encoding::Utf16) const {
        // The archive says itself, in an entry that is never scrambled, whether the others are.
        // Crypt works on the bytes in place and has to come before decoding.
        std::string bytes = Bytes(name);
        core::io::CryptControl(Bytes("__Crypt__.txt").starts_with('1')).Crypt(bytes);
        return core::io::Decoded(bytes, encoding);
    }
    std::string Log() const { return Text("Logs/__AllTags.txt", core::io::Encoding::Utf8); }

private:
    std::string Run(const std::string& option, const std::string& name = "") const {
        const std::string command = "unzip " + option + " '" + (folder_.path / "archive.zip").string() + "' " + name;
        FILE* const program = popen(command.c_str(), "r");
        std::string said;
        // `letter` is an int so that the byte ff is not taken for EOF; zero bytes are kept, too.
        for (int letter; (letter = std::fgetc(program)) != EOF;) said += char(letter);
        EXPECT_EQ(pclose(program), 0) << command << '\n' << said;
        return said;
    }
    // Must live as long as the object, because each question runs `unzip` on the file again.
    TemporaryFolder folder_;
};

} // namespace diagnostics::reports
