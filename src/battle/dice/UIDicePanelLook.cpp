/*
 * Turns the state of a check into texts, colours and pointer angles. ShowCheck lays out title,
 * marks and borders once per opening; ShowTumbling then runs per frame until ShowDigits replaces
 * its digits, and ShowOutcome ends a throw with the verdict, the sound and the offer of another
 * try. IsHidden tells for one side, and IsDark for the whole check, what must stay secret.
 * ShowArcs, ShowOutcome and ShowAgain read what Settle has stored, so Settle must run before them.
 */
#include "battle/dice/BattleDiceHelper.h"
#include "battle/dice/UIDicePanel.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "engine/base/Noise.h"
#include "engine/data/Fields.h"
#include "engine/motion/Animator.h"
#include "engine/task/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "model/roles/DiceValueData.h"
#include "model/roles/HeroRoleData.h"
#include "services/AudioManager.h"
#include "services/LocalizationManager.h"

#include <cmath>
#include <numbers>

// What the dice panel shows of a roll. Nothing here decides anything.

namespace {

constexpr Color Lamp{1, 0.83f, 0.54f, 1}, Danger{0.72f, 0.2f, 0.17f, 1}, Paper{1, 1, 1, 1}, Gray{0.3f, 0.27f, 0.23f, 1};
// Dice that the others have replaced take their colour.
constexpr Color RewardPaper{1, 0.86f, 0.58f, 1}, PenaltyPaper{0.93f, 0.62f, 0.55f, 1};
constexpr Color GreatSuccessArc{1, 0.83f, 0.54f, 1}, HardSuccessArc{0.93f, 0.7f, 0.42f, 1},
    SuccessArc{0.8f, 0.56f, 0.31f, 1}, FailArc{0.42f, 0.34f, 0.27f, 1}, GreatFailArc{0.62f, 0.15f, 0.15f, 1};
constexpr float PointersRestAt = 138;
// Around the dial, while nobody knows the outcome.
constexpr float FaintGlow = 0.3f;
// Between the dial's middle and the words beside it.
constexpr float WordsRadius = 116;

bool IsSingleDark(EDiceShowType type)
{
    // Relies on the order of the enum: a value placed between these two counts as dark as well.
    return type >= EDiceShowType::DarkDiceNone && type <= EDiceShowType::DarkNotBigAll;
}

// Nobody learns the outcome, even if he sees one side of it.
bool IsDark(EDiceShowType type) { return type == EDiceShowType::DarkSkill || IsSingleDark(type); }

Vec2 Towards(float angle)
{
    // 0 degrees is up and the angle grows counterclockwise: 0 gives (0, 1), 90 gives (-1, 0).
    const float radians = angle * std::numbers::pi_v<float> / 180;
    return {-std::sin(radians), std::cos(radians)};
}

void SetArc(const Weak<Image>& image, DiceDial::Arc arc, bool isShown = true)
{
    // An arc without width is switched off; one of 90 degrees fills a quarter of the ring,
    // starting at its From angle.
    image->Owner()->SetActive(isShown && arc.Width() > 0);
    image->Trans()->SetLocalAngles({0, 0, arc.From});
    image->FillAmount = arc.Width() / 360;
}

void Turn(const Weak<RectTransform>& pointer, float angle, float seconds)
{
    Tweens::Change(pointer.Lock(), &Transform::LocalAngles, &Transform::SetLocalAngles, {0, 0, angle}, seconds)
        ->Ease(EEase::Linear);
}

void Glow(const Weak<Image>& image, float strength)
{
    Tweens::Change(image.Lock(), &Graphic::Alpha, &Graphic::SetAlpha, strength, 0.3f);
}

std::string NumberText(bool isKnown, bool isThere, int32_t number)
{
    // Not known wins over not there, so a hidden side doesn't betray which borders it lacks.
    return !isKnown ? "??" : isThere ? ToText(number) : "";
}

} // namespace

