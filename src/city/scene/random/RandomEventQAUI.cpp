/*
 * Shows a question with shuffled answers and judges the one that the player picks. InitUIData has
 * to run first, because it loads the row and fills randomAnswer, on which CheckAnswer relies. The
 * right answer leads to the rewards and a wrong one to the explanation; either way the result is
 * sent.
 */
#include "city/scene/random/RandomEventQAUI.h"

#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "engine/Dice.h"
#include "ui/text/LocalizationMgr.h"

BIND(RandomEventQAUI, answerText, answerBtn, questionText, knowBtn, questionPnl, rewardPnl, npcNode, CheckAnswer)

static constexpr size_t kWrongAnswers = 3;  // largest number of wrong answers beside the right one

void RandomEventQAUI::InitUIData(const Values& parameters) {
    eventQa = EventQAManager::Instance()->GetDataByID(parameters[0].As<int>());
    questionPnl->SetActive(true);
    rewardPnl->SetActive(false);
    knowBtn->SetActive(false);
    questionText->SetText(LocalizationMgr::GetTextForKey(eventQa->GetQuestion()));
    randomAnswer = ChooseAnswers(*eventQa);
    // Button, text and answer share one index, which is also what CheckAnswer expects. Buttons
    // without an answer are hidden.
    for (size_t i = 0; i < answerBtn.size(); ++i) {
        const bool isUsed = i < randomAnswer.size();
        answerBtn[i]->Owner().SetActive(isUsed);
        if (isUsed) answerText[i]->SetText(LocalizationMgr::GetTextForKey(randomAnswer[i].answer));
    }
    const auto figure =
        AssetManager::Instance()->LoadPrefab(eventQa->GetSkeletonName(), AssetManager::UI_Spine_NPC_Path);
    if (figure) figure->Instantiate(npcNode);
}

std::vector<QuestionItem> RandomEventQAUI::ChooseAnswers(const Ovren::GDS::EventQA& question) {
    // The set drops wrong answers that are listed twice, so the same text can't appear on two
    // buttons.
    const std::set<std::string> wrong(question.GetAnswerW().begin(), question.GetAnswerW().end());
    std::vector<QuestionItem> answers;
    for (const std::string& answer : wrong) answers.push_back({answer, false});
    // This first shuffle decides which wrong answers survive the cut. From five different ones,
    // three remain, and with the right one the player sees four; from two, both remain and the
    // player sees three.
    answers = RandomSortList(std::move(answers));
    answers.resize(std::min(answers.size(), kWrongAnswers));
    // The right answer joins after the cut, so it can't be dropped. The second shuffle then hides
    // its position.
    answers.push_back({question.GetAnswerR(), true});
    return RandomSortList(std::move(answers));
}

std::vector<QuestionItem> RandomEventQAUI::RandomSortList(std::vector<QuestionItem> items) {
    std::ranges::shuffle(items, Dice::Source());
    return items;
}

void RandomEventQAUI::CheckAnswer(int index) {
    const bool isRight = randomAnswer.at(index).judge;
    OvrenDebug::Log(std::string("答题结果: ") + (isRight ? "True" : "False"));
    if (isRight) {
        questionPnl->SetActive(false);
        rewardPnl->SetActive(true);
        ShowRewards(eventQa->GetReward());
    } else {
        // The answers disappear, so the player can't try again, and the explanation takes the
        // place of the question.
        for (const auto& button : answerBtn) button->Owner().SetActive(false);
        knowBtn->SetActive(true);
        questionText->SetText(LocalizationMgr::GetTextForKey(eventQa->GetExplain()));
    }
    SendAnswer(isRight ? 1 : 0);
}
