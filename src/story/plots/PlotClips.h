#pragma once

#include "engine/motion/Timeline.h"
#include "events/BaseOption.h"
#include "story/DialogBoxData.h"
#include "story/Kinds.h"
#include "ui_explore/Kinds.h"

#include <vector>

class BranchContent;

// What can happen on a room's timeline, besides movement. The timeline never waits for it.

// What a timeline hands over to the player: steps, then a dialogue.
class MapPlotData final : public DataAsset
{
public:
    std::vector<Ref<BaseOption>> Funcs;
    Ref<BranchContent> Content;

    bool StandsAlone() const override { return true; }
    void Describe(Fields& f) override;
};

// A clip whose work may take longer than the clip. It begins once each time the playhead comes in, and never twice at
// the same time.
class PlotBehaviour : public ClipBehaviour
{
public:
    void Enter() override;
    void Leave() override;

protected:
    virtual bool CanPlay() const = 0;
    virtual Task<> Play() = 0;

private:
    Task<> PlayOnce();

    EPlay _playState = EPlay::None;
    bool _isWithin = false;
};

// Somebody says or feels something.
class DialogBoxBehaviour final : public PlotBehaviour
{
public:
    EDialogBoxType Type = EDialogBoxType::Dialog;
    std::string Target; // of the director's references
    EExpression Expression = EExpression::Angry;
    DialogBoxData DialogData; // without words, nothing

    void Describe(Fields& f) override;

protected:
    bool CanPlay() const override;
    Task<> Play() override;
};

// A MapPlotData begins.
class EventPanelBehaviour final : public PlotBehaviour
{
public:
    std::string Content; // of the director's assets

    void Describe(Fields& f) override;

protected:
    bool CanPlay() const override;
    Task<> Play() override;

private:
    Ref<MapPlotData> Plot() const;
};

// A colour over the whole screen, or a few words on it.
class ScreenTipClipBehaviour final : public PlotBehaviour
{
public:
    enum class EType { Black, ScreenTip };
    BOOST_DESCRIBE_NESTED_ENUM(EType, Black, ScreenTip)

    EType Type = EType::Black;
    float WaitTime = 2;
    Color ScreenColor{0, 0, 0, 0};
    float FadeTime = 0;
    std::string Des;

    void Describe(Fields& f) override;

protected:
    bool CanPlay() const override;
    Task<> Play() override;
};

// Starts a TweenAnimation, or stops it.
class PlayTweenClipBehaviour final : public ClipBehaviour
{
public:
    std::string TweenAnim; // of the director's references
    bool IsActive = false;

    void Enter() override;
    void Describe(Fields& f) override;
};
