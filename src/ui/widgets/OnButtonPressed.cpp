#include "ui/widgets/OnButtonPressed.h"

BIND(OnButtonPressed)
