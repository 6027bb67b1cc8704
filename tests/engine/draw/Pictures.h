#pragma once

#include "engine/draw/Picture.h"

#include <gtest/gtest.h>

#include <string>

// Compares what was drawn with the kept picture tests/pictures/NAME.png, as an eye would: drivers may differ in single
// pixels, not in what is to be seen. A new or different one is left in build/pictures/ to be looked at; with
// HOLLOWMERE_KEEP_PICTURES=1 it replaces the kept one.
testing::AssertionResult LooksLike(const Picture& picture, const std::string& name);

// Opens an offscreen window once for all tests that draw. False where there is no driver for it.
bool CanDraw();
