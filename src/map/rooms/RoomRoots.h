#pragma once

#include "engine/data/Template.h"
#include "engine/task/Opening.h"
#include "engine/task/Task.h"

class Vignette;
class Volume;

// Whoever and whatever can be met in a room: some always, others in one of its variants.
class MapRoomDesignRoot final : public Component
{
public:
    Weak<SceneObject> Common;
    std::vector<Weak<SceneObject>> Branchs;

    void ActiveBranch(int32_t branch);
    // What only this variant has.
    Ref<SceneObject> Branch(int32_t branch) const
    {
        return branch >= 0 && branch < static_cast<int32_t>(Branchs.size()) ? Branchs[branch].Lock() : nullptr;
    }
    // What is common to all variants comes first. Inactive ones count.
    template <class T>
    std::vector<Ref<T>> All(int32_t branch) const
    {
        auto found = Common ? Common->AllInChildren<T>(true) : std::vector<Ref<T>>();
        if (auto own = Branch(branch))
            for (auto& each : own->AllInChildren<T>(true))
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

    void ActiveBranch(int32_t branch);
    // It grows dark where the story wants it so, and bright again.
    void FreshVolume();

    void Describe(Fields& f) override;

private:
    // How the edges of the picture were before they grew dark.
    struct Edges
    {
        Ref<Vignette> Of;
        float Intensity, Smoothness;
    };

    Task<> DarkEffect(bool isOn);

    std::vector<Edges> _bright;
    Opening _change;
};
