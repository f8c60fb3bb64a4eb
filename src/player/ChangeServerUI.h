#pragma once
#include "ui/windows/BaseUI.h"

class BaseItemData;
class LoopScrollRect;
namespace engine {
class HttpRequest;
}  // namespace engine

// A game server that the player can move to.
struct ServerDataItem {
    std::string serverName;
    int32_t serverId = 0, serverStatus = 0;
};

// The window that lists the other game servers, and moves the player's whole account to the selected one. This is
// possible only a few times, only for small cities, and not for the leader of an alliance.
class ChangeServerUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void ClickItem(Handle<BaseItemData> cell);
    void ClickChangeServer();
    void SureToChangeServer();

private:
    BOUND(ChangeServerUI)
    Routine GetServerList();
    Ref<engine::HttpRequest> Request();
    bool ReadServers(const engine::HttpRequest& answer);
    void InitServerName();
    void SendChangeServer();

    Handle<LoopScrollRect> scroll;
    Handle<Text> textMyServer;
    Handle<Button> btnChange;

    std::vector<Ref<ServerDataItem>> li_data;
    // Server that the player has selected; stored, because the cell may show another server later.
    Ref<ServerDataItem> selected_;
};
