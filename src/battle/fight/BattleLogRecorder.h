#pragma once

#include "battle/Kinds.h"
#include "engine/base/Object.h"
#include "engine/base/OrderedMap.h"
#include "model/Kinds.h"

#include <vector>

class BattleRole;
class BattleSkillData;
class BuffData;
class DiceResultData;
class ItemData;

// What happened in a round, a line for each sentence.
class BattleLogData final : public Object
{
public:
    int32_t Wave = 0;
    int32_t Round = 0;
    std::string LogContent;
};

// What came of one state of one role while somebody acted.
struct BattleBuffMessageData
{
    std::string TargetName;
    int32_t BuffId = 0;
    std::string Content;
};

// What a battle tells the player, line by line (its sentences in BattleSentences.cpp).
class BattleLogRecorder final : public Object
{
public:
    enum class ActionResultType { None, ArmorChange, HpChange, LifeStateChange, OtherValueChange };

    std::vector<Ref<BattleLogData>> LogList;
    std::string BattleMessageString;
    std::string ActionResultString;
    std::vector<BattleBuffMessageData> BuffMessage;

    void Install();
    void UnInstall();
    // A new page.
    void AddRoundLog(int32_t wave, int32_t round);

    // While a role acts, what comes of it is gathered, and told together.
    void SetRoleActionPeriod(bool inPeriod);
    // The changes that follow are this buff's work.
    void SetBuffAttrChange(bool isBuffAttrChange, const Ref<BuffData>& buff, const Ref<BattleRole>& target);
    void ResetActionString();

    // --- What can happen ---

    // A check of none: the target doesn't defend itself.
    void AddActiveSkillLogForRole(const Ref<BattleRole>& source, const Ref<BattleRole>& target,
                                  const Ref<BattleSkillData>& skill, const Ref<DiceResultData>& sourceDice,
                                  const Ref<DiceResultData>& targetDice);
    void AddActiveSkillLogForPosition(const Ref<BattleRole>& source, int32_t position, const Ref<BattleSkillData>& skill,
                                      const Ref<DiceResultData>& dice, const Ref<BattleRole>& greatFailRole,
                                      bool isEmptyPosition);
    // One that went badly wrong: it may hit anybody, or nobody.
    void AddStrayShotLog(const Ref<BattleRole>& source, const Ref<BattleRole>& target, const Ref<BattleRole>& hit);
    // With no item nothing was taken.
    void AddDisarmSkillLog(const Ref<BattleRole>& source, const Ref<BattleRole>& target, const Ref<ItemData>& item,
                           EDiceResult result);
    void AddUseItemLog(const Ref<BattleRole>& source, const Ref<BattleRole>& target, const Ref<ItemData>& item,
                       EDiceResult result, const std::string& checkName, bool isEmptyPosition);
    void AddRepairItemLog(const Ref<BattleRole>& role, const Ref<ItemData>& item, EDiceResult result);
    // A blow was too much for what he had on him.
    void AddBreakItemLog(const Ref<BattleRole>& role, const Ref<ItemData>& item);
    void AddValueChangeLog(const std::string& attrName, const std::string& preValue, const std::string& afterValue,
                           const std::string& roleName, bool isCurHpChange);
    void AddLifeStateChangeLog(const Ref<BattleRole>& target, bool stateChanged, ELifeState afterState, bool isHeal);
    // Why somebody's wounds close.
    void AddMendingLog(const Ref<BattleRole>& role);
    // What is told when he comes to this state.
    static std::string DescribeState(const Ref<BattleRole>& role, ELifeState state, bool isHeal);
    void AddArmorOffsetLog(const Ref<BattleRole>& role, int32_t offset);
    void AddClearBuffLog(const Ref<BattleRole>& role, const Ref<BuffData>& buff);
    void AddBuffTriggeredLog(const Ref<BattleRole>& role, const Ref<BuffData>& buff);
    void AddBuffEffectLog(const Ref<BattleRole>& role, const Ref<BuffData>& buff);
    void AddCheckComaStateLog(const Ref<BattleRole>& role, EDiceResult result);

    // --- How it is read ---

    bool HaveLogMessage() const;
    // These three make the texts above of what has been gathered.
    void UpdateActionResultMessage();
    void AddActionStringToLogString(const std::string& content);
    void UpdateFinalBattleMessageString();
    void ClearBattleMessageList();

private:
    void Record(const std::string& sentence);
    void TakeBack(const std::string& sentence);
    void RecordResult(ActionResultType type, const std::string& sentence, const std::string& whose = "");
    void RecordBuff(const std::string& target, int32_t buff, const std::string& sentence);
    void RecordBuff(const Ref<BattleRole>& role, const Ref<BuffData>& buff, const std::string& sentence);
    std::string DescribeBlow(const Ref<BattleRole>& source, const Ref<BattleRole>& target, EDiceResult blow,
                             const Ref<DiceResultData>& answer) const;

    Ref<BattleLogData> _curData;
    std::vector<std::string> _battleMessages;
    struct ActionResult
    {
        ActionResultType Type;
        std::string Whose, Sentence;
    };
    std::vector<ActionResult> _actionResults; // one of each type for each of those whom it changed
    struct
    {
        std::string Whose, Sentence;
    } _lastHpChange; // outside of any action
    bool _isRoleActionPeriod = false;
    bool _isBuffAttrChange = false;
    Ref<BuffData> _curEffectBuff;
    Weak<BattleRole> _curEffectBuffTarget;
};
