#pragma once
// The headers that are precompiled for the game, its server and their tests. Add only basic ones that rarely change: a
// change to any of them compiles everything again.
#include "engine/Prelude.h"
// The headers below need Prelude.h first.
#include <charconv>
#include <deque>
#include <glm/geometric.hpp>
#include <numeric>
#include <random>
#include <ranges>
#include <sstream>

#include "engine/OrderedMap.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/UIRect.h"
#include "engine/content/Template.h"
#include "engine/controls/Button.h"
#include "engine/controls/Slider.h"
#include "engine/controls/Toggle.h"
#include "engine/motion/Tweener.h"
#include "engine/text/Text.h"
#include "engine/text/Unicode.h"
#include "msg/all.h"
