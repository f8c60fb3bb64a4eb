#include "battle/screen/ExpeditionPlotUI.h"

#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/UnlockingAudioPlayer.h"
#include "engine/input/TouchHold.h"
#include "engine/motion/ClipPlayer.h"
#include "gds/PlotTask.h"
#include "platform/DataStatisticsManager.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(ExpeditionPlotUI, dialogGo, endGo, desc, leftNpc, rightNpc, npcOneNameBg, npcTwoNameBg, npcOneName, npcTwoName,
     scaleVal, BackImage, Wave, chapterGo, chapterName, chapterPicture, AnimationTime, isTranspparentIn, ShowDialogue,
     ClickGoOn, ClickSkip)

namespace {

constexpr const char* kTag = "ExpeditionPlotUI";
constexpr int kLeft = 1;
constexpr float kBackgroundTime = 1;
constexpr float kOpening = 0.63f;      // share of the usual volume: a mission has many conversations
constexpr double kTimeToNotice = 0.7;  // seconds for which touches are held back when the first line appears

std::vector<Ref<Ovren::GDS::Dialoge>> LinesOf(int conversation) {
    std::vector<Ref<Ovren::GDS::Dialoge>> lines;
    for (const auto& [id, line] : DialogeManager::Instance()->GetAllDataDict())
        if (line->GetDialogeGroup() == conversation) lines.push_back(line);
    std::ranges::stable_sort(lines, {}, [](const auto& line) { return line->GetGroupID(); });
    return lines;
}

void Report(const std::string& what) {
    OvrenLocalEventLogManager::RecordEventByGameServer(GameEventType::newstages, what);
}

bool IsGiven(const std::string& word) { return !word.empty() && word != "na"; }

// Returns whether the voice of a speaker is heard in a line: always in the first one of a conversation, and in others
// unless the speaker was heard in another conversation a moment ago. That would soon be tiresome. Within a conversation
// there is no rest, because its last line is often the joke.
bool IsHeard(const std::string& speaker, bool isFirst) {
    constexpr double kRest = 10;  // seconds
    static std::map<std::string, double> lastHeard;
    static double begin = 0;  // time of this conversation's first line
    const double now = Clock::RealTime();
    if (isFirst) begin = now;
    const auto [last, isNew] = lastHeard.try_emplace(speaker, now);
    if (!isNew && !isFirst && last->second < begin && now - last->second < kRest) return false;
    last->second = now;
    return true;
}

float InSeconds(int milliseconds) { return static_cast<float>(std::max(0, milliseconds)) / 1000; }

}  // namespace

Handle<SceneObject> ExpeditionPlotUI::ShowOverAll(int conversation, Delegate<void()> finished) {
    const auto dialog =
        AssetManager::Instance()->LoadPrefab(UIName::UI_ExpeditionPlot)->Instantiate(UIManager::GetGuideRoot());
    const auto story = dialog->GetComponent<ExpeditionPlotUI>();
    story->DialogFinishHandler = std::move(finished);
    story->RefreshUIData({conversation, false, 0});
    return dialog;
}

void ExpeditionPlotUI::RefreshUIData(const Values& parameters) {
    dialogList = LinesOf(parameters[0].As<int>());
    step = 0;
    leftNpcStr = rightNpcStr = "";
    for (const auto& object : {dialogGo, leftNpc, rightNpc, npcOneNameBg, npcTwoNameBg}) object->SetActive(false);
    const bool hasChapter = parameters[1].As<bool>() && chapterGo;
    if (chapterGo) chapterGo->SetActive(hasChapter);
    // An empty conversation ends in the next frame, because the caller first has to set the handler for the end.
    if (dialogList.empty()) return CallAfter(0, &ExpeditionPlotUI::End);
    if (!hasChapter) return HideChapterName();
    const auto chapter = PlotTaskManager::Instance()->GetDataByID(parameters[2].As<int>());
    chapterName->SetText(LocalizationMgr::GetTextForKey(
        "UI.PlotSection", {chapter->GetID(), LocalizationMgr::GetTextForKey(chapter->GetName())}));
    chapterPicture->SetSprite(AssetManager::Instance()->LoadSprite(fmt::format("chapter_{}", chapter->GetID()),
                                                                   AssetManager::UISprite_Path_Bigimage, kTag));
    CallAfter(AnimationTime, &ExpeditionPlotUI::HideChapterName);
    DataStatisticsManager::TaskEvent(chapter->GetID());
}

