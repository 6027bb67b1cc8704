#pragma once

#include "engine/base/Vectors.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

enum class EKey : int32_t {
    Backspace = 8,
    Tab = 9,
    Enter = 13,
    Escape = 27, // the back key of phones, too
    Space = 32,
    // clang-format off
    A = 'a', B = 'b', C = 'c', D = 'd', E = 'e', F = 'f', G = 'g', H = 'h', I = 'i', J = 'j', K = 'k',
    L = 'l', M = 'm', N = 'n', O = 'o', P = 'p', Q = 'q', R = 'r', S = 's', T = 't', U = 'u', V = 'v',
    W = 'w', X = 'x', Y = 'y', Z = 'z',
    Digit0 = '0', Digit1 = '1', Digit2 = '2', Digit3 = '3', Digit4 = '4',
    Digit5 = '5', Digit6 = '6', Digit7 = '7', Digit8 = '8', Digit9 = '9',
    // clang-format on
    Delete = 127,
    Right = 0x4000004F,
    Left,
    Down,
    Up,
    Home = 0x4000004A,
    End = 0x4000004D,
    LeftShift = 0x400000E1,
    RightShift = 0x400000E5
};

// A finger on the screen, or the mouse with its button held. Places are pixels from the lower left corner.
struct Touch
{
    enum EPhase { Began, Held, Ended };

    int64_t Id = 0;
    EPhase Phase = Began;
    Vec2 At;
};

// What came from touches, mouse and keyboard since the last frame. It is the same for the whole frame, and comes from the
// system or, in the same way, from a test. However short a tap was, one frame sees its beginning and a later one its end.
namespace Input {

// In the order in which they came; those that end now are still among them.
const std::vector<Touch>& Touches();
// How many hold on.
int TouchCount();
// Of the newest touch, or of the mouse: another finger may rest on the screen meanwhile.
Vec2 Position();
// Whether Position means something while nothing is touched.
bool HasMouse();
// Of the mouse, in lines; up is positive.
Vec2 Wheel();

// In this frame.
bool WentDown(EKey key);
bool IsDown(EKey key);

// Brings up the keyboard of a phone. Area is where the text appears, so that the suggestions for Chinese don't cover it.
void BeginTyping(Rect area);
void EndTyping();
// What was typed: keys (also those that repeat by being held) and finished text, in order.
struct Stroke
{
    EKey Key{};
    std::string Text{};
    bool IsRepeated = false;
};
const std::vector<Stroke>& Strokes();
// What is being put together from several keys and isn't text yet.
const std::string& Composition();
// Whether the player did anything at all, or still holds something.
bool IsUsed();

// These make the stream.
void PutTouch(int64_t id, Touch::EPhase phase, Vec2 at);
// All touches end where they are: the window goes, and nobody tells when they do.
void PutTouchesEnd();
void PutMouse(Vec2 at);
void PutWheel(Vec2 lines);
void PutKey(EKey key, bool isDown, bool isRepeated = false);
void PutText(std::string text);
void PutComposition(std::string text);

// The frame calls it first.
void Sample();
void Close();

} // namespace Input
