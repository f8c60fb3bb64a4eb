#pragma once

class BaseItemData;
class InlineText;
namespace Msg {
struct AllianceInfo;
struct WPoint;
struct WorldNodeData;
}  // namespace Msg
namespace Ovren::GDS {
class Emoji;
}
namespace engine {
class GridLayout;
class Image;
class Text;
}  // namespace engine

// A moment as a calendar shows it, in UTC or in the device's own time zone.
struct DateTime {
    int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;
    bool operator==(const DateTime&) const = default;
};

// How the value of a bonus is shown: as a number, a short number such as "1.23M", a percentage, a text or a duration.
enum class EffectDataType : int32_t { Normal = 0, SymbolNumber = 1, PercentNumber = 2, Localiztion = 3, Times = 4 };

// What an id can stand for: a row of one of the game's tables, or a kind of node on the world map.
enum class GameDataType : int32_t {
    None = 0,
    Resource = 1,
    Hero = 2,
    Player_Troop = 3,
    Item = 4,
    Equipment = 5,
    Tower = 6,
    Tech = 7,
    Effect = 8,
    Npc_Troop = 9,
    Boss = 10,
    World_Monster = 11,
    Chapter_Monster = 12,
    Chapter_Main_City = 13,
    World_Monster_Boss = 14,
    World_Alliance_1 = 15,
    World_Alliance_2 = 16,
    World_Alliance_3 = 17,
    World_SuperResource = 20,
    World_State = 21,
    World_King = 22,
    World_Barrack = 23,
    World_GroupBoss_Smaller = 24,
    World_GroupBoss = 25,
    Army_Unit = 26,
};

// The relation between the player and the owner of something on the world map.
enum class AllianceRelationState : int32_t { None = 0, Self = 1, Ally = 2, Union = 3, Enemy = 4 };

// Small shared operations of the whole game. Times are whole seconds since 1970 on the server's clock;
// the device's own clock may be wrong.
class OvrenUtils {
public:
    // ---- The clock (OvrenUtilsTime.cpp) ----

    static inline int32_t serverTimeOffset = 0;  // server's clock minus the device's, in seconds
    static void SyncServerTime(int64_t serverSeconds);

    static int64_t GetCurrentSeverTime();  // current time of the server's clock
    static int64_t GetCurrentTimeStamp();  // current time of the device's clock
    static int64_t GetCurMillisecond();
    static int64_t GetCurrentTimeUnix();  // time of the device's clock, rounded down instead of to the nearest second
    static int64_t GetCurrentTimeUnixZero();  // time of the device's clock, plus the offset of the device's time zone
    static DateTime GetCurrentServerTime();   // current date and time of the server

    static DateTime GetDataTime(int64_t time);
    static std::string GetFormatTime(int64_t time, std::string_view format);  // `format`: such as "yyyy/MM/dd HH:mm:ss"
    static std::string GetDataTimeString(int64_t time);
    static std::string GetDataTimeLocal(int64_t time);
    static std::string GetDataTimeStartFormat(int64_t time);  // returns date and time; only the date if the hour is 0
    static std::string GetDataTimeEndFormat(int64_t time);    // returns date and time; only the date at 23:59:59
    // Returns the date and time, but 23:59:59 of the previous day for the first ten seconds of a day.
    static std::string GetDataTimeEnd(int64_t time);
    static std::string GetUTCDataTimeString();

    // ---- Error codes of the server (OvrenUtilsErrors.cpp) ----

    static inline std::string ClientIP = "127.0.0.1";  // this device's address, as the server sees it
    // Shows the player why the server has refused a request. If the table ServerPrompt lacks the code, only logs it.
    // Only refusals have a code of 1 or more.
    static void ErrorCodeShow(int code);
    static std::string GetErrorText(int code);

    // ---- Windows that many screens open (OvrenUtilsShortcuts.cpp) ----

