/*
 * Ties the columns of stories, battle places, help entries and translated texts to the members
 * that hold them. The order of the calls numbers the columns, and the type of each member settles
 * what its cell can hold.
 */
#include "core/sheets/StorySheets.h"

// The order of the columns is the file's: new ones go to the end.

namespace sheets {

void StoryModuleSheet::ListColumns(Columns& c)
{
    c("Id", Id);
    c("Name", Name);
    c("BgSprite", BgSprite);
    c("Introduce", Introduce);
    c("ModuleYear", ModuleYear);
    c("ModuleType", ModuleType);
    c("ModuleDuration", ModuleDuration);
    c("ModuleStoryBgDes", ModuleStoryBgDes);
    c("MapResPath", MapResPath);
    // A list of whole numbers, as is CanUseCareers, so a cell has no room for a form like
    // "1001:3".
    c("PrefabRolePath", PrefabRolePath);
    c("ModuleTaskSimple", ModuleTaskSimple);
    c("ModuleTaskDes", ModuleTaskDes);
    c("ContactsPath", ContactsPath);
    c("ContactsDes", ContactsDes);
    c("ModuleKnown", ModuleKnown);
    c("ModuleBGM", ModuleBGM);
    c("ModuleRecommend", ModuleRecommend);
    c("CanUseCareers", CanUseCareers);
}

void MissionSheet::ListColumns(Columns& c)
{
    c("ID", ID);
    c("Name", Name);
    c("BGM", BGM);
    c("Res", Res);
}

void HelpSystemSheet::ListColumns(Columns& c)
{
    c("Id", Id);
    c("CatalogueId", CatalogueId);
    c("SubCatalogueId", SubCatalogueId);
}

void LocalizationSheet::ListColumns(Columns& c)
{
    // The sheet is keyed by this text, and RowKey only views it, so it must not change while a
    // look-up relies on it.
    c("Key", Key);
    c("Chinese", Chinese);
    c("English", English);
}

} // namespace sheets