void UIDicePanel::Side::Bind(Fields& f, const std::string& name)
{
    // With "Left" this gives Anim_Content/Trans_CheckDiceContent/Trans_DiceLeft; the prefab must
    // name the parts of both sides alike but for that word.
    const std::string dice = "Anim_Content/Trans_CheckDiceContent/Trans_Dice" + name;
    const std::string frame = "Anim_Content/Trans_DiceCheckFrame/";
    f.Bind(dice, Trans_Dice);
    f.Bind(dice + "/Image_Ten", Image_Ten);
    f.Bind(dice + "/Image_Ten/Text_Ten", Text_Ten);
    f.Bind(dice + "/Image_One", Image_One);
    f.Bind(dice + "/Image_One/Text_One", Text_One);
    f.Bind(dice + "/Text_Name", Text_Name);
    f.Bind(frame + "Trans_Pointer" + name, Trans_Pointer);
    f.Bind(frame + "Trans_Mark" + name, Trans_Mark);
    f.Bind(frame + "Text_Mark" + name, Text_Mark);
    f.Bind("Anim_Content/Trans_" + name + "Reward/Pool_RewardDice" + name, Pool_RewardDice);
}

void UIDicePanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    f("RotaTime", RotaTime, Authored | Copied);
    f("ContestPlace", ContestPlace, Authored | Copied);
    f("ResultPlace", ResultPlace, Authored | Copied);
    f("ContestResultPlace", ContestResultPlace, Authored | Copied);
    _sides[0].Bind(f, "Left");
    _sides[1].Bind(f, "Right");
    BIND_ALL("", Trans_Mask, Anim_Content);
    f.Bind("Anim_Content/Trans_DiceCheckBg/Image_Glow", Image_Glow);
    BIND_ALL("Anim_Content/Trans_DiceCheckFrame/", Image_GreatSuccess, Image_HardSuccess, Image_Success, Image_Fail,
             Image_GreatFail, Text_MaxCountLeftOne, Text_MinCountRightOne, Text_MaxCountLeftTwo, Text_MinCountRightTwo,
             Text_HardCount);
    BIND_ALL("Anim_Content/Trans_CheckInfoContent/", Text_Title, Text_Difficulty, Trans_Result);
    BIND_ALL("Anim_Content/Trans_CheckInfoContent/Trans_Result/", Text_Result, Text_Outcome);
    BIND_ALL("Anim_Content/Trans_CheckInfoContent/", Text_SanSuccess, Text_SanFail);
    f.Bind("Anim_Content/Trans_ButtonContent", Trans_ButtonContent);
    f.Bind("Anim_Content/Trans_ButtonContent/Button_Again", Button_Again);
    f.Bind("Anim_Content/Trans_ButtonContent/Button_Again/Text_Again", Text_Again);
    f.Bind("Anim_Content/Trans_ButtonContent/Button_Continue", Button_Continue);
}

// --- The check ---

void UIDicePanel::SetSanCheckText(const std::string& sucCheckText, const std::string& failCheckText)
{
    // Must be called before Roll: ShowCheck reads the flag to swap the difficulty for the two
    // losses, and Close clears it.
    _isSanCheck = true;
    const auto price = DiceValueData(sucCheckText).GetShowValueString();
    Text_SanSuccess->SetContent(price == "0" ? Localized("common_sancheck_success_free")
                                             : Format(Localized("common_sancheck_success"), price));
    Text_SanFail->SetContent(Format(Localized("common_sancheck_fail"), DiceValueData(failCheckText).GetShowValueString()));
}

void UIDicePanel::CleanSanCheckText()
{
    // Clears the words only; _isSanCheck stays until Close or RollSkill resets it.
    Text_SanSuccess->SetContent("");
    Text_SanFail->SetContent("");
}

// The single dark types hide either side. In DarkSkill, None hides both, LeftDark the left one and
// RightDark the right one. The address tells which side is meant, so a copy of the left side would
// be taken for the right.
bool UIDicePanel::IsHidden(const Side& side) const
{
    if (_panelType != EDiceShowType::DarkSkill)
        return IsSingleDark(_panelType);
    const bool isLeft = &side == &_sides[0];
    return _darkType == EDarkType::None || _darkType == (isLeft ? EDarkType::LeftDark : EDarkType::RightDark);
}

