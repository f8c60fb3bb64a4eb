/*
 * Holds compile-time strings only, with neither state nor functions. A tag works by its text:
 * loading and releasing must use the same string, so pass the constant and don't retype it. Folder
 * strings carry their closing slash, so that a file name can follow directly; LOCALIZATION_PATH
 * and the empty Bundle_Prefix_Path are the exceptions. Subfolders are written out in full and not
 * built from their parent's constant, so a renamed parent folder has to be changed in each of
 * them. Several strings differ from what the constant's name suggests; the string is what counts.
 */
#pragma once

// The names of the game's content: tags that hold loaded content, atlases, and folders. Code that loads something uses
// them as members of AssetManager.
struct ContentNames {
    // ---- Tags: releasing a tag releases all content that was loaded with it ----

    // For content that is never released. Nothing uses this tag so far.
    static constexpr const char* DonotReleaseResTag = "DonotReleaseResTag";
    // The tag for content that is loaded without one. It is released when the scene ends.
    static constexpr const char* DefaultResTag = "DefaultResTag";
    // Texts loaded without a tag are held here and not under DefaultResTag, so releasing
    // DefaultResTag alone doesn't release them.
    static constexpr const char* TextAssetResTag = "TextAssetResTag";
    // The unusual spelling is in the string too. Code that writes the tag out as text has to match
    // it letter by letter.
    static constexpr const char* AtlasDefauktResTag = "AtlasDefauktResTag";
    static constexpr const char* HeroModelViewResTag = "HeroModelViewResTag";
    // The string is "WorldMapResTag", shorter than the constant's name. The same goes for
    // CityResourceTag and OvrenRTSResourceTag, whereas PveResourceTag has a string equal to its
    // name.
    static constexpr const char* WorldMapResourceTag = "WorldMapResTag";
    static constexpr const char* CityResourceTag = "CityResTag";
    static constexpr const char* DisplayUIModelResTag = "DisplayUIModelResTag";
    static constexpr const char* OvrenRTSResourceTag = "OvrenRTSResTag";
    static constexpr const char* PveResourceTag = "PveResourceTag";

    // ---- Atlases ----

    static constexpr const char* Atlas_Alliance = "alliance_icon";
    static constexpr const char* Atlas_Attr = "attribute_icon";
    static constexpr const char* Atlas_Building = "building_icon";
    static constexpr const char* Atlas_Alliance_Building = "alliance_building_icon";
    static constexpr const char* Atlas_CityTips = "city_tips";
    static constexpr const char* Atlas_CityButton = "city_button";
    static constexpr const char* Atlas_Activity = "activity";
    static constexpr const char* Atlas_Common = "common";
    static constexpr const char* Atlas_EventIcon = "event_icon";
    static constexpr const char* Atlas_BattleCommon = "battle_common";
    static constexpr const char* Atlas_Eq = "eq_icon";
    static constexpr const char* Atlas_Alliance_Setting = "alliance_setting";
    static constexpr const char* Atlas_Emoji = "emoji";
    // The atlas is called "milepost", so a search of the content for "milestone" won't find it.
    static constexpr const char* Atlas_Milestone = "milepost";
    static constexpr const char* Atlas_Hero = "hero_icon";
    static constexpr const char* Atlas_Item = "item_icon";
    static constexpr const char* Atlas_Main = "main_btn";
    // Spelled with a double n in the string as well. Correcting it here alone would ask for an
    // atlas of another name.
    static constexpr const char* Atlas_Pannel = "pannel";
    static constexpr const char* Atlas_Tech = "tech_icon";
    static constexpr const char* Atlas_SkillIcon = "skill_icon";
    static constexpr const char* Atlas_UIButton = "ui_btn";
    static constexpr const char* Atlas_UI = "ui_icon";
    static constexpr const char* Atlas_Unit = "unit_icon";
    // The only atlas name here with capitals. ContentKeyOf lowers the case, so in a key made by it
    // the capitals make no difference.
    static constexpr const char* Atlas_UnitUnlock = "UnitUnlock";
    static constexpr const char* Atlas_Battle_Icon = "battle_icon";
    static constexpr const char* Atlas_WorldMap = "world_map";
    static constexpr const char* Atlas_Titan = "titan";

