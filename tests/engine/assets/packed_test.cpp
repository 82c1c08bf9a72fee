#include "engine/assets/packed.h"

#include <gmock/gmock.h>

#include "engine/base/errors.h"

namespace engine::assets {
namespace {

TEST(Packed, EveryKindOfValueIsReadAsItWasWritten) {
    const Value value = Dictionary{{"flag", true},
                                   {"numbers", List{1, std::int64_t(1) << 40, 3u, ~std::uint64_t(0), 0.1f, 0.1}},
                                   {"text", "Grün"},
                                   {"nothing", nullptr},
                                   {"inside", Dictionary{{"", List()}}}};
    Packer out;
    out.AddValue(value);
    Unpacker in(out.bytes);
    EXPECT_EQ(in.TakeValue(), value);
    EXPECT_TRUE(in.IsAtEnd());

    for (std::size_t length = 0; length < out.bytes.size(); ++length)
        EXPECT_THROW(Unpacker(std::string_view(out.bytes).substr(0, length)).TakeValue(), FormatError) << length;
}

TEST(Packed, DamagedValuesAreRefused) {
    Packer deep;
    for (int i = 0; i < 100000; ++i) {
        deep.Add(std::uint8_t(ValueKind::List));
        deep.Add(std::uint32_t(1));
    }
    EXPECT_THROW(Unpacker(deep.bytes).TakeValue(), FormatError);
    Packer long_list;
    long_list.Add(std::uint8_t(ValueKind::List));
    long_list.Add(std::uint32_t(0xffffffff));
    EXPECT_THROW(Unpacker(long_list.bytes).TakeValue(), FormatError);
}

} // namespace
} // namespace engine::assets
