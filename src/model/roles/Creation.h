#pragma once

#include "core/sheets/RoleSheets.h"
#include "core/sheets/SkillSheets.h"
#include "model/roles/HeroAttr.h"

#include <optional>

class ItemData;
class Random;

// The rules by which an investigator is made; the pages only show them.
namespace Creation {

// --- Attributes ---

// Points that can be spent on several values, and taken back.
struct Purse
{
    int32_t Left = 0, Size = 0;

    bool IsEmpty() const { return Left == 0; }
    bool IsFull() const { return Left == Size; }
};

// Where one press takes an attribute; none if nothing can be moved. The last points buy a whole step, few as they are.
std::optional<int32_t> StepAttribute(int32_t value, int32_t lowest, int32_t highest, int32_t step, Purse& purse);

// What follows from the attributes, and the most that creation can make of it. Other values are 0.
int32_t GetDerivedValue(ERoleExtraAttribute type, const HeroAttr& attributes);
int32_t GetHighestDerivedValue(ERoleExtraAttribute type);

// --- Professions ---

// Entries like "3-50" name an attribute and the least, or the most, that it must be.
bool CheckProfessionNeedsMin(const std::vector<std::string>& list, const HeroAttr& attributes);
bool CheckProfessionNeedsMax(const std::vector<std::string>& list, const HeroAttr& attributes);

// What the profession gives for these attributes; GetFullSkillPoint in whole tens.
int32_t GetCareerSkillPoint(const sheets::VoroCareerSheet& career, const HeroAttr& attributes);
int32_t GetFullSkillPoint(const sheets::VoroCareerSheet& career, const HeroAttr& attributes);

std::vector<int32_t> GetGoodAt(const sheets::VoroCareerSheet& career);
bool IsGoodAt(const sheets::VoroCareerSheet& career, int32_t skill);
// How high creation may raise a skill.
int32_t GetMaxPoint(const sheets::VoroCareerSheet& career, bool isGoodAt);

// --- Skills ---

bool IsSkillGroup(int32_t skill);
std::vector<Ref<sheets::VoroSkillSheet>> GetSkillsOf(int32_t group);
// What a group of skills owes to the attributes, and where one of its skills begins: in whole squares.
int32_t GetGroupPoint(int32_t group, const HeroAttr& attributes);
int32_t GetFirstPoint(int32_t skill, int32_t groupPoint, const HeroAttr& attributes);
// Where one press takes a skill that began at `first`.
int32_t StepSkill(int32_t value, int32_t first, int32_t most, int32_t step, Purse& purse);

// --- Chance ---

// Normally distributed.
float Normal(float averageValue, float standardDeviation);
// Luck: a multiple of 5 from 15 to 90.
int32_t GetSingleNumner();
// So many that can stand together; fewer if the table has no more.
std::vector<Ref<sheets::RoleSpecialitySheet>> DrawSpecialities(size_t count, Random& random);

// New items of these ids, each kind once. An id that the tables don't have ends the draw.
struct ItemDraw
{
    std::vector<Ref<ItemData>> Items;
    std::optional<int32_t> Missing;
};
ItemDraw DrawItems(const std::vector<std::string>& ids, size_t most, Random& random);

} // namespace Creation