    // ---- Folders ----

    static constexpr const char* Bundle_Prefix_Path = "";
    // In lower case this is the folder that ContentKeyOf gives to files without one: "Config.json"
    // and "Assets/Config.json" both get the key "assets/config.json".
    static constexpr const char* Assets_Path = "Assets/";
    // Has no closing slash, so code that appends a file name must add one.
    // DownloadedFiles::ListFiles expects a folder in this form, because it adds the slash itself.
    static constexpr const char* LOCALIZATION_PATH = "Localization";
    static constexpr const char* GameDll_path = "GameDll/";
    // The signed patches, in the folder GameDll_path.
    static constexpr const char* GameDll_filename = "HotFix.dll.bytes";

    // A folder apart from NewPrefab_Path. The same template name gives two keys:
    // "prefab/shop.prefab" here and "prefab2/shop.prefab" there.
    static constexpr const char* Prefab_Path = "Prefab/";
    static constexpr const char* NewPrefab_Path = "Prefab2/";  // templates of windows and list cells
    static constexpr const char* MarchPath = "Prefab2/March/";
    // Stands alone, without "Prefab/" in front, although the constant's name begins like
    // Prefab_Path.
    static constexpr const char* Prefab_PortalLine = "PortalLine/";
    static constexpr const char* Material_Path = "Material/";
    // This root and the next are siblings, so one atlas name can exist in both, as "Atlas/common"
    // and "AtlasLow/common".
    static constexpr const char* Atlas_Prefix_Path = "Atlas/";
    static constexpr const char* Atlas_Low_Prefix_Path = "AtlasLow/";
    static constexpr const char* Video_Path = "Video/";
    static constexpr const char* SFX_Sound_Path = "Sound/SFX/";
    static constexpr const char* BGM_Sound_Path = "Sound/BGM/";
    static constexpr const char* PVE_Sound_Path = "Sound/PVE/";

    // The folders below already contain this prefix. Pass one of them alone: putting the prefix in
    // front would give "UISprite/UISprite/Avatar/".
    static constexpr const char* UISprite_Prefx_Path = "UISprite/";
    static constexpr const char* UISprite_Path_Bigimage = "UISprite/big_image/";
    static constexpr const char* UISprite_Path_BigActivity = "UISprite/activity_bg/";
    static constexpr const char* UISprite_Path_BustPath = "UISprite/Bust/";
    static constexpr const char* UISprite_Path_RechargeGiftPath = "UISprite/recharge_gift/";
    static constexpr const char* UISprite_Path_MailBgPath = "UISprite/mail_bg/";
    // The folder is "other", which the constant's name doesn't tell.
    static constexpr const char* UISprite_Path_Boss = "UISprite/other/";
    static constexpr const char* UISprite_Path_Avatar = "UISprite/Avatar/";
    static constexpr const char* UISprite_Path_Expedition = "UISprite/Expedition/";

    static constexpr const char* Model_Path = "Model/";
    static constexpr const char* Model_ParentPrefab_Path = "Model/Unit/";
    // Neither this folder nor Model_SubPrefab_Path lies inside Model_Path, though the names look
    // alike. Only Model_ParentPrefab_Path does.
    static constexpr const char* Model_TexturePath = "modelTexture/";
    static constexpr const char* Model_SubPrefab_Path = "ArtPrefab/Character/";
    static constexpr const char* Lanceguard_Model_Path = "ArtPrefab/Character/Lanceguard/";
    static constexpr const char* Chaos_Model_Path = "ArtPrefab/Character/Chaos/";
    static constexpr const char* Platform_Model_Path = "ArtPrefab/Character/CharacterShow/";

