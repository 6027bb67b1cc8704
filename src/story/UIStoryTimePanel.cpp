#include "story/UIStoryTimePanel.h"

#include "core/helpers/BattleHelper.h"
#include "engine/data/Classes.h"
#include "events/BaseOption.h"
#include "map/units/MapUnitElement.h"

REGISTER_CLASS(UIStoryTimePanel);

Task<> UIStoryTimePanel::Show(Ref<MapUnitElement> element, std::vector<Ref<MutiStoryTimeInfoData>> pages,
                              std::vector<Ref<BaseOption>> opts, bool isNoBackRoomBgm)
{
    return BattleHelper::TriggerOpts(std::move(opts), std::move(element));
}

void UIStoryTimePanel::Close(bool isNoBackRoomBgm)
{
    IsOpen = false;
}
