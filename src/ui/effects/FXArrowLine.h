#pragma once

#include "core/objects/FastPrefabPool.h"

// A bowed arrow from one place to another, made of pieces that lie along it.
class FXArrowLine final : public Component
{
public:
    static constexpr const char* ResKey = "Effect/Prefabs/FXArrowLine";

    int32_t nodeCount = 13;
    Weak<FastPrefabPool> Pool_Node;
    Weak<Transform> Trans_Target; // the head

    void Open(Vec3 startPoint, Vec3 endPoint);
    void Close();

    void OnLate() override;
    void Describe(Fields& f) override;

private:
    void ClearNodes();
    void CreateNodes();
    Vec3 PointAt(float t) const;

    Vec3 _startPoint, _endPoint;
    int32_t _vertexCount = 40; // samples of the bow; at least two
    float _height = 10;        // of the bow, against its length
    float _offsetHeight = 1;   // over both ends
    std::vector<Weak<Transform>> _cacheNodes;
    std::vector<Vec3> _posList;
};
