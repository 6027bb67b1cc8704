/*
 * Keeps one shared set of injury rules and names the fields through which it is read. Instance()
 * loads it on first use; a later Reload() puts a new object in its place.
 */
#include "core/ConfigureFactory.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/files/Resources.h"

REGISTER_CLASS(ConfigureFactory);

static Ref<ConfigureFactory> instance;

Ref<ConfigureFactory> ConfigureFactory::Instance()
{
    if (!instance)
        Reload();
    return instance;
}

void ConfigureFactory::Reload()
{
    // A failed load leaves an empty object here, so Instance() does not try the file again until
    // somebody calls Reload().
    auto loaded = Resources::Load<ConfigureFactory>("Config/ConfigureFactory");
    instance = loaded ? loaded : Make<ConfigureFactory>();
}

void BodyDisableInfluenceData::Describe(Fields& f)
{
    f("Name", Name);
    f("Des", Des);
    f("Type", Type);
    f("InfluenceSkillMap", InfluenceSkillMap);
}

void ConfigureFactory::Describe(Fields& f) { f("BodyDisableInfluences", BodyDisableInfluences); }
