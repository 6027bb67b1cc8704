/*
 * Does the arithmetic of making an investigator: attributes and derived values, what a profession
 * demands and grants, the points of skills, and random draws. Most functions work only on their
 * arguments and the sheets. StepAttribute and StepSkill also change the caller's Purse, so every
 * step must go through the same one. DrawSpecialities and DrawItems use up numbers of the caller's
 * Random, while Normal makes its own.
 */
#include "model/roles/Creation.h"

#include "core/config/HallConfig.h"
#include "core/config/SheetManager.h"
#include "core/objects/ResManager.h"
#include "core/worlds/HallWorld.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "model/items/ItemData.h"
#include "model/items/ItemResFactory.h"

#include <cmath>
#include <numbers>

namespace {

const sheets::Table& Tables() { return *SheetManager::Instance()->MainSheet; }

bool IsBetween(int32_t value, int32_t low, int32_t high) { return value >= low && value <= high; }

// What one entry of a profession's needs says.
struct Need
{
    EHeroAttribute Attribute = EHeroAttribute::STR;
    int32_t Threshold = 100;
};

// "3-50" means attribute 3 with a threshold of 50. An entry that does not split into exactly two
// parts keeps the defaults, STR and 100.
Need ReadNeed(const std::string& entry)
{
    Need need;
    if (auto parts = Split(entry, "-"); parts.size() == 2) {
        if (!parts[0].empty())
            need.Attribute = static_cast<EHeroAttribute>(ParseInt(parts[0]));
        if (!parts[1].empty())
            need.Threshold = ParseInt(parts[1]);
    }
    return need;
}

// The list ends at its first empty entry, and an empty list is met. Needs outside attributes 1 to
// 6 are passed over, and an attribute that is not in the dictionary counts as 0.
template <class F>
bool MeetsAll(const std::vector<std::string>& list, const HeroAttr& attributes, F isMet)
{
    for (auto& entry : list) {
        if (entry.empty())
            break;
        const Need need = ReadNeed(entry);
        const bool isAttribute = IsBetween(static_cast<int32_t>(need.Attribute), 1, 6);
        if (isAttribute && !isMet(attributes.AttrDict.ValueOr(need.Attribute, 0), need.Threshold))
            return false;
    }
    return true;
}

int32_t Digit(char32_t c) { return c >= '0' && c <= '9' ? static_cast<int32_t>(c - '0') : 0; }

// "[3]" is an attribute; those that there aren't stand for their own number. None spoils the whole expression.
std::optional<int32_t> ReadToken(const std::string& token, const HeroAttr& attributes)
{
    const auto characters = ToCharacters(token);
    // A token of another length is worth 0 and the calculation goes on, whereas three characters
    // without a digit from 1 to 9 in the middle give nullopt, which makes the whole result 0.
    if (characters.size() != 3)
        return 0;
    const int32_t number = Digit(characters[1]);
    if (number == 0)
        return std::nullopt;
    return number <= 6 ? attributes.GetValue(static_cast<EHeroAttribute>(number)) : number;
}

// The nearest number of whole squares, given in halves of a point; the middle goes up.
int32_t ToSquares(int32_t halves)
{
    // A square is SkillUnit points, so twice that in halves. With a unit of 5, 33 halves leave a
    // rest of 3 and give 15; 35 halves leave 5, which is the middle, and give 20.
    const int32_t unit = HallWorld::Instance()->Config->SkillUnit, rest = halves % (unit * 2);
    return (halves - rest) / 2 + (rest >= unit ? unit : 0);
}

} // namespace

// --- Attributes ---

std::optional<int32_t> Creation::StepAttribute(int32_t value, int32_t lowest, int32_t highest, int32_t step, Purse& purse)
{
    // Nullopt means that the step cannot be made: the value is at its limit, or the purse has
    // nothing to give or no room to take back.
    if ((step > 0 && (value == highest || purse.IsEmpty())) || (step < 0 && (value == lowest || purse.IsFull())))
        return std::nullopt;
    // The inner max keeps the bounds in order, as std::clamp requires, even if highest is below
    // lowest.
    const int32_t result = std::clamp(value + step, lowest, std::max(lowest, highest));
    // Only the real movement is paid for. From 88 with a highest of 90, a step of 5 gives 90 and
    // takes 2 from the purse.
    purse.Left = std::clamp(purse.Left - (result - value), 0, purse.Size);
    return result;
}

