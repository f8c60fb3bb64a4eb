#pragma once
#include "alliance/kingdom/PlanetBattleModel.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window that lists all kings so far.
class PlanetLogUiInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(PlanetLogUiInfo)
    void Refresh(const std::vector<Ref<Msg::CastleLeader>>& list);

    Handle<LoopScrollRect> logScroll;
};

// A list cell that shows a former king. Its value is a Ref<Msg::CastleLeader>.
class LordLogItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(LordLogItem)
    Handle<Text> timeText, nameText, titleText;
    Handle<Image> icoImage;
};
