#pragma once
#include "core/OvrenTimeManager.h"
#include "net/BlockUI.h"

namespace engine {
class Image;
}

// Covers the screen while the player has to wait for the server. Short waits go unseen. It also carries the prompt
// of a lost connection, and notices when an answer stays away.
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

    Handle<Image> BlockNow;           // keeps touches away
    Handle<SceneObject> Blocking;     // the sign of waiting
    Handle<Image> bgImage;            // what dims the screen behind it
    Handle<SceneObject> ReConnectGo;  // the prompt, once it was needed
    double lastShowTime = 0;          // real time
};
