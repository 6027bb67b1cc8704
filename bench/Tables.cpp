/*
 * Times the game's tables: reading a large one back from its serialised form, and finding texts in
 * it by key. LargeTable builds the input for all three benchmarks before their timed loops begin.
 * WantedKeys gives both look-ups the same keys in the same order, so that their times can be
 * compared.
 */
#include "core/sheets/Table.h"

#include "engine/base/Text.h"

#include <benchmark/benchmark.h>

namespace {

// 7919 shares no factor with 10000, so the numbers 0 to 9999 give 10000 different keys, out of
// order: 1 gives 7919, 2 gives 5838.
std::string TextKey(int32_t number) { return "ui_panel_" + ToText(number * 7919 % 10000) + "_name"; }

Ref<sheets::Table> LargeTable()
{
    auto table = Make<sheets::Table>();
    for (int32_t i = 0; i < 20000; ++i) {
        auto item = Make<sheets::ItemWeaponSheet>();
        item->ID = i;
        item->Name = "item_name_" + ToText(i);
        item->Des = "item_des_" + ToText(i);
        item->ItemAttr = {"10", "20"};
        item->Tag = {"CanWeapon", "CanRepair"};
        item->SuccessEffect = {"effect:attr,id:101,value:1D6,other:charge,othervalue:-1"};
        item->EffectValue = "1D6";
        table->ItemWeaponSheet.Add(item);
    }
    for (int32_t i = 0; i < 10000; ++i) {
        auto text = Make<sheets::LocalizationSheet>();
        text->Key = TextKey(i);
        text->Chinese = "灯不能灭，无论外面是谁在敲门。";
        text->English = "The lamp must not go out, whoever knocks.";
        table->LocalizationSheet.Add(text);
    }
    return table;
}

void LoadTables(benchmark::State& state)
{
    auto file = LargeTable()->Serialize();
    for (auto _ : state) {
        auto table = Make<sheets::Table>();
        table->Deserialize(file);
        benchmark::DoNotOptimize(table);
    }
}
BENCHMARK(LoadTables)->Unit(benchmark::kMillisecond);

// Steps through the rows by 37, which shares no factor with 10000, so each key comes once, and
// neighbours in this list are 37 rows apart in the table.
std::vector<std::string> WantedKeys()
{
    std::vector<std::string> keys;
    for (int32_t i = 0; i < 10000; ++i)
        keys.push_back(TextKey(i * 37 % 10000));
    return keys;
}

// These two belong together: a look-up may take half as long again as the plain map's.
void FindText(benchmark::State& state)
{
    auto table = LargeTable();
    auto keys = WantedKeys();
    size_t next = 0;
    for (auto _ : state) {
        // The row is used without a check, since WantedKeys asks only for keys that LargeTable has
        // added.
        auto row = table->LocalizationSheet.Find(keys[next++ % keys.size()]);
        benchmark::DoNotOptimize(row->English.data());
    }
}
BENCHMARK(FindText);

void FindTextInPlainMap(benchmark::State& state)
{
    std::unordered_map<std::string, std::string> texts;
    auto table = LargeTable();
    for (const auto& row : table->LocalizationSheet)
        texts.emplace(row->Key, row->English);
    auto keys = WantedKeys();
    size_t next = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(texts.find(keys[next++ % keys.size()])->second.data());
}
BENCHMARK(FindTextInPlainMap);

} // namespace
