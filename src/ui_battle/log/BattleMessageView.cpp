/*
 * Writes the fight's messages letter by letter and waits for a tap after each page.
 * UpdateBattleMessageAfterActionEnd lets its callers in one after another and gives the log to
 * Tell, which puts together up to two pages; ShowPage has Write put one on the sheet and then
 * waits for the reader. Write and ShowPage share the panel's ClickNext and reset it before they
 * watch it, so that one tap does one thing. New text goes below the old until
 * ClearBattleMessageText empties the sheet.
 */
#include "ui_battle/log/BattleMessageView.h"

#include "battle/fight/BattleFightContent.h"
#include "core/config/BattleConfig.h"
#include "core/helpers/BattleHelper.h"
#include "engine/data/Classes.h"
#include "engine/motion/Tween.h"
#include "engine/text/Markup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/widgets/ScrollWidgets.h"
#include "ui_battle/BattleRoleView.h"
#include "ui_battle/UIBattlePanel.h"

REGISTER_CLASS(BattleMessageView);

void BattleMessageView::Describe(Fields& f)
{
    Component::Describe(f);
    const std::string scroll = "ScrollView_BattleMessage", content = scroll + "/Viewport/Rect_Vertical";
    f.Bind(scroll, ScrollView_BattleMessage);
    f.Bind(content + "/Text_BattleMessageText", Text_BattleMessageText);
    f.Bind(content + "/Text_BattleMessageText/Text_BattleMessageText_Base", Text_BattleMessageText_Base);
    f.Bind("Image_Continue", Image_Continue);
}

void BattleMessageView::OnCreated()
{
    auto touches = ScrollView_BattleMessage->Owner()->Get<ScrollViewEventControl>();
    if (touches)
        touches->ClickEvent.Add([](auto&) { UIBattlePanel::Instance()->Continue(); });
}

// Write takes the text that stands here as its start, so after this the next message begins at the
// top, without the pause for scrolling.
void BattleMessageView::ClearBattleMessageText()
{
    Text_BattleMessageText->SetContent("");
    Text_BattleMessageText_Base->SetContent("");
    Owner()->Get<Image>()->SetEnabled(false); // an empty sheet would only hide people's feet
}

void BattleMessageView::HideContinue() { Image_Continue->Owner()->SetActive(false); }

// Takes off one comma at most, wide or plain: "a,," becomes "a,". The size of the comma that
// matched is cut, as the wide one has more than one byte.
static std::string WithoutLastComma(std::string text)
{
    for (std::string_view comma : {"，", ","})
        if (text.ends_with(comma))
            return text.substr(0, text.size() - comma.size());
    return text;
}

Task<> BattleMessageView::UpdateBattleMessageAfterActionEnd()
{
    auto fight = BattleHelper::FightContent();
    auto log = fight ? fight->LogRecorder : nullptr;
    if (!log || !log->HaveLogMessage())
        co_return;
    // Calls can overlap while a page waits for a tap. Each takes a number and waits for it, so
    // that two never write on the sheet together.
    const uint32_t turn = _turns.Join();
    co_await _turns.Comes(turn);
    // Asked again because the caller before may have told and cleared everything during the wait.
    if (log->HaveLogMessage())
        co_await Tell(log);
    // Reached also when nothing was left to tell, so that the next in line gets its turn.
    _turns.Leave(turn);
}

Task<> BattleMessageView::Tell(Ref<BattleLogRecorder> log)
{
    auto panel = UIBattlePanel::Instance();
    // States can have something to tell at any time. A page about somebody gives way by itself.
    const bool isHidden = !Owner()->IsActive() && !panel->RoleView->IsOpen();
    if (isHidden)
        Owner()->SetActive(true);
    const UIBattlePanel::TapWait wait(panel, false);

    // Has to come before ActionResultString is read, and the result has to be added before the
    // final string is put together.
    log->UpdateActionResultMessage();
    if (!log->ActionResultString.empty())
        log->AddActionStringToLogString(log->ActionResultString);
    log->UpdateFinalBattleMessageString();
    co_await ShowPage(log->BattleMessageString);
    // Cleared once the page is read and before the states add theirs, which gives them a page of
    // their own.
    log->ClearBattleMessageList();

    if (!log->BuffMessage.empty()) {
        for (auto& message : log->BuffMessage)
            if (!message.Content.empty())
                log->AddActionStringToLogString(message.Content);
        log->UpdateFinalBattleMessageString();
        // The messages of the states are strung together, so the last may end in a comma with
        // nothing after it.
        co_await ShowPage(WithoutLastComma(log->BattleMessageString));
        log->ClearBattleMessageList();
    }
    // Hides the view only if it was shown for this; one that was open before stays open.
    if (isHidden)
        Owner()->SetActive(false);
}

Task<> BattleMessageView::ShowPage(std::string message)
{
    if (message.empty())
        co_return; // an action may leave nothing but states to tell, on a page of their own
    auto panel = UIBattlePanel::Instance();
    co_await Write(std::move(message));
    Image_Continue->Owner()->SetActive(true);
    // The tap that cut the writing short has set this. Without the reset it would also turn the
    // page, before the player could read it.
    panel->ClickNext = false;
    co_await Until([panel] { return panel->ClickNext; }, Wait::AtEndOfFrame);
    HideContinue();
}

// Below what stands there already. A tap writes the rest at once.
Task<> BattleMessageView::Write(std::string message)
{
    auto panel = UIBattlePanel::Instance();
    std::string before = Text_BattleMessageText_Base->Content();
    if (!before.empty())
        before += "\n";
    // Where the new letters begin. If 40 visible characters stand there already, they stay in
    // sight and writing goes on from the 41st.
    const size_t first = CountVisible(before);
    Owner()->Get<Image>()->SetEnabled(true);
    // The whole text goes in at once, so the page has its final size before the first letter shows
    // and doesn't grow during the writing.
    Text_BattleMessageText->SetContent(before + message);
    Text_BattleMessageText_Base->SetContent(before + message);
    Text_BattleMessageText_Base->VisibleCharacters = first;
    if (first > 0) {
        // The scrolling takes 0.3 seconds and the wait 0.4, so the writing starts when the page
        // has come to rest.
        ScrollToEnd(0.3f);
        co_await Seconds(0.4f);
    }
    // Drops a tap made during the scrolling, which would otherwise skip the writing at its start.
    panel->ClickNext = false;
    co_await Text_BattleMessageText_Base->Write(BattleConfig::Instance()->BattleMessageSpeed, first,
                                                [panel] { return panel->ClickNext; });
    ScrollToEnd(0.1f);
}

void BattleMessageView::ScrollToEnd(float seconds)
{
    Tweens::Change(ScrollView_BattleMessage.Lock(), &ScrollView::NormalizedPosition, &ScrollView::SetNormalizedPosition,
                   {0, 0}, seconds);
}
