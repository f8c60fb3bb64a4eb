/*
 * Registers the image, whose empty BuildMesh leaves nothing to draw.
 */
#include "ui/widgets/DummyImage.h"

BIND(DummyImage)