    // The texts of the dialog that asks the player before diamonds are spent. An empty text is replaced by the usual
    // one.
    struct PurchaseTexts {
        std::string Desc, confirmName, title;
    };
    using Action = Delegate<void()>;
    // Calls `action` if the player pays `money` diamonds for it. Asks first, unless the price is 0, or the player has
    // switched such questions off and has had time to read the price. Without enough diamonds, offers to open the shop.
    static void OpenPurchaseUi(int money, Action action, const PurchaseTexts& texts = {}, Action cancle = {});
    // Does the same as OpenPurchaseUi, but asks about every price above 0, even if the player has switched such
    // questions off.
    static void OpenPurchaseUiNotWithPaymentTips(int money, Action action, const PurchaseTexts& texts = {},
                                                 Action cancle = {});
    // Asks the player with a ConfirmPopup, which gets these parameters. Unlike the questions before purchases, this one
    // can't be switched off by the player.
    static void OpenSureToUseItemUi(const Values& parameters, Action callback, Action cancle = {});
    static void OpenQuickBuyResourceUi(int needCount, int resourceType, const PurchaseTexts& texts);
    static void OpenVipUpgrade();
    // Shows a film of the table VideoAnimation, and calls back when it has ended. Without such a film it calls back at
    // once, so that the story goes on, and returns false. `armyid`: the unit that the film is about.
    static bool OpenVideo(int videoId, Action action, int armyid = 0);

    // ---- The city (OvrenUtilsCity.cpp) ----

    static void PlayClickPopSfx(int blockId);  // plays the sound of the building on this block
    // Returns how much of a resource the player's warehouses protect from attackers. `effectId`: id of the bonus that
    // protects this resource.
    static float WareHouse(int effectId);

    // ---- Durations and numbers as texts (OvrenUtilsFormat.cpp); durations are whole seconds ----

    // Returns a text such as "1d 2h". Days and hours are shown if there are any; minutes and seconds only while `count`
    // plus the number of units in the text is below 2.
    static std::string GetTime(int time, int count);
    static constexpr int kAllUnits = -100;  // as `count` of GetTime: shows minutes and seconds beside days and hours
    static std::string GetTimeString(int time, int count) { return GetTime(time, count); }
    static std::string GetShortHoursString(int time) { return GetTime(time, 0); }
    // Returns a text such as "1d 02:03:04". With `showZero`, a negative time counts as 0. With `IsShowEmpty`, the text
    // for 0 is empty.
    static std::string GetHoursString(int time, bool showZero = false, bool IsShowEmpty = false);
    // Returns a text such as "03:04", with hours and days only if there are any.
    static std::string GetShortTimeString(int time);
    // Returns a text such as "3 h ago", in the largest whole unit. `time`: seconds that have passed.
    static std::string GetNotOnLineTimeString(int time);

    static std::string GetStrForNumber(int64_t number);  // returns a text such as "1,234,567"
    static std::string GetStrForNumber(double number);
    template <std::integral Number>
    static std::string GetStrForNumber(Number number) {
        return GetStrForNumber(static_cast<int64_t>(number));
    }
    // Adds commas to a whole number; returns any other text unchanged.
    static std::string GetStrForNumber(const std::string& digits);
    static std::string OutOf(int64_t part, int64_t whole);  // returns a text such as "1,200/5,000"
    static std::string GetSymbolForNumber(int64_t number);  // returns a text such as "1.23M"
    static std::string GetSymbolForNumber(double number);
    static double GetDoubleValue(double value);  // rounds to two decimals, halves away from zero
    // Returns "???" for an empty text, which stands for a hidden number.
    static std::string GetFuzzyString(const std::string& text);
    static std::string ZeroTextValue(int64_t fight, Color color);
    static std::string GetEffectDataForType(int data, EffectDataType type, bool showColor = false);

    // ---- Colours and tags of rich text (OvrenUtilsText.cpp) ----

    // Returns the rich-text tag that begins this colour; the opacity is left out.
    static std::string ColorToHex(Color color);
    // Reads "rrggbb" or "rrggbbaa", also behind "#" or "0x". Throws if the text is no colour.
    static Color HexToColor(std::string hex);
    static std::string HexColorToNewHex(const std::string& hex) { return ColorToHex(HexToColor(hex)); }
    static std::string GetStringWithSpecialColor(const Value& text, const std::string& hex);
    static std::string GetStringWithSpecialColor(const Value& text, Color color);
    static std::string GetEmojiRegexText(const Ovren::GDS::Emoji& emoji);
    static std::string GetImageRegexText(const std::string& icon, const std::string& atlas, int width, int height);
    // Returns `shown` as a green link, which passes on the value "point" when it is tapped. `id` has no effect.
    static std::string GetLinkRegexText(const Value& id, const std::string& shown);
    static std::string GetLinkAddressRegexText(const std::string& address, const std::string& shown);
    static std::string ToUpper(const std::string& text);  // returns the text in capital letters, in any script
    // Replaces codes such as "\U0001F600" by their characters. Codes that stand for no character stay unchanged.
    static std::string DecodeUTF16(const std::string& text);
    static std::string CovrtToALlName(const std::string& shortName, const std::string& longName);
    static std::string CovrtToALlName(const Msg::AllianceInfo& info);
    static std::string CovrtToCountName(const Value& count) { return "x" + count.ToText(); }
    static std::string GetPos(const std::vector<std::string>& coordinates);
    static std::string GetPos(const Msg::WPoint& tile);  // returns a text such as "(79,610)"
    // Returns a text such as "(79,610)" for coordinates that are given as texts. Throws if there are fewer than two.
    static std::string GetSuperLinkPos(const std::vector<std::string>& coordinates);