    static constexpr const char* ArtPrefabMap_path = "ArtPrefab/Map/";
    static constexpr const char* ArtLightmap_path = "Art/Map/Lightmap/";
    static constexpr const char* ArtResMainMapMaincity_Path = "ArtPrefab/Map/MainMap_Maincity/";
    static constexpr const char* BuildingModle_path = "ArtPrefab/Map/MainMap_Maincity/Building/";
    static constexpr const char* BuildingTileModle_path = "ArtPrefab/Map/MainMap_Maincity/Plain/";
    // The same string as BuildingModle_path. If the folder moves, change both, or the two will
    // point to different places.
    static constexpr const char* ArtResDelayBuilding_Path = "ArtPrefab/Map/MainMap_Maincity/Building/";
    static constexpr const char* ArtResDelayLoading_Path = "ArtPrefab/Map/MainMap_Maincity/loading/";
    static constexpr const char* ArtResNpc_Path = "ArtPrefab/Map/MainMap_Maincity/Npc/";
    static constexpr const char* ArtResMapEvent_Path = "ArtPrefab/Map/Events/";
    static constexpr const char* Art_WorldResource_Path = "ArtPrefab/Map/World/Resources/";
    static constexpr const char* Art_WorldBuilding_Path = "ArtPrefab/Map/World/Building/";
    static constexpr const char* SkyBox_Path = "ArtPrefab/Sky/";
    static constexpr const char* Art_ShipModel_Path = "ArtPrefab/Ship/";
    static constexpr const char* Art_ShipNPC_Path = "ArtPrefab/Ship_NPC/";
    static constexpr const char* Star_ArtPrefab_Path = "ArtPrefab/Star/";
    // Lies inside Star_ArtPrefab_Path, so a test whether a path begins with that folder is true
    // for these files too.
    static constexpr const char* Stellar_ArtPrefab_Path = "ArtPrefab/Star/Star/";
    // From here on the star folders begin with "Art/" and not "ArtPrefab/". They hold the
    // materials, textures and meshes, apart from the templates in Stellar_ArtPrefab_Path.
    static constexpr const char* Stellar_Mat_Path = "Art/Star/Star/Materials/";
    // Covers the textures of this one star folder only, in spite of its general name.
    static constexpr const char* Art_Texture_Path = "Art/Star/Star/Textures/";
    // Leads to the meshes in the star folder, not to the ship folders under "ArtPrefab/".
    static constexpr const char* Art_SmallShip_Path = "Art/Star/Star/Meshes/";

    static constexpr const char* BUFF_PATH = "RTS/Buff/";
    static constexpr const char* Skill_PATH = "Skill/";
    // The effect folders from here to Art_UIEffect_Path are siblings under
    // "ArtPrefab/Effect/Prefabs/". An effect is found only with the folder of its own kind.
    static constexpr const char* Damage_Effect_Path = "ArtPrefab/Effect/Prefabs/Hit/";
    static constexpr const char* ActiveSkill_Effect_Path = "ArtPrefab/Effect/Prefabs/Activeskills/";
    static constexpr const char* Art_UnitEffect_Path = "ArtPrefab/Effect/Prefabs/Soldier/";
    static constexpr const char* Art_StarEffect_Path = "ArtPrefab/Effect/Prefabs/Star/";
    static constexpr const char* Art_ModelEffect_Path = "ArtPrefab/Effect/Prefabs/Model/";
    static constexpr const char* Art_NormalEffect_Path = "ArtPrefab/Effect/Prefabs/Normal/";
    static constexpr const char* Art_ExplosionEffect_Path = "ArtPrefab/Effect/Prefabs/Explosion/";
    static constexpr const char* Art_UIEffect_Path = "ArtPrefab/Effect/Prefabs/UI/";
    // Effect materials are kept under "Art/", outside the tree that holds the effects themselves.
    static constexpr const char* Art_EffectMaterial_Path = "Art/Effect/Materials/";

    static constexpr const char* Spine_Soldier_Path = "Spine/soldier/";
    // Unlike MarchPath, this string has no "March" in it.
    static constexpr const char* SpineMarchPath = "Spine/Vorrigal/";
    static constexpr const char* UI_Spine_NPC_Path = "Spine/NPC/";

    // ---- Other names ----

    // Suffix for a variant of a world-map model that turns in a window. The game has no such variants yet.
    static constexpr const char* Rotation_Extend = "_rot";
    // Names of the effects that mark an unidentified ship on the world map: the ring on the ground, and the icon above
    // the ship.
    static constexpr const char* Scene_UnidentifiedSignal = "ef_Scene_World_UnidentifiedSignal";
    static constexpr const char* Ico__UnidentifiedSignal = "World_ico_UnidentifiedSignal";
};