void UIDicePanel::ShowCheck()
{
    const bool isDark = IsHidden(_sides[0]) && (!IsContest() || IsHidden(_sides[1]));
    const std::string name = _sides[0].Data.TypeName;
    if (isDark)
        Text_Title->SetContent("????");
    else if (IsContest())
        Text_Title->SetContent(name + Localized("ui_dicepanel_combat_des_key") + _sides[1].Data.TypeName);
    else
        Text_Title->SetContent(Format(Localized("map_common_dice_jianding"), name));

    // Success is the plain demand and needs no line of its own; a sanity check shows its two
    // losses instead.
    const bool hasDifficulty = !IsContest() && !isDark && !_isSanCheck && _checkDiff != EDiceResult::Success;
    Text_Difficulty->Owner()->SetActive(hasDifficulty);
    if (hasDifficulty)
        Text_Difficulty->SetContent(
            Format(Localized("common_jiaohu_jiandingnandu"), BattleHelper::GetLocalization(_checkDiff)));
    Text_SanSuccess->Owner()->SetActive(_isSanCheck);
    Text_SanFail->Owner()->SetActive(_isSanCheck);

    _sides[0].Trans_Dice->SetAnchoredPosition(IsContest() ? ContestPlace : Vec2{});
    _sides[1].Trans_Dice->SetAnchoredPosition({-ContestPlace.X, ContestPlace.Y});
    _sides[1].Trans_Dice->Owner()->SetActive(IsContest());
    _sides[1].Trans_Pointer->Owner()->SetActive(IsContest());
    Trans_Result->SetAnchoredPosition(IsContest() ? ContestResultPlace : ResultPlace);
    // Both sides, not only those who roll, so that the right mark of an earlier contest vanishes
    // in a single check.
    for (auto& side : _sides)
        ShowMark(side);
    ShowBorders();
    Trans_Mask->SetActive(true);
    Anim_Content->Owner()->SetActive(true);
    auto group = Anim_Content->Owner()->Get<CanvasGroup>();
    group->Alpha = 0;
    Tweens::Change(group, &CanvasGroup::Alpha, 1, 0.2f);
}

// A single check has its words beside the mark; in a contest they stand under the dice, where both have room.
void UIDicePanel::ShowMark(Side& side)
{
    const bool isShown = !IsHidden(side) && (IsContest() || &side == &_sides[0]);
    const std::string words = side.Data.TypeName + " " + ToText(side.Data.CheckVaule);
    side.Text_Name->SetContent(IsContest() && isShown ? words : "");
    side.Text_Mark->Owner()->SetActive(isShown && !IsContest());
    side.Trans_Mark->Owner()->SetActive(isShown);
    if (!isShown)
        return;
    const float angle = side.Dial.ValueAngle();
    side.Trans_Mark->SetLocalAngles({0, 0, angle});
    // The words must be set before their width is measured. They sit 116 from the middle and move
    // out by up to half their width: at 90 degrees a width of 40 gives x = -116 - 20 = -136, at 0
    // degrees nothing is added.
    side.Text_Mark->SetContent(words);
    const Vec2 way = Towards(angle);
    const Vec2 place = way * WordsRadius + Vec2{way.X * side.Text_Mark->PreferredWidth() / 2, 0};
    side.Text_Mark->Rect()->SetAnchoredPosition(place);
}

