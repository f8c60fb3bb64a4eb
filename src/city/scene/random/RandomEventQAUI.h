#pragma once
#include "city/scene/random/RandomEventWindow.h"
#include "gds/EventQA.h"

struct QuestionItem {
    std::string answer;  // language key of the answer's text
    bool judge = false;  // whether the answer is right
};

// The window in which a person in the city asks the player a question.
class RandomEventQAUI : public RandomEventWindow {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [id of a row of EventQA]
    void CheckAnswer(int index);

private:
    BOUND(RandomEventQAUI)
    static std::vector<QuestionItem> RandomSortList(std::vector<QuestionItem> items);
    static std::vector<QuestionItem> ChooseAnswers(const Ovren::GDS::EventQA& question);

    std::vector<Handle<Text>> answerText;
    std::vector<Handle<Button>> answerBtn;
    Handle<Text> questionText;
    Handle<SceneObject> knowBtn, questionPnl, rewardPnl;
    Handle<SceneObject> npcNode;  // parent of the figure of the person who asks

    Ref<Ovren::GDS::EventQA> eventQa;
    std::vector<QuestionItem> randomAnswer;  // answers in display order
};
