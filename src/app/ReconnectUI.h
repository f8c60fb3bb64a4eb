#pragma once

// The prompt of a lost connection: its button tries again.
class ReconnectUI : public Component {
public:
    void OnReConnect();
    void SelfClose() { Owner().DestroyNow(); }

private:
    BOUND(ReconnectUI)
};