    // Returns the width of the message in one line, in the font of `tex`.
    static int CalculateLengthOfText(const std::string& message, const Text& tex);
    static int CalculateTextHeight(Text& tex);         // returns the height that the text needs
    static void AddLineText(Text& text, Image& line);  // makes the line as wide as the text

    // ---- MD5 digests, in lower case (OvrenUtilsDigests.cpp); a file that cannot be read throws ----

    static std::string EncryptString(std::string_view text);
    // Returns the MD5 digest of a file. Reads the file piece by piece, so that a large one doesn't fill the memory.
    static std::string GetMD5HashFromFile(const std::string& fileName);
    static std::string EncryptByPath(const std::string& filePath);  // MD5 of the file in the short form; see ShortMd5
    static std::string ShortMd5(std::span<const uint8_t> content);  // MD5 in which bytes below 16 have only one digit

    // ---- Ids, and small geometry (OvrenUtilsIds.cpp) ----

    static constexpr int Digit_StellarSystem = 100000, Digit_Star = 1000, Digit_BlockType = 100;
    static int GetStellarSystemId(int starUid) { return starUid / Digit_StellarSystem; }
    static int GetStarIndex(int starUid) { return starUid % Digit_StellarSystem / Digit_Star; }
    static int CombineStarUID(int stellarId, int starIndex) {
        return stellarId * Digit_StellarSystem + starIndex * Digit_Star;
    }
    static std::string GetStarName(int starUid);
    static int CombineBlockUID(int starUid, int blockType, int blockIndex) {
        return starUid + blockType * Digit_BlockType + blockIndex;
    }
    static int GetBlockTypeForBlockUid(int starUid, int blockUid) { return (blockUid - starUid) / Digit_BlockType; }
    static int GetBlockIndexForBlockUid(int starUid, int blockUid) { return (blockUid - starUid) % Digit_BlockType; }
    static int GetBuldingLevelIdForBuildType(int buildType, int level);
    static int GetExpeditionIdForChapter(int chapterId, int partId) { return chapterId * 100 + partId; }
    static int GetExpeditionChapterId(int id) { return id / 100; }
    static int GetExpeditionPartId(int id) { return id % 100; }
    static GameDataType GetGameDataTypeById(int id);
    static bool IsAllianceGameDataType(int id);
    // Returns the id of the row in the table HeroColourItem for an equipment item of the bag.
    static int GetHeroColorItemIdForItemId(int itemId);
    static int ResourcesTypeToBuildType(int type);
    static int BuildTypeToResourcesType(int type);

    static float TwoPointDistance3D(Vector3 a, Vector3 b);
    // Returns whether the point lies inside the rectangle or on its edge.
    static bool PointInRect(Vector2 point, const Rect& rect);
    enum class Crossing { Outside = -1, None = 0, Inside = 1 };
    // Finds where the lines through AB and CD cross. Returns Inside if that point lies between A and B and between C
    // and D.
    static Crossing GetIntersection(Vector2 a, Vector2 b, Vector2 c, Vector2 d, Vector2& intersection);
    static Quaternion CalTargetQuaternion(Vector3 start, Vector3 target) { return LookRotation(target - start); }
    // Returns the angle plus or minus full turns, within half a turn of `center`.
    static float CaclAngle(float angle, float center);
    // Returns the direction that is nearest to the angle, as a number of steps of 22.5 degrees from the front.
    static int GetDirByAngle(float angle);
    static std::string GetSpineNameByDir(int& direction);
    static std::string GetSpineNameByAngle(float angle);
    static Color ChangeLineColor(AllianceRelationState state, float alpha);
    // Returns whether weapons of this kind reach units that move in this way.
    static bool IsAttackTargetType(int enemyMoveType, int selfAttackType);

    // ---- The world map (OvrenUtilsWorld.cpp) ----

