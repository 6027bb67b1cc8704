#include "model/records/AchievementRecords.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(ItemGetRecord);
REGISTER_CLASS(ItemUseRecord);
REGISTER_CLASS(ClueGetRecord);
REGISTER_CLASS(SkillDiceRecord);
REGISTER_CLASS(SpecialityGetRecord);
REGISTER_CLASS(TriggerSpecialityRecord);
REGISTER_CLASS(BattleRecord);
REGISTER_CLASS(RecordData);
REGISTER_CLASS(RoleAchievementData);

void BaseRecord::Describe(Fields& f) { f("Stamp", Stamp); }

void ItemGetRecord::Describe(Fields& f)
{
    BaseRecord::Describe(f);
    f("Id", Id);
    f("Tag", Tag);
    f("NodeName", NodeName);
}

void ItemUseRecord::Describe(Fields& f)
{
    BaseRecord::Describe(f);
    f("Id", Id);
    f("IsNeedDice", IsNeedDice);
    f("DiceResult", DiceResult);
}

void ClueGetRecord::Describe(Fields& f)
{
    BaseRecord::Describe(f);
    f("Key", Key);
    f("IsAchievement", IsAchievement);
    f("DesKey", DesKey);
}

void SkillDiceRecord::Describe(Fields& f)
{
    BaseRecord::Describe(f);
    f("Id", Id);
    f("SkillType", SkillType);
    f("IsDarkDice", IsDarkDice);
    f("TriggerId", TriggerId);
    f("TargeId", TargeId);
    f("DiceResult", DiceResult);
    f("NodeName", NodeName);
}

void SpecialityGetRecord::Describe(Fields& f)
{
    BaseRecord::Describe(f);
    f("Id", Id);
    f("NodeName", NodeName);
}

void TriggerSpecialityRecord::Describe(Fields& f)
{
    BaseRecord::Describe(f);
    f("Id", Id);
    f("NodeName", NodeName);
}

void BattleRecord::Describe(Fields& f)
{
    BaseRecord::Describe(f);
    f("Enemies", Enemies);
    f("Members", Members);
    f("FightResult", FightResult);
    f("BeginLifeState", BeginLifeState);
    f("EndLifeState", EndLifeState);
}

void RecordData::Describe(Fields& f)
{
    f("ItemGetRecords", ItemGetRecords);
    f("ItemUseRecords", ItemUseRecords);
    f("ClueGetRecords", ClueGetRecords);
    f("SkillDiceRecords", SkillDiceRecords);
    f("SpecialityGetRecords", SpecialityGetRecords);
    f("TriggerSpecialityRecords", TriggerSpecialityRecords);
    f("BattleRecords", BattleRecords);
}

void RoleAchievementData::Describe(Fields& f)
{
    f("Key", Key);
    f("Data", Data);
}
