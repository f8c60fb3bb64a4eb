#include "city/screen/ResourceViewListInfo.h"

#include "core/OvrenDebug.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(ResourceViewListInfo, scrollRect)
BIND(ResourceCellInfo, PlaceText, LineText)

void ResourceViewListInfo::InitUIData(const Values&) { scrollRect->RefillCells(); }

// Draws a line of underscores as long as the name: a character counts twice if it isn't ASCII.
void ResourceCellInfo::ChangeData(int, const Value&) {
    size_t width = 0;
    for (const unsigned char byte : PlaceText->GetText()) width += byte < 0x80 ? 1 : byte >= 0xC0 ? 2 : 0;
    LineText->SetText(std::string(width, '_'));
}

void ResourceCellInfo::OnClick() { OvrenDebug::Log("________跳转star" + PlaceText->GetText()); }
