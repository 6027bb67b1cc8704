#include "core/config/BattleConfig.h"
#include "core/helpers/BattleHelper.h"
#include "core/helpers/GameHelper.h"
#include "core/worlds/GameWorld.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/files/Resources.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "events/MapEventHelper.h"
#include "events/talk/BranchContent.h"
#include "map/people/HeroRoleModel.h"
#include "model/items/ShopData.h"
#include "model/saves/GameWorldRecord.h"
#include "services/AudioManager.h"
#include "services/LocalizationManager.h"
#include "ui_explore/shop/UIMapShopItemElement.h"
#include "ui_explore/shop/UIMapShopPanel.h"

// What happens in a shop besides buying: its scripts, what is said and answered, and its own music.

// --- Scripts ---

namespace {

Ref<MapUnitElement> Trigger()
{
    auto record = BattleHelper::Record();
    return record ? record->CurrentTriggerNode.Lock() : nullptr;
}

bool Runs(const Ref<BaseShopOptionData>& data, EShopTriggerType now)
{
    return data && data->ETriType == now && MapEventHelper::IsReach(data->Chenck, Trigger());
}

// What a choice of goods has begun runs in it.
struct Choice final : Span
{
    explicit Choice(uint32_t selection) : Span(OfRunning()), Selection(selection) {}
    const uint32_t Selection;
};

Ref<Choice> RunningChoice()
{
    for (auto span = Span::OfRunning(); span; span = span->Outer())
        if (auto choice = Cast<Choice>(span))
            return choice;
    return nullptr;
}

} // namespace

// When he chooses others, the script is told to its end, and the next would ask about those.
Task<> UIMapShopPanel::RunShopOption(EShopTriggerType triggerType)
{
    auto shop = CurShopData;
    const bool isTouch = triggerType == EShopTriggerType::Touch;
    const uint32_t selection = _selection.Current();
    std::optional<Span::Scope> inside;
    if (isTouch)
        inside.emplace(Make<Choice>(selection));
    for (size_t i = 0; shop && i < shop->OptionDatas.size() && (!isTouch || _selection.Is(selection)); ++i) {
        auto data = shop->OptionDatas[i];
        if (Runs(data, triggerType))
            co_await RunSteps({data->Options.begin(), data->Options.end()});
    }
}

bool UIMapShopPanel::IsOnlyTalk(EShopTriggerType triggerType) const
{
    auto isTalk = [](auto& step) { return !step || step->IsOnlyTalk(); };
    return std::ranges::all_of(CurShopData->OptionDatas, [&](auto& data) {
        return !Runs(data, triggerType) || std::ranges::all_of(data->Options, isTalk);
    });
}

bool UIMapShopPanel::IsAboutChosen() const
{
    auto choice = RunningChoice();
    return !choice || _selection.Is(choice->Selection);
}

bool UIMapShopPanel::IsBegunByChosen() const { return RunningChoice() && IsAboutChosen(); }

// A step that fails is logged, and nobody is locked in by it.
Task<> UIMapShopPanel::RunSteps(std::vector<Ref<IOptionFunction>> steps)
{
    Ref<MapUnitElement> unit;
    if (!ShopItemList.empty())
        unit = ShopItemList[0].Lock();
    else if (auto hero = BattleHelper::MapHero())
        unit = hero->CurrentTriggerElement.Lock();
    return MapEventHelper::RunSteps(steps, unit, MapEventHelper::EStepMode::EnterFree);
}

void UIMapShopPanel::AddSelectBtn(const std::vector<Ref<OptionData>>& eventDatas)
{
    if (!IsOpen || _isTouchClose || !IsAboutChosen())
        return;
    for (auto& data : eventDatas) {
        if (!data || !MapEventHelper::IsReach(data->Checks, Trigger()))
            continue;
        auto& choice = _choices.emplace_back();
        choice.ButtonLocKey = data->Description;
        choice.OnClickCallBack = [self = Weak<UIMapShopPanel>(this), data](int32_t, auto) {
            if (std::exchange(self->_choices, {}).empty())
                return; // he has answered already
            self->ShowRightDisplay();
            Forget(self->RunSteps(data->Funcs));
        };
    }
    ShowRightDisplay();
}

// --- Speeches ---

void UIMapShopPanel::SetCloseTag()
{
    _isPlayExitLog = true;
    GameHelper::MyDebug("设置关闭标识！", 1);
}

// A new one takes the place of the one before.
Task<> UIMapShopPanel::PlayShopSpeak(std::string speckKey)
{
    if (!Anim_Content->IsActive())
        co_return; // he has gone, or was attacked: nobody could tap it away
    const uint32_t speech = _speech.Begin(), opening = _opening.Current();
    _isSpeakDone = false;
    _hasSpoken = true;
    Button_UpBtn->Owner()->SetActive(true);
    Image_DialogueBf->SetActive(true);
    try {
        for (auto& line : Split(Localized(speckKey), "\n"))
            co_await Say(speech, line);
    } catch (const std::exception&) {
        Log::CurrentException("UIMapShopPanel");
    }
    if (!_speech.Is(speech))
        co_return;
    EndSpeech();
    if (!_isPlayExitLog)
        co_return;
    co_await Seconds(0.5f);
    if (_opening.Is(opening))
        Forget(HideCloseUI());
}

Task<> UIMapShopPanel::Say(uint32_t speech, std::string words)
{
    if (!_speech.Is(speech))
        co_return;
    _isTouch = false;
    Trans_NextStepTip->SetActive(false); // of the words before, or of a speech that this one cuts short
    Text_ShopText->SetContent(words);
    co_await Text_ShopText->Write(BattleConfig::Instance()->ShopSpeakSpeed, 0,
                                  [this, speech] { return _isTouch || !_speech.Is(speech); });
    if (!_speech.Is(speech))
        co_return;
    auto audio = AudioManager::Existing();
    if (audio)
        co_await audio->PlayVoice(CurShopData->ShopSpeakRole, words);
    _isTouch = false;
    Trans_NextStepTip->SetActive(true);
    co_await Until([this, speech] { return _isTouch || !_speech.Is(speech) || !GameWorld::HasInstance(); });
    if (!_speech.Is(speech))
        co_return;
    if (audio)
        audio->StopVoice();
}

void UIMapShopPanel::EndSpeech()
{
    _speech.End();
    if (auto audio = AudioManager::Existing(); !std::exchange(_isSpeakDone, true) && audio)
        audio->StopVoice();
    Text_ShopText->SetContent("");
    Trans_NextStepTip->SetActive(false);
    Button_UpBtn->Owner()->SetActive(false);
    Image_DialogueBf->SetActive(false);
}

// --- Music ---

// The music of the room goes down while a shop has its own.
void UIMapShopPanel::PlayShopBgm()
{
    StopShopBgm();
    if (CurShopData->ShopBgm.empty() || !AudioManager::HasInstance())
        return;
    auto clip = Resources::Load<AudioClip>(CurShopData->ShopBgm);
    if (!clip)
        return Log::Info("错误的商店背景音乐");
    AudioManager::Instance()->FadeBgmShare(0, 1);
    _audioSoundId = AudioManager::Instance()->PlaySound(clip, 1, true);
}

void UIMapShopPanel::StopShopBgm()
{
    const uint32_t sound = std::exchange(_audioSoundId, 0);
    if (!sound || !AudioManager::HasInstance())
        return;
    AudioManager::Instance()->StopSound(sound);
    AudioManager::Instance()->FadeBgmShare(1, 1);
}
