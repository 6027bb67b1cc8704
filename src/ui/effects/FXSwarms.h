#pragma once

#include "core/objects/FastPrefabPool.h"
#include "engine/task/Task.h"

class UIImageSwitch;

// Many small things that move by themselves.

// Sparks that fly out in all directions and find their way to somebody.
class FXEmissionAbsorb final : public Component
{
public:
    struct EmissionData
    {
        float OrginSpeed = 0.6f, AddSpeed = 0.3f; // more each second
        Vec2 SpeedLimit{0.6f, 1.2f};
        float NavAbility = 4; // how sharply they turn
        float CheckDis = 0.05f;

        void Describe(Fields& f);
    };

    Weak<SceneObject> EmitObj; // one of them
    Weak<Transform> Target;
    Vec2 NumRange;
    Vec2 RandomInterval; // seconds from one to the next
    EmissionData Data;

    Task<> Emit();

    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    struct EmissionElement
    {
        Weak<SceneObject> Obj;
        Vec3 Forward;
        float Speed, Age;
    };
    bool Fly(EmissionElement& element) const;

    std::vector<EmissionElement> _cacheList;
};

// Things that glide along a chain, each to the place of the next.
class FXLerpNodeTip final : public Component
{
public:
    std::vector<Weak<Transform>> Nodes;
    float Speed = 1;
    float CacheTime = 0;

    void OnStarted() override;
    void OnLate() override;
    void Describe(Fields& f) override;

private:
    std::vector<Weak<Transform>> _cacheNodes;
};

class UIPaoPaoElement final : public Component
{
public:
    float Speed = 0;
    Weak<UIImageSwitch> ImageSwitch_Icon;

    void OnStarted() override;
    void Describe(Fields& f) override;
};

// Bubbles that drift away.
class FXPaoPaoTip final : public Component
{
public:
    Weak<RectTransform> Rect; // where they come from
    Weak<FastPrefabPool> Pool;
    Vec2 SpeedRange, ZRange;
    Vec2 RangEmitTime; // seconds
    Vec2 RangEmitCount;
    float LimitZ = 0;

    void Run(int32_t count);
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    std::vector<Weak<UIPaoPaoElement>> _elements;
    float _cacheTime = 0, _targetTime = 0;
};

// Strips that rise one behind the other.
class FXSilkAnim final : public Component
{
public:
    Weak<FastPrefabPool> Pool;
    int32_t InitNum = 0;
    float StartY = 0, EndY = 0, Interval = 0, MoveSpeed = 0;

    void OnStarted() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void Add(float y);

    std::vector<Weak<Transform>> _cacheElements; // the lowest last
};
