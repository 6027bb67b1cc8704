/*
 * Registers the record classes by name and lists the fields of each, from the single deeds up to
 * RecordData, which groups them by kind, and RoleAchievementData, which ties them to an
 * investigator.
 */
#include "model/records/AchievementRecords.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

// BaseRecord is not in this list, as it serves only as a base.
REGISTER_CLASS(ItemGetRecord);
REGISTER_CLASS(ItemUseRecord);
REGISTER_CLASS(ClueGetRecord);
REGISTER_CLASS(SkillDiceRecord);
REGISTER_CLASS(SpecialityGetRecord);
REGISTER_CLASS(TriggerSpecialityRecord);
REGISTER_CLASS(BattleRecord);
REGISTER_CLASS(RecordData);
REGISTER_CLASS(RoleAchievementData);

// The kinds of record below name BaseRecord as their base, so that Stamp is described along with
// their own fields.
RECORD_FIELDS_OF(BaseRecord, Stamp)

FIELDS_OF(ItemGetRecord, BaseRecord, Id, Tag, NodeName)

FIELDS_OF(ItemUseRecord, BaseRecord, Id, IsNeedDice, DiceResult)

FIELDS_OF(ClueGetRecord, BaseRecord, Key, IsAchievement, DesKey)

FIELDS_OF(SkillDiceRecord, BaseRecord, Id, SkillType, IsDarkDice, TriggerId, TargeId, DiceResult, NodeName)

FIELDS_OF(SpecialityGetRecord, BaseRecord, Id, NodeName)

FIELDS_OF(TriggerSpecialityRecord, BaseRecord, Id, NodeName)

FIELDS_OF(BattleRecord, BaseRecord, Enemies, Members, FightResult, BeginLifeState, EndLifeState)

RECORD_FIELDS_OF(RecordData, ItemGetRecords, ItemUseRecords, ClueGetRecords, SkillDiceRecords, SpecialityGetRecords,
                 TriggerSpecialityRecords, BattleRecords)

RECORD_FIELDS_OF(RoleAchievementData, Key, Data)
