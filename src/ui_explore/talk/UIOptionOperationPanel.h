#pragma once

#include "core/helpers/OperationViewData.h"
#include "core/objects/PrefabSingleton.h"
#include "engine/task/Opening.h"

#include <optional>

class Animator;
class BranchContent;
class Button;
class FastPrefabPool;
class HeroRoleModel;
class Image;
class MapUnitElement;
class ShowContent;
class Text;
class ToggleGroup;
class UIOptionOperationElement;

// The menu of what can be done with a unit. The first tap on a row tells more about it, the second one does it. Where
// there is nothing to tell, one is enough.
class UIOptionOperationPanel : public PrefabSingleton<UIOptionOperationPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIOptionOperationPanel/UIOptionOperationPanel";

    bool IsOpen = false;
    // The hero walks up to the unit before an option runs.
    bool CanUseMoveNode = true;
    // All rows are there, and stand still. Until then a tap may hit one that wasn't meant.
    bool IsComplete = false;
    Weak<MapUnitElement> Element;
    Ref<OperationViewData> Data;
    std::vector<Weak<UIOptionOperationElement>> CacheElements;
    Weak<UIOptionOperationElement> CurrentSelectElement;

    // These end when the menu has closed, or the chosen option is done, and tell whether he has chosen one.
    virtual Task<bool> Open(Ref<MapUnitElement> element, Ref<OperationViewData> viewData, bool MoveNode);
    virtual Task<bool> Open(Ref<MapUnitElement> element, bool MoveNode);
    virtual Task<bool> Open(Ref<BranchContent> branch, Ref<ShowContent> content, Ref<MapUnitElement> element);
    // Again, after a tag was used.
    virtual Task<> TagAwakenOpen(Ref<MapUnitElement> element);
    // All of it again, after an event of the unit: once the hero is free and no finger is down, if he is still there and
    // nobody is after him.
    virtual Task<> OfferAgain(Ref<MapUnitElement> element);
    // The same with what he stands at, where he didn't walk up to it: after a journey, a door or a fight.
    virtual Task<> OfferNearest();
    // The investigator opens his papers, and closes them: what could be done before can be done again. Whoever
    // waits for his answer goes on waiting meanwhile.
    void PutAside();
    Task<> TakeUp();
    // Only a text, for some seconds or until the next tap.
    virtual void Open(const std::string& tipsStr);
    // Somebody is to choose; a text alone holds nobody up.
    bool IsChoosing() const { return IsOpen && Element; }
    // By a script, which waits for the answer.
    bool IsAsked() const { return IsChoosing() && _isAsked; }
    virtual void Close();
    // To what begins by itself: what he stands at is offered again afterwards.
    void GiveWay();
    // Does it, as if the player had.
    virtual void SetActionData(const OptionViewData& actionData);
    // What the rows tell: which one is chosen.
    void Select(const Ref<UIOptionOperationElement>& row);

    void Initialize() override;
    void Describe(Fields& f) override;

private:
    struct Menu
    {
        Weak<MapUnitElement> Element;
        Ref<OperationViewData> Data;
    };

    Task<> UntilFree(Ref<HeroRoleModel> hero);
    // Once he is free: whether there is nothing else to choose, and nobody after him.
    Task<bool> CanOffer(Ref<HeroRoleModel> hero);
    Task<bool> Show(Ref<MapUnitElement> element, Ref<OperationViewData> viewData, bool isAsked);
    void Present(const Ref<MapUnitElement>& element, const Ref<OperationViewData>& viewData);
    void Hide();
    Task<> AddOptionData(Ref<OperationViewData> data, uint32_t shown);
    Task<> OnActionOption();
    Task<> OnNearTarget(Ref<HeroRoleModel> hero, Ref<MapUnitElement> unit);
    Task<> ShowTip();
    void RemoveRows();
    void FreshDes(const OptionDetailedDes& des);

    Weak<FastPrefabPool> Pool_Select;
    Weak<SceneObject> Anim_Content;
    Weak<Button> Button_CloseBtn;
    Weak<Image> Image_BG;
    Weak<SceneObject> Trans_Top, Trans_Down, Trans_Content, Trans_Line, Trans_First, Trans_Second, Trans_Other;
    Weak<Text> Text_FirstDes, Text_Second, Text_Other;
    Weak<ToggleGroup> ToggleGroup_Content;

    Opening _opening; // of a menu, until it is answered or sent away
    Opening _shown;   // of what can be seen just now
    std::optional<OptionViewData> _chosen;
    std::optional<Menu> _aside;
    bool _isAsked = false; // by a script, which knows what can be answered
};
