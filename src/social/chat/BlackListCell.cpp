#include "social/chat/BlackListCell.h"

#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "player/RoleModel.h"

BIND(BlackListCell, SenderImage, NameText)
TEMPLATES(BlackListCell, "BlackList_cell")

void BlackListCell::ChangeData(int index, const Value& item) {
    mIndex = index;
    chatData = item.As<Ref<Msg::ChatSender>>();
    RoleModel::SetHeadImage(SenderImage, chatData->HeadId);
    NameText->SetText(OvrenUtils::CovrtToALlName(chatData->AllianceShotName, chatData->Name));
}
