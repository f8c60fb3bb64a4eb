#include "events/tutorial/OvrenTaskManager.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/WindowTutorial.h"

// A component beside the UIManager, in the same XML template. Tells the UIManager whether a forced tutorial runs, and
// starts guides when windows open.
class TutorialForWindows : public Component, public IWindowTutorial {
public:
    bool IsForced() const override { return Player() && Player()->GetFTE(); }
    void OnWindowOpened() override {
        if (Player()) Player()->IsStartGuideByOpenUI();
    }
    void OnCreate() override { GetComponent<UIManager>()->SetTutorial(Cast<IWindowTutorial>(Handle(this))); }

private:
    BOUND(TutorialForWindows)
    static Ref<PlayerInfoModel> Player() {
        const auto player = Model<PlayerInfoModel>();
        return player && player->GetPlayerInfo() ? player : nullptr;
    }
};

BIND(TutorialForWindows)
