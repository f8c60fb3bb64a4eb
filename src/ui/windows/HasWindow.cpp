/*
 * Counts a window as made if its prefab loads; an empty name never does.
 */
#include "ui/windows/HasWindow.h"

#include "content/AssetManager.h"
#include "engine/content/Template.h"

bool HasWindow(std::string_view uiName) { return !uiName.empty() && AssetManager::Instance()->LoadPrefab(uiName); }
