/*
 * Reads the sheets of a Table from the bytes of one file and writes them back. Sheets() pairs each
 * sheet with its name and offers it as an AnySheet, so Deserialize can make and fill rows and
 * Serialize can write them without knowing their types. The names link both directions: the one
 * that Serialize writes is the one that FindSheet compares.
 */
#include "core/sheets/Table.h"

#include "core/sheets/TableFile.h"

namespace sheets {

// An explicit instantiation compiles the members of Sheet for that row type here, even those that
// nobody calls.
template class Sheet<BattleCardSheet>;
template class Sheet<BattleRewardSheet>;
template class Sheet<BuffStateSheet>;
template class Sheet<HelpSystemSheet>;
template class Sheet<ItemCollideResult>;
template class Sheet<ItemCraftSheet>;
template class Sheet<ItemWeaponSheet>;
template class Sheet<LocalizationSheet>;
template class Sheet<VoroCareerSheet>;
template class Sheet<VoroSkillSheet>;
template class Sheet<VoroSttrSheet>;
template class Sheet<MissionSheet>;
template class Sheet<ModuleResultSheet>;
template class Sheet<RemainsSheet>;
template class Sheet<RoleBattleSetSheet>;
template class Sheet<RoleSetSheet>;
template class Sheet<RoleSpecialitySheet>;
template class Sheet<ShopSheet>;
template class Sheet<SpecialityDropSheet>;
template class Sheet<StoryModuleSheet>;

Table::Table() = default;
Table::~Table() = default;

std::vector<Table::Entry> Table::Sheets()
{
    // The pointers lead into this Table and must not outlive it. A sheet without an entry here is
    // skipped in reading and left out in writing. The order is also that of the sheets in the
    // written file.
    return {{"BattleCardSheet", &BattleCardSheet},
            {"BattleRewardSheet", &BattleRewardSheet},
            {"BuffStateSheet", &BuffStateSheet},
            {"HelpSystemSheet", &HelpSystemSheet},
            {"ItemCollideResult", &ItemCollideResult},
            {"ItemCraftSheet", &ItemCraftSheet},
            {"ItemWeaponSheet", &ItemWeaponSheet},
            {"LocalizationSheet", &LocalizationSheet},
            {"VoroCareerSheet", &VoroCareerSheet},
            {"VoroSkillSheet", &VoroSkillSheet},
            {"VoroSttrSheet", &VoroSttrSheet},
            {"MissionSheet", &MissionSheet},
            {"ModuleResultSheet", &ModuleResultSheet},
            {"RemainsSheet", &RemainsSheet},
            {"RoleBattleSetSheet", &RoleBattleSetSheet},
            {"RoleSetSheet", &RoleSetSheet},
            {"RoleSpecialitySheet", &RoleSpecialitySheet},
            {"ShopSheet", &ShopSheet},
            {"SpecialityDropSheet", &SpecialityDropSheet},
            {"StoryModuleSheet", &StoryModuleSheet}};
}

AnySheet* Table::FindSheet(std::string_view name)
{
    // Names must match exactly, including case.
    for (const auto& entry : Sheets())
        if (entry.Name == name)
            return entry.Sheet;
    return nullptr;
}

void Table::Deserialize(std::string_view bytes)
{
    TableFileReader reader(bytes);
    // The header comes before the first tag, so it has to be consumed first.
    reader.ReadHeader();
    Columns columns;
    while (auto tag = reader.NextTag()) {
        if (*tag != SheetTag) {
            // Content under other tags is passed over, so it does not stop the sheets behind it
            // from being read.
            reader.Skip(*tag);
            continue;
        }
        auto* sheet = FindSheet(reader.ReadString());
        if (!sheet) {
            // Only the name has been read so far. The rest of this sheet must be passed over
            // before NextTag can find the next one.
            reader.Skip(SheetTag);
            continue;
        }
        // A count of 3 reads three records, a count of 0 none. The sheet is not emptied first, so
        // rows it already holds are not removed here.
        for (uint32_t left = reader.ReadCount(); left > 0; --left) {
            auto row = sheet->NewRow();
            // Filled before it is added, so that the key is already there when the sheet receives
            // the row.
            reader.ReadRecord().ReadRow(*row, columns);
            sheet->Add(row);
        }
    }
}

std::string Table::Serialize()
{
    TableFileWriter writer;
    for (const auto& [name, sheet] : Sheets()) {
        // An empty sheet leaves no entry in the file, and reading such a file adds no rows to it.
        if (sheet->Count() == 0)
            continue;
        // The count goes ahead of the rows because the reader loops by it. It has to equal the
        // number of WriteRow calls below.
        writer.StartSheet(name, static_cast<uint32_t>(sheet->Count()));
        for (size_t i = 0; i < sheet->Count(); ++i)
            writer.WriteRow(*sheet->RowAt(i));
    }
    return writer.Bytes();
}

} // namespace sheets
