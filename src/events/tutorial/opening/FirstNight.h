#pragma once

// Makes it night in the city until the opening battle. Its child is the sun of all later days. If the game is closed in
// the battle, the night comes again, but only once: the device may be too weak for the battle.
class FirstNight : public Component {
public:
    static bool IsToCome();  // returns whether the player has yet to see the night and the battle
    static void BeginBattle();
    static void EndBattle();

    void OnCreate() override;

private:
    BOUND(FirstNight)
    Handle<SceneObject> sun;
};
