#pragma once

#include "engine/draw/Device.h"

#include <string>

// The shaders of the game, in the language of OpenGL ES 3. They are code: without them there is no picture at all, so
// they can't be missing.
std::string VertexShader();
// Drawings that mix several textures need the variant that tells them apart; the plain one is faster.
std::string FragmentShader(EShader shader, bool hasSlots);
