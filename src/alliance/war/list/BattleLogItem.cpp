/*
 * Fills a list cell with the time and text of one castle log entry. ChangeData ignores values of
 * another type, then lets DescribeCastleBattle look up the record's row and the castle, and fill
 * the row's text. If either is unknown, the text is empty but the time still shows.
 */
#include "alliance/war/list/BattleLogItem.h"

#include "core/OvrenUtils.h"
#include "engine/data/WholeNumber.h"
#include "gds/CastleDefense.h"
#include "gds/CastleRecord.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/PlainText.h"
#include "world/map/WorldDataManager.h"

BIND(BattleLogItem, timeText, detailText)

// Returns the text of an entry in a castle's log. The last argument of the record is the castle's id.
static std::string DescribeCastleBattle(const Msg::CastleBattle& record) {
    const auto row = CastleRecordManager::Instance()->GetDataByID(record.type);
    if (!row || record.args.empty()) return "";
    const auto id = ParseWhole(record.args.back());
    if (!id) return "";
    const auto castle = WorldDataManager::Instance()->GetCastleDefense(*id);
    if (!castle) return "";
    Values words = PlainWords(record.args);
    // Only the last word changes, from the castle's id to its name; the others keep their places
    // in the row's text.
    words.back() = Word(castle->GetName());
    return Word(row->GetDes(), words);
}

void BattleLogItem::ChangeData(int, const Value& item) {
    if (!item.Is<Ref<Msg::CastleBattle>>()) return;
    const auto record = item.As<Ref<Msg::CastleBattle>>();
    timeText->SetText(OvrenUtils::GetDataTimeString(record->time));
    detailText->SetText(DescribeCastleBattle(*record));
}