int32_t Creation::GetDerivedValue(ERoleExtraAttribute type, const HeroAttr& attributes)
{
    switch (type) {
    case ERoleExtraAttribute::CurrentHp: return static_cast<int32_t>(attributes.MaxHp());
    case ERoleExtraAttribute::CurrentMp: return static_cast<int32_t>(attributes.MaxMp());
    case ERoleExtraAttribute::CurrentSan: return attributes.MaxSan();
    case ERoleExtraAttribute::AddDamage: return attributes.InitAddDamage();
    // Whole division drops the rest: 50 and 63 make 113, which gives 22.
    case ERoleExtraAttribute::Energy: return (attributes.POW() + attributes.CON()) / 5;
    default: return 0;
    }
}

int32_t Creation::GetHighestDerivedValue(ERoleExtraAttribute type)
{
    HeroAttr best;
    // Builds a hero with the highest value at creation for each attribute in the sheet, then
    // derives from it by the same rules as for a real one.
    for (auto& row : Tables().VoroSttrSheet)
        best.SetValue(static_cast<EHeroAttribute>(row->Id), row->HighestCreateNum);
    return GetDerivedValue(type, best);
}

// --- Professions ---

bool Creation::CheckProfessionNeedsMin(const std::vector<std::string>& list, const HeroAttr& attributes)
{
    return MeetsAll(list, attributes, std::greater_equal<>());
}

// Here the threshold is a ceiling, which the value may equal but not pass.
bool Creation::CheckProfessionNeedsMax(const std::vector<std::string>& list, const HeroAttr& attributes)
{
    return MeetsAll(list, attributes, std::less_equal<>());
}

// Adds AddPoint1 to an expression of two operands in AddPoint2. With "100" and "[4]*4" and
// attribute 4 at 60, that is 100 + 240 = 340.
int32_t Creation::GetCareerSkillPoint(const sheets::VoroCareerSheet& career, const HeroAttr& attributes)
{
    const bool isSum = career.AddPoint2.find('+') != std::string::npos;
    const auto parts = Split(career.AddPoint2, isSum ? "+" : "*");
    if (parts.size() < 2)
        return 0;
    const auto left = ReadToken(parts[0], attributes);
    // Only the right operand may be a bare digit, taken as a plain number. ReadToken would make a
    // single character 0.
    const auto right = parts[1].size() == 1 ? Digit(parts[1][0]) : ReadToken(parts[1], attributes);
    // An unreadable operand loses the base as well.
    if (!left || !right)
        return 0;
    const int32_t base = career.AddPoint1.empty() ? 0 : ParseInt(career.AddPoint1);
    return base + (isSum ? *left + *right : *left * *right);
}

int32_t Creation::GetFullSkillPoint(const sheets::VoroCareerSheet& career, const HeroAttr& attributes)
{
    const int32_t points = GetCareerSkillPoint(career, attributes);
    // Rounds up to a full ten: 341 becomes 350, and 340 stays.
    return points % 10 == 0 ? points : points / 10 * 10 + 10;
}

std::vector<int32_t> Creation::GetGoodAt(const sheets::VoroCareerSheet& career)
{
    std::vector<int32_t> skills;
    for (auto& cell : career.ESkillsGoodAt) {
        // The first empty cell ends the list; anything after it is not read.
        if (cell.empty())
            break;
        skills.push_back(ParseInt(cell));
    }
    return skills;
}

bool Creation::IsGoodAt(const sheets::VoroCareerSheet& career, int32_t skill)
{
    return std::ranges::count(GetGoodAt(career), skill) > 0;
}

int32_t Creation::GetMaxPoint(const sheets::VoroCareerSheet& career, bool isGoodAt)
{
    return isGoodAt ? career.ESkillsCareerMaxPoints : career.ESkillsNoneCareerMaxPoints;
}

// --- Skills ---

bool Creation::IsSkillGroup(int32_t skill) { return IsBetween(skill, 100, 600) && skill % 100 == 0; }

std::vector<Ref<sheets::VoroSkillSheet>> Creation::GetSkillsOf(int32_t group)
{
    std::vector<Ref<sheets::VoroSkillSheet>> skills;
    for (auto& row : Tables().VoroSkillSheet)
        if (row->Belongto == group)
            skills.push_back(row);
    return skills;
}

int32_t Creation::GetGroupPoint(int32_t group, const HeroAttr& attributes)
{
    // Rounded up, in whole numbers.
    auto most = [](int32_t points) { return (points * 6 + 9) / 10; };
    // Three tenths of a sum of two attributes is six tenths of their average, so both kinds of
    // group are on one scale. For example, 50 + 55 gives 31.5 and so 32.
    auto some = [](int32_t points) { return (points * 3 + 9) / 10; };
    switch (group) {
    case 100: return most(attributes.STR());
    case 200: return most(attributes.DEX());
    case 300: return some(attributes.INT() + attributes.DEX());
    case 400: return some(attributes.APP() + attributes.INT());
    case 500: return most(attributes.INT());
    case 600: return some(attributes.STR() + attributes.INT());
    default: return 0;
    }
}

