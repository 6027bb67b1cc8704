/*
 * Switches a room's lighting from one weather to another: the old weather's lamps and volume go
 * off, the sky light changes, and the new weather's volume and lamps come on. Changes run as
 * tweens over DurTime, or are completed at once if no animation is wanted.
 */
#include "map/rooms/WeatherLightCtrl.h"

#include "core/helpers/GameHelper.h"
#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/Light2D.h"
#include "engine/motion/Tween.h"

REGISTER_CLASS(WeatherLightCtrl);

void WeatherLightCtrl::SwitchWeather(EWeatherType type, bool isShowAnim)
{
    GameHelper::MyDebug("设置灯光" + EnumText(type), 1);
    auto* data = WeatherData.Find(type);
    // Checked before anything is switched off, so a weather without data leaves the room as it is.
    // The current weather starts as Day, so a first switch to Day does nothing.
    if (type == _curWeatherType || !GolalLight || !data)
        return;
    if (auto* old = WeatherData.Find(_curWeatherType)) {
        if (old->LightChildNode)
            old->LightChildNode->SetActive(false);
        if (old->VolumeObj)
            old->VolumeObj->SetActive(false);
    }
    // Must come before the lamps are read below: a lamp caught halfway through its fade would have
    // its dimmed colour taken for the full one.
    for (auto& lamp : std::exchange(_lampTweens, {}))
        lamp->Complete();
    _curWeatherType = type;

    auto change = [&](const Ref<Light2D>& light, auto field, auto to) {
        auto tween = Tweens::Change(light, field, to, DurTime);
        if (!isShowAnim)
            tween->Complete();
        return tween;
    };
    auto sky = GolalLight.Lock();
    change(sky, &Light2D::Intensity, data->LightIntenstey);
    // Without SetColor the sky light keeps the colour it has.
    if (data->SetColor)
        change(sky, &Light2D::Color, data->LightColor);
    if (data->VolumeObj)
        data->VolumeObj->SetActive(true);
    if (!data->LightChildNode)
        return;
    data->LightChildNode->SetActive(true);
    // Includes lamps that are switched off, and turns each of them on. Only alpha is set to 0, so
    // a lamp fades in without changing its hue.
    for (auto& lamp : data->LightChildNode->AllInChildren<Light2D>(true)) {
        lamp->Owner()->SetActive(true);
        auto full = lamp->Color;
        lamp->Color.A = 0;
        _lampTweens.push_back(change(lamp, &Light2D::Color, full));
    }
}

RECORD_FIELDS_OF(LightTypeData, LightIntenstey, SetColor, LightColor, LightChildNode, VolumeObj)

void WeatherLightCtrl::Describe(Fields& f)
{
    Component::Describe(f);
    f("GolalLight", GolalLight, Authored | Copied);
    f("DurTime", DurTime, Authored | Copied);
    f("WeatherData", WeatherData, Authored | Copied);
}
