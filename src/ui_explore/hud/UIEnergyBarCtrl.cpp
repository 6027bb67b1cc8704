/*
 * Drains a bar while the hunted hero runs and refills it while he walks or stands. Init has to
 * come first; after that one call of StartMove or StopMove a frame moves the energy by the time
 * passed. BeginRun sets the energy to full, and IsOpen stays true until it is full again, so a run
 * resumed early goes on with what is left. An empty bar forces him to walk and locks the switch of
 * UIMapPanel; a full one unlocks it.
 */
#include "ui_explore/hud/UIEnergyBarCtrl.h"

#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "engine/data/Classes.h"
#include "engine/draw/Camera.h"
#include "engine/motion/Tween.h"
#include "engine/task/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "map/people/RoleInputControl.h"
#include "map/people/RoleModel.h"
#include "map/rooms/BattleRoom.h"
#include "model/roles/HeroRoleData.h"
#include "ui/UIRoot.h"
#include "ui_explore/hud/UIMapPanel.h"

REGISTER_CLASS(UIEnergyBarCtrl);

namespace {

constexpr float Loss = 6;      // in a second
constexpr float Return = 0.5f; // of all of it, in a second
constexpr float FadeSeconds = 0.3f, ShakeSeconds = 0.5f;
constexpr Vec3 ShakeStrength{2, 6, 0};
constexpr Color Fresh{1, 1, 1, 1}, Unseen{1, 1, 1, 0}, Spent{0.62f, 0.17f, 0.145f, 1};

// The list holds weak references, so an entry may have expired; such a one counts as not hunting.
bool IsAfterHim(const Weak<NpcRoleModel>& each)
{
    auto npc = each.Lock();
    return npc && npc->NpcType == ENpcType::Enemey && npc->CurrentState == EAlertState::Alert && npc->Role &&
           npc->Role->Data->LifeState() != ELifeState::Death && npc->Owner()->IsActive();
}

bool IsHunted(const Ref<HeroRoleModel>& hero)
{
    auto room = hero->Room();
    auto data = BattleHelper::HeroData();
    return room && data && data->LifeState() != ELifeState::Death &&
           std::any_of(room->Npcs.begin(), room->Npcs.end(), IsAfterHim);
}

bool IsPlayerMoving()
{
    auto hero = BattleHelper::MapHero();
    return hero && hero->IsEnableControl() && !BattleHelper::IsInBattle();
}

void Appear(const Weak<Image>& image)
{
    // Starting from transparent white also wipes off any tint left from the run before.
    image->Color = Unseen;
    Tweens::Change(image.Lock(), &Image::Alpha, &Image::SetAlpha, 1, FadeSeconds);
}

} // namespace

void UIEnergyBarCtrl::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("Trans_SnakePos", Trans_SnakePos);
    BIND_ALL("Trans_SnakePos/", Image_BarBg, Image_SliderBar, Anim_FxAnim);
}

void UIEnergyBarCtrl::Init()
{
    if (std::exchange(_isInit, true))
        return;
    Anim_FxAnim->SetActive(false);
    Image_BarBg->Color = Image_SliderBar->Color = Unseen;
    Show(false);
}

bool UIEnergyBarCtrl::CheckCanShowView()
{
    auto hero = BattleHelper::MapHero();
    return hero && hero->GetCurrentStateData() == ERoleMoveType::Run;
}

void UIEnergyBarCtrl::Show(bool isShown)
{
    // Called in many frames, so it acts only on a change.
    if (Owner()->IsActive() != isShown)
        Owner()->SetActive(isShown);
}

void UIEnergyBarCtrl::StartMove()
{
    // Hiding leaves _nowEnergy as it stands: in such a frame it neither drains nor refills.
    if (!IsPlayerMoving() || !IsHunted(BattleHelper::MapHero()))
        return Show(false);
    Show(true);
    // Walking while hunted refills the bar, too.
    if (!CheckCanShowView())
        return Recover(false);
    if (!IsOpen)
        BeginRun();
    FollowHead();
    Drain();
}

void UIEnergyBarCtrl::StopMove(bool setShowDisplay) { IsPlayerMoving() ? Recover(setShowDisplay) : Show(false); }

