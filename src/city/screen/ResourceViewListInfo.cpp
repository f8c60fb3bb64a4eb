#include "city/screen/ResourceViewListInfo.h"

#include "core/OvrenDebug.h"
#include "engine/text/Text.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(ResourceViewListInfo, scrollRect)
BIND(ResourceCellInfo, PlaceText, LineText)

void ResourceViewListInfo::InitUIData(const Values&) { scrollRect->RefillCells(); }

// What takes three bytes or more, such as Chinese, is twice as wide.
void ResourceCellInfo::ChangeData(int index, const Value&) {
    mIndex = index;
    size_t width = 0;
    for (const unsigned char byte : PlaceText->GetText()) width += byte >= 0xE0 ? 2 : byte < 0x80 || byte >= 0xC0 ? 1 : 0;
    LineText->SetText(std::string(width, '_'));
}

void ResourceCellInfo::OnClick() { OvrenDebug::Log("________跳转star" + PlaceText->GetText()); }
