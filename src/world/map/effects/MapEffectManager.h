#pragma once
#include "core/Singleton.h"
#include "world/map/effects/CityEditorHelper.h"

class CityDistance;
class EffectControl;
class MoveCity;

// Effects around a city.
enum class EffectModelType : int32_t {
    EffectType_1 = 0,  // a shield against attacks
    EffectType_2 = 1,  // fire
    EffectType_3 = 2,  // a shield against scouts
    EffectType_4 = 3,  // sign that the city's resources are protected
    EffectType_5 = 4,  // sign that attackers are slowed
};

// Holds the unused models and effects of the map until their next use. It stays when the scene changes.
class MapEffectParent : public Component {
public:
    // Creates the only object of this class, or returns it if it exists.
    static Handle<MapEffectParent> CreateInstance();

private:
    BOUND(MapEffectParent)
    static inline Handle<MapEffectParent> _instance;
};

// Provides the world map with pooled models and effects, and shows the marks that exist only once, such as the frame
// around a tapped tile.
class MapEffectManager : public Single<MapEffectManager> {
public:
    void Init() override { EditorHelp = {}; }

    // ---- Pooled objects. The default folder is that of the models' effects. An unknown template gives nothing.
    // Returns an active object from the pool, or a new one.
    Handle<SceneObject> LoadMapGameObject(const std::string& name, std::string_view path = "");
    // Takes an object of the template `name` from the pool, or creates one, and places it below `parent`.
    Handle<SceneObject> LoadUnder(const Handle<SceneObject>& parent, const std::string& name, std::string_view path,
                                  Vector3 localPosition = Vector3(0));
    // Returns an object to the pool of the template `name`; without `name`, the object's own name is used.
    bool UnLoadMapGameObject(const Handle<SceneObject>& go, const std::string& name = "");
    void PreLoadMapGameObject(const std::string& name, std::string_view path = "");

    static const char* GetEffectByType(EffectModelType type);
    Handle<SceneObject> LoadShieldEffect(EffectModelType type);
    bool UnLoadShieldEffect(const Handle<SceneObject>& go, EffectModelType type);

    // ---- The frame around the tile that was tapped
    void ShowClickEffect(const Msg::WPoint& point);
    void ClearClickEffect();

    // ---- Placing something, which EditorHelp describes. Meanwhile no menus open.
    CityEditorHelper EditorHelp;
    void ShowMoveCity(bool bLaterOpen);
    void HideMoveCity();
    bool IsMoveCity() const;
    // Returns the lower left tile of the place that the player is choosing; nothing if nothing is being placed.
    Ref<Msg::WPoint> GetEditorSetPoint() const;
    void OnMoveCity();        // places the city or building after the player has confirmed
    void UpdateMoveEnable();  // updates which of the marked tiles are free; call it when nodes have changed

    // ---- The arrow that points home
    void ShowCityDistance();
    void HideCityDistance();
    // Shows the arrow to the player's city when the main screen appears, and hides it when the main screen disappears.
    void CityDistanceVisible(bool enable);

private:
    void OnTiledMapCenterChange();

    Handle<MapEffectParent> effectParent;
    std::unordered_map<std::string, Ref<Template>> templates_;
    // Unused objects of each template, the longest unused first.
    std::unordered_map<std::string, std::deque<Handle<SceneObject>>> effectDic;
    Handle<EffectControl> effect;
    Handle<MoveCity> moveCity;
    Handle<CityDistance> cityDistance;
};
