#pragma once

#include "engine/draw/Texture.h"

#include <memory>

// Pictures of files on one texture: a large one alone, or small ones side by side. Other threads read them, and a frame
// that needs one waits for it, so nobody sees a picture late or black. On the card it is only while somebody draws it, and
// for some seconds afterwards.
class FileTexture final : public Texture
{
public:
    struct Piece
    {
        std::string File;                        // on the disk
        int X = 0, Y = 0, Width = 0, Height = 0; // with its margin
        int Margin = 0;                          // the picture's edge goes on for so many pixels
    };

    // A kept one stays on the card as long as it lives.
    FileTexture(int width, int height, bool isKept);
    ~FileTexture() override;

    void Add(Piece piece);
    uint32_t Number() const override;
    void Prepare() const override;
    bool IsThere() const;

    // While the screen is drawn, missing pictures are only noted. Fetch waits for them, all at once, and tells whether
    // there were any: then the screen has to be drawn again.
    static void Gather();
    static bool Fetch();
    // How long frames have waited since the last call.
    static double TakeWaitedSeconds();
    // What is drawn behind a closed curtain needn't be there: it comes piece by piece, and the curtain waits until it is.
    static void SetCovered(bool isCovered);
    static bool AreAllThere();
    // Once a frame: takes to the card what was read meanwhile, and away what nobody has drawn for long.
    static void Step();

private:
    struct Part;

    void Forget() const;
    void Request() const;
    void Upload(size_t& budget) const;
    void Finish() const;

    // Drawing it brings it there, which changes nothing about what it is.
    mutable std::vector<Part> _parts;
    mutable size_t _missing = 0;
    mutable uint64_t _lastNeeded = 0; // a frame
    mutable bool _isWanted = false;
    bool _isKept;
};
