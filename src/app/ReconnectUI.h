#pragma once

// The window that is shown after a lost connection. Its button connects again.
class ReconnectUI : public Component {
public:
    void OnReConnect();
    void SelfClose() { Owner().DestroyNow(); }

private:
    BOUND(ReconnectUI)
};
