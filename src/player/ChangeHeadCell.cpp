#include "player/ChangeHeadCell.h"

#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "ui/windows/UIManager.h"

BIND(ChangeHeadCell, Icon, Locked, Now)

void ChangeHeadCell::ChangeData(int index, const Value& item) {
    head = item.As<int>();  // set before the base class runs: it may select this cell, and the window then reads `head`
    const bool isHis = Model<RoleModel>()->HasHead(head);
    RoleModel::SetHeadImage(Icon, head);
    UIManager::SetImageGray(Icon, !isHis);
    Locked->SetActive(!isHis);
    Now->SetActive(head == Model<PlayerInfoModel>()->GetPlayerInfo()->HeadId);
    BaseItemDataCanSelect::ChangeData(index, item);
}
