#pragma once
// Included before every source file: the standard library and the engine's basic classes.
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <utility>
#include <vector>

#include <fmt/format.h>

#include "engine/Clock.h"
#include "engine/Component.h"
#include "engine/Delegate.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/Math.h"
#include "engine/Object.h"
#include "engine/Ref.h"
#include "engine/Routine.h"
#include "engine/SceneObject.h"
#include "engine/Value.h"

// Game code uses scene objects, handles and values without naming the namespace.
using namespace engine;
