#pragma once

#include "core/objects/PrefabSingleton.h"
#include "model/Kinds.h"

#include <array>

class Button;
class FastPrefabPool;
class Image;
class HeroRoleData;
class InputField;
class Text;
class UIAttrPointDistributElement;
class UIItemChooseElement;
class UIProfessionButtonElement;
class UIRectangleElement;
class UISkillStripElement;
class UISkillTypeElement;
class UISpecialityElement;
namespace sheets {
struct RoleSpecialitySheet;
struct VoroCareerSheet;
} // namespace sheets

// Makes an investigator on four pages: attributes and profession, skills, name and luck, luggage. In the hall he joins
// the library; in a story somebody else is made of the one who is there.
class UICreateCharacterPanel : public PrefabSingleton<UICreateCharacterPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UICreateCharacterPanel/UICreateCharacterPanel";
    static constexpr int32_t ITEM_COMMONBAG_NUM = 6;
    static constexpr int32_t ITEM_CAREERBAG_NUM = 2;
    static constexpr int32_t ITEM_CAREER_NUM = 5;
    static constexpr int32_t ITEM_COMMON_NUM = 10;

    bool IsOpen = false;
    // All is chosen.
    bool IsOver = false;
    bool IsInGameWorld = false;
    // The investigator who is being made.
    Ref<HeroRoleData> CreateRoleData;

    // A new one for none.
    virtual void Open(const Ref<HeroRoleData>& data);
    virtual void Close();

    // --- Attributes (CreateAttributes.cpp) ---

    int32_t CurrentAttrPoint = 0; // left to spend
    std::vector<Weak<UIAttrPointDistributElement>> PointDistributs;

    void FreshBasePoint();

    // --- Profession and skills (CreateSkills.cpp) ---

    Ref<sheets::VoroCareerSheet> CurrentCareer;
    bool IsProfessionCanChoose = false;
    // The page of skills has to be built anew.
    bool IsFreshSkillPage = false;
    int32_t MaxSkillPoint = 0, CurrentSkillPoint = 0; // all, and left to spend
    std::vector<Weak<UIProfessionButtonElement>> Professions;
    Weak<UISkillStripElement> SelectSkill;

    void FreshRoleMessage(int32_t proid, bool CanChoose);
    void FreshSkillMessage();

    // --- Luggage (CreateItems.cpp) ---

    int32_t ItemNum = 0, CurrentItemNum = 0; // to choose, and chosen
    Weak<UIItemChooseElement> SelectItem;
    std::vector<Weak<UIItemChooseElement>> CommonItems, CareerItems, CommonBagItems, CareerBagItems;

    // Whether the bag has room for something of this kind.
    bool HasRoom(bool isCareer) const;
    void PutAndTakeItem();

    void Initialize() override;
    void Uninitialize() override;
    void Describe(Fields& f) override;

private:
    // A value that follows from the attributes, as a corner of the chart.
    struct Corner
    {
        ERoleExtraAttribute Type;
        const char *Name, *CurrentName;
        Vec2 TipOffset;
        Weak<Transform> Now{}, Most{};
        Weak<SceneObject> Label{};
        Weak<Text> Current{}, Maximum{};
    };

    static void Refuse(const std::string& key);
    void ShowPage(const Weak<SceneObject>& page);
    void LeaveToLibrary();
    void ToSkills();
    void BackToAttributes();
    void ToIdentity();
    void BackToSkills();
    void ToItems();
    void BackToIdentity();
    void Complete();
    Task<> CompleteCreateRole();
    void JoinLibrary();

    void DescribeAttributes(Fields& f);
    void ListenToCorners();
    void FreshPageOne(const Ref<HeroRoleData>& data);
    void ListenToRows();
    void Drow();
    void ClearChart();
    void ClearPageOne();

    void DescribeSkills(Fields& f);
    void FreshProfession();
    bool IsAllowed(const sheets::VoroCareerSheet& career) const;
    bool IsMet(const sheets::VoroCareerSheet& career) const;
    void MarkProfessions();
    void ShowCareerDes();
    void FreshPageTwo();
    void ShowSkillPoint();
    void FreshLastSkillPoint();
    void ChangeSkill(int32_t sign);
    void AddSkill() { ChangeSkill(1); }
    void ReduceSkill() { ChangeSkill(-1); }

    void DescribeIdentity(Fields& f);
    void ResetPageThree();
    void SetGender(ESex sex);
    void ChooseMan();
    void ChooseWoman();
    void LuckRoll();
    void SpecialityRoll();
    void AddSpeciality(const Ref<sheets::RoleSpecialitySheet>& row);
    void _ClearSpecialities();

    void DescribeItems(Fields& f);
    void ResetPageFour();
    void FreshItemNum(int32_t num);

    Weak<SceneObject> Anim_Content, Trans_CreateRole, Trans_AddSkills, Trans_Information, Trans_ChooseItems;
    Weak<Button> Button_ClosePageOne, Button_Determine, Button_ClosePageTwo, Button_SkillDetermine, Button_ClosePageThree,
        Button_Over, Button_ClosePageFour, Button_Complicate;

    std::array<Corner, 5> _corners;
    Vec2 OriginPos; // the middle of the chart
    std::vector<Weak<SceneObject>> Lines;
    Weak<SceneObject> PolygonObject;
    Weak<FastPrefabPool> Pool_AttrPointDistribut;
    Weak<Text> Text_LastPoints, Text_Zero, Text_Unspent;

    std::vector<Weak<UISkillTypeElement>> SkillTypes;
    std::vector<Weak<UIRectangleElement>> SkillPoints, AddSkillPoints;
    Weak<FastPrefabPool> Pool_Professions, Pool_SkillTypes, Pool_SkillPoint, Pool_SkillAddPoint;
    Weak<Text> Text_ProName, Text_CreateRoleDes, Text_Coin, Text_SkillGoodAt, Text_RestPoint, Text_SkillName, Text_Value,
        Text_SkillDes;
    Weak<Button> Button_ReducePoint, Button_AddPoint;
    Weak<SceneObject> Image_CantReduce, Image_CantAdd;

    std::vector<Weak<UISpecialityElement>> Specialities;
    Weak<FastPrefabPool> Pool_Speciality;
    Weak<InputField> Field_Name;
    Weak<Image> Image_RoleHead;
    Weak<Text> Text_InformationLuck;
    Weak<Button> Button_Man, Button_Women, Button_Luck, Button_Speciality;
    Weak<SceneObject> Image_SelectMan, Text_InformationManSelect, Text_InformationMan, Image_SelectWoMen,
        Text_InformationWomenSelect, Text_InformationWomen, Image_NotSelectWoMen, Trans_Name, Trans_Speciali;

    Weak<FastPrefabPool> Pool_CommonItems, Pool_CareerItems, Pool_BagItems, Pool_CareerBagItems;
    Weak<Text> Text_ItemsCount;
};
