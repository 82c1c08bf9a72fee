#include "library/diagnostics/reports/archives/zip_writer.h"

#include <zlib.h>

#include <sstream>

#include "engine/base/errors.h"

namespace diagnostics::reports {
namespace {

namespace fs = std::filesystem;
using engine::DateTime;

// The records of the ZIP format, byte for byte. The format is little-endian, and so are all devices that we build for.
#pragma pack(push, 1)
struct Description {
    std::uint16_t version_needed = 20;
    std::uint16_t flags = 0x800; // the name is UTF-8
    std::uint16_t method = Z_DEFLATED;
    std::uint16_t time = 0, date = 0;
    std::uint32_t checksum = 0, packed_size = 0, size = 0;
    std::uint16_t name_size = 0, extra_size = 0;
};
struct EntryHeader {
    std::uint32_t signature = 0x04034b50;
    Description description;
};
struct DirectoryRecord {
    std::uint32_t signature = 0x02014b50;
    std::uint16_t made_by = 0x0314; // on Unix
    Description description;
    std::uint16_t comment_size = 0, disk = 0, inner_attributes = 0;
    std::uint32_t permissions = 0100644u << 16;
    std::uint32_t place = 0;
};
struct DirectoryEnd {
    std::uint32_t signature = 0x06054b50;
    std::uint16_t disk = 0, first_disk = 0, count_on_disk = 0, count = 0;
    std::uint32_t size = 0, place = 0;
    std::uint16_t comment_size = 0;
};
#pragma pack(pop)

template <class Record>
std::string BytesOf(const Record& record) {
    return {reinterpret_cast<const char*>(&record), sizeof record};
}

void SetTime(Description& description, DateTime time) {
    // The ZIP format can't store other years.
    if (time.Year() < 1980 || time.Year() > 2107) time = *DateTime::From(1980, 1, 1);
    description.date = std::uint16_t((time.Year() - 1980) << 9 | time.Month() << 5 | time.Day());
    description.time = std::uint16_t(time.Hour() << 11 | time.Minute() << 5 | time.Second() / 2);
}

} // namespace

ZipWriter::ZipWriter(fs::path archive) : path_(std::move(archive)) {
    const bool is_new = !fs::exists(path_);
    file_.open(path_, std::ios::binary | std::ios::out | (is_new ? std::ios::trunc : std::ios::in));
    if (!file_) throw engine::Error("Cannot open archive: " + path_.string());
    if (!is_new) ReadDirectory();
}

void ZipWriter::ReadDirectory() {
    DirectoryEnd end;
    file_.seekg(-std::streamoff(sizeof end), std::ios::end).read(reinterpret_cast<char*>(&end), sizeof end);
    if (!file_ || end.signature != DirectoryEnd().signature ||
        sizeof end + end.place + end.size != fs::file_size(path_))
        throw engine::FormatError("Cannot add to archive: " + path_.string());
    end_ = end.place;
    count_ = end.count;
    directory_.resize(end.size);
    file_.seekg(end_).read(directory_.data(), end.size);
}

void ZipWriter::AddFile(const std::string& name, const fs::path& source, const PackedBeginning* beginning) {
    std::ifstream file(source, std::ios::binary);
    if (!file) throw engine::Error("Cannot read file: " + source.string());
    const std::chrono::duration<double> changed =
        std::chrono::file_clock::to_sys(fs::last_write_time(source)).time_since_epoch();
    if (beginning && !beginning->deflated.IsBeginningOf(file)) beginning = nullptr;
    Add(name, DateTime::FromUnixSeconds(changed.count()).ToLocal(), file, beginning);
}

void ZipWriter::AddBytes(const std::string& name, const std::string& bytes) {
    std::istringstream source(bytes);
    Add(name, engine::Clock::LocalNow(), source, nullptr);
}

void ZipWriter::Add(const std::string& name, DateTime changed, std::istream& source, const PackedBeginning* beginning) {
    // The header holds sizes and a checksum, which are only known now.
    file_.seekp(std::streamoff(end_ + sizeof(EntryHeader) + name.size()));
    if (beginning) file_ << beginning->bytes;
    const Deflated whole = Deflate(source, file_, beginning ? beginning->deflated : Deflated(), Piece::Last);
    if (source.bad()) throw engine::Error("Cannot read entry: " + name);
    Description description{.checksum = whole.checksum,
                            .packed_size = whole.packed_size,
                            .size = whole.size,
                            .name_size = std::uint16_t(name.size())};
    SetTime(description, changed);
    file_.seekp(end_) << BytesOf(EntryHeader{.description = description}) << name;

    directory_ += BytesOf(DirectoryRecord{.description = description, .place = end_}) + name;
    end_ += sizeof(EntryHeader) + name.size() + description.packed_size;
    ++count_;
}

void ZipWriter::Close() {
    const DirectoryEnd end{
        .count_on_disk = count_, .count = count_, .size = std::uint32_t(directory_.size()), .place = end_};
    file_.seekp(end_) << directory_ << BytesOf(end);
    file_.close();
    if (!file_) {
        fs::remove(path_);
        throw engine::Error("Cannot write archive: " + path_.string());
    }
    // Cuts off what an entry that failed half way may have left behind.
    fs::resize_file(path_, end_ + directory_.size() + sizeof end);
}

} // namespace diagnostics::reports
