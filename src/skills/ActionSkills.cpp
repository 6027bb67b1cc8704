/*
 * Gives null for every keyword, so callers must be ready for no skill.
 */
#include "skills/ActionSkills.h"

Ref<ActionSkill> ActionSkill::Create(const Ref<ActionSkillKeyword>&) { return nullptr; }
