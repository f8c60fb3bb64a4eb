/*
 * Builds the request for a vertical tip from an element's rectangle. The tip begins half the
 * height away from the centre: 50 units for an element 100 units high.
 */
#include "city/bag/ShowItemTipsEntity.h"

#include "core/OvrenUtils.h"

Ref<ShowItemTipsEntity> ShowItemTipsEntity::At(const UIRect& element, std::vector<Ref<ItemInfoEntity>> dataList,
                                               std::string titleTxt) {
    return MakeRef(ShowItemTipsEntity{.dataList = std::move(dataList),
                                      .direction = TipsDirection::Vertical,
                                      .position = OvrenUtils::GetCenterPosition(element),
                                      .sizeDelta = {0, element.Height() / 2},
                                      .titleTxt = std::move(titleTxt)});
}
