#pragma once
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIEntity.h"

class DialogueVideoLogic;
namespace Ovren::GDS {
class VideoAnimation;
}

// The parameter of a film window.
struct VideoViewEntity : UIEntity {
    int TypeId = 0;  // type of the soldiers that the film is about
    Ref<Ovren::GDS::VideoAnimation> Video;
};

// A window that shows a film, opened by OvrenUtils::OpenVideo. The music is silent while it is open.
class VideoViewBase : public BaseUI {
public:
    Delegate<void()> DialogFinishHandler;  // called when the film has ended or the player has closed it

    void InitUIData(const Values& parameters) override;  // `parameters`: [VideoViewEntity]
    virtual bool IsCanPlay() const { return true; }
    void CloseUI() override;
    void ClickMask();  // called at a tap on the film; the second one shows the close button

    void OnExit() override;
    void OnDestroy() override;

protected:
    virtual void Play();

    Handle<DialogueVideoLogic> VideoLogic;
    Ref<VideoViewEntity> entity;

private:
    BOUND(VideoViewBase)
    void GiveMusicBack();

    int clickCount = 0;
    bool isMusicSilent_ = false;
};
