#pragma once

class BloodImage;

// The health bar above a fighter, which always faces the camera. Health that the fighter has just lost stays visible
// for a moment in a darker colour. The fighter's own XML file has only a placeholder, `hpImage`, with the position and
// the size of the bar.
class HpController : public Component {
public:
    Handle<Image> hpImage;

    void SetSizeAndPos(Vector2 size, Vector3 pos, int maxCount);  // places the bar; `maxCount`: number of its segments
    void SetHpImage(const std::string& imgName);  // `imgName`: the set of pictures that gives the bar its colour
    void UpdateHpVal(float val, bool isShield);   // shows the share `val`, 0 to 1, of the health or the shield
    void UpdateHpOnlyValue(float val);            // shows the health of a unit with a shield, without an animation

    void ShowFace(const Ref<Sprite>& picture);  // shows the hero's picture beside the bar while the hero is in need

    void ShowHP();
    void PlayHideTween();
    void StopHideTween();
    void HideAll();

    void OnCreate() override;
    void OnLateFrame() override;

private:
    BOUND(HpController)
    void FaceCamera();
    void RefreshFace();
    void ShowShield(bool isShown);
    void SetShadow(float fill, float last);
    void ShowTween();
    void MoveShadow(double thousandths);

    Handle<CanvasGroup> canvasGroup;
    Handle<Slider> hpSlider;
    Handle<BloodImage> blood;
    Handle<Image> hpBg, hpShadow, shieldImage, shieldBg;
    Handle<SceneObject> frame;  // the frame around `face`
    Handle<Image> face;
    Tweener tween;         // fades the bar out
    Vector3 fullSize_{1};  // the bar's scale if the camera is far away
    float lastValue = 1;   // share of the health, 0 to 1, from which the darker part of the bar shrinks
};
