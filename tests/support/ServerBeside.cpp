#include "tests/support/ServerBeside.h"
