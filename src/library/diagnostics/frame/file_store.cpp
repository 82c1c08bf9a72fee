/*
 * Writes text files through one shared `SystemIO`, whose failures go to the logger set here or,
 * once that is gone, to the console. An appending control also tracks how far the scrambling key
 * has run, since each new piece must be scrambled from the place where the file ends.
 */
#include "library/diagnostics/frame/file_store.h"

#include "library/core/io/common_io.h"

namespace diagnostics {

using core::logging::TypeLog;

static std::weak_ptr<core::logging::ILogging> io_logger;

const core::io::SystemIO& ContextIO::IO() {
    // Built on first use. The handler looks the logger up at each failure, so `SetLogger` also
    // takes effect later.
    static const core::io::SystemIO io([](const engine::Error& failure) {
        if (const auto logger = io_logger.lock())
            logger->Log(TypeLog::Exception, "ContextIO", "Logger", failure.what());
        else
            core::logging::StaticLogger::Log(TypeLog::Exception, "ContextIO", "Logger", failure.what());
    });
    return io;
}

void ContextIO::SetLogger(std::weak_ptr<core::logging::ILogging> logger) { io_logger = std::move(logger); }

bool FileControlWithCrypt::Write(const Path& path, std::string_view text) {
    if (is_limit_ || path.empty()) return false;
    if (mode_ == Mode::Overwrite) return ContextIO::IO().OverWriteAllTextWithCrypt(path, text, encoding_, crypto_);

    // A write may have failed half way. Then the key has to go on from where the file really ends.
    if (const std::int64_t size = core::io::CommonIO::FileSize(path); size != scrambled_bytes_) {
        // Running the reset key over `size` blanks moves it there: a new control that finds 300
        // bytes goes on with byte 300.
        std::string passed(std::size_t(size), ' ');
        crypto_.Reset();
        crypto_.Crypt(passed);
        scrambled_bytes_ = size;
    }
    if (!ContextIO::IO().AppendWriteAllTextWithCrypt(path, text, encoding_, crypto_)) return false;
    // Counts encoded bytes, not characters: "ab" in UTF-16 adds 4.
    scrambled_bytes_ += std::ssize(core::io::Encoded(text, encoding_));
    return true;
}

} // namespace diagnostics
