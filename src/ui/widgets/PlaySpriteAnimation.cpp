/*
 * Plays named lists of sprites by the clock and can build such a list from a folder of pictures.
 * Play picks the animation by key and sets the starting frame; after that OnMotion advances the
 * index and writes the sprite to the renderers that OnEnabled looked up. The key is the shared
 * state: CurrentAnimation turns it into an entry of AnimationList and keeps the index until the
 * key changes, so a key that a save or other code puts there works without a call to Play.
 */
#include "ui/widgets/PlaySpriteAnimation.h"

#include "core/config/ConfigureFactory.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Classes.h"
#include "engine/data/Operations.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/files/Folders.h"
#include "engine/files/Resources.h"
#include "engine/scene/SceneObject.h"
#include "engine/task/Time.h"
#include "engine/ui/Image.h"

#include <filesystem>
#include <map>

REGISTER_CLASS(PlaySpriteAnimation);
REGISTER_OPERATION(PlaySpriteAnimation, PlayDefaultAnim);

namespace {

// Of animations whose frames have their own times.
constexpr float OwnInterval = 0.1f;

} // namespace

int32_t SpriteAnimationData::FrameCount() const
{
    return static_cast<int32_t>(IsUseOldMode ? Sprites.size() : SpriteDatas.size());
}

const Ref<Sprite>& SpriteAnimationData::Frame(int32_t index) const
{
    return IsUseOldMode ? Sprites[index] : SpriteDatas[index].Sprite;
}

float SpriteAnimationData::FrameTime(int32_t index) const
{
    // ShowCount is a factor on the interval of 0.1 s: 1.5 gives 0.15 s.
    return IsUseOldMode ? IntervalTime : SpriteDatas[index].ShowCount * OwnInterval;
}

float SpriteAnimationData::GetAnimCount() const
{
    float count = 0;
    for (auto& frame : SpriteDatas)
        count += frame.ShowCount;
    return count;
}

RECORD_FIELDS_OF(SpriteAnimationData, Key, IntervalTime, IsUseOldMode, Sprites, SpriteDatas)

int32_t PlaySpriteAnimation::Find(const std::string& name) const
{
    // If two entries have the same key, the first one is used.
    auto found = std::find_if(AnimationList.begin(), AnimationList.end(), [&](auto& entry) { return entry.Key == name; });
    return found == AnimationList.end() ? -1 : static_cast<int32_t>(found - AnimationList.begin());
}

const SpriteAnimationData* PlaySpriteAnimation::CurrentAnimation() const
{
    // The key is public, so it is compared here on each call. A key that wasn't found leaves -1
    // and is looked up again the next time.
    if (_current < 0 || _currentKey != CurrentPlayAnimKey) {
        _currentKey = CurrentPlayAnimKey;
        _current = CurrentPlayAnimKey.empty() ? -1 : Find(CurrentPlayAnimKey);
    }
    // The pointer leads into AnimationList, so it must not be kept across a change of that list.
    return _current >= 0 && _current < static_cast<int32_t>(AnimationList.size()) ? &AnimationList[_current] : nullptr;
}

float PlaySpriteAnimation::Play(std::string name, bool isLoop, float speed)
{
    // The key alone decides: a call with another speed or loop flag changes nothing while this
    // animation is the current one.
    if (CurrentAnimation() && CurrentPlayAnimKey == name)
        return 0;
    // If the default doesn't exist either, the count below is 0 and so is the result.
    if (!CheckExitAnim(name)) {
        name = DefaultName;
        isLoop = IsLoop;
        speed = AnimSpeed;
    }
    _time = 0;
    _speed = speed;
    CurrentAnimIsLoop = isLoop;
    CurrentPlayAnimKey = name;
    auto* animation = CurrentAnimation();
    const int32_t count = animation ? animation->FrameCount() : 0;
    if (count == 0)
        return 0;
    // A blow that begins with its end is none.
    _index = IsRandomNoise && isLoop ? Random::General().Range(0, count) : _speed > 0 ? 0 : count - 1;
    if (_speed == 0)
        return 0; // a still picture
    // At one pace the last frame isn't counted: 5 frames of 0.1 s take 0.4 s. With own times it
    // is: ShowCounts of 1 and 1.5 take 0.25 s, and at speed -2 half of that.
    const float length = animation->IsUseOldMode ? animation->IntervalTime * static_cast<float>(count - 1)
                                                 : animation->GetAnimCount() * OwnInterval;
    return length / std::abs(_speed);
}

void PlaySpriteAnimation::OnEnabled()
{
    _render = Owner()->Get<SpriteRenderer>();
    _imageRender = Owner()->Get<Image>();
    // For a key that is in the list Play returns at once, so the index and speed that were saved
    // go on from where they were. Only an unknown key gets further, and then the default begins
    // with its own loop flag and speed.
    if (!CurrentPlayAnimKey.empty())
        Play(CurrentPlayAnimKey, CurrentAnimIsLoop, 1);
    else if (IsAwakePlay)
        PlayDefaultAnim();
}

