/*
 * Runs the attribute half of page one and draws its chart. FreshPageOne picks the role to write
 * into, resets rows and points, and then steps each row once. Every step goes through the row's
 * AddAndSubAttrPoint, which changes the role and the points left and comes back to FreshBasePoint,
 * where chart, profession marks and numbers are worked out again. DescribeAttributes has to come
 * first, since it fills the table of corners that the rest loops over.
 */
#include "core/config/HallConfig.h"
#include "core/config/SheetManager.h"
#include "core/helpers/GameHelper.h"
#include "core/objects/FastPrefabPool.h"
#include "core/worlds/HallWorld.h"
#include "engine/base/Text.h"
#include "engine/draw/LineRenderer.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "model/roles/Creation.h"
#include "model/roles/HeroRoleData.h"
#include "services/LocalizationManager.h"
#include "ui_character/creation/CreateElements.h"
#include "ui_character/creation/UICreateCharacterPanel.h"
#include "ui_explore/items/UIDetailedTipPanel.h"

// Page one, on the left: the attributes, and a chart of what follows from them.

namespace {

constexpr int32_t FirstAttribute = 30; // where each of them begins
// Added to the row's own lowest value, not to FirstAttribute. A step that succeeds overwrites what
// FirstAttribute put into the role.
constexpr int32_t FirstStep = 15;
constexpr float LineWidth = 1.2f;
constexpr Color Area{0.851f, 0.592f, 0.31f, 0.5f}, Edge{0.169f, 0.129f, 0.094f, 1};

} // namespace

void UICreateCharacterPanel::DescribeAttributes(Fields& f)
{
    f.Bind("Pool_AttrPointDistribut", Pool_AttrPointDistribut);
    const std::string page = "Anim_Content/Trans_CreateRole/BG/", chart = page + "Left/BG/AttrsSketchMap/";
    // Its own blanks belong to a name.
    _corners = {{{ERoleExtraAttribute::CurrentHp, "HP", "Text_CurrentHp", {25, 25}},
                 {ERoleExtraAttribute::CurrentMp, "MP", "Text_CurrentMp", {20, 20}},
                 {ERoleExtraAttribute::Energy, "Energy", "Text_CurrentStagePower", {20, 20}},
                 {ERoleExtraAttribute::AddDamage, "Damage", "Text_CurrentDamage", {20, 20}},
                 {ERoleExtraAttribute::CurrentSan, "San", "Text_CurrentSan", {25, 15}}}};
    // The order of the table counts: Drow joins neighbours in it, and its last entry, San, is
    // where the tips of all corners are placed from.
    for (auto& corner : _corners) {
        // One name makes several paths: HP leads to Image_HP, Image_HPMax, Trans_HP and
        // Trans_HP/Text_HP. The label of Energy is the one whose path ends in a blank.
        const std::string name = corner.Name, marker = chart + "Image_Pentagon/Image_" + name,
                          label = chart + "Trans_" + name + (name == "Energy" ? " " : "");
        f.Bind(marker, corner.Now);
        f.Bind(marker + "/" + corner.CurrentName, corner.Current);
        f.Bind(marker + "Max", corner.Most);
        f.Bind(label, corner.Label);
        f.Bind(label + "/Text_" + name, corner.Maximum);
    }
    BIND_ALL(page + "LastPoints/", Text_LastPoints, Text_Zero);
}

void UICreateCharacterPanel::ListenToCorners()
{
    for (auto& corner : _corners) {
        auto row = SheetManager::Instance()->MainSheet->VoroSttrSheet.Find(static_cast<int32_t>(corner.Type));
        // A corner without a row in the table gets no tip. The lambda keeps copies of San's label
        // and of the offset, and works out the place when it is called; for HP that is San's
        // position plus (25, 25).
        if (row)
            UIDetailedTipPanel::OpenOnPress(
                corner.Label.Lock(), InputListenerManager::UITigger, row->Des, row->Name,
                [san = _corners.back().Label, by = corner.TipOffset] { return san->Trans()->Position() + Vec3(by); });
    }
}

