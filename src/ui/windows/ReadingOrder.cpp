#include "ui/windows/ReadingOrder.h"

#include "engine/canvas/Mirror.h"
#include "ui/text/LocalizationMgr.h"

BIND(ReadingOrder)

void ReadingOrder::OnCreate() {
    if (LocalizationMgr::IsRightToLeft()) Owner().AddComponent<Mirror>();
}
