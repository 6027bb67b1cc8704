/*
 * Rebuilds the table of battle cards from its sheet, one shared config per row, and leaves it
 * empty when there are no tables.
 */
#include "skills/CardResFactory.h"

#include "core/config/SheetManager.h"

void CardResFactory::Reload()
{
    Cards.Clear();
    auto tables = SheetManager::Instance()->MainSheet;
    if (!tables)
        return;
    for (auto& row : tables->BattleCardSheet)
        InRow("BattleCardSheet", row->ID, [&] {
            // A fresh config each time, so holders of an old one keep theirs.
            auto config = Make<BattleSkillConfig>();
            config->Sheet = row;
            for (auto& cell : row->Effect1)
                if (auto keyword = ReadKeyword<ActionSkillKeyword>(cell, EKeywordFamily::Card))
                    config->AllKeywords.push_back(keyword);
            Cards[row->ID] = config;
        });
}
