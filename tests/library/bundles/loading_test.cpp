/*
 * Loads assets by reference from packaged and downloaded bundles, which must look the same to the
 * caller.
 */
#include "tests/library/bundles/library_test.h"

namespace bundles {
namespace {

TEST_F(LibraryTest, AReferenceGivesItsAssetWhereverThatIs) {
    Add("windows", Place::Packaged);
    Add("winter", Place::Server);
    Start();
    EXPECT_EQ(LoadText("windows"), "text of windows");
    EXPECT_EQ(LoadText("winter"), "text of winter");
}

} // namespace
} // namespace bundles
