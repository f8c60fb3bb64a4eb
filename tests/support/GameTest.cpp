#include "tests/support/GameTest.h"

GameTest::~GameTest() {
    for (const std::string& complaint : Complaints()) ADD_FAILURE() << complaint;
    if (HasFailure()) fmt::print("The end of the log:\n{}", LastLog());
}
