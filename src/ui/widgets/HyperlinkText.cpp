/*
 * Builds link markup into the content of a text; a tap on a link goes through OnLink to the one
 * stored callback, which is read at that moment and may be empty.
 */
#include "ui/widgets/HyperlinkText.h"

#include "engine/data/Classes.h"

REGISTER_CLASS(HyperlinkText);

void HyperlinkText::AddHyperlinkText(const std::string& link, const std::string& name)
{
    SetContent(Content() + Format("<a href={0}>[{1}]</a>", link, name));
}

void HyperlinkText::SetHyperlinkTextClickCallBack(std::function<void(const std::string&)> callback)
{
    ClickCallBack = std::move(callback);
}

void HyperlinkText::OnCreated()
{
    OnLink.Add([self = Weak<HyperlinkText>(this)](const std::string& link) {
        if (self->ClickCallBack)
            self->ClickCallBack(link);
    });
}
