#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"
#include "ui_battle/Kinds.h"

#include <vector>

class BattleRole;
class BattleSkillInfoElement;
class Button;
class CharacterBuffDetailInfoElement;
class CharacterDetailInfoElement;
class Image;
class Text;

// A slip with a title that explains one thing: a wound, a plan, a card.
class BattleDetailBox final : public Component
{
public:
    // Until it is as high as its text. It takes the place of the page about a role.
    Task<> ShowDetailInfo(std::string title, std::string content);
    void HideDetailInfo() { Owner()->SetActive(false); }

    void Describe(Fields& f) override;

private:
    Weak<Image> Image_DetailInfoRoot;
    Weak<Text> Text_InfoTitle, Text_InfoDes;
};

// The page about somebody in the battle: who he is and what state he is in, and what the investigator can do.
class BattleRoleView final : public Component
{
public:
    bool IsOpen() const { return Owner()->IsActive(); }
    // Whom it shows; none while it is closed.
    Ref<BattleRole> CurRole() const { return _curRole.Lock(); }
    // The same role again closes it.
    Task<> ShowCharacterDetailInfo(Ref<BattleRole> role);
    void CloseCharacterInfoPanel();

    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    Task<> SwitchToMenu(EDetailMenuType type, bool forceUpdate);
    Task<> ShowCharacterInfoMenu(Ref<BattleRole> role);
    void ShowCharacterSkillMenu(const Ref<BattleRole>& role);

    Weak<BattleRole> _curRole;
    EDetailMenuType _curDetailMenuType = EDetailMenuType::None;
    Weak<Button> Button_CloseCharacterDetail, Button_InfoMenu, Button_SkillMenu;
    Weak<Image> Image_BG;
    Weak<Text> Text_Choices;
    Weak<SceneObject> Trans_InfoMenu, Trans_InfoScrollView, Trans_InfoEmpty, Trans_SkillMenu;
    Weak<Transform> Trans_DetailInfoRoot;
    // Made when they are needed first.
    Weak<CharacterDetailInfoElement> _detailInfoElement;
    Weak<CharacterBuffDetailInfoElement> _buffDetailElement;
    std::vector<Weak<BattleSkillInfoElement>> _skillInfoElement;
};
