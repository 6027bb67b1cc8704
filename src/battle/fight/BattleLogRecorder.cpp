/*
 * Collects the sentences of a battle in two ways. Outside a role's action each one goes straight
 * to the message list and to the page of the current round. During an action the results wait in
 * _actionResults and those of buffs in BuffMessage, and UpdateActionResultMessage joins the former
 * into one text. That text doesn't reach the page by itself: AddActionStringToLogString records
 * what it is handed. ResetActionString has to empty the gathered results before the next action,
 * or they would be told again.
 */
#include "battle/fight/BattleLogRecorder.h"

#include "battle/roles/BattleRole.h"
#include "model/roles/RoleData.h"
#include "services/LocalizationManager.h"
#include "skills/buffs/BuffData.h"
#include "ui_battle/UIBattlePanel.h"

#include <algorithm>
#include <array>

// --- Pages ---

void BattleLogRecorder::Install()
{
    LogList.clear();
    ClearBattleMessageList();
    ResetActionString();
}

void BattleLogRecorder::UnInstall()
{
    // Install already empties the lists and texts; what remains are the references to the last
    // page and buff.
    Install();
    _curData = nullptr;
    _curEffectBuff = nullptr;
}

void BattleLogRecorder::AddRoundLog(int32_t wave, int32_t round)
{
    _curData = Make<BattleLogData>();
    _curData->Wave = wave;
    _curData->Round = round;
    // The page enters the list while it is still empty, and Record keeps adding to this same
    // object.
    LogList.push_back(_curData);
    if (auto panel = UIBattlePanel::Existing())
        panel->AddLogButtonElement(_curData);
}

void BattleLogRecorder::Record(const std::string& sentence)
{
    // A thing without any text leaves no line, not even a bare mark.
    if (sentence.empty())
        return;
    const std::string line = "◇" + sentence;
    _battleMessages.push_back(line);
    // Messages are stored as they are, because they get their line breaks when joined. The page
    // needs one after each line, and a sentence that brings its own gets no second.
    if (_curData)
        _curData->LogContent += line.ends_with('\n') ? line : line + '\n';
}

// Only what was said last.
void BattleLogRecorder::TakeBack(const std::string& sentence)
{
    // It must be built just as in Record, or the comparison would never match.
    const std::string line = "◇" + sentence;
    if (_battleMessages.empty() || _battleMessages.back() != line)
        return;
    _battleMessages.pop_back();
    // Sizes count bytes, the mark included, and the 1 is the line break: a page of 12 bytes that
    // ends with a line of 4 shrinks to 7.
    if (_curData && _curData->LogContent.ends_with(line + '\n'))
        _curData->LogContent.resize(_curData->LogContent.size() - line.size() - 1);
}

// --- What comes of an action ---

void BattleLogRecorder::SetRoleActionPeriod(bool inPeriod) { _isRoleActionPeriod = inPeriod; }

void BattleLogRecorder::SetBuffAttrChange(bool isBuffAttrChange, const Ref<BuffData>& buff, const Ref<BattleRole>& target)
{
    _isBuffAttrChange = isBuffAttrChange;
    // Buff and target stay as they were; RecordResult asks the flag before it looks at them.
    if (!isBuffAttrChange)
        return;
    _curEffectBuff = buff;
    _curEffectBuffTarget = target;
}

void BattleLogRecorder::ResetActionString()
{
    ActionResultString.clear();
    BuffMessage.clear();
    _actionResults.clear();
}

static bool IsClosed(std::string_view text)
{
    // These are strings and not characters, since the full-width marks take several bytes each.
    constexpr std::array<std::string_view, 8> marks{"，", "。", "？", "！", ",", ".", "?", "!"};
    return std::ranges::any_of(marks, [=](auto mark) { return text.ends_with(mark); });
}

