/*
 * Keeps one shared configuration per battle card, filled from the sheet's rows, and deals out
 * cards made from it. A reload goes row by row through RefreshCard, which rebuilds the dialogue
 * and the keywords; GetCardData looks the id up and installs the configuration in a new card.
 */
#include "skills/cards/CardResFactory.h"

#include "core/config/SheetManager.h"
#include "skills/cards/BattleSkillData.h"

void BattleDialogConfig::Install(const std::string& text)
{
    using enum ETriggerType;
    static constexpr std::pair<std::string_view, ETriggerType> occasions[] = {{"ready", Ready},     {"use", Use},
                                                                              {"action1", Action1}, {"action2", Action2},
                                                                              {"action3", Action3}, {"action4", Action4}};
    for (const auto& piece : Split(text, ",")) {
        if (piece.empty())
            continue;
        // Pieces part at commas, so the words can't contain one: "ready:Stand back,use:Now!" gives
        // Ready "Stand back" and Use "Now!".
        const auto [name, words] = ParseKeywords(piece, EKeywordFamily::Card).EntryAt(0);
        auto occasion = std::ranges::find(occasions, name, [](auto& each) { return each.first; });
        if (occasion == std::end(occasions))
            continue;
        if (ParamDict.Contains(occasion->second))
            throw std::invalid_argument("\"" + name + "\" comes twice in \"" + text + "\"");
        ParamDict[occasion->second] = words;
    }
}

void CardResFactory::Reload()
{
    if (auto tables = SheetManager::Instance()->MainSheet)
        for (auto& row : tables->BattleCardSheet)
            RefreshCard(row);
}

void CardResFactory::RefreshCard(const Ref<sheets::BattleCardSheet>& row)
{
    InRow("BattleCardSheet", row->ID, [&] {
        auto& config = Cards[row->ID];
        // A known card keeps its object and only the contents change, so whoever holds it needn't
        // be given a new one.
        if (!config)
            config = Make<BattleSkillConfig>();
        config->Sheet = row;
        // Install throws on an occasion that is already there, so a second refresh of the same
        // card needs an empty dialogue first.
        config->Dialog = {};
        config->Dialog.Install(row->Dialog);
        config->AllKeywords.clear();
        for (auto& cell : row->Effect1)
            if (auto keyword = ReadKeyword<ActionSkillKeyword>(cell, EKeywordFamily::Card))
                config->AllKeywords.push_back(keyword);
    });
}

Ref<BattleSkillData> CardResFactory::GetCardData(int32_t id) const
{
    auto config = FindCard(id);
    if (!config)
        return nullptr;
    auto card = Make<BattleSkillData>();
    card->Install(config);
    return card;
}
