#pragma once

enum class EventMark : int32_t;

// A place in the city for a walking person or for an event. It is inactive while it is empty. If the player can open
// the event, a tip follows this place on the screen.
class RandomEventFollowTarget : public Component {
public:
    int eventId = 0;                // id of the event at this place; below 1: none
    Handle<SceneObject> patrolNpc;  // the person or object at this place

    void SetPatrolNpc(int heroId);
    void SetRewardNpc(const std::string& model);
    // Each of these functions places the event `id` here and shows its tip. `place` is the tip's offset from this
    // object on the screen.
    void SetQuestionId(int id, Vector2 place);
    void SetRewardId(int id, Vector2 place);
    void SetStoryId(int id, Vector2 place);
    // Takes the event away from this person or object, and removes its tip.
    void ResetTips();

    void OnLateFrame() override;
    void OnDisable() override;
    void OnDestroy() override { ResetTips(); }

private:
    BOUND(RandomEventFollowTarget)
    void Fill(const std::string& model, std::string_view folder);
    void InitTips(EventMark mark);

    Handle<SceneObject> recTransform;  // the tip that follows this place on the screen; may be nothing
    Vector2 offset{0};
};