void ExpeditionPlotUI::HideChapterName() {
    CancelCall(&ExpeditionPlotUI::HideChapterName);
    if (chapterGo) chapterGo->SetActive(false);
    dialogGo->SetActive(true);
    StartRoutine(HoldTouchesOfFight());
    softMusic_.emplace();
    AudioManager::PlayFXSound(
        {.soundName = AudioManager::TipsOpenSound, .soundPath = AssetManager::SFX_Sound_Path, .volume = kOpening});
    ClickGoOn();
    const auto group = dialogGo->GetOrAddComponent<CanvasGroup>();
    if (InTime <= 0) return group->SetAlpha(1);
    group->SetAlpha(0);
    Tweener::Fade(group, 1, InTime).SetRealTime();
}

// The conversation may open below a finger that is still fighting. Its taps must not skip the first line.
Routine ExpeditionPlotUI::HoldTouchesOfFight() {
    const TouchHold hold;
    co_await RealSeconds(kTimeToNotice);
}

// ---- Line by line

void ExpeditionPlotUI::ClickGoOn() {
    if (isClosing_) return;
    // A player who has read the chapter's name may tap to go on. That tap must not skip the first line.
    if (chapterGo && chapterGo->IsActive()) return HideChapterName();
    if (!dialogGo->IsActive()) return;
    if (step > 0) AudioManager::PlaySfx("next_line");
    if (step > 0 && desc->GetText() != TempTxt) return ShowWholeLine();
    if (step >= dialogList.size()) return CloseOnlyInCode();
    const auto& line = *dialogList[step];
    Prepare(line);
    Show(line);
    // Loads the other speaker's figure now, so that the answer appears without a delay. Prepare also applies the fading
    // and the background of the answer's line.
    const auto answer = std::ranges::find_if(dialogList, [&](const Line& other) {
        return (other->GetLocation() == kLeft) != (line.GetLocation() == kLeft);
    });
    if (step++ == 0 && answer != dialogList.end()) Prepare(**answer);
}

ExpeditionPlotUI::Speaker ExpeditionPlotUI::SpeakerOf(const Ovren::GDS::Dialoge& line) {
    if (line.GetLocation() == kLeft) return {leftNpc, npcOneNameBg, npcOneName, leftNpcStr};
    return {rightNpc, npcTwoNameBg, npcTwoName, rightNpcStr};
}

// Loads the speaker's figure for a line, and applies the line's background and fading. A line without a figure changes
// nothing.
void ExpeditionPlotUI::Prepare(const Ovren::GDS::Dialoge& line) {
    if (line.GetIcon().empty()) return;
    ShowFigure(line);
    InTime = isTranspparentIn ? 0 : InSeconds(line.GetInTime());
    CloseTime = InSeconds(line.GetOutTime());
    waveVlaue |= IsGiven(line.GetDialogeEffect());
    if (!BackImage) return;
    if (waveVlaue && !BackImage->GetMaterial()) BackImage->SetMaterial(Wave);
    if (!IsGiven(line.GetDialogeBg()) || BackImage->GetColor().a > 0) return;
    BackImage->SetSprite(
        AssetManager::Instance()->LoadSprite(line.GetDialogeBg(), AssetManager::UISprite_Path_Bigimage, kTag));
    Tweener::Fade(BackImage, 1, kBackgroundTime);
}

void ExpeditionPlotUI::ShowFigure(const Ovren::GDS::Dialoge& line) {
    const Speaker speaker = SpeakerOf(line);
    if (std::exchange(speaker.figure, line.GetIcon()) == line.GetIcon()) return;
    while (!speaker.place->Children().empty()) speaker.place->Child(0)->DestroyNow();
    const auto model = AssetManager::Instance()->LoadPrefab(line.GetIcon(), AssetManager::UI_Spine_NPC_Path, kTag);
    if (model) model->Instantiate(speaker.place);
}

