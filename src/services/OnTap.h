#pragma once

#include "engine/ui/Button.h"
#include "services/AudioManager.h"

#include <functional>
#include <type_traits>

// A tap is heard, and then it does something with its listener, who is held weakly. A task runs on by itself:
//
//     OnTap(Button_Close, this, &UISavePanel::Close);
//     OnTap(Button_Left, this, [](auto& panel) { panel.Turn(-1); });
template <class B, class T, class F>
void OnTap(const B& button, T* listener, F run)
{
    button->OnClick.Add([self = Weak<T>(listener), run = std::move(run)] {
        AudioManager::PlayFx(&SoundFxConfig::NormalButton);
        const Ref<T> alive = self.Lock();
        if constexpr (std::is_void_v<std::invoke_result_t<const F&, T&>>)
            std::invoke(run, *alive);
        else
            Forget(std::invoke(run, *alive));
    });
}
