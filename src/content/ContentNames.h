#pragma once

// How the game's content is laid out: tags that hold what was loaded, atlases, and folders. Everybody who loads
// something says it in these words, as members of AssetManager.
struct ContentNames {
    using Name = const char* const;

    // ---- Tags: releasing one lets go of everything that was loaded under it ----

    static constexpr Name DonotReleaseResTag = "DonotReleaseResTag";  // stays for the whole run
    static constexpr Name DefaultResTag = "DefaultResTag";            // until the scene ends
    static constexpr Name TextAssetResTag = "TextAssetResTag";
    static constexpr Name AtlasDefauktResTag = "AtlasDefauktResTag";
    static constexpr Name HeroModelViewResTag = "HeroModelViewResTag";
    static constexpr Name WorldMapResourceTag = "WorldMapResTag";
    static constexpr Name CityResourceTag = "CityResTag";
    static constexpr Name DisplayUIModelResTag = "DisplayUIModelResTag";
    static constexpr Name OvrenRTSResourceTag = "OvrenRTSResTag";
    static constexpr Name PveResourceTag = "PveResourceTag";

    // ---- Atlases ----

    static constexpr Name Atlas_Alliance = "alliance_icon";
    static constexpr Name Atlas_Attr = "attribute_icon";
    static constexpr Name Atlas_Building = "building_icon";
    static constexpr Name Atlas_Alliance_Building = "alliance_building_icon";
    static constexpr Name Atlas_CityTips = "city_tips";
    static constexpr Name Atlas_CityButton = "city_button";
    static constexpr Name Atlas_Activity = "activity";
    static constexpr Name Atlas_Common = "common";
    static constexpr Name Atlas_EventIcon = "event_icon";
    static constexpr Name Atlas_BattleCommon = "battle_common";
    static constexpr Name Atlas_Eq = "eq_icon";
    static constexpr Name Atlas_Alliance_Setting = "alliance_setting";
    static constexpr Name Atlas_Emoji = "emoji";
    static constexpr Name Atlas_Milestone = "milepost";
    static constexpr Name Atlas_Hero = "hero_icon";
    static constexpr Name Atlas_Item = "item_icon";
    static constexpr Name Atlas_Main = "main_btn";
    static constexpr Name Atlas_Pannel = "pannel";
    static constexpr Name Atlas_Tech = "tech_icon";
    static constexpr Name Atlas_SkillIcon = "skill_icon";
    static constexpr Name Atlas_UIButton = "ui_btn";
    static constexpr Name Atlas_UI = "ui_icon";
    static constexpr Name Atlas_Unit = "unit_icon";
    static constexpr Name Atlas_UnitUnlock = "UnitUnlock";
    static constexpr Name Atlas_Battle_Icon = "battle_icon";
    static constexpr Name Atlas_WorldMap = "world_map";
    static constexpr Name Atlas_Titan = "titan";

    // ---- Folders ----

    static constexpr Name Bundle_Prefix_Path = "";
    static constexpr Name Assets_Path = "Assets/";
    static constexpr Name LOCALIZATION_PATH = "Localization";
    static constexpr Name GameDll_path = "GameDll/";
    static constexpr Name GameDll_filename = "HotFix.dll.bytes";  // the package of patches, in that folder

    static constexpr Name Prefab_Path = "Prefab/";
    static constexpr Name NewPrefab_Path = "Prefab2/";  // windows and cells
    static constexpr Name MarchPath = "Prefab2/March/";
    static constexpr Name Prefab_PortalLine = "PortalLine/";
    static constexpr Name Material_Path = "Material/";
    static constexpr Name Atlas_Prefix_Path = "Atlas/";
    static constexpr Name Atlas_Low_Prefix_Path = "AtlasLow/";
    static constexpr Name Video_Path = "Video/";
    static constexpr Name SFX_Sound_Path = "Sound/SFX/";
    static constexpr Name BGM_Sound_Path = "Sound/BGM/";
    static constexpr Name PVE_Sound_Path = "Sound/PVE/";

    static constexpr Name UISprite_Prefx_Path = "UISprite/";
    static constexpr Name UISprite_Path_Bigimage = "UISprite/big_image/";
    static constexpr Name UISprite_Path_BigActivity = "UISprite/activity_bg/";
    static constexpr Name UISprite_Path_BustPath = "UISprite/Bust/";
    static constexpr Name UISprite_Path_RechargeGiftPath = "UISprite/recharge_gift/";
    static constexpr Name UISprite_Path_MailBgPath = "UISprite/mail_bg/";
    static constexpr Name UISprite_Path_Boss = "UISprite/other/";
    static constexpr Name UISprite_Path_Avatar = "UISprite/Avatar/";
    static constexpr Name UISprite_Path_Expedition = "UISprite/Expedition/";

