/*
 * Uses the identity as key when none is stored.
 */
#include "events/BaseBranchCheck.h"

#include "engine/base/Text.h"
#include "engine/data/Fields.h"

std::string BaseBranchCheck::GetKey() { return _key.empty() ? ToText(Identity()) : _key; }

RECORD_FIELDS_OF(BaseBranchCheck, _key)