void PlaySpriteAnimation::OnMotion()
{
    auto* animation = CurrentAnimation();
    if (!animation || animation->FrameCount() == 0)
        return;
    // Must come before Frame, because it brings the index into the range of this animation.
    Advance(*animation);
    auto& sprite = animation->Frame(_index);
    if (_render)
        _render->Sprite = sprite;
    if (_imageRender)
        _imageRender->SetSprite(sprite);
}

// One frame at most; what is left of the time counts for the next one.
void PlaySpriteAnimation::Advance(const SpriteAnimationData& animation)
{
    const int32_t count = animation.FrameCount();
    _index = std::clamp(_index, 0, count - 1); // a save may be older than the animation
    _time += Time::Delta() * _speed;
    const float seconds = animation.FrameTime(_index);
    // With 0.1 s for the frame, a time of 0.12 moves on by one and keeps 0.02; running backwards,
    // -0.12 goes back by one and keeps -0.02.
    if (std::abs(_time) <= seconds)
        return;
    const int32_t step = _time > 0 ? 1 : -1;
    _time -= static_cast<float>(step) * seconds;
    // Adding the count keeps the remainder from going negative: of 4 frames, a step back from 0
    // gives (0 - 1 + 4) % 4 = 3. Without a loop the index stays at the end it has reached.
    _index = CurrentAnimIsLoop ? (_index + step + count) % count : std::clamp(_index + step, 0, count - 1);
}

void PlaySpriteAnimation::ImportTarAnim()
{
    if (FolderPath.empty())
        return;
    // The last part of the path is cut off, so the path of one picture in the folder will do. A
    // path without a slash is taken whole.
    const std::string folder = FolderPath.substr(0, FolderPath.rfind('/'));
    std::vector<std::string> names;
    for (auto& file : std::filesystem::directory_iterator(Folders::Content(folder)))
        if (file.path().extension() == ".png")
            names.push_back(file.path().stem().string());
    // A directory is listed in no particular order. Sorting settles which name gives the key and
    // which of two equal numbers is kept.
    std::sort(names.begin(), names.end());

    SpriteAnimationData animation;
    animation.IsUseOldMode = false;
    std::map<int32_t, SpriteConfigData> frames;
    for (auto& name : names) {
        auto parts = Split(name, "_");
        int32_t number, time;
        // One name that doesn't fit ends the import before anything is added, and FolderPath stays
        // set.
        if (parts.size() != 4 || !TryParse(parts[2], number) || !TryParse(parts[3], time))
            return Log::Error("错误的图片名称，无法解析");
        if (animation.Key.empty()) {
            std::ranges::transform(parts[1], parts[1].begin(), [](unsigned char c) { return std::tolower(c); });
            auto& known = ConfigureFactory::Instance()->RoleAnimList;
            const bool isKnown = std::ranges::find(known, parts[1]) != known.end();
            animation.Key = isKnown ? parts[1] : "anim_0";
            if (!isKnown)
                Log::Info("<color=#00ffffff>自定义动画名称</color>");
        }
        // 150 in the name becomes a ShowCount of 1.5.
        SpriteConfigData frame{Resources::Load<Sprite>(folder + "/" + name), static_cast<float>(time) / 100};
        if (!frames.emplace(number, frame).second)
            Log::Error("重复的图片序号：" + name);
    }
    // The map yields the frames by number, so 10 comes after 9 although the names sort otherwise.
    // Numbers outside 1 to the count of frames are dropped: of 1, 2 and 4 only the first two
    // remain.
    for (auto& [number, frame] : frames)
        if (number >= 1 && number <= static_cast<int32_t>(frames.size()))
            animation.SpriteDatas.push_back(frame);
    AnimationList.push_back(std::move(animation));
    Log::Info("图片的数量：" + ToText(names.size()) + "路径:" + folder);
    FolderPath.clear();
}

void PlaySpriteAnimation::Describe(Fields& f)
{
    Component::Describe(f);
    f("AnimationList", AnimationList, Authored | Copied);
    f("IsLoop", IsLoop, Authored | Copied);
    f("IsAwakePlay", IsAwakePlay, Authored | Copied);
    f("IsRandomNoise", IsRandomNoise, Authored | Copied);
    f("AnimSpeed", AnimSpeed, Authored | Copied);
    f("DefaultName", DefaultName, Authored | Copied);
    // A door that stands open still does after a load.
    f("CurrentPlayAnimKey", CurrentPlayAnimKey);
    f("CurrentAnimIsLoop", CurrentAnimIsLoop);
    f("AnimSpeed", _speed, Saved); // a save has always kept that of the one that plays
    // The time within the frame isn't kept, so after a load that frame begins anew.
    f("_index", _index, Saved);
}
