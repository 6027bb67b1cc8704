#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"

#include <vector>

class BuffData;
class FastPrefabPool;
class Image;
class ItemData;
class Sprite;
class Text;
class UIBattleItemElement;

// Boxes that tell about a role in a battle. Each is as high as its text.

// A title with a text below it.
class CharacterDetailInfoElement final : public Component
{
public:
    // Until it has its size.
    Task<> SetElement(std::string title, std::string content);

    void Describe(Fields& f) override;

private:
    Weak<Image> Image_Title;
    Weak<Text> Text_Title, Text_DetailInfo;
};

// A state, with its picture and what it does.
class CharacterBuffDetailDescElement final : public Component
{
public:
    void SetElement(const std::string& content, const Ref<Sprite>& icon);
    float GetElementHeight() const;

    void Describe(Fields& f) override;

private:
    Weak<SceneObject> Trans_IconRoot;
    Weak<Image> Image_BuffIcon;
    Weak<Text> Text_DetailInfo;
};

// All states that somebody is in, but for the hidden ones.
class CharacterBuffDetailInfoElement final : public Component
{
public:
    // Without buffs it stays as it is.
    Task<> SetElement(std::vector<Ref<BuffData>> buffs);
    void Clear();

    void Describe(Fields& f) override;

private:
    std::vector<Weak<CharacterBuffDetailDescElement>> _buffDescElements;
    Weak<FastPrefabPool> Pool_CharacterBuffDetailElement;
    Weak<Image> Image_Title;
    Weak<Text> Text_Title;
    Weak<Transform> Trans_BuffElementRoot;
};

// Items with a title. A tap on one tells the battle panel.
class CharacterItemInfoElement final : public Component
{
public:
    void SetElement(const std::string& title, const std::vector<Ref<ItemData>>& items);
    void Clear();
    void SetElementSelect(const Ref<ItemData>& data, bool select);
    void SetAllElementsSelect(bool select);

    void Describe(Fields& f) override;

private:
    std::vector<Weak<UIBattleItemElement>> _itemElements;
    Weak<FastPrefabPool> Pool_ItemElement;
    Weak<Image> Image_Title;
    Weak<Text> Text_Title;
    Weak<Transform> Trans_ItemRoot;
};
