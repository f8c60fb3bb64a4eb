/*
 * Shows a server's name and its status. The status number becomes part of the text key: 2 gives
 * "UI.ServerMaintenance.2".
 */
#include "player/ChangeServerItem.h"

#include "player/ChangeServerUI.h"
#include "ui/text/LocalizationMgr.h"

BIND(ChangeServerItem, textName, textState)

void ChangeServerItem::ChangeData(int index, const Value& item) {
    BaseItemDataCanSelect::ChangeData(index, item);
    data = item.As<Ref<ServerDataItem>>();
    textName->SetText(data->serverName);
    textState->SetText(LocalizationMgr::GetTextForKey(fmt::format("UI.ServerMaintenance.{}", data->serverStatus)));
}
