#pragma once

// Destroys its object after some seconds, such as an effect that is over by then.
class DelayDestoryObject : public Component {
public:
    void OnStart() override;

private:
    BOUND(DelayDestoryObject)
    Routine DestroyInRealTime();

    float delayDestoryTime = 5;
    bool IsIgnoreTimeScale = false;
};
