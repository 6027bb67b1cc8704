#pragma once

#include "engine/base/Text.h"
#include "model/records/ChangeInfoData.h"
#include "tests/Panels.h"
#include "ui_character/UIRoleChangeInfoTipPanel.h"

// Reads the change tips for the player: "+2001" and "-2001" for items, "30>0" for values, with their words if they have
// some of their own; "trait" for a new one. A tip of no lines is "nothing".
class Told final : public UIRoleChangeInfoTipPanel
{
public:
    Task<> Open(Ref<ChangeInfoData> data, bool) override
    {
        if (data->datas.empty())
            Lines.push_back("nothing");
        for (auto& line : data->datas) {
            if (auto item = Cast<ItemChange>(line))
                Lines.push_back((item->IsDestory ? "-" : "+") + ToText(item->ItemId));
            if (Cast<SpecAddChange>(line))
                Lines.push_back("trait");
            if (auto value = Cast<ValueChange>(line))
                Lines.push_back(ToText(value->UpVaule) + ">" + ToText(value->NextVaule) + value->TitleStr);
        }
        return {};
    }
    std::vector<std::string> Take() { return std::exchange(Lines, {}); }

    std::vector<std::string> Lines;
};
