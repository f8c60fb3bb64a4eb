#pragma once

class GachaResultItem;
class HeroData;
struct GachaResultInfo;

// Value of EventName::Display_Model that makes the model viewer show the scene in which the results of a recruitment
// appear.
struct DrawCardEffectData {
    static constexpr int OneResultModelShowId = 1, FiveResultModelShowId = 2;
    explicit DrawCardEffectData(int numOfResult)
        : NumOfResult(numOfResult), ModelShowId(numOfResult == 1 ? OneResultModelShowId : FiveResultModelShowId) {}

    std::string templateName = "DrawCardEffect";
    int NumOfResult;
    int ModelShowId;  // id of the row in ModelShowParameter that places the camera
};

// The scene in which the results of a recruitment appear. A capsule lands, and up to five results take their places one
// after the other.
class DrawCardResultEffect : public Component {
public:
    // Values of EventName::Refresh_DrawCardResultEffect: kClear clears the scene, kDrop removes it. Otherwise, the
    // event carries the server's response, whose results the scene then shows.
    static constexpr int kClear = 1, kDrop = -1;
    static constexpr size_t kPlaces = 5;

    static bool IsRescueOff();  // whether the player has switched off the search in the sky that precedes a recruitment
    static void SetRescueOff(bool isOff);

    void Announce(const std::vector<Ref<Msg::ItemData>>& results);  // lands the capsule, in the light of the best hero
    void ClearState();
    Ref<GachaResultInfo> GetResultIn(int slot) const;  // returns the result in this place; nothing for an empty place

    void OnCreate() override;

private:
    BOUND(DrawCardResultEffect)
    void Refresh(const Value& answer);
    void ShowResultBack();
    void ShowFigure(const HeroData& hero);  // lets the hero's dark figure step out of the capsule
    Routine ShowResult(Ref<Msg::UpdateItemData> answer);
    void Place(size_t slot, const Ref<Msg::ItemData>& result, Vector3 offset);
    void HideSlots();
    void ShowResultUi();

    std::vector<Handle<GachaResultItem>> ResultItems;  // the results; each is a child of its place
    Handle<SceneObject> Plane, Effect, EffectHole;
    std::vector<Handle<SceneObject>> rarityLights;  // lights of the heroes' rarities, from the lowest to the highest
    Handle<SceneObject> inDoor;                     // parent of the dark figure
    Handle<SceneObject> figure_;
    std::vector<Vector3> pos;  // usual positions of the places for results
};
