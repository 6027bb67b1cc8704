#pragma once

#include "core/objects/Singleton.h"
#include "core/sheets/Table.h"
#include "engine/task/Task.h"

// Keeps the tables that everything authored in rows is read from.
class SheetManager final : public Singleton<SheetManager>
{
public:
    static constexpr bool AutoCreate = true;

    // None until the first load.
    Ref<sheets::Table> MainSheet;

    Task<> Install();
    // May run again at any time: whoever holds rows of the old tables keeps them. Fails with what is wrong with the
    // file, and then the old tables stay.
    void Load();
};
