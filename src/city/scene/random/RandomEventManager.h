#pragma once

class RandomEventNPCController;

// Fills the streets with people each time the player enters the city. A new event only appears at the next visit.
class RandomEventManager : public Component {
public:
    void InitState();
    void ResetState();  // removes the event's tip, because the server has ended or changed the event

    void OnStart() override;

private:
    BOUND(RandomEventManager)
    // The people in the streets; they disappear with the city, and the next visit creates others.
    Handle<RandomEventNPCController> npcController;
};
