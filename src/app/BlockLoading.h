#pragma once
#include "core/OvrenTimeManager.h"
#include "net/BlockUI.h"

// Covers the screen while the player has to wait for the server. Short waits aren't shown. After a lost connection it
// shows ReconnectUI, the window with a button to connect again. If a response takes too long, it reports a lost
// connection.
class BlockLoading : public Component, public IBlockUI, public IOvrenTimeListener {
public:
    void ShowBlock() override;
    void ShowBlockNow() override;
    void Hide() override;
    void ShowReconnect() override;
    bool IsShown() const override { return BlockNow->Owner().IsActive() || Blocking->IsActive(); }
    void OvrenUpdate(float delta) override;

    void OnCreate() override;

private:
    BOUND(BlockLoading)
    void BlockAfterTap();
    void InvokeBlockLoading();
    void StartNetWorkReconnect();
    void LoadReconnect();
    void HideReconnect();

    Handle<Image> BlockNow;           // invisible; covers the screen and blocks touches
    Handle<SceneObject> Blocking;     // animated sign which shows that the game is waiting
    Handle<Image> bgImage;            // dark area that dims the screen while `Blocking` is shown
    Handle<SceneObject> ReConnectGo;  // the window of ReconnectUI; created when it is needed
    // Real time at which the overlay appeared or the game connected again, whichever came last. From then, the server
    // has a limited time to respond.
    double lastShowTime = 0;
};
