/*
 * Deactivates its object on creation if no template loads under the given name.
 */
#include "ui/windows/NeedsWindow.h"

#include "content/AssetManager.h"
#include "engine/content/Template.h"

BIND(NeedsWindow, window)

void NeedsWindow::OnCreate() {
    if (!AssetManager::Instance()->LoadPrefab(window)) Owner().SetActive(false);
}