// The numbers where arcs end. A contest has them from whomever one can see.
void UIDicePanel::ShowBorders()
{
    const auto& side = IsContest() && IsHidden(_sides[0]) ? _sides[1] : _sides[0];
    const auto& dial = side.Dial;
    const bool isKnown = !IsHidden(side);
    Text_MaxCountLeftOne->SetContent(NumberText(isKnown, dial.HasGreatFail(), 100));
    Text_MinCountRightOne->SetContent(NumberText(isKnown, dial.HasGreatSuccess(), 1));
    Text_MaxCountLeftTwo->SetContent(NumberText(isKnown, true, dial.LastFail()));
    Text_MinCountRightTwo->SetContent(NumberText(isKnown, true, dial.FirstMiddle()));
    // In a single check this stays blank even when the roll is hidden, since only a contest has
    // this border.
    Text_HardCount->SetContent(NumberText(isKnown || !IsContest(), IsContest(), dial.FirstSuccess()));

    // A hidden value puts the border at 0, so the arcs don't give it away. Success and fail share
    // the border and meet there; if one has no room left, SetArc hides it.
    const float border = isKnown ? dial.ValueAngle() : 0;
    SetArc(Image_GreatSuccess, DiceDial::GreatSuccess);
    SetArc(Image_HardSuccess, DiceDial::HardSuccess, IsContest());
    SetArc(Image_Success, {dial.MiddleArc().From, border});
    SetArc(Image_Fail, {border, dial.MiddleArc().To});
    SetArc(Image_GreatFail, DiceDial::GreatFail);
}

// --- The roll ---

// "0" "0" is a hundred.
void UIDicePanel::ShowDigits(const Side& side)
{
    const bool isHidden = IsHidden(side);
    // The last two digits: 7 shows "0" "7", 64 shows "6" "4", and for 100 the tens are 100 / 10 %
    // 10 = 0.
    side.Text_Ten->SetContent(isHidden ? "?" : ToText(side.Kept / 10 % 10));
    side.Text_One->SetContent(isHidden ? "?" : ToText(side.Kept % 10));
    // Compares values, so an extra die that equals the first leaves the digits in their plain
    // colour.
    const bool isReplaced = !isHidden && side.Kept != side.FirstDie;
    for (auto& die : {side.Image_Ten, side.Image_One})
        die->Color = !isReplaced ? Paper : side.ExtraDice > 0 ? RewardPaper : PenaltyPaper;
}

void UIDicePanel::ShowTumbling()
{
    // The digits change about 18 times a second. 7 and 3 share no factor with 10, so either digit
    // passes through all ten values before it repeats: steps 0, 1 and 2 show 38, 01 and 74.
    const auto step = static_cast<int32_t>(Time::Now() * 18);
    for (auto& side : Rollers()) {
        side.Text_Ten->SetContent(ToText((step * 7 + 3) % 10));
        side.Text_One->SetContent(ToText((step * 3 + 8) % 10));
    }
}

void UIDicePanel::TurnPointersBack()
{
    // Both sides, because the right pointer may still stand where an earlier contest left it. At
    // 138 - 180 = -42 it points the same way as the left one at 138.
    for (auto& side : _sides) {
        const float turned = &side == &_sides[1] ? 180 : 0;
        Turn(side.Trans_Pointer, PointersRestAt - turned, 0);
        for (auto& die : {side.Image_Ten, side.Image_One})
            die->Color = Paper;
    }
    Glow(Image_Glow, FaintGlow);
}

// The right pointer is drawn hanging down.
void UIDicePanel::TurnPointers()
{
    // A hidden side's pointer stays at rest, since its angle would tell the roll. With extra dice
    // this runs twice, for the first die and again for the kept one.
    for (auto& side : Rollers())
        if (!IsHidden(side))
            Turn(side.Trans_Pointer, side.Dial.AngleOf(side.Kept, side.Result) - (&side == &_sides[1] ? 180 : 0), RotaTime);
}

void UIDicePanel::ShowArcs(bool isOver)
{
    struct
    {
        const Weak<Image>& Arc;
        EDiceResult Result;
        Color Own;
        bool IsThere;
    } arcs[] = {
        {Image_GreatSuccess, EDiceResult::GreatSuccess, GreatSuccessArc, _sides[0].Dial.HasGreatSuccess()},
        {Image_HardSuccess, EDiceResult::DiffSuc, HardSuccessArc, true},
        {Image_Success, EDiceResult::Success, SuccessArc, true},
        {Image_Fail, EDiceResult::Fail, FailArc, true},
        {Image_GreatFail, EDiceResult::GreatFail, GreatFailArc, _sides[0].Dial.HasGreatFail()},
    };
    const bool isWon = IsContest() ? IsCombatVec : IsCheckVec;
    for (auto& [arc, result, own, isThere] : arcs) {
        // Dark checks stay gray throughout, even in a contest where one side is seen. Otherwise
        // the arc of the result is lit by the verdict: a plain success where a hard one was asked
        // gets Danger.
        if (IsDark(_panelType) || !isThere)
            arc->Color = Gray;
        else if (!isOver)
            arc->Color = own;
        else
            arc->Color = result != CurrentResult ? Gray : isWon ? Lamp : Danger;
    }
}

