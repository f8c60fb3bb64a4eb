#pragma once
// What the game, its server and their tests have precompiled. Only the lowest floor belongs here: a change to any of
// these builds everything again.
#include "engine/Prelude.h"
// The rest leans on it.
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
