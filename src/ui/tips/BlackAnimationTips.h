#pragma once

// Destroys its object when the object's animation calls DestoryMySelf.
class BlackAnimationTips : public Component {
public:
    void DestoryMySelf() { Owner().DestroyAfter(0.02); }

private:
    BOUND(BlackAnimationTips)
};
