#pragma once
#include "gds/Dialoge.h"
#include "ui/windows/BaseUI.h"

namespace engine {
class Image;
class Material;
class Text;
}  // namespace engine

// The window of a conversation. The speakers stand to the left and to the right, and a tap leads to the next line.
class ExpeditionPlotUI : public BaseUI {
public:
    // [conversation, whether a chapter begins with it, that chapter]
    void InitUIData(const Values& parameters) override { RefreshUIData(parameters); }
    // Begins a conversation, with the parameters of InitUIData. Can be called again for the next one.
    void RefreshUIData(const Values& parameters);
    Delegate<void()> DialogFinishHandler;  // called once, when the conversation is over or skipped

    // Shows a conversation without a window, in the layer of the tutorial.
    static Handle<SceneObject> ShowOverAll(int conversation, Delegate<void()> finished);

    void ClickGoOn();
    void ClickSkip();
    void ShowDialogue();  // shows one more letter of the line, for templates that write it out
    void CloseOnlyInCode(bool closeNow = false) override;
    void CloseUI() override { ClickSkip(); }  // the back key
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
    void Prepare(const Ovren::GDS::Dialoge& line);
    void Show(const Ovren::GDS::Dialoge& line);
    void ShowFigure(const Ovren::GDS::Dialoge& line);
    void ShowWholeLine();
    void End();

    Handle<SceneObject> dialogGo, endGo;  // the text with its frame; the mark that a tap leads to the next line
    Handle<Text> desc;
    Handle<SceneObject> leftNpc, rightNpc, npcOneNameBg, npcTwoNameBg;
    Handle<Text> npcOneName, npcTwoName;
    float scaleVal = 1.06f;  // size of the speaking figure
    Handle<Image> BackImage;
    Ref<Material> Wave;             // material for pictures with a wave effect
    bool isTranspparentIn = false;  // true: the text appears at once
    Handle<SceneObject> chapterGo;
    Handle<Text> chapterName;
    float AnimationTime = 3;  // seconds in which the chapter's name is shown

    std::vector<Line> dialogList;
    size_t step = 0;  // the next line
    std::string leftNpcStr, rightNpcStr;
    float InTime = 0, CloseTime = 0;
    bool waveVlaue = false;
    std::string TempTxt;  // the whole line
    bool isClosing_ = false;
};
