#pragma once

// Destroys its object after some seconds, for example an effect that has ended.
class DelayDestoryObject : public Component {
public:
    void OnStart() override;

private:
    BOUND(DelayDestoryObject)
    Routine DestroyInRealTime();

    float delayDestoryTime = 5;
    bool IsIgnoreTimeScale = false;
};
