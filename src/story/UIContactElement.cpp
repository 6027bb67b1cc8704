/*
 * Fills one row with a face, loaded by its file name, and a localized description.
 */
#include "story/UIContactElement.h"

#include "core/helpers/GameHelper.h"
#include "engine/data/Classes.h"
#include "engine/files/Resources.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

REGISTER_CLASS(UIContactElement);

void UIContactElement::Fresh(const std::string& headSprite, const std::string& des)
{
    GameHelper::SetLocalization(Text_Des.Lock(), des);
    auto head = Resources::Load<Sprite>("UI/Textures/Icon/HeadIcon/" + headSprite);
    // Rows come from a pool and may still carry an earlier face, so visibility and sprite are both
    // set each time. Without a sprite the image is hidden.
    Image_Head->Owner()->SetActive(bool(head));
    Image_Head->SetSprite(head);
}

void UIContactElement::Describe(Fields& f)
{
    Component::Describe(f);
    f.Bind("BG/Image_Head", Image_Head);
    f.Bind("BG/Scroll View/Viewport/Content/Text_Des", Text_Des);
}
