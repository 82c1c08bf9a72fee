/*
 * Checks the conversions that CustomObject offers when a held value is read back as another type.
 * The tests wrap shared pointers, plain structs, numbers, texts and enumerations, then read them
 * with GetValue or TryGetValue. A LogCapture tells the silent conversions from the failed ones,
 * which log an error and give a fallback such as None, null or nullopt.
 */
#include "library/ui_framework/custom_objects/custom_object.h"

#include <gmock/gmock.h>

#include "engine/base/log.h"

namespace ui_framework::custom_objects {
namespace {

NAMED_ENUM(Booster, int, None, Hint, MagicLamp, QuickPick)

struct IPriced {
    virtual ~IPriced() = default;
    virtual int Price() const = 0;
};
struct ShopModel : IModelMarkup, IPriced {
    int Price() const override { return 5; }
};
struct Cell {
    int column, row;
};

TEST(CustomObject, CanBeReadAsTheTypeOfItsValueOrAnyBase) {
    struct Offer : Cell, IPriced {
        int Price() const override { return 7; }
    };
    const auto offer = std::make_shared<Offer>();
    offer->row = 4;
    // The second object is built from a base pointer, yet it must still yield Offer and Cell, so
    // the real type of the pointee counts.
    for (const CustomObject& held : {CustomObject(offer), CustomObject(std::shared_ptr<IPriced>(offer))}) {
        EXPECT_EQ(held.GetValue<std::shared_ptr<Offer>>(), offer);
        EXPECT_EQ(held.GetValue<std::shared_ptr<IPriced>>(), offer);
        EXPECT_EQ(held.GetValue<Cell>().row, 4);
        engine::LogCapture log;
        EXPECT_FALSE(held.TryGetValue<std::shared_ptr<ShopModel>>());
    }
}

TEST(CustomObject, ConvertsBetweenNumbersTextsAndEnumerations) {
    engine::LogCapture log;
    EXPECT_EQ(CustomObject("Hint").GetValue<Booster>(), Booster::Hint);
    // A text of digits is taken as the number: "3" is the fourth name, counting None as 0, so it
    // gives QuickPick.
    EXPECT_EQ(CustomObject("3").GetValue<Booster>(), Booster::QuickPick);
    EXPECT_EQ(CustomObject("3").GetValue<int>(), 3);
    EXPECT_EQ(CustomObject(2).GetValue<Booster>(), Booster::MagicLamp);
    EXPECT_EQ(CustomObject(Booster::Hint).GetValue<int>(), 1);
    EXPECT_EQ(CustomObject(Booster::Hint).GetValue<std::string>(), "Hint");
    EXPECT_EQ(CustomObject(7).GetValue<std::string>(), "7");
    EXPECT_EQ(CustomObject(Cell{1, 2}).GetValue<Cell>().row, 2);
    EXPECT_EQ(CustomObject(engine::List{1, 2}).GetValue<engine::List>().size(), 2u);
    EXPECT_EQ(CustomObject().GetValue<std::string>(), "");
    EXPECT_TRUE(CustomObject().GetValue<engine::List>().empty());
    EXPECT_FALSE(CustomObject().GetValue<std::function<void()>>());
    EXPECT_TRUE(log.Lines().empty());

    // Names are matched with their case, so hint fails where Hint succeeded, and the result falls
    // back to None.
    EXPECT_EQ(CustomObject("hint").GetValue<Booster>(), Booster::None);
    EXPECT_EQ(log.Count(engine::LogChannel::Error, "Cannot convert hint to "), 1);
    EXPECT_EQ(CustomObject().TryGetValue<int>(), std::nullopt);
    EXPECT_EQ(log.Count(engine::LogChannel::Error, "Cannot convert  to int"), 1);
}

TEST(CustomObject, AModelCanBeReadAsAnyOfItsTypes) {
    engine::LogCapture log;
    const auto model = std::make_shared<ShopModel>();
    const CustomObject object(model);
    EXPECT_EQ(object.GetValue<std::shared_ptr<ShopModel>>(), model);
    EXPECT_EQ(object.GetValue<std::shared_ptr<IPriced>>()->Price(), 5);
    EXPECT_EQ(object, CustomObject(std::shared_ptr<IModelMarkup>(model)));
    EXPECT_EQ(CustomObject().GetValue<std::shared_ptr<IPriced>>(), nullptr);
    EXPECT_TRUE(log.Lines().empty());
    // Null alone does not show an error: the empty object above gives it silently, while a model
    // without a Cell base also logs one line.
    EXPECT_EQ(object.GetValue<std::shared_ptr<Cell>>(), nullptr);
    EXPECT_EQ(log.Lines().size(), 1u);
    EXPECT_EQ(CustomObject("a"), CustomObject(std::string("a")));
    EXPECT_FALSE(CustomObject("a") == CustomObject());
}

} // namespace
} // namespace ui_framework::custom_objects
