/*
 * Switches the mood of a place on and off as the light setting says. On creation it subscribes to
 * the settings panel and applies the present value at once; later changes come through
 * FreshLightSet until OnDestroyed unsubscribes.
 */
#include "ui/effects/PostProcessAutoAdjust.h"

#include "engine/data/Classes.h"
#include "engine/data/Fields.h"
#include "engine/draw/Light2D.h"
#include "engine/draw/Volume.h"
#include "ui/settings/UIGameSetPanel.h"

REGISTER_CLASS(PostProcessAutoAdjust);

void PostProcessAutoAdjust::OnCreated()
{
    auto settings = UIGameSetPanel::Existing();
    if (!settings)
        return;
    _listener = settings->OnLightEffectChange.Add(
        [self = Weak<PostProcessAutoAdjust>(this)](bool isActive) { self->FreshLightSet(isActive); });
    FreshLightSet(settings->IsLightEffectOn);
}

void PostProcessAutoAdjust::OnDestroyed()
{
    if (auto panel = UIGameSetPanel::Existing())
        panel->OnLightEffectChange.Remove(_listener);
}

void PostProcessAutoAdjust::FreshLightSet(bool isActive)
{
    if (auto volume = Owner()->Get<Volume>())
        for (auto& effect : volume->Effects)
            effect->Enabled = isActive;
    for (auto& object : Lists)
        if (object)
            object->SetActive(isActive);
    // True only on a real switch: _isPlain starts false, so a first call with true changes
    // nothing, while a first call with false does.
    const bool isChanged = isActive == _isPlain;
    _isPlain = !isActive;
    if (OpenLight)
        OpenLight->Owner()->SetActive(isActive || !DefaultLight);
    // Alone with the mood on, the plain light keeps the state it had.
    if (DefaultLight && (OpenLight || _isPlain))
        DefaultLight->Owner()->SetActive(_isPlain);
    // A repeated false would otherwise save the white light as the one to restore.
    if (!OpenLight || DefaultLight || !isChanged)
        return;
    // The weather may have changed it since the room was made.
    if (_isPlain) {
        _lightVaule = OpenLight->Intensity;
        _startColor = OpenLight->Color;
    }
    OpenLight->Intensity = _isPlain ? 1 : _lightVaule;
    OpenLight->Color = _isPlain ? Color() : _startColor;
}

FIELDS_OF(PostProcessAutoAdjust, Component, Lists, OpenLight, DefaultLight)