void UIEnergyBarCtrl::BeginRun()
{
    IsOpen = true;
    Appear(Image_BarBg);
    Appear(Image_SliderBar);
    // The maximum is read here alone, so a change to the hero's MaxEnergy counts from the next
    // full start.
    _maxEnergy = _nowEnergy = BattleHelper::HeroData()->MaxEnergy();
}

void UIEnergyBarCtrl::Drain()
{
    // Scaled by the frame time: a maximum of 30 lasts 5 seconds at 6 a second. The value may slip
    // just below zero, hence the clamp on the next line and the one in Recover.
    _nowEnergy -= Loss * Time::Delta();
    const float left = std::max(Ratio(), 0.0f);
    Image_SliderBar->FillAmount = left;
    if (left <= 0.5f) {
        // The active flag of the effect tells whether the shake is already running. It repeats
        // without end, so its handle is kept for Recover to kill.
        if (!Anim_FxAnim->IsActive()) {
            Anim_FxAnim->SetActive(true);
            _snakePosAnim = Tweens::Shake(Trans_SnakePos.Lock(), ShakeSeconds, ShakeStrength, 30)->Repeat(-1, true);
        }
        // Goes 70% of the remaining way in each frame: red falls from 1 to 0.734, then to about
        // 0.654.
        Image_SliderBar->Color = Lerp(Image_SliderBar->Color, Spent, 0.7f);
    }
    if (left > 0)
        return;
    // Out of breath: he walks until he has it back.
    RoleInputControl::OnSwitchTarMoveType(ERoleMoveType::Walk);
    if (auto panel = UIMapPanel::Instance()) {
        panel->IsCanSwitchMoveType = false;
        panel->UpdataMoveTypeBtn();
    }
}

void UIEnergyBarCtrl::Recover(bool setShowDisplay)
{
    // Half the maximum comes back in a second, so an empty bar is full after 2. With a maximum of
    // 30 and a frame of 0.02 seconds that is 0.3. Before the first run both values are 0, Ratio
    // gives 1, and the call falls through to hiding the bar.
    _nowEnergy = std::min(std::max(_nowEnergy, 0.0f) + _maxEnergy * Return * Time::Delta(), _maxEnergy);
    const float ratio = Ratio();
    if (ratio < 1 && setShowDisplay)
        Show(true);
    FollowHead();
    Image_SliderBar->FillAmount = ratio;
    // Below half the shake goes on and the colour only creeps back towards white; from half
    // upwards both are settled at once.
    if (ratio < 0.5f) {
        Image_SliderBar->Color = Lerp(Image_SliderBar->Color, Fresh, 0.1f);
        return;
    }
    // Killed before the position is reset, so that the tween can't move it again. Switching the
    // effect off lets Drain start a new shake later.
    if (_snakePosAnim) {
        std::exchange(_snakePosAnim, nullptr)->Kill();
        Anim_FxAnim->SetActive(false);
        Trans_SnakePos->SetLocalPosition({});
    }
    if (ratio < 1) {
        Image_SliderBar->Color = Fresh;
        return;
    }
    Show(false);
    // Also if nobody saw it fill.
    if (std::exchange(IsOpen, false))
        if (auto panel = UIMapPanel::Instance())
            panel->IsCanSwitchMoveType = true;
}

void UIEnergyBarCtrl::FollowHead()
{
    auto hero = BattleHelper::MapHero();
    auto map = BattleHelper::MapCam();
    auto canvas = Owner()->GetInParents<Canvas>();
    auto screen = UIRoot::HasInstance() ? UIRoot::Instance()->UICamera.Lock() : nullptr;
    if (!Owner()->IsActive() || !hero || !hero->Model || !hero->Model->Trans_Head || !map || !canvas || !screen)
        return;
    // From the map camera to screen pixels, then through the UI camera back to a point at the
    // canvas's plane distance, since the two cameras see different spaces.
    const Vec3 seen = map->WorldToScreen(hero->Model->Trans_Head->Position());
    Trans()->SetPosition(screen->ScreenToWorld({seen.X, seen.Y, canvas->PlaneDistance}));
}