    static constexpr Name Model_Path = "Model/";
    static constexpr Name Model_ParentPrefab_Path = "Model/Unit/";
    static constexpr Name Model_TexturePath = "modelTexture/";
    static constexpr Name Model_SubPrefab_Path = "ArtPrefab/Character/";
    static constexpr Name Lanceguard_Model_Path = "ArtPrefab/Character/Lanceguard/";
    static constexpr Name Chaos_Model_Path = "ArtPrefab/Character/Chaos/";
    static constexpr Name Platform_Model_Path = "ArtPrefab/Character/CharacterShow/";

    static constexpr Name ArtPrefabMap_path = "ArtPrefab/Map/";
    static constexpr Name ArtLightmap_path = "Art/Map/Lightmap/";
    static constexpr Name ArtResMainMapMaincity_Path = "ArtPrefab/Map/MainMap_Maincity/";
    static constexpr Name BuildingModle_path = "ArtPrefab/Map/MainMap_Maincity/Building/";
    static constexpr Name BuildingTileModle_path = "ArtPrefab/Map/MainMap_Maincity/Plain/";
    static constexpr Name ArtResDelayBuilding_Path = "ArtPrefab/Map/MainMap_Maincity/Building/";
    static constexpr Name ArtResDelayLoading_Path = "ArtPrefab/Map/MainMap_Maincity/loading/";
    static constexpr Name ArtResNpc_Path = "ArtPrefab/Map/MainMap_Maincity/Npc/";
    static constexpr Name ArtResMapEvent_Path = "ArtPrefab/Map/Events/";
    static constexpr Name Art_WorldResource_Path = "ArtPrefab/Map/World/Resources/";
    static constexpr Name Art_WorldBuilding_Path = "ArtPrefab/Map/World/Building/";
    static constexpr Name SkyBox_Path = "ArtPrefab/Sky/";
    static constexpr Name Art_ShipModel_Path = "ArtPrefab/Ship/";
    static constexpr Name Art_ShipNPC_Path = "ArtPrefab/Ship_NPC/";
    static constexpr Name Star_ArtPrefab_Path = "ArtPrefab/Star/";
    static constexpr Name Stellar_ArtPrefab_Path = "ArtPrefab/Star/Star/";
    static constexpr Name Stellar_Mat_Path = "Art/Star/Star/Materials/";
    static constexpr Name Art_Texture_Path = "Art/Star/Star/Textures/";
    static constexpr Name Art_SmallShip_Path = "Art/Star/Star/Meshes/";

    static constexpr Name BUFF_PATH = "RTS/Buff/";
    static constexpr Name Skill_PATH = "Skill/";
    static constexpr Name Damage_Effect_Path = "ArtPrefab/Effect/Prefabs/Hit/";
    static constexpr Name ActiveSkill_Effect_Path = "ArtPrefab/Effect/Prefabs/Activeskills/";
    static constexpr Name Art_UnitEffect_Path = "ArtPrefab/Effect/Prefabs/Soldier/";
    static constexpr Name Art_StarEffect_Path = "ArtPrefab/Effect/Prefabs/Star/";
    static constexpr Name Art_ModelEffect_Path = "ArtPrefab/Effect/Prefabs/Model/";
    static constexpr Name Art_NormalEffect_Path = "ArtPrefab/Effect/Prefabs/Normal/";
    static constexpr Name Art_ExplosionEffect_Path = "ArtPrefab/Effect/Prefabs/Explosion/";
    static constexpr Name Art_UIEffect_Path = "ArtPrefab/Effect/Prefabs/UI/";
    static constexpr Name Art_EffectMaterial_Path = "Art/Effect/Materials/";

    static constexpr Name Spine_Soldier_Path = "Spine/soldier/";
    static constexpr Name SpineMarchPath = "Spine/Vorrigal/";
    static constexpr Name UI_Spine_NPC_Path = "Spine/NPC/";

    // ---- Single things ----

    static constexpr Name Rotation_Extend = "_rot";  // after a model of the world: the one that turns in a window
    // The ring on the ground and the icon above a ship that nobody has identified.
    static constexpr Name Scene_UnidentifiedSignal = "ef_Scene_World_UnidentifiedSignal";
    static constexpr Name Ico__UnidentifiedSignal = "World_ico_UnidentifiedSignal";
};
