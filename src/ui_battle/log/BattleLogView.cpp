/*
 * Shows the fight's log one page at a time, with a row of buttons that each stand for a round and
 * wave. A button holds just these two numbers; a tap hands them to the panel's LogView, which
 * looks up the page in the fight's LogRecorder, marks the matching button and writes the text.
 * Opening the view takes the same path with numbers of its own choice. Buttons come in through
 * AddLogButtonElement and stay in the list.
 */
#include "ui_battle/log/BattleLogView.h"

#include "battle/fight/BattleFightContent.h"
#include "core/helpers/BattleHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "services/LocalizationManager.h"
#include "services/OnTap.h"
#include "ui_battle/UIBattlePanel.h"

#include <algorithm>

REGISTER_CLASS(BattleLogChooseButtonElement);
REGISTER_CLASS(BattleLogView);

// --- The button of a round ---

void BattleLogChooseButtonElement::Describe(Fields& f)
{
    Component::Describe(f);
    BIND_ALL("", Image_Selected, Text_RoundInfo, Button_ShowLog);
}

void BattleLogChooseButtonElement::Install()
{
    SetSelectState(false);
    // The button comes from a pool, so a listener from an earlier use has to go, or one tap would
    // be answered twice.
    Button_ShowLog->OnClick.RemoveAll();
    // Round and Wave are read at the tap, not now, which is why SetButtonText may follow Install.
    Button_ShowLog->OnClick.Add(
        [self = Weak(this)] { UIBattlePanel::Instance()->LogView->OnClickLogElementButton(self->Round, self->Wave); });
}

void BattleLogChooseButtonElement::SetButtonText(int32_t round, int32_t wave)
{
    Round = round;
    Wave = wave;
    Text_RoundInfo->SetContent(Localized("ui_battlepanel_round") + " " + ToText(round) + "\n" +
                               Localized("ui_battlepanel_wave") + " " + ToText(wave));
}

void BattleLogChooseButtonElement::SetSelectState(bool select)
{
    Selected = select;
    Image_Selected->Owner()->SetActive(select);
}

// --- The log ---

void BattleLogView::Describe(Fields& f)
{
    Component::Describe(f);
    BIND_ALL("", Button_CloseBattleLog, Trans_LogButtonScroll, ScrollView_BattleLog);
    f.Bind("ScrollView_BattleLog/Viewport/BattleLogRoot/Text_BattleLog", Text_BattleLog);
}

void BattleLogView::OnCreated() { OnTap(Button_CloseBattleLog, this, &BattleLogView::HideBattleLog); }

void BattleLogView::AddLogButtonElement(const Ref<BattleLogData>& data)
{
    auto button = UIBattlePanel::Instance()->Pool_LogButtonChooseElement->Alloc<BattleLogChooseButtonElement>();
    button->Install();
    button->SetButtonText(data->Round, data->Wave);
    _logButtonElement.push_back(button);
}

void BattleLogView::ShowBattleLog()
{
    auto fight = BattleHelper::FightContent();
    if (Owner()->IsActive() || !fight)
        return;
    Forget(UIBattlePanel::Instance()->SwitchToSelection(EShowType::None));
    // While the player chooses, nothing has happened in his round yet.
    auto& pages = fight->LogRecorder->LogList;
    // Searches from the end for a page with text: if the pages of rounds 1 and 2 have some and
    // that of round 3 is still empty, round 2 opens. If none has text, the current round and wave
    // are used.
    const auto told = std::find_if(pages.rbegin(), pages.rend(), [](auto& page) { return !page->LogContent.empty(); });
    if (told != pages.rend())
        OnClickLogElementButton((*told)->Round, (*told)->Wave);
    else
        OnClickLogElementButton(fight->Round, fight->CurWave);
    Owner()->SetActive(true);
    Layout::Rebuild(Trans_LogButtonScroll->Owner()); // its rows came while nobody saw it
    // This is the end of the list, where the buttons added last stand. It has to follow the
    // rebuild, since the position is relative to the size of the content.
    Trans_LogButtonScroll->SetNormalizedPosition({0, 0});
}

void BattleLogView::HideBattleLog() { Owner()->SetActive(false); }

void BattleLogView::OnClickLogElementButton(int32_t round, int32_t wave)
{
    auto fight = BattleHelper::FightContent();
    if (!fight || !fight->LogRecorder)
        return;
    auto& pages = fight->LogRecorder->LogList;
    auto page = std::ranges::find_if(pages, [&](auto& page) { return page->Round == round && page->Wave == wave; });
    // Without such a page the earlier text and mark both stay, so they still fit each other.
    if (page == pages.end())
        return;
    for (auto& button : _logButtonElement)
        button->SetSelectState(button->Round == round && button->Wave == wave);
    Text_BattleLog->SetContent((*page)->LogContent);
    ScrollView_BattleLog->BeginAtTop();
}
