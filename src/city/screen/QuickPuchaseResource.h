#pragma once
#include "ui/windows/BaseUI.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A resource is missing: the player uses items, or buys the rest with diamonds.
class QuickPuchaseResource : public BaseUI {
public:
    // [message, amount that is needed in all, resource, text of the button that buys, title]. Empty texts are the
    // usual.
    void InitUIData(const Values& parameters) override;
    void ClickQuickUseBtn();
    void BuyResource();

private:
    BOUND(QuickPuchaseResource)
    int64_t Missing() const;

    Handle<Text> title, message, missing, buyTxt, moneyTxt;
    Handle<Image> resourceIcon;
    int resourceType = 0;
    int64_t needResourceNum = 0;
};
