#pragma once

#include "engine/base/Object.h"
#include "engine/draw/Picture.h"

enum class EPixels {
    Color, // four bytes: red, green, blue, alpha, not premultiplied
    Mask,  // one byte: white with this alpha, for glyphs
};

// A picture on the graphics card. V runs downwards: (0, 0) is the upper left corner, as in the file.
class Texture : public Object
{
public:
    // Without pixels it starts transparent. Sizes beyond what the card can do are cut down.
    Texture(int width, int height, EPixels kind = EPixels::Color, const uint8_t* pixels = nullptr);
    explicit Texture(const Picture& picture) : Texture(picture.Width, picture.Height, EPixels::Color, picture.Pixels.data())
    {
    }
    ~Texture() override;

    // Replaces a rectangle, rows from the top. What lies outside the texture is left out.
    void Update(int x, int y, int width, int height, const uint8_t* pixels) const;

    int Width() const { return _width; }
    int Height() const { return _height; }
    // The device's own number for it; 0 after the device is gone.
    virtual uint32_t Number() const { return _number; }
    // Somebody will draw it soon.
    virtual void Prepare() const {}

protected:
    struct AsTarget
    {
    };
    Texture(int width, int height, AsTarget);
    // Not on the card before Create.
    struct Later
    {
    };
    Texture(int width, int height, Later);
    void Create() const;
    void Release() const;

private:
    int _width, _height;
    EPixels _kind = EPixels::Color;
    mutable uint32_t _number = 0;
};

// A texture that cameras draw into. Like every texture it has its first row at the top.
class RenderTexture : public Texture
{
public:
    RenderTexture(int width, int height) : Texture(width, height, AsTarget{}) {}

    Picture Read() const;
};
