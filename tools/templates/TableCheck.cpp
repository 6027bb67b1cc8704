#include "tools/templates/TableCheck.h"

#include "battle/ai/BattleBaseAI.h"
#include "core/config/SheetManager.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/files/Resources.h"
#include "skills/buffs/BaseBuffSkill.h"
#include "skills/cards/ActionSkills.h"
#include "skills/items/BaseItemSkill.h"
#include "skills/items/FixedKeyword.h"
#include "skills/specialities/SpecialitySkills.h"
#include "tools/templates/NameCheck.h"

#include <typeinfo>

namespace {

class TableCheck
{
public:
    TableCheck(sheets::Table& tables, NameCheck& names) : _tables(tables), _names(names) {}

    void Run()
    {
        Know("text", _tables.LocalizationSheet);
        Know("person", _tables.RoleSetSheet);
        Know("place to fight", _tables.MissionSheet);
        Know("item", _tables.ItemWeaponSheet);
        Know("state", _tables.BuffStateSheet);
        Know("trait", _tables.RoleSpecialitySheet);
        Each("StoryModuleSheet", _tables.StoryModuleSheet, &TableCheck::CheckStory);
        Each("RoleSetSheet", _tables.RoleSetSheet, &TableCheck::CheckPerson);
        Each("ItemWeaponSheet", _tables.ItemWeaponSheet, &TableCheck::CheckItem);
        Each("BuffStateSheet", _tables.BuffStateSheet, &TableCheck::CheckState);
        Each("BattleCardSheet", _tables.BattleCardSheet, &TableCheck::CheckCard);
        Each("RoleSpecialitySheet", _tables.RoleSpecialitySheet, &TableCheck::CheckTrait);
        for (auto& row : _tables.LocalizationSheet)
            if (row->Chinese.empty() != row->English.empty())
                Log::Error("LocalizationSheet " + row->Key + ": it has no " +
                           (row->Chinese.empty() ? "Chinese" : "English"));
    }

private:
    template <class R>
    void Know(const char* kind, R& rows)
    {
        for (auto& row : rows)
            _names.Known[kind].insert(ToText(row->RowKey()));
    }

    template <class R, class S>
    void Each(const std::string& sheet, R& rows, void (TableCheck::*check)(const S&))
    {
        for (auto& row : rows) {
            _row = sheet + " " + ToText(row->RowKey()) + ", ";
            (this->*check)(*row);
        }
    }

    void Need(const std::string& file, const char* column) const
    {
        if (!Resources::Exists(file))
            Log::Error(_row + column + ": there is no file \"" + file + "\"");
    }
    void Use(std::string_view kind, const std::string& name, const std::string& column)
    {
        _names.Add(kind, name, _row + column);
    }

    // --- Who and what there is ---

    void CheckStory(const sheets::StoryModuleSheet& row)
    {
        Need("GameModule/" + row.MapResPath + "/MapData.json", "MapResPath");
        Need("UI/Textures/Icon/ModuleFrontBg/" + row.BgSprite + ".png", "BgSprite");
        for (int32_t id : row.PrefabRolePath)
            Use("person", ToText(id), "PrefabRolePath");
        Use("person", row.ContactsPath, "ContactsPath");
        Use("text", row.Name, "Name");
        Use("text", row.Introduce, "Introduce");
        Use("text", row.ModuleStoryBgDes, "ModuleStoryBgDes");
        Use("text", row.ContactsDes, "ContactsDes");
        Use("text", row.ModuleRecommend, "ModuleRecommend");
    }

    void CheckPerson(const sheets::RoleSetSheet& row)
    {
        if (auto* script = Classes::Find(row.AI);
            !row.AI.empty() && (!script || script->IsComponent || !Cast<BattleBaseAI>(script->Create())))
            Log::Error(_row + "AI: no battle script is called \"" + row.AI + "\"; they are in src/battle/ai/");
        Need("Charator/Prefabs/" + row.Model + ".json", "Model");
        Need("UI/Textures/Icon/HeadIcon/" + row.Avatar + ".png", "Avatar");
        Use("text", row.Name, "Name");
        for (auto& card : row.BattleSkills)
            if (!card.empty() && !_tables.BattleCardSheet.Find(ParseInt(card)))
                Log::Error(_row + "BattleSkills: there is no card \"" + card + "\"");
        for (auto* items : {&row.ItemsListInBag, &row.EquipList, &row.WeaponList})
            for (auto& item : *items)
                Use("item", item.substr(0, item.find(':')), "what he has");
        if (!row.NpcBattleSet.empty() && !_tables.RoleBattleSetSheet.Find(row.NpcBattleSet))
            Log::Error(_row + "NpcBattleSet: there is no \"" + row.NpcBattleSet + "\" in RoleBattleSetSheet.tsv");
    }