// --- The outcome ---

// A tie is heard as what it is: lost.
static AudioClipData SoundFxConfig::* SoundOf(EDiceResult result, bool isWon)
{
    // The great sounds need both the result and the verdict: a great success that only ties plays
    // Roll_Fail.
    if (isWon)
        return result == EDiceResult::GreatSuccess ? &SoundFxConfig::Roll_GreatSuccess : &SoundFxConfig::Roll_Success;
    return result == EDiceResult::GreatFail ? &SoundFxConfig::Roll_GreatFail : &SoundFxConfig::Roll_Fail;
}

void UIDicePanel::ShowOutcome()
{
    const bool isDark = IsDark(_panelType);
    const bool isWon = IsContest() ? IsCombatVec : IsCheckVec;
    const std::string word = Localized(isWon ? "common_dicecheck_success" : "common_dicecheck_fail");
    std::string outcome = BattleHelper::GetLocalization(CurrentResult);
    if (IsContest())
        outcome += " – " + BattleHelper::GetLocalization(DefResult);
    Text_Result->SetContent(isDark ? "??" : word);
    // Only where it says more: a great success, or a plain one that wasn't enough.
    const bool hasMore = !isDark && outcome != word;
    Text_Outcome->SetContent(hasMore ? outcome : "");
    Text_Result->Rect()->SetAnchoredPosition({0, hasMore ? 7.f : 1.f});
    Trans_Result->Owner()->SetActive(true);
    ShowArcs(true);
    // A dark check keeps the faint glow and makes no sound, as either would tell the verdict.
    Glow(Image_Glow, isDark ? FaintGlow : isWon ? 0.75f : 0.05f);
    if (!isDark)
        AudioManager::PlayFx(SoundOf(CurrentResult, isWon));
    // Comes before the buttons appear, so that _consumeMode fits this throw when one of them can
    // be tapped.
    ShowAgain();
    Trans_ButtonContent->SetActive(true);
}

void UIDicePanel::ShowAgain()
{
    auto hero = BattleHelper::HeroData();
    const int32_t luck = hero ? hero->Attribute.Luck() : 0;
    // A dark check counts as not won here, so that the offer of another try doesn't reveal a
    // success.
    const bool isKnown = !IsDark(_panelType);
    // Nobody throws a success away by one tap too many.
    const bool isWon = isKnown && (IsContest() ? IsCombatVec : IsCheckVec);
    // Luck must exceed the price, not just meet it: at a price of 2, luck 2 is refused and luck 3
    // is offered as 3 to 1. ThrowAgain goes by the mode set here.
    _consumeMode = !_isLoopRoll || isWon  ? EConsumeMode::NotLoop
                   : luck > _againConsume ? EConsumeMode::None
                                          : EConsumeMode::NotLuck;
    const bool isOffered = _consumeMode == EConsumeMode::None;
    Button_Again->SetInteractable(isOffered);
    // Only the picture is made invisible; Text_Again is a child of the button and must still show
    // why there is no offer.
    Button_Again->Owner()->Get<Image>()->SetAlpha(isOffered ? 1 : 0);
    const bool isTie = isKnown && IsContest() && BattleHelper::GetLevel(CurrentResult) == BattleHelper::GetLevel(DefResult);
    std::string words;
    // A tie is named before missing luck, and after a visible win the text stays empty.
    if (isOffered)
        words = Format(Localized("ui_dicepanel_again_tips_key"), luck, luck - _againConsume);
    else if (isTie)
        words = Localized("ui_dicepanel_tie");
    else if (!isWon)
        words = Localized(_isLoopRoll ? "ui_dicepanel_again_luck_insufficient" : "ui_dicepanel_again_not_key");
    Text_Again->SetContent(words);
}
