#include "core/config/SheetManager.h"
#include "core/objects/Singleton.h"
#include "engine/Frame.h"
#include "engine/scene/Scene.h"
#include "engine/ui/ScrollView.h"
#include "model/roles/HeroRoleData.h"
#include "ui/UIRoot.h"
#include "ui_character/UISkillDetailsPanel.h"

#include <benchmark/benchmark.h>

// The sheet of skills: 23 of them with nine squares each, in rows that scroll. 2 ms are the most that a frame may take
// here, and nobody should notice that the sheet opens.

namespace {

class Sheet
{
public:
    Sheet()
    {
        SheetManager::Instance()->Load();
        Forget(UIRoot::CreateInstance());
        for (Forget(UISkillDetailsPanel::CreateInstance()); !UISkillDetailsPanel::HasInstance();)
            Frame::Step(1.f / 60);
        _hero->LoadConfigData(1);
    }
    ~Sheet()
    {
        Singletons::DestroyAll();
        Scene::Close();
    }
    void Open()
    {
        UISkillDetailsPanel::Instance()->Open(_hero);
        Frame::Step(1.f / 60);
    }

private:
    Ref<HeroRoleData> _hero = Make<HeroRoleData>();
};

void OpenTheSkills(benchmark::State& state)
{
    Sheet sheet;
    for (auto _ : state)
        sheet.Open();
}
BENCHMARK(OpenTheSkills)->Unit(benchmark::kMicrosecond);

void ScrollTheSkills(benchmark::State& state)
{
    Sheet sheet;
    sheet.Open();
    const auto rows = UISkillDetailsPanel::Instance()->Owner()->AllInChildren<ScrollView>();
    float place = 0;
    for (auto _ : state) {
        place = place > 0.98f ? 0 : place + 0.02f;
        for (auto& row : rows)
            row->SetNormalizedPosition({place, 1});
        Frame::Step(1.f / 60);
    }
}
BENCHMARK(ScrollTheSkills)->Unit(benchmark::kMicrosecond);

} // namespace
