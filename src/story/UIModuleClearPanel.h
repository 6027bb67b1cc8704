#pragma once

#include "core/objects/PrefabSingleton.h"

class Animator;
class Button;
class FastPrefabPool;
class Image;
class Text;
class UIDescriptionElement;
class UIMythologicalElement;

// How a story ended, and what is worth telling of whoever went through it.
class UIModuleClearPanel : public PrefabSingleton<UIModuleClearPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIModuleClearPanel/UIModuleClearPanel";

    bool IsOpen = false;
    std::vector<Weak<UIMythologicalElement>> Items;
    std::vector<Weak<UIDescriptionElement>> Highlights, Experiences;

    // Until it stands there. Name and description are keys; without a picture it shows the story's cover.
    virtual Task<> Open(std::string name, std::string des, std::string picture = "");
    virtual void Close();
    // From the end of the story to the account of it.
    void ActiveDetailedInformation(bool active);

    void Initialize() override;
    void Describe(Fields& f) override;

private:
    using Rows = std::vector<Weak<UIDescriptionElement>>;

    void Fresh(const std::string& clearName, const std::string& clearDes, const std::string& picture);
    void FreshItems();
    void FreshHighlights();
    void FreshExperiences();
    // With a tip that explains it as long as it is held.
    void AddRow(Rows& rows, const std::string& title, const std::string& des);
    void _ClearElements(Rows& rows);

    Weak<FastPrefabPool> Pool_Items, Pool_Highlight, Pool_Experiences;
    Weak<Animator> Anim_Content;
    Weak<SceneObject> Trans_Summary, Trans_DetailedInformation, Text_Nothing;
    Weak<Text> Text_ResultTitle, Text_ResultDesc, Text_Title;
    Weak<Button> Button_ContinueButton, Button_BackToTitle, Button_LoadSave;
    Weak<Image> Image_Module;
};
