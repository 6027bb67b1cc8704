#include "engine/draw/Material.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(Material);

void Material::Describe(Fields& f)
{
    DataAsset::Describe(f);
    f("Kind", Kind);
    f("Fade", Fade);
    f("Glow", Glow);
    f("Offset", Offset);
}
