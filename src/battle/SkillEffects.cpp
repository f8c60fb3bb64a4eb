// The kinds of area effects in which a hero does more than to stand there. The templates of skills name them.
#include <glm/geometric.hpp>

#include "battle/Aoe.h"
#include "battle/BaseUnitController.h"
#include "engine/motion/Tweener.h"

// He leaps to the place, and it is hit where he lands. The rest of the effect is seen only then.
class Jump : public Aoe {
protected:
    void PlayEffect() override {
        SceneObject& hero = controller->Owner();
        targetPosition.y = hero.Position().y;
        const float seconds = std::max(glm::distance(hero.Position(), targetPosition) / ShotSpeed, kShortest);
        Tweener::Jump(&hero, targetPosition, kHeight, 1, seconds).SetEase(Ease::Linear).OnComplete(this, [this] {
            Owner().SetPosition(targetPosition);
            Owner().SetActive(true);
            AoeEffectFinishHandler();
        });
    }

private:
    BOUND(Jump)
    static constexpr float kHeight = 3, kShortest = 0.4f;
    float ShotSpeed = 20;
};

BIND(Jump, ShotSpeed)
