#pragma once

#include "engine/data/Template.h"
#include "engine/scene/TemplatePool.h"

// Copies of one thing that a panel shows again and again: the rows of a list, the bubbles over people's heads. The thing
// is a template of its own, or else the first child of the pool's object, which stays hidden.
//
//     {"Name": "Pool_Row", "FastPrefabPool": {"Content": "../List"}, "Children": [{"Name": "Row", ...}]}
class FastPrefabPool final : public Component
{
public:
    Ref<Template> Element;
    // Where copies go if nobody says otherwise.
    Weak<Transform> Content;
    // How many a panel makes when it opens.
    int32_t PreloadAmount = 0;

    Ref<Transform> Alloc(const Ref<Transform>& parent = nullptr);
    template <class T>
    Ref<T> Alloc(const Ref<Transform>& parent = nullptr)
    {
        auto copy = Alloc(parent);
        return copy ? copy->Owner()->template Get<T>() : nullptr;
    }
    // Only what came from here.
    void Recycle(const Ref<Transform>& copy);
    // All that are still there; the list is empty before the first one goes.
    template <class T>
    void Recycle(std::vector<Weak<T>>& copies)
    {
        for (auto& copy : std::exchange(copies, {}))
            if (copy)
                Recycle(copy->Trans());
    }
    void ClearPoolCache();

    void Describe(Fields& f) override;
    void OnCreated() override;

private:
    Weak<TemplatePool> _pool;
};
