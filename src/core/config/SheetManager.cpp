/*
 * Reads the generated table file into a fresh sheets::Table and points MainSheet at it once
 * Deserialize has returned, so a reload shows no half-read rows.
 */
#include "core/config/SheetManager.h"

#include "engine/base/Log.h"
#include "engine/files/Resources.h"

Task<> SheetManager::Install()
{
    Load();
    co_return;
}

void SheetManager::Load()
{
    auto file = Resources::Load<TextAsset>("Sheet/table_gen");
    if (!file) {
        Log::Error("表格加载资源不存在");
        throw std::runtime_error("表格加载资源不存在");
    }
    auto table = Make<sheets::Table>();
    // The first time, the rows before a fault are better than none.
    if (!MainSheet)
        MainSheet = table;
    try {
        table->Deserialize(file->Bytes);
    } catch (const std::exception& fault) {
        Log::Exception(fault, "Sheet/table_gen");
        // Callers still learn of the fault, even where the partly read table stays in use.
        throw;
    }
    MainSheet = table;
}
