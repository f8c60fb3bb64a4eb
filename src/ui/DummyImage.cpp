/*
 * Binds DummyImage without listing any fields or methods for it.
 */
#include "ui/DummyImage.h"

BIND(DummyImage)
