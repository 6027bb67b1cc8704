/*
 * Reads the help topics from the sheet, lists them as pooled toggles and shows the pages of the
 * chosen one. ShowTopics rebuilds the list and switches a topic on; the callback of its toggle
 * leads to ShowPages, which copies the pages into _currentData. From there ShowPage draws the one
 * at _page, and Turn moves _page and draws again. DescribeHelp has to bind the widgets before the
 * rest can run.
 */
#include "core/config/SheetManager.h"
#include "core/helpers/GameHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "engine/base/Text.h"
#include "engine/files/Resources.h"
#include "engine/scene/RectTransform.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "services/LocalizationManager.h"
#include "services/OnTap.h"
#include "ui/settings/UIGameSetPanel.h"
#include "ui/settings/UIHelpToggleElement.h"
#include "ui/widgets/Elements.h"

// The tab of the settings that explains the game: topics on one side, their pages on the other.

void UIGameSetPanel::DescribeHelp(Fields& f)
{
    BIND_ALL("", Pool_Toggles, Pool_Points);
    const std::string help = "Anim_Content/Right/BG/Trans_GameHelp", list = help + "/Right/Medium/ScrollView_HelpButtons",
                      page = help + "/Left/BG/";
    f.Bind(help, Trans_GameHelp);
    f.Bind(list, ScrollView_HelpButtons);
    f.Bind(list + "/Rect_Viewport", Rect_Viewport);
    f.Bind(list + "/Rect_Viewport/ToggleGroup_Content", ToggleGroup_Content);
    BIND_ALL(help + "/Right/", Trans_ButtomArrow, Trans_TopArrow);
    f.Bind(page + "Top/Text_HelpTitle", Text_HelpTitle);
    f.Bind(page + "Medium/Image_Help", Image_Help);
    BIND_ALL(page + "Medium/Buttons/", Button_Left, Button_Right);
    f.Bind(page + "Medium/Explain/Text_Explain", Text_Explain);
}

void UIGameSetPanel::ListenToHelp()
{
    for (auto [button, pages] : {std::pair(Button_Left, -1), std::pair(Button_Right, 1)})
        OnTap(button, this, [pages](auto& panel) { panel.Turn(pages); });
    ScrollView_HelpButtons->OnChange.Add([self = Weak<UIGameSetPanel>(this)](Vec2) { self->ShowArrows(); });
}

// --- Topics ---

void UIGameSetPanel::ReadTopics()
{
    // Cleared before the sheet is looked for, so without a sheet there are no topics rather than
    // old ones.
    ExplainDictionary.Clear();
    auto tables = SheetManager::Instance()->MainSheet;
    if (!tables)
        return;
    for (auto& row : tables->HelpSystemSheet) {
        // The first empty row ends the table; rows behind it are not read.
        if (!row)
            break;
        std::vector<ToggleData> pages;
        for (auto& entry : row->SubCatalogueId) {
            // An entry is a picture and a text: "a|b" gives Picture "a" and Des "b". Whatever
            // doesn't split into exactly two parts is left out.
            auto parts = Split(entry, "|");
            if (parts.size() == 2)
                pages.push_back({.Des = parts[1], .Picture = parts[0]});
        }
        // A topic without a usable page isn't listed. Of two rows with the same CatalogueId, the
        // first one counts.
        if (!pages.empty() && !ExplainDictionary.Find(row->CatalogueId))
            ExplainDictionary[row->CatalogueId] = std::move(pages);
    }
}

void UIGameSetPanel::ShowTopics(int index)
{
    ReadTopics();
    // The rows go back to the pool before the list is cleared, as the list is what tells which
    // ones are in use.
    for (auto& topic : ListToggles)
        Pool_Toggles->Recycle(topic->Trans());
    ListToggles.clear();
    for (size_t i = 0; i < ExplainDictionary.Count(); ++i) {
        auto& [name, pages] = ExplainDictionary.EntryAt(i);
        auto topic = Pool_Toggles->Alloc<UIHelpToggleElement>(ToggleGroup_Content.Lock());
        if (!topic)
            return;
        // The row's own toggle keeps this callback, so it holds the row weakly; a strong reference
        // would be a cycle.
        topic->Install(name, pages, [self = Weak<UIGameSetPanel>(this), topic = Weak(topic)](bool isOn) {
            if (isOn)
                self->ShowPages(topic.Lock());
        });
        ListToggles.push_back(topic);
    }
    // Not silently: the change has to reach the callback above, which shows the pages. An index
    // outside the list, such as -1, leaves no topic chosen.
    if (index >= 0 && index < std::ssize(ListToggles))
        ListToggles[index]->Toggle_Self->SetOn(true);
    else
        ClearPage();
}

// Nobody has chosen a topic.
void UIGameSetPanel::ClearPage()
{
    ShowPoints(0);
    GameHelper::SetLocalization(Text_HelpTitle.Lock(), "ui_set_help_choose");
    GameHelper::SetLocalization(Text_Explain.Lock(), "");
    Image_Help->SetEnabled(false);
}

void UIGameSetPanel::ShowArrows()
{
    // Position 1 is the top and 0 the bottom. In a list taller than its viewport, 0.95 shows just
    // the bottom arrow, 0.5 shows both and 0.05 just the top one.
    const bool isLong = ToggleGroup_Content->Height() > Rect_Viewport->Height();
    const float position = ScrollView_HelpButtons->NormalizedPosition().Y;
    Trans_TopArrow->SetActive(isLong && position < 0.9f);
    Trans_ButtomArrow->SetActive(isLong && position > 0.1f);
}

// --- Pages ---

void UIGameSetPanel::ShowPages(const Ref<UIHelpToggleElement>& topic)
{
    if (topic->DataList.empty())
        return;
    _page = 0;
    // A copy, so turning pages doesn't depend on the row, which may be recycled.
    _currentData = topic->DataList;
    GameHelper::SetLocalization(Text_HelpTitle.Lock(), topic->Name);
    ShowPoints(_currentData.size());
    ShowPage();
}

// One for each page, and the arrows if there is something to turn.
void UIGameSetPanel::ShowPoints(size_t count)
{
    Button_Left->Owner()->SetActive(count > 1);
    Button_Right->Owner()->SetActive(count > 1);
    for (auto& point : ListPoints)
        Pool_Points->Recycle(point->Trans());
    ListPoints.clear();
    for (size_t i = 0; i < count; ++i)
        if (auto point = Pool_Points->Alloc<UIPagePointElement>())
            ListPoints.push_back(point);
}

void UIGameSetPanel::Turn(int pages)
{
    const int count = static_cast<int>(_currentData.size());
    if (count == 0)
        return;
    // Adding count keeps the sum from going below zero. With 4 pages, back from page 0 is (0 - 1 +
    // 4) % 4 = 3, and on from page 3 is (3 + 1 + 4) % 4 = 0.
    _page = (_page + pages + count) % count;
    ShowPage();
}

void UIGameSetPanel::ShowPage()
{
    // _page must be a valid index here: ShowPages turns away topics without pages, and Turn does
    // nothing while there are none.
    auto& page = _currentData[_page];
    auto picture = Resources::Load<Sprite>("UI/Textures/Icon/HelpSystem/" + page.Picture);
    Image_Help->SetSprite(picture);
    Image_Help->SetEnabled(bool(picture));
    GameHelper::SetLocalization(Text_Explain.Lock(), page.Des);
    for (size_t i = 0; i < ListPoints.size(); ++i)
        ListPoints[i]->Fresh(static_cast<int>(i) == _page);
}
