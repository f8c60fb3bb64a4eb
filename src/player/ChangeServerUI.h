#pragma once
#include "ui/windows/BaseUI.h"

class BaseItemData;
class LoopScrollRect;
namespace engine {
class Button;
class HttpRequest;
class Text;
}  // namespace engine

// A game server that the player can move to.
struct ServerDataItem {
    std::string serverName;
    int32_t serverId = 0, serverStatus = 0;
};

// Lists the other game servers, and moves the player's whole account to the one that he chooses. That can be done a few
// times only, by small cities, and not by the leader of an alliance.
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
    Ref<ServerDataItem> selected_;  // its cell may show another one by now
};
