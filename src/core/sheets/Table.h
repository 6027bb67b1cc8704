#pragma once

#include "core/sheets/ItemSheets.h"
#include "core/sheets/RoleSheets.h"
#include "core/sheets/SkillSheets.h"
#include "core/sheets/StorySheets.h"
#include "core/sheets/UnreadSheets.h"

#include <span>
#include <unordered_map>

namespace sheets {

// The rows of one sheet, whatever they are.
class AnySheet
{
public:
    virtual ~AnySheet() = default;
    virtual Ref<Row> NewRow() const = 0;
    // Only rows that NewRow made, with their cells already filled: the sheet remembers their keys. False if an earlier
    // row has the same key: that one is found then.
    virtual bool Add(const Ref<Row>& row) = 0;
    virtual size_t Count() const = 0;
    virtual Ref<Row> RowAt(size_t index) const = 0;
};

// The rows of one sheet in the order of the file.
template <class R>
class Sheet : public AnySheet
{
public:
    using Key = decltype(std::declval<const R&>().RowKey());

    // The first row with this key, or none.
    Ref<R> Find(Key key) const
    {
        auto found = _byKey.find(key);
        return found == _byKey.end() ? Ref<R>() : Ref<R>(found->second);
    }
    const Ref<R>& operator[](size_t index) const { return _rows[index]; }
    auto begin() const { return _rows.begin(); }
    auto end() const { return _rows.end(); }

    bool Add(const Ref<R>& row)
    {
        _rows.push_back(row);
        bool isNew = _byKey.try_emplace(row->RowKey(), row.Raw()).second;
        return isNew || std::is_same_v<Key, std::monostate>;
    }

    Ref<Row> NewRow() const override { return Make<R>(); }
    bool Add(const Ref<Row>& row) override { return Add(Cast<R>(row)); }
    size_t Count() const override { return _rows.size(); }
    Ref<Row> RowAt(size_t index) const override { return _rows[index]; }

private:
    std::vector<Ref<R>> _rows;
    // Text keys lie in the rows, which the list above keeps.
    std::unordered_map<Key, R*> _byKey;
};

// Compiled once, in Table.cpp: half the game reads tables.
extern template class Sheet<BattleCardSheet>;
extern template class Sheet<BattleRewardSheet>;
extern template class Sheet<BuffStateSheet>;
extern template class Sheet<HelpSystemSheet>;
extern template class Sheet<ItemCollideResult>;
extern template class Sheet<ItemCraftSheet>;
extern template class Sheet<ItemWeaponSheet>;
extern template class Sheet<LocalizationSheet>;
extern template class Sheet<VoroCareerSheet>;
extern template class Sheet<VoroSkillSheet>;
extern template class Sheet<VoroSttrSheet>;
extern template class Sheet<MissionSheet>;
extern template class Sheet<ModuleResultSheet>;
extern template class Sheet<RemainsSheet>;
extern template class Sheet<RoleBattleSetSheet>;
extern template class Sheet<RoleSetSheet>;
extern template class Sheet<RoleSpecialitySheet>;
extern template class Sheet<ShopSheet>;
extern template class Sheet<SpecialityDropSheet>;
extern template class Sheet<StoryModuleSheet>;

// Everything that is written in tables: people, things, stories and texts. Each sheet is named after its rows.
class Table : public Object
{
public:
    Table();
    ~Table() override;

    Sheet<sheets::BattleCardSheet> BattleCardSheet;
    Sheet<sheets::BattleRewardSheet> BattleRewardSheet;
    Sheet<sheets::BuffStateSheet> BuffStateSheet;
    Sheet<sheets::HelpSystemSheet> HelpSystemSheet;
    Sheet<sheets::ItemCollideResult> ItemCollideResult;
    Sheet<sheets::ItemCraftSheet> ItemCraftSheet;
    Sheet<sheets::ItemWeaponSheet> ItemWeaponSheet;
    Sheet<sheets::LocalizationSheet> LocalizationSheet;
    Sheet<sheets::VoroCareerSheet> VoroCareerSheet;
    Sheet<sheets::VoroSkillSheet> VoroSkillSheet;
    Sheet<sheets::VoroSttrSheet> VoroSttrSheet;
    Sheet<sheets::MissionSheet> MissionSheet;
    Sheet<sheets::ModuleResultSheet> ModuleResultSheet;
    Sheet<sheets::RemainsSheet> RemainsSheet;
    Sheet<sheets::RoleBattleSetSheet> RoleBattleSetSheet;
    Sheet<sheets::RoleSetSheet> RoleSetSheet;
    Sheet<sheets::RoleSpecialitySheet> RoleSpecialitySheet;
    Sheet<sheets::ShopSheet> ShopSheet;
    Sheet<sheets::SpecialityDropSheet> SpecialityDropSheet;
    Sheet<sheets::StoryModuleSheet> StoryModuleSheet;

    struct Entry
    {
        std::string_view Name;
        AnySheet* Sheet;
    };
    std::vector<Entry> Sheets();
    // None for a name that the game doesn't keep.
    AnySheet* FindSheet(std::string_view name);

    // Adds the rows of a whole table file. Throws on the first fault and keeps what came before it.
    void Deserialize(std::string_view bytes);
    std::string Serialize();
};

} // namespace sheets