    // --- What things, states, cards and traits do: a word that nobody knows does nothing, and says nothing ---

    template <class K, class F>
    static void EachKeyword(const std::vector<std::string>& cells, const char* mark, EKeywordFamily family, F check)
    {
        for (auto& cell : cells)
            for (auto& group : Split(ReplaceAll(cell, "\n", ""), mark))
                if (auto keyword = ReadKeyword<K>(group, family))
                    check(*keyword.Raw(), group);
    }

    template <class Base, class S>
    static bool IsPlain(const S& skill)
    {
        const Base& object = *skill.Raw();
        return typeid(object) == typeid(Base);
    }

    void Unless(bool isKnown, const BaseKeyword& words, const char* key, const std::string& group) const
    {
        if (!isKnown && words.HaveEffectParams(key))
            Log::Error(_row + group + ": nobody knows \"" + key + ":" + words.GetEffectParams(key) + "\"");
    }
    template <class E>
    void NeedTrigger(const BaseKeyword& words, E type, const std::string& group) const
    {
        Unless(ParseEnum(words.GetEffectParams("trigger"), type), words, "trigger", group);
    }
    void NeedState(const BaseKeyword& words, const std::string& group)
    {
        if (words.GetEffectParams("effect") == "buff")
            Use("state", words.GetEffectParams("id"), group);
    }

    void CheckItem(const sheets::ItemWeaponSheet& row)
    {
        Need("UI/Textures/Icon/Item/" + row.Icon + ".png", "Icon");
        Use("text", row.Name, "Name");
        Use("text", row.Des, "Des");
        for (auto& text : row.DesKey)
            if (text != "weapon") // tells what it does as a weapon
                Use("text", text, "DesKey");
        for (auto& tag : row.Tag)
            if (EItemTag known; !tag.empty() && !ParseEnum(tag, known))
                Log::Error(_row + "Tag: nobody knows \"" + tag + "\"");
        const Names occasions{"use", "useskill", "attack", "damage", "equip", "behit"};
        for (auto* cells : {&row.SuccessEffect, &row.FailureEffect, &row.GreatSuccessEffect, &row.GreatFailureEffect,
                            &row.ItemExtraEffect})
            EachKeyword<FixedKeyword>(
                *cells, "|", EKeywordFamily::Item, [&](FixedKeyword& words, const std::string& group) {
                    auto skill = words.CreateSkill();
                    Unless(!IsPlain<BaseItemSkill>(skill), words, "effect", group);
                    Unless(skill->OtherSkill || skill->TriggerWeaponEffect, words, "other", group);
                    Unless(occasions.contains(words.GetEffectParams("trigger")), words, "trigger", group);
                    NeedState(words, group);
                });
    }

    void CheckState(const sheets::BuffStateSheet& row)
    {
        for (auto* cells : {&row.BuffResult1, &row.BuffResult2, &row.BuffResult3})
            EachKeyword<FixedBuffKeyword>(*cells, "|", EKeywordFamily::Buff,
                                          [&](FixedBuffKeyword& words, const std::string& group) {
                                              auto skill = words.CreateSkill();
                                              Unless(!IsPlain<BaseBuffSkill>(skill), words, "effect", group);
                                              Unless(bool(skill->OtherEffect), words, "other", group);
                                              NeedState(words, group);
                                          });
        for (auto* cells : {&row.Trigger1, &row.Trigger2, &row.Trigger3, &row.Dismiss})
            EachKeyword<FixedBuffKeyword>(*cells, "|", EKeywordFamily::Buff,
                                          [&](FixedBuffKeyword& words, const std::string& group) {
                                              NeedTrigger(words, EBuffTriggerType::None, group);
                                          });
    }

    void CheckCard(const sheets::BattleCardSheet& row)
    {
        EachKeyword<ActionSkillKeyword>(
            row.Effect1, "|", EKeywordFamily::Card, [&](ActionSkillKeyword& words, const std::string& group) {
                Unless(bool(ActionSkill::Create(Ref<ActionSkillKeyword>(&words))), words, "effect", group);
                NeedState(words, group);
            });
    }

    void CheckTrait(const sheets::RoleSpecialitySheet& row)
    {
        EachKeyword<FixedSpecialityKeyword>({row.Result}, ";", EKeywordFamily::Speciality,
                                            [&](FixedSpecialityKeyword& words, const std::string& group) {
                                                Unless(bool(words.CreateSkill()), words, "effect", group);
                                                NeedTrigger(words, ESpecialityTrigger::None, group);
                                            });
    }

    sheets::Table& _tables;
    NameCheck& _names;
    std::string _row; // that is being looked at
};

} // namespace

void CheckTables(sheets::Table& tables, NameCheck& names) { TableCheck(tables, names).Run(); }
