#pragma once
#include "engine/media/Audio.h"
#include "gds/Dialoge.h"
#include "ui/windows/BaseUI.h"

// The window of a conversation. The speakers stand to the left and to the right, and a tap leads to the next line.
class ExpeditionPlotUI : public BaseUI {
public:
    // `parameters`: id of the conversation, whether it begins a chapter, id of that chapter.
    void InitUIData(const Values& parameters) override { RefreshUIData(parameters); }
    // Begins a conversation, with the parameters of InitUIData. Can be called again for the next one.
    void RefreshUIData(const Values& parameters);
    Delegate<void()> DialogFinishHandler;  // called once, when the conversation is over or skipped

    // Shows a conversation without a window, in the layer of the tutorial.
    static Handle<SceneObject> ShowOverAll(int conversation, Delegate<void()> finished);

    void ClickGoOn();
    void ClickSkip();
    void ShowDialogue();  // shows one more letter of the line; for XML files that let the text appear letter by letter
    void CloseOnlyInCode(bool closeNow = false) override;
    void CloseUI() override { ClickSkip(); }  // the back key skips the conversation
    void OnDestroy() override;

private:
    BOUND(ExpeditionPlotUI)
    using Line = Ref<Ovren::GDS::Dialoge>;
    struct Speaker {
        Handle<SceneObject> place, plate;
        Handle<Text> name;
        std::string& figure;  // name of the figure that is shown at `place`
    };
    Speaker SpeakerOf(const Ovren::GDS::Dialoge& line);
    void HideChapterName();
    Routine HoldTouchesOfFight();
    void Prepare(const Ovren::GDS::Dialoge& line);
    void Show(const Ovren::GDS::Dialoge& line);
    void ShowFigure(const Ovren::GDS::Dialoge& line);
    void ShowWholeLine();
    void End();

    Handle<SceneObject> dialogGo, endGo;  // the text with its frame; the mark that appears when the whole line is shown
    Handle<Text> desc;
    Handle<SceneObject> leftNpc, rightNpc, npcOneNameBg, npcTwoNameBg;
    Handle<Text> npcOneName, npcTwoName;
    float scaleVal = 1.06f;  // scale of the speaking figure
    Handle<Image> BackImage;
    Ref<Material> Wave;             // material for pictures with a wave effect
    bool isTranspparentIn = false;  // true: the conversation appears at once, without fading in
    Handle<SceneObject> chapterGo;
    Handle<Text> chapterName;
    Handle<Image> chapterPicture;
    float AnimationTime = 3;  // seconds in which the chapter's name is shown

    std::vector<Line> dialogList;
    size_t step = 0;  // index of the next line in dialogList
    std::string leftNpcStr, rightNpcStr;
    float InTime = 0, CloseTime = 0;
    bool waveVlaue = false;
    std::string TempTxt;  // the complete text of the current line
    bool isClosing_ = false;
    std::optional<engine::SoftBackground> softMusic_;  // while lines are shown
};
