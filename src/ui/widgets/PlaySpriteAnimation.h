#pragma once

#include "engine/scene/Component.h"
#include "ui/Kinds.h"

class Image;
class SpriteRenderer;

// One movement, frame by frame. Frames take the same time each, or each its own.
struct SpriteAnimationData
{
    std::string Key;
    float IntervalTime = 0.1f; // seconds for a frame
    bool IsUseOldMode = true;  // Sprites at one pace; else SpriteDatas, each with its own time
    std::vector<Ref<Sprite>> Sprites;
    std::vector<SpriteConfigData> SpriteDatas;

    int32_t FrameCount() const;
    const Ref<Sprite>& Frame(int32_t index) const;
    // Seconds that this frame stays.
    float FrameTime(int32_t index) const;
    // All frames together, in intervals.
    float GetAnimCount() const;
    void Describe(Fields& f);
};

// Moves figures and things that are drawn frame by frame. It writes the frame into the sprite renderer and the image of
// its object, whichever there is.
class PlaySpriteAnimation final : public Component
{
public:
    std::vector<SpriteAnimationData> AnimationList;
    bool CurrentAnimIsLoop = false;
    std::string CurrentPlayAnimKey;
    bool IsLoop = false;        // of the default animation
    bool IsAwakePlay = false;   // plays it as soon as the object appears
    bool IsRandomNoise = false; // begins anywhere, so that several don't move in step
    float AnimSpeed = 1;        // of the default animation; below 0 it runs backwards
    std::string DefaultName;

    // Seconds until it is through; 0 if nothing begins, also because it plays already. One that doesn't loop stays on its
    // last frame. The default animation takes the place of one that there isn't.
    float Play(std::string name, bool isLoop, float speed);
    void PlayDefaultAnim() { Play(DefaultName, IsLoop, AnimSpeed); }
    bool CheckExitAnim(const std::string& name) const { return Find(name) >= 0; }
    // None before the first one.
    const SpriteAnimationData* CurrentAnimation() const;

    // Adds an animation made of the sprites of this folder, for whoever prepares figures. Their names tell the rest:
    // prefix_walk_3_150 is the third frame of "walk" and stays for one and a half intervals.
    void ImportTarAnim();
    std::string FolderPath;

    void OnEnabled() override;
    void OnRecycled() override { CurrentPlayAnimKey.clear(); }
    void OnMotion() override;
    void Describe(Fields& f) override;

private:
    int32_t Find(const std::string& name) const;
    void Advance(const SpriteAnimationData& animation);

    int32_t _index = 0;
    float _speed = 1;                // of the one that plays
    float _time = 0;                 // towards the next frame; below 0 when it runs backwards
    mutable std::string _currentKey; // what _current was looked up for
    mutable int32_t _current = -1;
    Weak<SpriteRenderer> _render;
    Weak<Image> _imageRender;
};
