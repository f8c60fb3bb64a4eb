#pragma once
#include <vector>

class GameChapter;
namespace engine {
class RawImage;
class Text;
}  // namespace engine

// One chapter on the map of the campaign: its land, its name, and its missions where they are in that land.
class ExpeditionUIChapterMap : public Component {
public:
    void Init(int chapter);
    int Chapter() const { return chapter_; }
    Handle<GameChapter> GetGameChapter(int missionId) const;  // nothing when it belongs to another chapter
    void ShowTips(int missionId);                             // as if the player had tapped it
    void ShowNews();                                          // the way to a mission that has just opened

private:
    BOUND(ExpeditionUIChapterMap)
    void CountStars();

    Handle<RawImage> land;
    Handle<Text> ChapterName, starCount;
    std::vector<Handle<GameChapter>> Chaptes;
    int chapter_ = 0;
};
