#pragma once
#include "ui/tips/Tiptip.h"

// Shows a name and a value in each row under `parent`. Rows that are missing are made, those left over are hidden.
void ShowTitanAttributes(const Handle<SceneObject>& parent, const std::vector<TipTipString>& lines);
