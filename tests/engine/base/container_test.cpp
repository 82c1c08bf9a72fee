#include "engine/base/container.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::HasSubstr;

struct ILamp {
    virtual ~ILamp() = default;
    virtual int Power() const = 0;
};
struct Meter {
    int readings = 0;
};
struct Bulb : ILamp {
    explicit Bulb(Meter& meter) : meter(meter) { ++meter.readings; }
    int Power() const override { return 40; }
    Meter& meter;
};
struct Candle : ILamp {
    int Power() const override { return 1; }
};
struct Room {
    Room(const std::vector<ILamp*>& lamps, Meter& meter, ILamp& last) : lamps(lamps), meter(meter), last(last) {}
    std::vector<ILamp*> lamps;
    Meter& meter;
    ILamp& last;
};

TEST(Container, MakesServicesFromWhatTheirConstructorsName) {
    Container container;
    container.Add<Room>();
    container.Add<Bulb>().As<ILamp>();
    container.Add<Candle>().As<ILamp>();
    Meter meter;
    container.AddExisting(meter);
    EXPECT_EQ(meter.readings, 0);

    Room& room = container.Get<Room>();
    EXPECT_EQ(&room.meter, &meter);
    EXPECT_EQ(meter.readings, 1);
    ASSERT_EQ(room.lamps.size(), 2u);
    EXPECT_EQ(room.lamps[0], &container.Get<Bulb>());
    EXPECT_EQ(room.last.Power(), 1);
    EXPECT_EQ(container.TryGet<std::string>(), nullptr);
    EXPECT_THROW(container.Add<Candle>().As<ILamp>(), StateError);
}

struct Town;
struct Mayor {
    explicit Mayor(Later<Town> town) : town(town) {}
    Later<Town> town;
};
struct Town {
    explicit Town(Mayor& mayor) : mayor(mayor) {}
    Mayor& mayor;
};

TEST(Container, ServicesThatNeedEachOtherFindEachOtherLater) {
    Container container;
    container.Add<Town>();
    container.Add<Mayor>();
    std::vector<Town*> towns;
    container.WhenBuilt([&](Container& built) { towns.push_back(&built.Get<Town>()); });
    EXPECT_TRUE(towns.empty());
    container.Build();
    container.Build();
    ASSERT_EQ(towns.size(), 1u);
    EXPECT_EQ(&*towns[0]->mayor.town, towns[0]);
}

struct Chicken;
struct Egg {
    explicit Egg(Chicken&) {}
};
struct Chicken {
    explicit Chicken(Egg&) {}
};

TEST(Container, AServiceCanShareItself) {
    struct Shared : std::enable_shared_from_this<Shared> {};
    Container container;
    container.Add<Shared>();
    EXPECT_FALSE(container.Get<Shared>().weak_from_this().expired());
}

TEST(Container, NamesTheChainThatCantBeMade) {
    Container container;
    container.Add<Egg>();
    container.Add<Chicken>();
    container.Add<Bulb>();
    const auto text = [&](auto get) -> std::string {
        try {
            get();
        } catch (const StateError& error) {
            return error.what();
        }
        return "";
    };
    EXPECT_THAT(text([&] { container.Get<Bulb>(); }), HasSubstr("Meter, needed by"));
    EXPECT_THAT(text([&] { container.Get<Egg>(); }), HasSubstr("Chicken -> "));
    // A failure leaves nothing behind: the same question has the same answer.
    EXPECT_EQ(text([&] { container.Get<Egg>(); }), text([&] { container.Get<Egg>(); }));
}

} // namespace
} // namespace engine
