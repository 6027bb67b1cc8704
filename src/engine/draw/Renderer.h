#pragma once

#include "engine/draw/Batch.h"
#include "engine/scene/Component.h"

// A component that can be seen. Cameras draw it while it runs and its object's layer is in their mask: by sorting layer,
// then order, then as the tree has it, children over their parents and later siblings over earlier ones. Only those who
// are Standing go by their place.
class Renderer : public Component
{
public:
    int SortingLayer = 0; // a name's place: see SortingLayers.h
    int SortingOrder = 0;
    Ref<class Material> Material; // none: plain

    void SetSortingLayer(std::string_view name);
    // A copy of the material that only this one uses, for changing its values.
    Ref<class Material> OwnMaterial();

    virtual void Draw(Batch& batch) = 0;

    // All that run, in the order of the tree.
    static const std::vector<Renderer*>& Running();

    Renderer* AsRenderer() final { return this; }
    void Describe(Fields& f) override;

protected:
    // A drawing with everything that this class knows.
    Drawing Begin(const Mesh& mesh) const;

private:
    static void Gather(const std::vector<Ref<SceneObject>>& objects, const class Standing* standing, bool isOnCanvas);

    inline static std::vector<Renderer*> _running;
    Ref<class Material> _ownMaterial;
    const Standing* _standing = nullptr; // itself or above; good as long as the list is
};
