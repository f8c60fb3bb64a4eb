#pragma once

// Ends its object when its animation says so.
class BlackAnimationTips : public Component {
public:
    void DestoryMySelf() { Owner().DestroyAfter(0.02); }

private:
    BOUND(BlackAnimationTips)
};
