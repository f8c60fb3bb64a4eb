#pragma once
#include "gds/CastleFlag.h"
#include "ui/widgets/BaseItemDataCanSelect.h"
#include "ui/windows/InfoUiBase.h"

class LoopScrollRect;

// A list cell that shows a flag to choose. Its value is a Ref<Ovren::GDS::CastleFlag>. The cell calls its handler after
// a tap, and also when it gets new data, so that the page can mark the chosen flag.
class ChooseFlagCell : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;

    Ref<Ovren::GDS::CastleFlag> FlagData;
    bool IsInitData = false;  // whether the handler is being called for new data, not for a tap

private:
    BOUND(ChooseFlagCell)
    Handle<Image> icoImage;
};

// The page on which the king chooses the kingdom's flag, which is possible once in a reign.
class WorldSetFlagInfoBase : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;
    void OnConfirm();
    void OnCreate() override;
    void OnLateFrame() override;

private:
    BOUND(WorldSetFlagInfoBase)
    void OnBaseItemClick(Handle<BaseItemData> item);
    void Preview(const Ref<Ovren::GDS::CastleFlag>& flag);
    void Mark(const Handle<ChooseFlagCell>& cell);
    void FlyFlag();

    Handle<LoopScrollRect> scroll;
    Handle<ChooseFlagCell> CurFlag;  // the large picture of the chosen flag
    Handle<ChooseFlagCell> preItem;  // the marked flag in the list
    Handle<Text> desText;
    Handle<Button> confirmButton;
    int curFlagIndex = 0;  // index of the flag in the list that is marked when the page opens
};
