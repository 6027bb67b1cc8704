#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/scene/SceneObject.h"
#include "map/Kinds.h"

class Light2D;
class Tween;

// How a room is lit in one kind of weather.
struct LightTypeData
{
    float LightIntenstey = 1;
    bool SetColor = false;
    Color LightColor;
    Weak<SceneObject> LightChildNode; // lamps that burn only then
    Weak<SceneObject> VolumeObj;

    void Describe(Fields& f);
};

// Turns a room's day into night. It needs to know both.
class WeatherLightCtrl final : public Component
{
public:
    Weak<Light2D> GolalLight;
    float DurTime = 2;
    OrderedMap<EWeatherType, LightTypeData> WeatherData;

    void SwitchWeather(EWeatherType type, bool isShowAnim);

    void Describe(Fields& f) override;

private:
    EWeatherType _curWeatherType = EWeatherType::Day;
    std::vector<Ref<Tween>> _lampTweens; // until they burn as bright as they can
};
