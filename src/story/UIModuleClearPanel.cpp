/*
 * Ends a story and gives the account of it. The event option waits for running saves, takes the
 * game world down, finishes the story in the hall and opens the panel. The panel first shows the
 * ending, then on a tap the details: items, highlights and clues, all drawn from GameAchievement
 * while Open fills it. Their rows come from pools and are handed back on the next filling or on
 * Close; highlight and clue rows also carry a press handler that must be removed before.
 */
#include "story/UIModuleClearPanel.h"

#include "battle/roles/BattleRole.h"
#include "core/config/SheetManager.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "core/worlds/GameWorld.h"
#include "core/worlds/HallWorld.h"
#include "core/worlds/Launcher.h"
#include "engine/base/Text.h"
#include "engine/data/Classes.h"
#include "engine/draw/Camera.h"
#include "engine/files/Resources.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "events/BaseOption.h"
#include "model/items/ItemData.h"
#include "model/records/GameAchievement.h"
#include "model/saves/RoleLibraryData.h"
#include "model/saves/SaveManager.h"
#include "services/InputListenerManager.h"
#include "services/LocalizationManager.h"
#include "story/StoryModuleData.h"
#include "ui/UIRoot.h"
#include "ui/messages/UILoadingPanel.h"
#include "ui/settings/UISavePanel.h"
#include "ui/widgets/Elements.h"
#include "ui_explore/hud/UIMapPanel.h"
#include "ui_explore/items/UIDetailedTipPanel.h"

REGISTER_CLASS(UIModuleClearPanel);

namespace {

// The event option through which a story reaches its end. Its texts are keys and are passed on to
// the panel as they are.
class ModuleClearOption final : public BaseOption
{
    std::string ModuleClearName, ModuleClearDes;
    std::string Tex; // what this end looks like; the story's cover if there is none
    FIELDS(BaseOption, ModuleClearName, ModuleClearDes, Tex)

    Task<> Run(Ref<MapUnitElement>) override
    {
        // A save that is being written still needs the world.
        co_await Until([saves = SaveManager::Instance()] { return !saves->IsSave && !saves->IsAutoSave; });
        // The world goes before the panel is filled, so what the panel tells has to come from the
        // hall and the achievements.
        GameWorld::DestroyInstance();
        HallWorld::Instance()->FinshModule();
        // Not awaited, so the loading screen is closed without waiting for the panel's animation.
        Forget(UIModuleClearPanel::Instance()->Open(ModuleClearName, ModuleClearDes, Tex));
        Forget(UILoadingPanel::Instance()->CloseLoading(0));
    }
};
REGISTER_CLASS(ModuleClearOption);

// As it stands in his records. The story is over by now, but not he.
int32_t InvestigatorId()
{
    // The hero of the battle side comes first, then the role the hall holds as current. With
    // neither, the id is 0.
    if (auto hero = BattleHelper::HeroInfo())
        return hero->Data->Id;
    auto card = HallWorld::Instance()->GetCurrentRole();
    return card && card->BaseData ? card->BaseData->Id : 0;
}

std::string NameOfCheck(const SkillDiceRecord& record)
{
    // The same id means different things: SkillType 0 reads it as an explore skill, anything else
    // as an extra attribute.
    return record.SkillType == 0 ? BattleHelper::GetLocalization(static_cast<EExploreSkill>(record.Id))
                                 : BattleHelper::GetLocalization(static_cast<ERoleExtraAttribute>(record.Id));
}

} // namespace

void UIModuleClearPanel::Describe(Fields& f)
{
    PrefabSingleton::Describe(f);
    BIND_ALL("", Pool_Items, Pool_Highlight, Pool_Experiences, Anim_Content);
    // The two blanks at the end of the first path are part of what is looked up, and they go along
    // into every path built on it.
    const std::string summary = "Anim_Content/Bg_3/Trans_Summary  ",
                      details = "Anim_Content/Bg_3/Trans_DetailedInformation";
    f.Bind(summary, Trans_Summary);
    f.Bind(summary + "/Text_ResultTitle", Text_ResultTitle);
    f.Bind(summary + "/ScrollView_Result/Viewport/Rect_ResultContent/Text_ResultDesc", Text_ResultDesc);
    f.Bind(summary + "/Button_ContinueButton", Button_ContinueButton);
    f.Bind(details, Trans_DetailedInformation);
    f.Bind(details + "/Text_Nothing", Text_Nothing);
    BIND_ALL(details + "/Buttons/", Button_BackToTitle, Button_LoadSave);
    f.Bind("Anim_Content/Trans_TitleBg/Text_Title", Text_Title);
    f.Bind("Anim_Content/Image_ModuleCover/Image_Module", Image_Module);
}

