#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/data/Template.h"

class Volume;

// Whoever and whatever can be met in a room: some always, others in one of its variants.
class MapRoomDesignRoot final : public Component
{
public:
    Weak<SceneObject> Common;
    std::vector<Weak<SceneObject>> Branchs;

    template <class T>
    std::vector<Ref<T>> All(int32_t branch) const
    {
        auto found = Common ? Common->AllInChildren<T>(true) : std::vector<Ref<T>>();
        if (branch >= 0 && branch < static_cast<int32_t>(Branchs.size()) && Branchs[branch])
            for (auto& each : Branchs[branch]->AllInChildren<T>(true))
                found.push_back(each);
        return found;
    }

    void Describe(Fields& f) override;
};

// A light, and in which variants of the room it burns.
struct ArtRoomBranchData
{
    std::vector<int32_t> UseBranchIds;
    Weak<SceneObject> Node;

    void Describe(Fields& f);
};

class MapRoomLightRoot final : public Component
{
public:
    std::vector<ArtRoomBranchData> Branchs;
    Weak<Volume> CurrentVolume;

    // It grows dark where the story wants it so.
    void FreshVolume();

    void Describe(Fields& f) override;

private:
    // What the screen looked like before it grew dark.
    OrderedMap<std::string, std::string> _backParamDict;
};
