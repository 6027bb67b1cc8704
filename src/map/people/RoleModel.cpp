/*
 * Shows a role in the room: its figure, the points things hang from, its effects, its HUD and its
 * speech bubbles. Install ties it to a role, and UnInstall undoes this before the figure goes. HUD
 * and bubbles live on the canvas and effects come from a pool, so each has to be given back
 * separately. Bubbles are used again by others, so their Model field is checked before one is
 * touched. Effects and dialogs wait along the way and test again afterwards what may have changed.
 */
#include "map/people/RoleModel.h"

#include "battle/roles/BattleRole.h"
#include "core/config/BattleConfig.h"
#include "core/helpers/GameHelper.h"
#include "core/objects/PoolResManager.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/Standing.h"
#include "engine/motion/Animator.h"
#include "engine/physics/Collider.h"
#include "map/rooms/BattleRoom.h"
#include "map/units/EffectList.h"
#include "model/roles/RoleData.h"
#include "ui/UIRoot.h"
#include "ui/widgets/PlaySpriteAnimation.h"
#include "ui_battle/HUDElement.h"
#include "ui_explore/talk/UIDialogBoxElement.h"

REGISTER_CLASS(RoleModel);

RECORD_FIELDS_OF(HangingPointData, AnimKeys, HeadPos, CenterPos, BasePos, Col_Center, Col_Size, Shadow_Pos, Shadow_Size)

// --- Whose look it is ---

void RoleModel::Install(const Ref<BattleRole>& role, bool isCharacterInfoModel)
{
    IsCharactrerInfoModel = isCharacterInfoModel;
    Role = role;
    // A figure for the info view doesn't register with the role, so the one in the room remains
    // the role's own.
    if (role && !isCharacterInfoModel)
        role->Model = Ref<RoleModel>(this);
    CreateHud();
    FreshHangingPoints("idle");
}

void RoleModel::CreateHud()
{
    // A second Install would otherwise leave the first HUD on the canvas.
    if (Hud)
        Hud->Owner()->Destroy();
    Hud = UIRoot::HasInstance() ? GameHelper::Alloc<HUDElement>(HUDElement::ResKey) : nullptr;
    if (!Hud)
        return;
    auto object = Hud->Owner();
    object->SetParent(UIRoot::Instance()->Trans_ChildElement->Owner(), true);
    UIRoot::SetCanvas(object, IsCharactrerInfoModel ? 6 : 0);
    Hud->Install(Ref<RoleModel>(this));
}

void RoleModel::UnInstall()
{
    // Must run while Role is still set, as the bubble is found through the role's data. Role is
    // cleared only after that.
    LeaveCanvas();
    CloseComaTip();
    PutFxAway();
    Role = nullptr;
    IsCharactrerInfoModel = false;
}

// What hangs on the canvas doesn't go with the figure by itself.
void RoleModel::LeaveCanvas()
{
    if (auto hud = Hud.Lock()) {
        hud->UnInstall();
        hud->Owner()->Destroy();
    }
    if (!Role || !Role->Data)
        return;
    // The role lets go of its bubble in any case, but the bubble is closed only if this figure is
    // still the one speaking in it.
    ReturnBubble(std::exchange(Role->Data->DialogBox, nullptr).Lock());
}

// Covers a figure destroyed without UnInstall. After an UnInstall the role is empty, so no bubble
// is given back twice.
void RoleModel::OnDestroyed() { LeaveCanvas(); }

void RoleModel::FreshHangingPoints(const std::string& animKey)
{
    // The first entry that lists the animation wins, and several animations may share one. A key
    // nobody lists leaves the points where they were.
    auto found = std::find_if(PointPosDatas.begin(), PointPosDatas.end(), [&](auto& data) {
        return std::find(data.AnimKeys.begin(), data.AnimKeys.end(), animKey) != data.AnimKeys.end();
    });
    if (found == PointPosDatas.end())
        return;
    // Collider and shadow may be missing, but head, center and base are used without a test and
    // must exist on the figure.
    if (Collider) {
        Collider->Center = found->Col_Center;
        Collider->Size = found->Col_Size;
    }
    if (ShadowSprite) {
        ShadowSprite->Trans()->SetLocalPosition(found->Shadow_Pos);
        ShadowSprite->Trans()->SetLocalScale(found->Shadow_Size);
    }
    Trans_Head->SetLocalPosition(found->HeadPos);
    Trans_Center->SetLocalPosition(found->CenterPos);
    Trans_Base->SetLocalPosition(found->BasePos);
}