int32_t Creation::GetFirstPoint(int32_t skill, int32_t groupPoint, const HeroAttr& attributes)
{
    const bool isDodge = skill == static_cast<int32_t>(EExploreSkill::Dodge);
    // ToSquares takes halves, so DEX goes in as it is to count for half, while group points are
    // doubled to count in full. With a unit of 5, a DEX of 55 means 27.5 points and gives 30.
    return ToSquares(isDodge ? attributes.DEX() : groupPoint * 2);
}

int32_t Creation::StepSkill(int32_t value, int32_t first, int32_t most, int32_t step, Purse& purse)
{
    const int32_t highest = std::max(first, most);
    // Upwards, the step is limited by the highest value and by what is left in the purse.
    const int32_t rise = std::min(highest - value, purse.Left);
    // Downwards, it is limited by the first value and by the room in the purse; this is zero or
    // negative when both are within bounds.
    const int32_t fall = std::max(first - value, purse.Left - purse.Size);
    // With value 20, first 15, most 60 and 3 left of 50, a step of 5 becomes 3 and gives 23. A
    // step of -10 becomes -5 and gives 15, with 8 left.
    const int32_t change = std::max(std::min(step, rise), fall);
    purse.Left -= change;
    return value + change;
}

// --- Chance ---

float Creation::Normal(float averageValue, float standardDeviation)
{
    auto random = Random::Fresh();
    const double distance = random.Value(), direction = random.Value();
    // The Box-Muller transform, which turns two even draws into one normal draw. Subtracting from
    // 1 keeps a draw of 0 out of the logarithm.
    const double drawn = std::sqrt(-2 * std::log(1 - distance)) * std::sin(2 * std::numbers::pi * direction);
    return static_cast<float>(drawn) * standardDeviation + averageValue;
}

int32_t Creation::GetSingleNumner()
{
    while (true) {
        // Rounds to a whole number, then cuts down to a multiple of five: 47.3 becomes 47 and then
        // 45.
        const int32_t drawn = static_cast<int32_t>(std::nearbyint(Normal(42.5f, 15.5f))) / 5 * 5;
        // Values outside are drawn again instead of clamped, so they do not pile up at 15 and 90.
        if (IsBetween(drawn, 15, 90))
            return drawn;
    }
}

std::vector<Ref<sheets::RoleSpecialitySheet>> Creation::DrawSpecialities(size_t count, Random& random)
{
    auto& table = Tables().RoleSpecialitySheet;
    std::vector<Ref<sheets::RoleSpecialitySheet>> all(table.begin(), table.end()), drawn;
    // May end with fewer than `count` if the table runs out of rows that fit together.
    while (drawn.size() < count && !all.empty()) {
        const auto place = all.begin() + random.Range(0, static_cast<int32_t>(all.size()));
        const auto row = *place;
        // The row leaves the pool whether it fits or not, so the loop comes to an end.
        all.erase(place);
        // Exclusion is checked both ways, since it may be noted in only one of the two rows.
        const bool isFitting = std::ranges::none_of(drawn, [&](auto& other) {
            return other->Id == row->Id || other->Id == row->MutuallyExclusive || other->MutuallyExclusive == row->Id;
        });
        if (isFitting)
            drawn.push_back(row);
    }
    return drawn;
}

// An id listed more than once has more chances to be drawn but gives one item at most. For 7, 7, 9
// the draws 7, 7, 9 use all three tries and give two items.
Creation::ItemDraw Creation::DrawItems(const std::vector<std::string>& ids, size_t most, Random& random)
{
    ItemDraw draw;
    std::vector<int32_t> candidates;
    for (auto& id : ids)
        if (!id.empty())
            candidates.push_back(ParseInt(id));
    // A kind that was drawn before spends the try.
    for (size_t tries = candidates.size(); tries > 0 && !candidates.empty() && draw.Items.size() < most; --tries) {
        const auto place = candidates.begin() + random.Range(0, static_cast<int32_t>(candidates.size()));
        const int32_t id = *place;
        auto item = ResManager::Instance()->BattleItemFactory->GetData(id);
        if (!item) {
            // An id without item data ends the drawing; the caller gets it in Missing, together
            // with the items drawn so far.
            draw.Missing = id;
            break;
        }
        if (std::ranges::any_of(draw.Items, [id](auto& other) { return other->Id == id; }))
            continue;
        draw.Items.push_back(item);
        // Removes a single copy of the id; any others stay and can still use up a try.
        candidates.erase(std::ranges::find(candidates, id));
    }
    return draw;
}
