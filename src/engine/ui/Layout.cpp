#include "engine/ui/Layout.h"

#include "engine/scene/Scene.h"

#include <algorithm>

namespace {

struct Entry
{
    LayoutPart* Part;
    int Depth;
};
std::vector<Entry> running;
bool isSorted = true;

uint64_t changes = 1;
struct Versions
{
    uint64_t Changes = 0, Tree = 0, Sizes = 0;
    friend bool operator==(const Versions&, const Versions&) = default;
} seen;

int DepthOf(const Component& component)
{
    int depth = 0;
    for (auto object = component.Owner(); object.Raw(); object = object.Raw()->Parent())
        ++depth;
    return depth;
}

// Whoever gives a size stands before whoever has to live with it: parents first, and on one object in the order of its
// components, fitters before groups.
void Sort()
{
    for (auto& entry : running)
        entry.Depth = DepthOf(*entry.Part) * 2 + (dynamic_cast<LayoutGroup*>(entry.Part) ? 1 : 0);
    std::sort(running.begin(), running.end(), [](auto& a, auto& b) { return a.Depth < b.Depth; });
    isSorted = true;
}

void Arrange(const Ref<SceneObject>& root)
{
    static uint64_t sortedTree = 0;
    if (!isSorted || sortedTree != Scene::Version())
        Sort();
    sortedTree = Scene::Version();
    // Heights follow widths: a narrow text is higher.
    for (int axis : {AxisX, AxisY})
        for (auto& entry : running)
            if (!root || entry.Part->Owner() == root || entry.Part->Owner()->IsBelow(root))
                entry.Part->Arrange(axis);
}

} // namespace

void Layout::Rebuild(const Ref<SceneObject>& object) { Arrange(object); }

void Layout::Change() { ++changes; }

void Layout::Run()
{
    for (auto& entry : running)
        if (entry.Part->Notice())
            ++changes;
    if (seen == Versions{changes, Scene::Version(), RectTransform::Resizes()})
        return;
    Arrange(nullptr);
    // What it changed itself is no reason to begin again.
    seen = {changes, Scene::Version(), RectTransform::Resizes()};
}

void LayoutPart::OnEnabled()
{
    running.push_back({this, 0});
    isSorted = false;
}

void LayoutPart::OnDisabled()
{
    std::erase_if(running, [this](auto& entry) { return entry.Part == this; });
}