Ref<Transform> RoleModel::PointOf(ERolePointType point) const
{
    switch (point) {
    case ERolePointType::Head: return Trans_Head.Lock();
    case ERolePointType::Base: return Trans_Base.Lock();
    case ERolePointType::Front: return Trans_Front.Lock();
    case ERolePointType::Back: return Trans_Back.Lock();
    // Any point without a case of its own falls back on the center.
    default: return Trans_Center.Lock();
    }
}

void RoleModel::SetRender(int index)
{
    auto& materials = BattleConfig::Instance()->ModelMaterials;
    // With three materials, 0 to 2 are valid; any other index leaves the sprites as they are.
    if (index < 0 || index >= static_cast<int>(materials.size()))
        return;
    for (auto& sprite : Owner()->AllInChildren<SpriteRenderer>())
        sprite->Material = materials[index];
}

// --- Effects ---

static void PutAway(const Ref<SceneObject>& fx)
{
    // PlayFx moved the effect to another layer, and without this the next user would get it from
    // the pool with that layer.
    GameHelper::SetLayer(fx->Trans(), "Default");
    GameHelper::Recycle(fx->Trans());
}

Task<> RoleModel::PlayFx(std::string name, bool isLoop, ERolePointType point)
{
    if (name.empty())
        co_return;
    // It goes back to its pool even if the figure leaves before it is over.
    struct Effect
    {
        Ref<SceneObject> Copy;
        ~Effect()
        {
            if (Copy)
                PutAway(Copy);
        }
    };
    // What lasts may be over before its picture is there: from now on this stands for it.
    Ref<SceneObject> lasting;
    // "Prefabs/FXDazzyTip" is listed as "FXDazzyTip", the part after the last slash, and RemoveFx
    // needs that short name. Without a slash, rfind gives npos, adding 1 wraps to 0, and the whole
    // name is kept.
    if (isLoop)
        FxList.push_back(lasting = SceneObject::Create(name.substr(name.rfind('/') + 1), PointOf(point)->Owner()));
    auto effect = std::make_shared<Effect>();
    // The callback shares ownership of Effect. If the figure goes while the copy is loading, the
    // copy still lands there and is put away when the last owner lets go.
    co_await GameHelper::Alloc<SceneObject>("Effect/" + name,
                                            [effect](Ref<SceneObject> copy) { effect->Copy = std::move(copy); });
    // A lasting effect may have been removed during the wait. Returning then lets Effect put the
    // copy back.
    if (!effect->Copy || (isLoop && !lasting))
        co_return;
    GameHelper::SetLayer(effect->Copy->Trans(), "RoleBuff");
    GameHelper::RestTransform(effect->Copy->Trans(), isLoop ? lasting->Trans() : PointOf(point));
    if (isLoop)
        effect->Copy = nullptr;
    else
        co_await Seconds(1.5f);
}

void RoleModel::RemoveFx(const std::string& name) { DestroyNamed(FxList, name); }

void RoleModel::PutFxAway()
{
    // The list is emptied before the first effect is destroyed, so nothing that runs meanwhile
    // finds half of it.
    for (auto& fx : std::exchange(FxList, {}))
        if (fx)
            fx->Destroy();
}

Task<> RoleModel::ShowComaTip()
{
    co_await PlayFx("Prefabs/FXDazzyTip", true, ERolePointType::Head);
    // Without a coma animation the figure freezes on its current picture. CloseComaTip switches
    // the animation on again.
    if (CheckSpriteAnimExist("coma"))
        PlaySpriteAnim("coma", true, 1);
    else if (SpriteAnim)
        SpriteAnim->SetEnabled(false);
}

void RoleModel::CloseComaTip()
{
    RemoveFx("FXDazzyTip");
    if (!SpriteAnim)
        return;
    PlayDefaultAnim();
    SpriteAnim->SetEnabled(true);
}

// --- Words ---

