/*
 * In right-to-left languages, flips a picture by a negative x scale and gives other elements a
 * Mirror.
 */
#include "ui/windows/ReadingOrder.h"

#include "engine/canvas/Mirror.h"
#include "ui/text/LocalizationMgr.h"

BIND(ReadingOrder, isPicture)

void ReadingOrder::OnCreate() {
    if (!LocalizationMgr::IsRightToLeft()) return;
    if (isPicture)
        Owner().SetLocalScale({-1, 1, 1});
    else
        Owner().AddComponent<Mirror>();
}