void ExpeditionPlotUI::Show(const Ovren::GDS::Dialoge& line) {
    TempTxt = Word(line.GetDiaDesc());
    ShowWholeLine();
    Report(fmt::format("5{}0", line.GetID()));
    const Speaker speaker = SpeakerOf(line);
    const bool isHeard = IsHeard(line.GetDiaName(), /*isFirst=*/step == 0);
    const auto isLetter = [](char byte) { return (byte & 0xC0) != 0x80; };
    const auto letters = static_cast<size_t>(std::ranges::count_if(TempTxt, isLetter));
    speaker.name->SetText(LocalizationMgr::GetTextForKey(line.GetDiaName()));
    for (const auto& place : {leftNpc, rightNpc}) {
        const bool speaks = place == speaker.place;
        place->SetActive(speaks);
        place->SetLocalScale(Vector3(speaks ? scaleVal : 1));
        if (speaks) {
            // Makes the gesture for this line, too, if the same figure has just spoken.
            if (const auto gestures = place->GetComponentInChildren<ClipPlayer>()) gestures->Play();
        }
        // If the player taps on quickly, the previous speaker's call is still to come. It isn't heard above the answer.
        for (const auto& voice : place->GetComponentsInChildren<UnlockingAudioPlayer>(/*inactiveToo=*/true))
            if (speaks && isHeard)
                voice->SpeakLine(letters, step == 0);
            else
                voice->CancelAllCalls();
    }
    for (const auto& plate : {npcOneNameBg, npcTwoNameBg}) plate->SetActive(plate == speaker.plate);
    if (!waveVlaue) return;
    for (const auto& part : speaker.place->GetComponentsInChildren<Graphic>()) part->SetMaterial(Wave);
}

void ExpeditionPlotUI::ShowWholeLine() {
    CancelCall(&ExpeditionPlotUI::ShowDialogue);
    desc->SetText(TempTxt);
    endGo->SetActive(true);
}

// Shows one more letter of the line. If the line is already complete, begins again with its first letter.
void ExpeditionPlotUI::ShowDialogue() {
    const auto isInsideLetter = [](char byte) { return (byte & 0xC0) == 0x80; };
    size_t shown = (desc->GetText() == TempTxt ? 0 : desc->GetText().size()) + 1;
    while (shown < TempTxt.size() && isInsideLetter(TempTxt[shown])) ++shown;
    if (shown >= TempTxt.size()) return ShowWholeLine();
    desc->SetText(TempTxt.substr(0, shown));
    endGo->SetActive(false);
}

// ---- The end

void ExpeditionPlotUI::ClickSkip() {
    if (isClosing_) return;
    if (!dialogList.empty()) Report(fmt::format("6{}0", dialogList.front()->GetDialogeGroup()));
    CloseOnlyInCode();
}

void ExpeditionPlotUI::CloseOnlyInCode(bool closeNow) {
    if (std::exchange(isClosing_, true)) return;
    for (const auto& voice : Owner().GetComponentsInChildren<UnlockingAudioPlayer>()) voice->CancelAllCalls();
    if (closeNow || CloseTime <= 0) return End();
    // Uses real time, because a tutorial step may have paused the battle.
    const auto group = Owner().GetOrAddComponent<CanvasGroup>();
    Tweener::Fade(group, 0, CloseTime).SetRealTime().OnComplete(this, &ExpeditionPlotUI::End);
}

void ExpeditionPlotUI::End() {
    isClosing_ = true;
    softMusic_.reset();
    const auto finish = std::exchange(DialogFinishHandler, {});
    if (UIManager::GetCurrentUI().Get() == this)
        CloseImmediate(/*closeNow=*/true);
    else
        Owner().DestroyNow();
    finish();
}

void ExpeditionPlotUI::OnDestroy() {
    BaseUI::OnDestroy();
    AssetManager::Instance()->ReleaseTag(kTag);
}
