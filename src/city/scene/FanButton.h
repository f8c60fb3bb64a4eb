#pragma once

// A button in the ring around a building. The button that finishes a job shows the price and asks for confirmation.
class FanButton : public Component {
public:
    struct Info {
        int id = 0;              // id of the button in the table BuildingStatus
        std::string text, icon;  // language key of the label; name of the picture
        std::function<void()> action;
    };
    void Init(const Info& info, int blockId);
    void SetLocalEulerAngles(float degrees);  // moves the button along the ring; its content stays upright

    std::string btnStr;  // language key of the label, by which guides find the button
    Handle<Button> btn;
    Handle<SceneObject> contentTF;  // parent of the button's visible parts

    void PlaySFX();
    void OnClick();
    void OnFrame() override;

private:
    BOUND(FanButton)
    int GetSpeedMoney() const;
    void MoneySpeedup();

    Handle<Image> btnIcon, moneyIcon;
    Handle<Text> btnText, moneyTxt;
    Handle<SceneObject> moneyGo;

    Info info_;
    int blockId_ = 0;
    std::optional<int> shownPrice_;
};
