#pragma once
#include <string>
#include <string_view>

enum class EventMark : int32_t;

// A place in the city for somebody who walks there, or for something that has happened. It is switched off while it is
// empty. A tip follows it when there is something to hear.
class RandomEventFollowTarget : public Component {
public:
    int eventId = 0;                // below 1: none
    Handle<SceneObject> patrolNpc;  // who or what is there

    void SetPatrolNpc(int heroId);
    void SetRewardNpc(const std::string& model);
    // The tip stands `place` beside the middle of this object on the screen.
    void SetQuestionId(int id, Vector2 place);
    void SetRewardId(int id, Vector2 place);
    void SetStoryId(int id, Vector2 place);
    void ResetTips();  // there is nothing more to hear

    void OnLateFrame() override;
    void OnDisable() override;
    void OnDestroy() override { ResetTips(); }

private:
    BOUND(RandomEventFollowTarget)
    void Fill(const std::string& model, std::string_view folder);
    void InitTips(EventMark mark);

    Handle<SceneObject> recTransform;  // the tip
    Vector2 offset{0};
};
