/*
 * Walks down the visible objects, asks for each picture that comes from a file and reports whether
 * all are there.
 */
#include "ui/widgets/ComingPictures.h"

#include "engine/draw/FileTexture.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/ui/Image.h"

static bool Bring(const Ref<Sprite>& sprite)
{
    auto texture = sprite ? Cast<FileTexture>(sprite->Texture) : nullptr;
    if (!texture)
        return true;
    texture->Prepare();
    return texture->IsThere();
}

bool ComingPictures::Prepare(const SceneObject& object)
{
    bool areThere = true;
    // Unlike &&, &= still makes the call when an earlier picture is missing, so all are requested
    // in one pass.
    if (auto image = object.Get<Image>())
        areThere &= Bring(image->ShownSprite());
    if (auto renderer = object.Get<SpriteRenderer>())
        areThere &= Bring(renderer->Sprite);
    for (auto& child : object.Children())
        if (child->IsActive())
            areThere &= Prepare(*child);
    return areThere;
}
