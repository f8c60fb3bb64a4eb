#pragma once
#include "city/scene/BaseBuilding.h"

// A mine. When the player collects its output, icons fly to the player's resources on the screen.
class ResourceBuild : public BaseBuilding {
public:
    bool IsCollect() const { return isCollect; }       // whether the bubble now offers to collect the mine's output
    bool IsBeingEmptied() const { return count > 0; }  // whether icons of the collected output are still flying
    void ClickCollect(bool isFromTips);
    void PlayAnimation(int amount);  // shows the collected amount, and lets icons fly to the player's resources
    void TipsCollect();
    std::string GetMatName() const;  // name of the flying icons' material
    void CheckTips();                // removes the bubble with the collected amount; called when all icons have arrived

private:
    BOUND(ResourceBuild)
    void InitResTips() override { TipsCollect(); }
    void ForgetTips() override { isCollect = isFull = false; }
    void Arrive();

    bool isCollect = false, isFull = false;
    int count = 0;  // icons that are on their way
};
