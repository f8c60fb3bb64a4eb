/*
 * The icon and the text each test `price` against 0; both tests must agree, or the button would
 * pair an item's picture with a diamond price.
 */
#include "city/bag/ItemOrPrice.h"

#include "city/bag/BagModel.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenUtils.h"
#include "rules/ResourcesType.h"

void ShowItemOrPrice(const Handle<Image>& icon, const Handle<Text>& text, int item, int count, int price) {
    price == 0 ? BagModel::SetItemIcon(icon, item)
               : icon->SetSprite(ResourceModel::GetResourceSprite(ResourcesType::Money));
    text->SetText(price == 0 ? std::to_string(count) : OvrenUtils::GetStrForNumber(price));
}