void UICreateCharacterPanel::FreshPageOne(const Ref<HeroRoleData>& data)
{
    IsInGameWorld = bool(data);
    Button_ClosePageOne->Owner()->SetActive(!IsInGameWorld); // nobody steps out of his story into the book
    CurrentCareer = nullptr;
    // Given data is used itself, not a copy, so the pages write straight into the hero of the
    // story. Null means a new role.
    CreateRoleData = data ? data : Make<HeroRoleData>();
    // Whoever is made anew keeps his luck until he rolls for it.
    const int32_t luck = CreateRoleData->Attribute.Luck();
    // This wipes the luck as well, which is why it was read beforehand.
    CreateRoleData->Attribute = {};
    if (IsInGameWorld)
        CreateRoleData->Attribute.SetLuck(luck);

    ListenToCorners();
    auto& rows = SheetManager::Instance()->MainSheet->VoroSttrSheet;
    // Rows are matched by position in the table, and each keeps the Id it finds there. The shorter
    // of the two ends the loop.
    for (size_t i = 0; i < PointDistributs.size() && i < rows.Count(); ++i)
        PointDistributs[i]->Reset(Localized(rows[i]->Name), rows[i]->Id);
    // The same six ids that a row's SetValue writes through to the role.
    for (int32_t id = 1; id <= 6; ++id)
        CreateRoleData->Attribute.SetValue(static_cast<EHeroAttribute>(id), FirstAttribute);
    // The highest values don't depend on the attributes, so they are written here and not at every
    // step.
    for (auto& corner : _corners)
        corner.Maximum->SetContent(ToText(Creation::GetHighestDerivedValue(corner.Type)));
    // The points must be full before the steps below, because each step is paid from them. The
    // steps are silent, and each ends in FreshBasePoint, which also brings the page up to date.
    CurrentAttrPoint = HallWorld::Instance()->Config->MaxAttrPoint;
    for (auto& row : PointDistributs)
        row->AddAndSubAttrPoint(FirstStep, false);
}

void UICreateCharacterPanel::ListenToRows()
{
    // Puts back the tips that ClearPageOne took from the rows, without touching their values.
    for (auto& row : PointDistributs)
        row->ListenToPress();
}

void UICreateCharacterPanel::FreshBasePoint()
{
    Drow();
    ShowCareerDes();
    MarkProfessions();
    Text_LastPoints->SetContent(ToText(CurrentAttrPoint));
    // The number and Text_Zero take turns: at 0 only Text_Zero is on, otherwise only the number.
    Text_LastPoints->Owner()->SetActive(CurrentAttrPoint != 0);
    Text_Zero->Owner()->SetActive(CurrentAttrPoint == 0);
    for (auto& corner : _corners) {
        const int32_t value = Creation::GetDerivedValue(corner.Type, CreateRoleData->Attribute);
        corner.Current->SetContent(ToText(value));
        // Hidden at both ends of the scale: with a highest value of 20, 12 is shown, while 0 and
        // 20 are not.
        corner.Current->Owner()->SetActive(value != 0 && value != Creation::GetHighestDerivedValue(corner.Type));
    }
}

// --- The chart ---

void UICreateCharacterPanel::Drow()
{
    // The shapes are made anew at each call, so the old ones have to go first or they would pile
    // up.
    ClearChart();
    std::vector<Vec2> points;
    for (auto& corner : _corners) {
        const int32_t most = Creation::GetHighestDerivedValue(corner.Type);
        const int32_t value = Creation::GetDerivedValue(corner.Type, CreateRoleData->Attribute);
        // The share of the highest value, at most 1: 12 of 20 gives 0.6. A highest value of 0
        // gives 0 instead of a division by zero.
        const float ratio = most > 0 ? std::min(static_cast<float>(value) / static_cast<float>(most), 1.0f) : 0;
        // Moves the marker along the line from OriginPos to the corner's outermost point. From (0,
        // 0) towards (0, 100), a ratio of 0.6 ends at (0, 60). The marker has to be moved before
        // the next line reads where it is.
        corner.Now->SetLocalPosition(Vec3(OriginPos + (corner.Most->LocalPosition().Flat() - OriginPos) * ratio));
        points.push_back(corner.Now->Position().Flat());
    }

    auto add = [this]<class T>(const char* name, Ref<T> shape, int order) {
        shape->SetSortingLayer("UI");
        shape->SortingOrder = Owner()->Get<Canvas>()->SortingOrder + order;
        shape->Material = HallWorld::Instance()->Config->Mat;
        shape->Owner()->SetName(name);
        GameHelper::SetLayer(shape->Trans(), "UI");
        shape->Owner()->SetParent(Anim_Content.Lock(), true);
        return Weak<SceneObject>(shape->Owner());
    };
    auto area = SceneObject::Create("")->Add<PolygonRenderer>();
    area->Color = Area;
    area->SetPoints(points);
    PolygonObject = add("Triangle", area, 1);
    for (size_t i = 0; i < points.size(); ++i) {
        auto line = SceneObject::Create("")->Add<LineRenderer>();
        line->Color = Edge;
        line->StartWidth = line->EndWidth = LineWidth;
        // The remainder closes the outline: with five points, the line from point 4 goes back to
        // point 0.
        line->SetPoints({points[i], points[(i + 1) % points.size()]});
        Lines.push_back(add("Line", line, 2));
    }
}

void UICreateCharacterPanel::ClearChart()
{
    // The list is emptied on the way, so that Drow can push new lines; lines that are already gone
    // are skipped.
    for (auto& line : std::exchange(Lines, {}))
        if (line)
            line->Destroy();
    if (PolygonObject)
        PolygonObject->Destroy();
}

void UICreateCharacterPanel::ClearPageOne()
{
    ClearChart();
    for (auto& row : PointDistributs)
        row->Clear();
}