void UIModuleClearPanel::Initialize()
{
    Anim_Content->Owner()->SetActive(false);
    Weak<UIModuleClearPanel> self(this);
    Button_ContinueButton->OnClick.Add([self] { self->ActiveDetailedInformation(false); });
    // Closing first hands the rows back and removes their handlers before the way to the title
    // begins.
    Button_BackToTitle->OnClick.Add([self] {
        self->Close();
        Forget(Launcher::BackToTitle());
    });
    // The panel stays open beneath the saves, which is why the tips of its rows check for them.
    Button_LoadSave->OnClick.Add([] { UISavePanel::Instance()->Open(); });
}

// The strings come by value because this is a coroutine: references could outlive what the caller
// passed.
Task<> UIModuleClearPanel::Open(std::string name, std::string des, std::string picture)
{
    if (auto panel = UIMapPanel::Existing())
        panel->ActiveButtonMenu(false);
    Fresh(name, des, picture);
    IsOpen = true;
    Trans_Summary->SetActive(true);
    Button_ContinueButton->Owner()->SetActive(true);
    Trans_DetailedInformation->SetActive(false);
    // The details and Close both switch the animator off, so a panel opened again needs it back
    // on.
    Anim_Content->SetEnabled(true);
    Anim_Content->Owner()->SetActive(true);
    // After Fresh, so that the new texts are the ones that begin at the top.
    for (auto& text : Owner()->AllInChildren<ScrollView>(true))
        text->BeginAtTop();
    // The second condition matters when the panel is closed during the animation: the wait ends
    // then too, instead of holding up whoever awaits it.
    co_await Until([this] { return Anim_Content->IsOver() || !IsOpen; }, Wait::AtEndOfFrame);
}

// Leads one way, from the summary to the details, and the argument is not read. Open brings the
// summary back.
void UIModuleClearPanel::ActiveDetailedInformation(bool)
{
    Anim_Content->SetEnabled(false);
    Trans_Summary->SetActive(false);
    Trans_DetailedInformation->SetActive(true);
    Button_ContinueButton->Owner()->SetActive(false);
    // Loading is offered if there is a save for the story that has just ended, which the hall
    // still holds as current.
    Button_LoadSave->Owner()->SetActive(
        SaveManager::Instance()->CheackHaveMoudleSaveData(HallWorld::Instance()->CurrentModuleId));
}

void UIModuleClearPanel::Close()
{
    // Also releases an Open that is still waiting. The rows in Items stay where they are until
    // FreshItems exchanges them.
    IsOpen = false;
    _ClearElements(Highlights);
    _ClearElements(Experiences);
    Anim_Content->SetEnabled(false);
    Anim_Content->Owner()->SetActive(false);
}

// --- The account ---

void UIModuleClearPanel::Fresh(const std::string& clearName, const std::string& clearDes, const std::string& picture)
{
    Text_ResultTitle->SetContent(Localized(clearName));
    GameHelper::SetLocalization(Text_ResultDesc.Lock(), clearDes);
    auto module = HallWorld::Instance()->GetCurrentModule();
    auto row = module ? module->Config() : nullptr;
    // Without a row for the story, the title is just the closing words.
    Text_Title->SetContent((row ? Localized(row->Name) : "") + " " + Localized("ui_moduleresult_completely"));
    FreshItems();
    FreshHighlights();
    FreshExperiences();
    // Nobody reads a heading with nothing below it.
    Pool_Items->Content->Owner()->SetActive(!Items.empty());
    Pool_Highlight->Content->Owner()->SetActive(!Highlights.empty());
    Pool_Experiences->Content->Owner()->SetActive(!Experiences.empty());
    // Depends on all three lists, so it has to follow the three calls that fill them.
    Text_Nothing->SetActive(Items.empty() && Highlights.empty() && Experiences.empty());
    // The story's cover steps in both when no picture is named and when the named one does not
    // load. If that fails as well, the image is hidden.
    auto cover = picture.empty() ? nullptr : Resources::Load<Sprite>(picture);
    if (!cover && row)
        cover = Resources::Load<Sprite>("UI/Textures/Icon/ModuleFrontBg/" + row->BgSprite);
    Image_Module->Owner()->SetActive(bool(cover));
    Image_Module->SetSprite(cover);
}

void UIModuleClearPanel::FreshItems()
{
    // The exchange empties the member before the loop. The references are weak, so a row that is
    // gone by now is skipped. These rows have no press handlers and can go straight to the pool.
    for (auto& row : std::exchange(Items, {}))
        if (row)
            Pool_Items->Recycle(row->Trans());
    for (auto id : GameAchievement::Instance()->SiftMythologicalItems()) {
        // The achievements keep ids, while the row wants an item, so one is made for display.
        auto item = Make<ItemData>();
        item->Id = id;
        item->Install();
        if (auto row = Pool_Items->Alloc<UIMythologicalElement>()) {
            row->Fresh(item);
            Items.push_back(row);
        }
    }
}

