#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/base/Vectors.h"
#include "engine/task/Opening.h"
#include "story/StoryTimeData.h"

class Animator;
class BaseOption;
class Button;
class CanvasGroup;
class FastPrefabPool;
class Image;
class MapUnitElement;
class Text;
class Tween;

// Tells a part of the story in pictures and lines. Whoever closes it ends all of it, and so does whoever tells another
// part meanwhile.
class UIStoryTimePanel : public PrefabSingleton<UIStoryTimePanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIStoryTimePanel/UIStoryTimePanel";

    bool IsOpen = false;
    int32_t CurrentPlayIndex = 0; // the page
    // What ends the waiting: for a line, and for a page.
    bool IsCheckClickScreen = false;
    bool IsCheckClickButton = false;

    // Runs the steps at the end.
    virtual Task<> Show(Ref<MapUnitElement> element, std::vector<Ref<MutiStoryTimeInfoData>> pages,
                        std::vector<Ref<BaseOption>> opts, bool isNoBackRoomBgm);
    // The room's music comes back, unless the flag says otherwise.
    virtual void Close(bool isNoBackRoomBgm);

    void Initialize() override;
    void Uninitialize() override;
    void Describe(Fields& f) override;

private:
    // How a picture moves, from one moment to the other.
    struct Movement
    {
        Vec2 To;
        float Scale = 1;
        bool IsOn = false;
    };

    Task<> ChangeContent(std::vector<StoryTimeInfoData> showList, uint32_t passage);
    Task<> PlayDesc(std::vector<StoryTimeInfoData> showList, uint32_t passage);
    Task<> ShowLine(StoryTimeInfoData line);
    Task<> PlaySoundAndPicture(int32_t page, std::vector<StoryTimeInfoData> showList, uint32_t passage);
    Task<> WaitClick(uint32_t passage);
    // Shorter if somebody closes it.
    Task<> Pause(float seconds, uint32_t passage);
    Task<> Leave(uint32_t closing);
    void ShowPicture(const StoryCGShowData& picture, bool isFirst, Movement& movement);
    void Clear();

    Weak<FastPrefabPool> Pool_DescElement, Pool_ImageElement;
    Weak<Animator> Anim_Content;
    Weak<CanvasGroup> CanvasGroup_DescContent;
    Weak<RectTransform> Rect_ImagePoint;
    Weak<Button> Button_ContinueButton;
    Weak<SceneObject> Trans_Next; // tells, until the button comes, that a tap brings the next line
    Weak<Image> _currentCgImage;
    std::vector<Weak<Text>> _cacheTexts;
    std::vector<Weak<Image>> _cacheImages;
    Ref<Tween> _linesFade;
    Opening _opening;
};
