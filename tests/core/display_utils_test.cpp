/*
 * Checks how manpower, transfers and sizes are put into text, when a screen counts as a tablet,
 * and how large a folder is.
 */
#include "core/display_utils.h"

#include "base/files.h"
#include "host/device.h"
#include "support/host.h"

TEST(DisplayUtils, ManpowerIsShortAndNeverRoundedUp) {
    const std::pair<int32_t, const char*> cases[] = {
        {0, "0 K"},           {500, "0.5 K"},           {1'234, "1.23 K"},  {1'290, "1.29 K"},
        {12'345, "12.3 K"},   {1'000'000, "1000 K"},    {1'000'001, "1 M"}, {1'234'567, "1.23 M"},
        {-12'399, "-12.3 K"}, {INT32_MIN, "-2147.48 M"}};
    // Digits are cut off toward zero: 12'345 gives 12.3 and -12'399 gives -12.3. Exactly a million
    // is still shown in K. INT32_MIN has no positive counterpart in 32 bits, so it can't simply be
    // negated.
    for (const auto& [manpower, text] : cases) EXPECT_EQ(Utils::GetManpowerForUI(manpower), text);
}

TEST(DisplayUtils, TransfersTellHowFarTheyAre) {
    EXPECT_EQ(Utils::FormatReceivedTotal(512, 2048, true), "0.5 KB / 2.0 KB (25%)");
    EXPECT_EQ(Utils::FormatReceivedTotal(1 << 20, 1 << 21, false), "1.0 MB / 2.0 MB");
    // An unknown total of 0 must not be divided by.
    EXPECT_EQ(Utils::FormatReceivedTotal(0, 0, true), "0.0 KB / 0.0 KB (0%)");
    EXPECT_EQ(Utils::FormatReceivedTotalBoth(1 << 20, 1 << 21),
              "1024.0 KB / 2048.0 KB (1.0 MB / 2.0 MB) (50%)");
    EXPECT_EQ(Utils::GetSizeInMB(QByteArray(1 << 19, 'x')), "0.50 MB");
}

TEST_F(HostTest, TabletsAreLargeAndNotTooLong) {
    Screen::DotsPerInch.install([] { return 200.0f; });
    // At 200 dots per inch, 1000 × 1000 has a diagonal of about 7.1 inches and 800 × 600 one of 5.
    // The third screen is large enough with 7.8, but twice as long as wide.
    const std::tuple<QSize, bool> screens[] = {
        {{1000, 1000}, true}, {{1280, 800}, true}, {{1400, 700}, false}, {{800, 600}, false}};
    for (const auto& [size, isTablet] : screens) {
        Screen::Size.install([size = size] { return size; });
        EXPECT_EQ(Utils::IsTablet(), isTablet) << size.width();
    }
    Screen::Size.install({});
    Screen::DotsPerInch.install({});
}

TEST_F(HostTest, AFoldersSizeCountsWhatLiesBelowIt) {
    Files::Write(dataFolder.path() + "/a/b/c.bin", QByteArray(1 << 20, 'x'));
    Files::Write(dataFolder.path() + "/a/d.bin", QByteArray(1 << 19, 'x'));
    EXPECT_DOUBLE_EQ(Utils::GetDirectorySize(dataFolder.path() + "/a"), 1.5);
    errors.Expect("Directory not found");
    EXPECT_EQ(Utils::GetDirectorySize(dataFolder.path() + "/none"), 0);
}
