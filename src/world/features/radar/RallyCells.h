#pragma once
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "msg/all.h"
#include "ui/widgets/BaseItemData.h"

// One of those who take part in a rally.
class RallyNumberDetailInfoCell : public Component {
public:
    void SetMarchData(const Msg::MarchDetail& march, int64_t leaderId);

private:
    BOUND(RallyNumberDetailInfoCell)
    Handle<Image> headImage;
    Handle<Text> nameText;
    Handle<SceneObject> leaderGo;
};

// The troops of one of them: a Ref<Msg::MarchDetail>.
class RallyArmyDetailInfoCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void ShowEffectGo(bool isShown) { effectGo->SetActive(isShown); }

private:
    BOUND(RallyArmyDetailInfoCell)
    Handle<Text> nameText, countText;
    Handle<SceneObject> soldierContent, effectGo;
    OvrenUtils::Cells soldierCells_, effectCells_;
};
