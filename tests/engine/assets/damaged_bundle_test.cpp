#include <gmock/gmock.h>
#include <sys/resource.h>
#include <zip.h>

#include "engine/assets/assets.h"
#include "engine/assets/packed.h"
#include "engine/base/log.h"
#include "tests/engine/files/temporary_folder.h"

namespace engine::assets {
namespace {

// Whether a bundle with just this asset, "it", gives it.
bool Loads(const std::string& type, const std::string& bytes) {
    const TemporaryFolder folder;
    const std::string index =
        R"({"format": 1, "guid": "b", "name": "b", "assets": [{"id": "it", "path": "it", "type": ")" + type + R"("}]})";
    zip_t* const archive = zip_open((folder.path / "bundle").c_str(), ZIP_CREATE, nullptr);
    for (const auto& [file, text] : {std::pair("bundle.json", &index), {"it", &bytes}}) {
        const auto entry = zip_file_add(archive, file, zip_source_buffer(archive, text->data(), text->size(), 0), 0);
        zip_set_file_compression(archive, zip_uint64_t(entry), ZIP_CM_STORE, 0);
    }
    zip_close(archive);
    Assets assets(folder.path);
    return assets.Open(folder.path / "bundle")->Load("it") != nullptr;
}

long MostMegabytesSoFar() {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss / 1024;
}

TEST(DamagedBundle, AnAssetThatNeedsItselfIsNotLoaded) {
    LogCapture log;
    Packer sprite;
    sprite.AddValue(Dictionary{{"texture", "it"}});
    EXPECT_TRUE(Loads("assets.Table", sprite.bytes));
    EXPECT_FALSE(Loads("graphics.Sprite", sprite.bytes));
}

TEST(DamagedBundle, ASmallFileGetsLittleMemory) {
    LogCapture log;
    const long before = MostMegabytesSoFar();
    Packer texture, lists;
    for (const std::int32_t side : {1 << 14, 1 << 14}) texture.Add(side);
    EXPECT_FALSE(Loads("graphics.Texture", texture.bytes));
    constexpr std::uint32_t claimed = 400'000;
    for (int depth = 0; depth < 70; ++depth) {
        lists.Add(std::uint8_t(ValueKind::List));
        lists.Add(claimed);
    }
    EXPECT_FALSE(Loads("assets.Table", lists.bytes + std::string(claimed, '\0')));
    EXPECT_LT(MostMegabytesSoFar() - before, 100);
}

} // namespace
} // namespace engine::assets
