#include "app/App.h"

BIND(App)