Ref<UIDialogBoxElement> RoleModel::TakeBubble(Vec3 offset)
{
    auto pool = PoolResManager::HasInstance() ? PoolResManager::Instance()->Pool_Dialog.Lock() : nullptr;
    auto bubble = pool ? pool->Alloc<UIDialogBoxElement>() : nullptr;
    if (!bubble)
        return nullptr;
    if (Role && Role->Data && !Words()) // he may feel something while he is still speaking
        Role->Data->DialogBox = bubble;
    bubble->Install(Trans_Head.Lock(), offset);
    // Marks whose bubble it is. Words and ReturnBubble depend on it, since the same bubble may
    // serve another figure later.
    bubble->Model = Ref<RoleModel>(this);
    return bubble;
}

Ref<UIDialogBoxElement> RoleModel::Words()
{
    auto bubble = Role && Role->Data ? Role->Data->DialogBox.Lock() : nullptr;
    // The role may still hold a bubble that has closed or gone to somebody else, so it counts only
    // while it speaks and belongs to this figure.
    return bubble && bubble->IsSpeaking && bubble->Model == Ref<RoleModel>(this) ? bubble : nullptr;
}

Task<> RoleModel::ShowDialog(DialogBoxData data, bool closeHead)
{
    // Nobody hears an NPC in another room.
    if (Role && Model && !Role->IsHero)
        if (auto room = Model->Room(); !room || !room->IsActive())
            co_return;
    // Nobody can read two texts above one head: what waits for a tap is read first, and what goes by itself gives way.
    if (auto before = Words(); before && before->IsAsking)
        co_await Until([this] { return !Words(); }); // several may wait, and each is heard
    ReturnBubble(Words());
    auto bubble = TakeBubble(data.OffsetPos);
    if (!bubble)
        co_return;
    HeadIconDialogData head;
    auto icon = std::find_if(HeadIcons.begin(), HeadIcons.end(),
                             [](auto& icon) { return icon.Type == HeadIconData::EExpression::Default; });
    if (!closeHead && icon != HeadIcons.end()) {
        head.HeadImage = icon->Icon;
        // The turn tells the side: CreateModel gives a left-facing figure 180 about Y, so anything
        // but 0 means left.
        head.HeadDir = Trans()->LocalAngles().Y != 0 ? ERoleDir::Left : ERoleDir::Right;
    }
    co_await bubble->ShowContent(Ref<RoleModel>(this), head, data);
}

Task<> RoleModel::ShowExpression(EExpression expression)
{
    auto bubble = TakeBubble({});
    if (!bubble)
        co_return;
    bubble->ShowExpression(expression);
    const uint32_t life = bubble->Life();
    co_await Seconds(1.8f);
    // If Life was 4 before the wait and is 5 now, the bubble has been used anew and is left alone.
    if (bubble->Life() == life) // else it may hold his next words
        ReturnBubble(bubble);
}

// Somebody else may speak in it by now.
void RoleModel::ReturnBubble(const Ref<UIDialogBoxElement>& bubble)
{
    // This makes a late or repeated return harmless: a closed bubble or one that has changed hands
    // is not touched.
    if (bubble && bubble->IsActive && bubble->Model == Ref<RoleModel>(this))
        bubble->UnInstall();
}

void RoleModel::OnCreated()
{
    Owner()->GetOrAdd<Standing>();
    Collider = Owner()->Get<BoxCollider>();
    Anim = Owner()->Get<Animator>();
    // The animation sits on the object of the sprite, not on the figure's own, and stays null if
    // there is no sprite.
    if (SpriteRender)
        SpriteAnim = SpriteRender->Owner()->Get<PlaySpriteAnimation>();
}

void RoleModel::Describe(Fields& f)
{
    Component::Describe(f);
    f("MoveStates", MoveStates, Authored | Copied);
    f("Spreak", Spreak);
    f("PointPosDatas", PointPosDatas, Authored | Copied);
    f("HeadIcons", HeadIcons, Authored | Copied);
    f.Bind("Scale", Scale);
    // Found by its path below the figure, so a template has to keep these names. The code tests
    // for a missing sprite or shadow before using it.
    f.Bind("Scale/Sprite_Render", SpriteRender, false);
    f.Bind("Scale/Sprite_Shadow", ShadowSprite, false);
    BIND_ALL("Scale/", Trans_Head, Trans_Center, Trans_Base, Trans_Front, Trans_Back);
}
