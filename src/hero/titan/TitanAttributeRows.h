#pragma once
#include "ui/tips/Tiptip.h"

// Shows a name and a value in each row under `parent`. Creates missing rows and hides surplus ones.
void ShowTitanAttributes(const Handle<SceneObject>& parent, const std::vector<TipTipString>& lines);
