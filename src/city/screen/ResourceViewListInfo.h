#pragma once
#include "ui/widgets/BaseItemDataCanSelect.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window that explains the resources and their sources. Its texts are in the XML file.
class ResourceViewListInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(ResourceViewListInfo)
    Handle<LoopScrollRect> scrollRect;
};

// A list cell that shows a source in ResourceViewListInfo. It is underlined like a link, but a tap on it does nothing.
class ResourceCellInfo : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;
    void OnClick() override;

private:
    BOUND(ResourceCellInfo)
    Handle<Text> PlaceText, LineText;
};
