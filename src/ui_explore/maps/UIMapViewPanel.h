#pragma once

#include "core/objects/PrefabSingleton.h"
#include "engine/task/Opening.h"
#include "map/Kinds.h"

#include <vector>

class BattleMapViewConfig;
class Button;
class FastPrefabPool;
class MapNodeData;
class MapSaveData;
class MapViewData;
class Text;
class UIMapChooseElement;
class UIMapPowerElement;
struct SubMapSaveData;

// The map of the area, on which the investigator travels: meanwhile he is in no room. Where a place leads to is up to its
// steps.
class UIMapViewPanel : public PrefabSingleton<UIMapViewPanel>
{
public:
    static constexpr const char* ResKey = "UI/Prefabs/UIMapViewPanel/UIMapViewPanel";

    bool IsOpen = false;

    // On this part of the map. One that doesn't exist is logged, and he stays where he is.
    virtual void OpenMapView(const Ref<BattleMapViewConfig>& configData, const std::string& openName);
    virtual void CloseAllMaps();
    // What can be seen and reached may have changed.
    virtual void RefeshMapViewPanel();
    // The keys that the open map remembers.
    virtual std::vector<std::string> Records();

    void Initialize() override;
    void Describe(Fields& f) override;

private:
    SubMapSaveData& Progress() const;
    bool WasEntered(const MapNodeData& node) const;
    // What going there takes right now.
    int32_t CostOf(const MapNodeData& node) const;
    bool CanEnter() const;
    void ReturnElements();
    void InitPowerDisplay();
    void UpdatePowerDisplay();
    void InitNodeBtns();
    void Select(const Weak<UIMapChooseElement>& element);
    Task<> OnClickNode(Weak<UIMapChooseElement> element);
    void SwitchDecDisplay();
    void PlaceDescription();
    std::string NodeDescription(const MapNodeData& node) const;
    Task<> RunNodeEvents(Ref<MapNodeData> node, EMapTrigger type);
    Task<> OnClickStay();
    Task<> OnClickEnter();
    Task<> ConsumePower(int32_t consumeNum);

    Opening _opening;
    bool _isEntering = false;
    Ref<BattleMapViewConfig> _mapConfigData;
    Ref<MapViewData> _viewData;
    Ref<MapSaveData> _saveData;
    Weak<SceneObject> _art;
    Weak<UIMapChooseElement> _selectElement;
    std::vector<Weak<UIMapChooseElement>> _elements;
    std::vector<Weak<UIMapPowerElement>> _powerElements;

    Weak<FastPrefabPool> Pool_Choose, Pool_Power;
    Weak<SceneObject> Trans_MapRoot, Trans_MapPrefabRoot, Trans_PlayerPos;
    Weak<Button> Button_EnterBtn, Button_Stay;
    Weak<Text> Text_TitleName, Text_NodeDec;
    Weak<RectTransform> _description;
    Vec2 _descriptionPlace; // above the mark that says where he is
};