void UIModuleClearPanel::FreshHighlights()
{
    _ClearElements(Highlights);
    auto deeds = GameAchievement::Instance();
    const int32_t hero = InvestigatorId();
    for (auto id : deeds->SiftEnemy())
        if (auto enemy = SheetManager::Instance()->MainSheet->RoleSetSheet.Find(id)) {
            // The finished sentence serves as title and as description, so the tip repeats the
            // row.
            const std::string text = Format(Localized("ui_uimoduleclear_killenemy"), Localized(enemy->Name));
            AddRow(Highlights, text, text);
        }
    // One row for each record that comes back: the title is the same, the description names the
    // check.
    for (auto& check : deeds->SiftSkillDiceRecords(hero, 3, EDiceResult::GreatSuccess))
        AddRow(Highlights, "ui_uimoduleclear_tianxuan",
               Format(Localized("ui_uimoduleclear_tianxuandes"), NameOfCheck(*check)));

    constexpr int32_t LongRange = 102, Combat = 101, Medicine = 603;
    // A table of conditions with the endings of their keys. All of them are evaluated while the
    // array is built, and the rows then follow in its order. A new judgement needs one more entry
    // here and its two texts.
    const struct
    {
        bool Holds;
        const char *Title, *Des;
    } judgements[] = {
        {deeds->CheckSkillConsecutiveRecord(false, hero, 5, EDiceResult::GreatSuccess), "wohaihuozhe",
         "direnwucidachenggong"},
        {deeds->CheckSkillConsecutiveRecord(true, hero, 5, EDiceResult::GreatSuccess), "meiyouhaopa",
         "zishenlianxuwucidachenggong"},
        {deeds->CheckSkillConsecutiveDarkRecord(8), "guanghuifuhe", "bacichuxianantou"},
        {deeds->CheckSkillConsecutive(hero, LongRange, 3, EDiceResult::GreatFail), "shenqiangshou", "shejilianxushibai"},
        {deeds->CheckSkillConsecutive(hero, Combat, 3, EDiceResult::GreatFail), "wangbaquan", "dououlianxushibai"},
        {deeds->CheckUseSkillToEnemy(hero, Medicine, EDiceResult::GreatFail), "yiliaojijiuquan", "jijiuquanjianjie"},
        {deeds->SiftBattleRecords(2, ELifeState::NearDeath, EFightResult::HeroWin), "lunyizhanshen",
         "lunyizhanshenmiaoshu"},
    };
    // Puts the common beginning before the endings: "wangbaquan" becomes
    // "ui_uimoduleclear_wangbaquan".
    for (auto& judgement : judgements)
        if (judgement.Holds)
            AddRow(Highlights, std::string("ui_uimoduleclear_") + judgement.Title,
                   std::string("ui_uimoduleclear_") + judgement.Des);
}

void UIModuleClearPanel::FreshExperiences()
{
    _ClearElements(Experiences);
    for (auto& clue : GameAchievement::Instance()->SiftAcievementClues())
        AddRow(Experiences, clue->Key, clue->DesKey);
}

void UIModuleClearPanel::AddRow(Rows& rows, const std::string& title, const std::string& des)
{
    // The list is recognized by its address, so callers have to pass the member itself. Anything
    // other than Experiences counts as highlights and uses that pool.
    const bool isClue = &rows == &Experiences;
    auto row = (isClue ? Pool_Experiences : Pool_Highlight)->Alloc<UIDescriptionElement>();
    if (!row)
        return;
    row->Fresh(title, des);
    rows.push_back(row);
    // Runs at each press, not now. The row is held weakly, so its own handler does not keep it
    // alive.
    auto explain = [row = Weak(row), isClue] {
        auto camera = UIRoot::Instance()->UICamera.Lock();
        if (IsAnyOpen<UISavePanel>() || !camera)
            return;
        const Vec2 finger = InputListenerManager::CurrentPressPos();
        // A point on the screen has no depth of its own. It borrows that of the row, so the tip
        // lies at the same distance from the camera as the row does.
        Vec3 place = camera->ScreenToWorld({finger.X, finger.Y, camera->WorldToScreen(row->Trans()->Position()).Z});
        // Tips of clues sit 20 units lower than those of highlights.
        if (isClue)
            place.Y -= 20;
        UIDetailedTipPanel::Instance()->Open(place, row->Des, row->Title, false);
    };
    // Bound to the row's object, which outlives this use in the pool. _ClearElements has to undo
    // it.
    InputListenerManager::RegisterInputEvent(
        row->Owner(), {.PressCallBack = explain, .CancelCallBack = [](auto) { UIDetailedTipPanel::Instance()->Close(); }},
        InputListenerManager::UITigger);
}

void UIModuleClearPanel::_ClearElements(Rows& rows)
{
    auto& pool = &rows == &Experiences ? Pool_Experiences : Pool_Highlight;
    for (auto& row : std::exchange(rows, {}))
        if (row) {
            // Before recycling, or the next user of the pooled object would still answer with the
            // old tip.
            InputListenerManager::UnInputRegister(row->Owner());
            pool->Recycle(row->Trans());
        }
}
