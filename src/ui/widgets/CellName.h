/*
 * Maps constants to the template names that are passed on when a cell is loaded. The text on the
 * right is what must match a template; the constant's own name may differ from it in words,
 * underscores or case. The views point to string literals, so they stay valid for the whole run
 * and can be copied freely.
 */
#pragma once

// Names of the templates (XML files) of those list cells that code loads by name.
namespace CellName {
inline constexpr std::string_view AllianceMemberManagerLogic_Cell = "AllianceMemberManagerLogic_Cell";
// Not the same template as TroopUnitCell below, although the two names differ only in the
// underscore.
inline constexpr std::string_view TroopUnit_cell = "TroopUnit_cell";
inline constexpr std::string_view BattleArmsDetailsCell = "BattleArmsDetails_cell";
inline constexpr std::string_view BattleDetailBuffCell = "BattleDetailBuff_cell";
inline constexpr std::string_view BattleDetailsCell = "BattleDetails_cell";
inline constexpr std::string_view BattleReportDetailBuffCell = "BattleReportDetailBuff_cell";
inline constexpr std::string_view BattleReportDetailHeroCell = "BattleReportDetailHero_cell";
inline constexpr std::string_view BattleReportDetailTitanCell = "BattleReportDetailTitan_cell";
inline constexpr std::string_view ScoutReportDetailTitanCell = "ScoutReportDetailTitan_cell";
inline constexpr std::string_view ChatBattleReport_cell = "ChatBattleReport_cell";
inline constexpr std::string_view ChatCell = "Chat_cell";
inline constexpr std::string_view ChatShareCoordinate_cell = "ChatShareCoordinate_cell";
// Shares the "Gather" prefix with ReportBattleHeroCell, not the name of the constant.
inline constexpr std::string_view CollectionReportItemCell = "GatherExtraItem_cell";
inline constexpr std::string_view EQcomposeEffectCell = "EQcomposeEffect_cell";
inline constexpr std::string_view HeroViewCell = "HeroView_cell";
inline constexpr std::string_view Item4_cell = "Item4_cell";
inline constexpr std::string_view MailPrivateChat_cell = "MailPrivateChat_cell";
inline constexpr std::string_view NoItemName_cell = "NoItemName_cell";
inline constexpr std::string_view TaskReward_cell = "TaskReward_cell";
inline constexpr std::string_view ReportBattleHeroCell = "GatherHero_cell";
inline constexpr std::string_view SpyDetailBuffCell = "SpyDetailBuff_cell";
// The template's name begins with a small r, unlike the constant.
inline constexpr std::string_view RankItem_cell = "rankItem_cell";
inline constexpr std::string_view Strategy_cell = "Strategy_cell";
inline constexpr std::string_view TechCell = "Tech_cell";
// Stands for the "Spy" variant; the plain template is TroopUnit_cell above.
inline constexpr std::string_view TroopUnitCell = "SpyTroopUnit_cell";
inline constexpr std::string_view BossMonsterPlayerCell = "Mail_Bossgroup_player_cell";
inline constexpr std::string_view TitanAttr_cell = "TitanAttribute_cell";
inline constexpr std::string_view ScaleFly_Cell = "ScaleFly_Cell";
inline constexpr std::string_view TitanSkin_cell = "TitanSkinActivate_cell";
// The only value here without an underscore.
inline constexpr std::string_view ActivityButtonInDrawCardCell = "ActivityButtonInDrawCardCell";
}  // namespace CellName