// In English a blank follows the mark.
static void Join(std::string& text, const std::string& sentence, bool isLast)
{
    const bool isEnglish = IsEnglish();
    // The blank is put before the next sentence and not after the mark, so the text never ends
    // with one. "He falls" and "he bleeds." become "He falls, he bleeds."
    if (isEnglish && !text.empty())
        text += ' ';
    text += sentence;
    if (!isLast && !IsClosed(sentence))
        text += isEnglish ? "," : "，";
}

void BattleLogRecorder::RecordResult(ActionResultType type, const std::string& sentence, const std::string& whose)
{
    auto target = _curEffectBuffTarget.Lock();
    if (sentence.empty())
        return;
    if (!_isRoleActionPeriod) {
        // A wound says enough about the life that it took.
        if (type == ActionResultType::LifeStateChange && whose == _lastHpChange.Whose)
            TakeBack(_lastHpChange.Sentence);
        // This comes after TakeBack, which can only remove the line that was said last.
        Record(sentence);
        if (type == ActionResultType::HpChange)
            _lastHpChange = {whose, sentence};
    } else if (!_isBuffAttrChange) {
        // A newer result replaces the older one of its type for the same role: two wounds in one
        // action leave only the second sentence. Results without a name replace one another in the
        // same way.
        std::erase_if(_actionResults, [&](auto& each) { return each.Type == type && each.Whose == whose; });
        _actionResults.push_back({type, whose, sentence});
    } else if (_curEffectBuff && target)
        RecordBuff(target->Data->NameInBattle, _curEffectBuff->Id, sentence);
}

void BattleLogRecorder::RecordBuff(const std::string& target, int32_t buff, const std::string& sentence)
{
    auto found =
        std::ranges::find_if(BuffMessage, [&](auto& entry) { return entry.BuffId == buff && entry.TargetName == target; });
    // Inserting may move the whole list, so the search result is replaced by the place of the new
    // entry.
    if (found == BuffMessage.end())
        found = BuffMessage.insert(found, {target, buff, ""});
    // More may follow for this buff, so the content always ends with a mark.
    Join(found->Content, sentence, false);
}

void BattleLogRecorder::RecordBuff(const Ref<BattleRole>& role, const Ref<BuffData>& buff, const std::string& sentence)
{
    if (!_isRoleActionPeriod)
        Record(sentence);
    else if (!sentence.empty())
        RecordBuff(role->Data->NameInBattle, buff->Id, sentence);
}

// --- How it is read ---

bool BattleLogRecorder::HaveLogMessage() const
{
    return !_battleMessages.empty() || !_actionResults.empty() || !BuffMessage.empty();
}

void BattleLogRecorder::UpdateActionResultMessage()
{
    using enum ActionResultType;
    std::vector<std::string> sentences;
    // A wound says enough about the life that it took.
    const auto isTold = [this](const ActionResult& result) {
        return result.Type == HpChange && std::ranges::any_of(_actionResults, [&](auto& each) {
                   return each.Type == LifeStateChange && each.Whose == result.Whose;
               });
    };
    // The order is by type, not by time: armor that changed after the wound is still told before
    // it. Within a type the order of recording stays.
    for (auto type : {ArmorChange, HpChange, LifeStateChange, OtherValueChange})
        for (auto& result : _actionResults)
            if (result.Type == type && !isTold(result))
                sentences.push_back(result.Sentence);
    ActionResultString.clear();
    // The last one is known by its address, because two sentences may read the same.
    for (auto& sentence : sentences)
        Join(ActionResultString, sentence, &sentence == &sentences.back());
}

void BattleLogRecorder::AddActionStringToLogString(const std::string& content) { Record(content); }

void BattleLogRecorder::UpdateFinalBattleMessageString()
{
    // With nothing recorded the earlier text stays; ClearBattleMessageList is what empties it.
    if (!_battleMessages.empty())
        BattleMessageString = Join(_battleMessages, "\n");
}

void BattleLogRecorder::ClearBattleMessageList()
{
    // The pages in LogList are not touched, so the round can still be read there.
    _battleMessages.clear();
    BattleMessageString.clear();
}
