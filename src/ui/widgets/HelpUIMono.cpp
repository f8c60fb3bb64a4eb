/*
 * Opens help pages or toggles a description tip, depending on which component the button uses.
 */
#include "ui/widgets/HelpUIMono.h"

#include "ui/tips/AttributeDescTips.h"
#include "ui/windows/UIManager.h"

BIND(HelpUIMono, page, OnClickHelp)
BIND(ShowHelpTips, OpenHelp)
BIND(ShowDescTips, parent, uIMaskManager, OpenDescHelp)

void HelpUIMono::OnClickHelp() { UIManager::OpenMenuUI(UIName::UI_Help, {page}); }

// Uses the button's number; the inherited `page` plays no part.
void ShowHelpTips::OpenHelp(int other) { UIManager::OpenMenuUI(UIName::UI_Help, {other}); }

void ShowDescTips::OpenDescHelp() { AttributeDescTips::Toggle(page, parent, uIMaskManager->GetClickEvent()); }
