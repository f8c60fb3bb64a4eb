#include <gmock/gmock.h>

int main(int argc, char** argv) {
    testing::InitGoogleMock(&argc, argv);
#ifdef KARNVELDE_QUICK
    if (GTEST_FLAG_GET(filter) == "*") GTEST_FLAG_SET(filter, "-*Patch*");  // this build has no slots for them
#endif
    return RUN_ALL_TESTS();
}
