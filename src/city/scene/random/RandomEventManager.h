#pragma once

class RandomEventNPCController;

// Brings people into the streets whenever the player comes to the city. A new event waits until he comes again.
class RandomEventManager : public Component {
public:
    void InitState();
    void ResetState();  // the event that was shown is over

    void OnStart() override;

private:
    BOUND(RandomEventManager)
    Handle<RandomEventNPCController> npcController;  // of the scene that is loaded
};
