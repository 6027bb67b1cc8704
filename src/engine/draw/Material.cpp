/*
 * Registers the material class and lists the fields that describe it.
 */
#include "engine/draw/Material.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"

REGISTER_CLASS(Material);

FIELDS_OF(Material, DataAsset, Kind, Fade, Glow, Offset)