    // GetDefaultTimeInTwoPoint returns how many seconds a march takes without the player's bonuses, GetTimeInTwoPoint
    // with them. `speedType` of GetTimeInTwoPoint: 1 for reinforcements, 2 against monsters.
    static int GetDefaultTimeInTwoPoint(const Msg::WPoint& start, const Msg::WPoint& end, int speed);
    static int GetTimeInTwoPoint(const Msg::WPoint& start, const Msg::WPoint& end, int speed = 100, int speedType = 0);
    static AllianceRelationState GetRelationState(const Ref<Msg::WorldNodeData>& node);
    static Color ChangeLineColor(const Ref<Msg::WorldNodeData>& node, float alpha);
    // Goes to a place on the map, from wherever the player is, and shows what the player can do there.
    static void CheckPointOfWorldMap(const Msg::WPoint& point);
    // Makes all links in the text lead to the map tile `dest`.
    static void QuickMoveLinke(const Handle<InlineText>& text, const Msg::WPoint& dest);

    // ---- The screen (OvrenUtilsScreen.cpp) ----

    static void HideHudRoot(bool isShown);  // shows or hides the names and bars of things in the scene
    static void SetTouchMulti(bool isOn);   // switches gestures with several fingers on or off
    // SetTouchAnything switches touches of windows and of the scene on or off, SetTouchUi only those of windows. Both
    // are for patches; the game itself blocks touches with a TouchHold. `times` has no effect.
    static void SetTouchAnything(bool isCcan, float times = 1);
    static void SetTouchUi(bool isCcan, float times = 1);
    // Returns the place on the screen to which rewards of this kind fly, for example the button of the bag; zero for an
    // unknown kind.
    static Vector3 GetTipRewardTargetPosition(int flyType);
    // Lets icons of an item fly from `startPos` to the place on the screen that belongs to its kind; a larger count
    // gives more icons. If it is a resource, its shown amount is animated, too.
    static void ShowIconTween(int id, int count, Vector3 startPos);
    static Vector3 GetCenterPosition(const UIRect& rect);  // centre of the rectangle, in world coordinates
    static Rect ScreenSafeArea();                          // screen without the notch's width on both sides, in pixels

    // ---- Sizes and layers (OvrenUtilsLayout.cpp) ----

    // Gives all active elements with a SizeFitter, in this object and below it, their preferred height at once.
    static void FitterContenSizeImmediate(const Handle<SceneObject>& trans);
    // Moves the object and its descendants to the layer, except inactive ones.
    static void ChangeLayerForObject(const Handle<SceneObject>& tran, int layerIndex);
    // VideoFitter and VideoFitterCutLeftRight make `uiRect` as large as the screen. VideoFitter makes the film as wide
    // as `uiRect`, VideoFitterCutLeftRight as high.
    static void VideoFitter(UIRect& uiRect, UIRect& video);
    static void VideoFitterCutLeftRight(UIRect& uiRect, UIRect& video);

    // ---- Lists of cells (OvrenUtilsLists.cpp) ----

    using Cells = std::map<int, Handle<BaseItemData>>;
    enum class NewCells { Last, First };
    // Shows one cell below `parent` for each item, and hides the other cells in `cells`. `cells` holds the cells of
    // earlier calls by their index, so that they are reused. Missing cells are created from the template `cellName`.
    static void AddItems(const Values& items, const Handle<SceneObject>& parent, Cells& cells,
                         std::string_view cellName, NewCells place = NewCells::Last);
    template <class Items>
    static void AddItems(const Items& items, const Handle<SceneObject>& parent, Cells& cells, std::string_view cellName,
                         NewCells place = NewCells::Last) {
        AddItems(Values(std::begin(items), std::end(items)), parent, cells, cellName, place);
    }
    // Shows only the cell with the number `key`, and fills it with `item`. `action` is called when the cell is tapped.
    static void AddItems(int key, const Value& item, const Handle<SceneObject>& parent, Cells& cells,
                         std::string_view cellName, const Delegate<void(Handle<BaseItemData>)>& action = {});

    static float GetGridHeight(const GridLayout& grid, int count);
    // Makes the grid as high as this number of cells needs.
    static void SetLayoutGroupValue(GridLayout& grid, int count);
    // Makes `rect` as wide as all columns of the grid together.
    static void SetLayoutGroupValue(GridLayout& grid, UIRect& rect);
    // Gives the grid as many columns as fit into the canvas beside the rectangle `beside`, and returns their number.
    static int AutoFixContent(GridLayout& grid, int totalCount, const UIRect& beside);
};
