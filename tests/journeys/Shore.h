#pragma once

#include "battle/roles/BattleRole.h"
#include "core/helpers/BattleHelper.h"
#include "core/worlds/Launcher.h"
#include "engine/base/Random.h"
#include "engine/draw/Window.h"
#include "engine/files/Preferences.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "map/BattleMapContent.h"
#include "map/people/HeroRoleModel.h"
#include "map/people/NpcRoleModel.h"
#include "model/records/RecordHelper.h"
#include "model/roles/HeroRoleData.h"
#include "model/saves/GameWorldRecord.h"
#include "tests/journeys/Screens.h"
#include "tools/workshop/StartInRoom.h"
#include "ui/messages/UILoadingPanel.h"
#include "ui_character/sheet/UICharacterInfoPanel.h"
#include "ui_explore/talk/UIMapEventPanel.h"

// The shore of Hollowmere, as somebody plays it: he walks by keys and taps what he wants.
class Shore : public Screens
{
protected:
    inline static const std::string Page = "UIMapEventPanel/Anim_Content/Content/Base/";

    void Arrive(const std::string& room)
    {
        if (Launcher::HasInstance())
            Close(); // he has arrived before
        Preferences::Set("IsCareTip", 1);
        Preferences::Set("ELanguageType", 1);
        Forget(Scene::Load("First"));
        Finish(StartInRoom(room));
        Seconds(1);
        Random::General() = Random(1); // the same dice each time: even the surest skill fails on a hundred
    }
    Ref<HeroRoleModel> Hero() { return BattleHelper::MapHero(); }
    std::string RoomKey() { return BattleHelper::Record()->CurrentActiveRoomKey; }
    bool Knows(const std::string& key) { return bool(RecordHelper::LoadRecord(key, ERecordType::World, nullptr)); }

    void Steer(EKey back, EKey on, float Vec3::* axis, float target)
    {
        for (int i = 0; i < 400 && std::abs(Hero()->Trans()->Position().*axis - target) > 0.08f; ++i) {
            const EKey key = Hero()->Trans()->Position().*axis < target ? on : back;
            Input::PutKey(key, true);
            Frames();
            Input::PutKey(key, false);
        }
    }
    void WalkTo(float x, float y)
    {
        Steer(EKey::Down, EKey::Up, &Vec3::Y, 0.75f); // along the open floor
        Steer(EKey::Left, EKey::Right, &Vec3::X, x);
        Steer(EKey::Down, EKey::Up, &Vec3::Y, y);
        Seconds(1);
    }
    // Something of a list, or what lies below it there.
    void TapThis(const Ref<SceneObject>& object, const std::string& part = "")
    {
        const std::string name = object->Name();
        object->SetName("Wanted");
        Tap("Wanted" + part);
        if (object)
            object->SetName(name);
    }
    static bool Says(const SceneObject& object, const std::string& words)
    {
        for (auto& text : object.AllInChildren<Text>())
            if (text->Content().find(words) != std::string::npos)
                return true;
        return false;
    }
    // Whether he is sure to win what he rolls on it, or sure to lose.
    static void Able(EExploreSkill skill, bool is)
    {
        auto found = BattleHelper::HeroData()->FindSkill(skill);
        found->SetValue(is ? InterestSkill::Highest : 0);
        found->AddRatio(is ? 1 : 0);
    }
    // What can be done here: chooses a row, and confirms it if there are several.
    void Do(const std::string& words)
    {
        for (int tap = 0; tap < 2; ++tap) {
            auto list = Find("UIOptionOperationPanel/Anim_Content/Image_BG/Trans_Down/ToggleGroup_Content");
            for (auto& row : list->Children())
                if (row->IsActiveInTree() && Says(*row, words)) {
                    TapThis(Ref<SceneObject>(row));
                    Seconds(0.6f);
                    break;
                }
            if (!list->IsActiveInTree())
                return;
        }
    }
    void GoTo(const std::string& door, const std::string& room)
    {
        Do(door);
        Until([&] { return RoomKey() == room && !UILoadingPanel::Instance()->IsOpen; });
    }
    void TapAnywhere()
    {
        for (auto phase : {Touch::Began, Touch::Ended}) {
            Input::PutTouch(1, phase, {5, 5});
            Frames(2);
        }
    }
    // All there is, or the first where he may choose one.
    void TakeThings()
    {
        const std::string content = "UIItemStoragePanel/Anim_Content/Rect_Content/";
        if (Sees(content + "Button_Get"))
            Tap(content + "Button_Get");
        else
            TapThis(Ref<SceneObject>(Find(content + "Grid")->Children().front()), "/Button_Click");
    }
    // Goes on wherever the game waits for a tap, until it asks something or gives him back his feet. All that he reads.
    std::string Read()
    {
        std::string all;
        float still = 0;
        for (int i = 0; i < 1200 && still < 1.5f && Hero(); ++i) {
            Seconds(0.1f);
            still = Hero() && (Hero()->IsEnableControl() || IsAnyOpen<UICharacterInfoPanel>()) ? still + 0.1f : 0;
            if (Sees("UIDicePanel/Anim_Content/Trans_ButtonContent"))
                Tap("Trans_ButtonContent/Button_Continue");
            else if (Sees("UIRoleChangeInfoTipPanel/Anim_Content/Text_ContiueText")) {
                all += ReadText("UIRoleChangeInfoTipPanel") + "\n";
                Tap("UIRoleChangeInfoTipPanel/Anim_Content/Button_CloseBtn");
            } else if (Sees(Page + "Anim_DialogTip")) {
                all += ReadText("UIMapEventPanel") + "\n";
                Tap(Page + "FrontBlack/Image_TriggerSelect");
            } else if (Sees("UINarratorPanel/Anim_Content/Content/ScrollView_Content/Image/Trans_Contiue")) {
                all += ReadText("UINarratorPanel") + "\n";
                TapAnywhere();
            } else if (Sees("UIStoryTimePanel/Anim_Content/CanvasGroup_Content/Button/Button_ContinueButton")) {
                all += ReadText("UIStoryTimePanel") + "\n";
                Tap("Button/Button_ContinueButton");
            } else if (Sees("UIItemStoragePanel/Anim_Content"))
                TakeThings();
            else if (Sees("UISavePanel/Anim_Content"))
                Tap("UISavePanel/Anim_Content/Button_Close");
            else if (Sees(Page + "TabButtons_SelectBox/Rows"))
                break;
            else if (IsAsked()) {
                Seconds(1); // until all answers are there
                break;
            } else if (still == 0)
                TapAnywhere(); // for those who talk over their heads
        }
        return all;
    }
    // Sleeps at number nine, and steps out into Low Street by night.
    Ref<NpcRoleModel> FindTheLatecomer()
    {
        Arrive("house");
        WalkTo(3.1f, 1.1f);
        Do("Sleep");
        Read();
        Finish(Hero()->EnterRoom(BattleHelper::MapContent()->GetRoom("street"), {-8, 0.4f, 0}, false));
        Read();
        return BattleHelper::GetTarNpcModel("latecomer");
    }
    // By somebody who waits for the answer.
    bool IsAsked() { return IsAnyOpen<UIMapEventPanel>() && Sees("UIOptionOperationPanel/Anim_Content"); }
    void Answer(const std::string& words)
    {
        if (IsAsked())
            return Do(words);
        for (auto& tab : Find("Base/TabButtons_SelectBox")->AllInChildren<Toggle>())
            if (Says(*tab->Owner(), words))
                return TapThis(tab->Owner());
        ADD_FAILURE() << "nobody asks about " << words;
    }
};
