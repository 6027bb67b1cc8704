#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Vectors.h"
#include "engine/data/Asset.h"

enum class EMaterial { Normal, Highlight, Dissolve, Grey };
BOOST_DESCRIBE_ENUM(EMaterial, Normal, Highlight, Dissolve, Grey)

// How pixels become light. Things that share a material are drawn together; whoever changes the values of one thing
// alone gives it a copy first.
class Material : public DataAsset
{
public:
    explicit Material(EMaterial kind = EMaterial::Normal) : Kind(kind) {}

    EMaterial Kind;
    float Fade = 1;                 // Dissolve: 1 whole, 0 gone. Highlight and Grey: how much of it.
    Color Glow{1, 0.78f, 0.45f, 1}; // Highlight: the rim; Dissolve: the burning edge
    Vec2 Offset;                    // how far the picture has scrolled, in pictures; it comes in again on the other side

    void Describe(Fields& f) override;
};
