/*
 * Launches one flying icon for each unit of the count, all with the same start, target and sprite;
 * a count of 0 launches none.
 */
#include "city/screen/DooberManager.h"

#include "city/scene/props/GainRes.h"
#include "ui/windows/UIManager.h"

void DooberManager::CreaterDoober(const DooberItem& item) {
    const GainRes::Flight flight{
        .from = item.startPos, .to = item.targetPos, .sprite = item.iconName, .atlas = item.iconPath};
    for (int i = 0; i < item.count; ++i) GainRes::Launch(UIManager::GetWindowRoot(), flight);
}
