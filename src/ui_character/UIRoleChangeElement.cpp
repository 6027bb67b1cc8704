/*
 * Fills one row of the change message. Refesh sorts the change by its type: a ValueChange gets its
 * words trimmed and its old and new number shown with an arrow, while anything else stands as
 * words alone beside an icon. Both ways set every part of the row, because a row comes from a pool
 * and may still show an earlier change.
 */
#include "ui_character/UIRoleChangeElement.h"

#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/ui/Text.h"
#include "model/records/ChangeInfoData.h"
#include "services/LocalizationManager.h"
#include "ui/widgets/UIImageSwitch.h"

#include <cctype>

REGISTER_CLASS(UIRoleChangeElement);

// Nobody outside needs to know of dice: "1D3" is shown as "1-3".
static std::string WithoutDice(std::string text)
{
    auto isDigit = [&](size_t at) { return std::isdigit(static_cast<unsigned char>(text[at])) != 0; };
    // Starting at 1 and stopping one short keeps both neighbours inside the text, even if it is
    // empty or a single letter.
    for (size_t i = 1; i + 1 < text.size(); ++i)
        if ((text[i] == 'D' || text[i] == 'd') && isDigit(i - 1) && isDigit(i + 1))
            text[i] = '-';
    return text;
}

// "Luck falls [1D3]=2" and "Luck falls 2" are shown as "Luck falls by 2", and "Luck falls ·-1D3" as "Luck falls".
static std::string InWords(const std::string& text)
{
    if (const auto dice = text.find(" ·"); dice != text.npos)
        return text.substr(0, dice);
    // For a text of digits alone find_last_not_of gives npos, and adding 1 wraps to 0: words is
    // empty and the text comes back whole.
    const auto end = text.find_last_not_of("0123456789") + 1;
    std::string words = text.substr(0, end);
    const std::string amount = text.substr(end);
    if (words.ends_with("]="))
        words = words.substr(0, words.rfind('['));
    if (amount.empty() || !words.ends_with(' '))
        return WithoutDice(text);
    return words + Format(Localized("ui_changepanel_by"), amount);
}

void UIRoleChangeElement::Refesh(const Ref<BaseChangeData>& changeData)
{
    auto value = Cast<ValueChange>(changeData);
    Text_InfoText->SetContent(value ? InWords(changeData->DecStr) : WithoutDice(changeData->DecStr));
    if (value)
        return ShowValues(value->UpVaule, value->NextVaule);
    auto item = Cast<ItemChange>(changeData);
    ShowText(item ? Item : changeData->Type == EChangeType::Clue ? Clue : Gain, item && item->IsDestory);
}

// Words that stand alone take the place of the numbers, too.
static void LeaveRoom(const Weak<Text>& words, float forNumbers)
{
    auto rect = words->Owner()->Rect();
    // Half of the narrowing goes into the shift, so with a centred pivot the left edge stays: for
    // 84 the size is -132 and the position -30, for 0 they are -48 and 12.
    rect->SetSizeDelta({-48 - forNumbers, 0});
    rect->SetAnchoredPosition({12 - forNumbers / 2, 0});
}

void UIRoleChangeElement::ShowText(EIcon icon, bool isLoss)
{
    LeaveRoom(Text_InfoText, 0);
    Image_ChangeIconImg->SetImage(icon);
    Image_InfoImgBg->SetImage(isLoss);
    Image_ArrowImg->SetActive(false);
    Text_VauleChangeLeft->SetContent("");
    Text_VauleChangeRight->SetContent("");
}

void UIRoleChangeElement::ShowValues(int32_t before, int32_t after)
{
    // Equal values count as a gain.
    const bool isLoss = after < before;
    Image_ChangeIconImg->SetImage(isLoss ? Loss : Gain);
    Image_InfoImgBg->SetImage(isLoss);
    Image_ArrowImg->SetActive(true);
    LeaveRoom(Text_InfoText, 84);
    Text_VauleChangeLeft->SetContent(ToText(before));
    Text_VauleChangeRight->SetContent(ToText(after));
}

void UIRoleChangeElement::Describe(Fields& f)
{
    Component::Describe(f);
    BIND_ALL("Content/", Image_InfoImgBg, Image_ChangeIconImg, Text_InfoText, Text_VauleChangeLeft, Image_ArrowImg,
             Text_VauleChangeRight);
}
