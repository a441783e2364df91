/*
 * Picks, from a list of positions that each carry an object and a reach, the one nearest to a ray.
 * Callers fill the list with AddPosition and then query it; a query leaves the list as it is, and
 * the entries stay until Clear. The three query forms all end in the same loop.
 */
#pragma once
#include "engine/draw/Camera.h"

#include <algorithm>
#include <functional>

namespace kivo {

// Finds the thing nearest to a ray.
template <class T> class GameTileSelectionUtil {
public:
    using Filter = std::function<bool(const T& obj, float distanceSq)>;

    explicit GameTileSelectionUtil(int capacity) { items.reserve(static_cast<std::size_t>(capacity)); }

    void Clear() { items.clear(); }
    void AddPosition(Vec3 position, T obj, float maxDistanceSq) {
        items.push_back({position, maxDistanceSq, std::move(obj)});
    }

    // Of equally near ones the first that was added. An empty T and a distance of 0 where nothing is near enough.
    T GetClosestToRayFilter(const Ray& ray, float& distanceSq, const Filter& filter) const {
        T obj{};
        GetClosestToRayFilter(ray, distanceSq, filter, obj);
        return obj;
    }
    bool GetClosestToRayFilter(const Ray& ray, float& distanceSq, const Filter& filter, T& obj) const {
        const Item* nearest = nullptr;
        distanceSq = 0;
        obj = T{};
        for (const Item& item : items) {
            // The length of this cross product is the distance to the ray's line, provided the
            // direction has length 1. Points behind the origin count too.
            const Vec3 away = glm::cross(item.position - ray.origin, ray.direction);
            const float d = glm::dot(away, away);
            // The filter is asked about each object in reach, even one farther away than the
            // nearest so far.
            if (d < item.maxDistanceSq && filter(item.obj, d) && (!nearest || d < distanceSq)) {
                nearest = &item;
                distanceSq = d;
            }
        }
        if (nearest)
            obj = nearest->obj;
        return nearest != nullptr;
    }
    T GetClosestToRay(const Ray& ray, float& distanceSq) const {
        return GetClosestToRayFilter(ray, distanceSq, [](const T&, float) { return true; });
    }

private:
    struct Item {
        Vec3 position;
        float maxDistanceSq;
        T obj;
    };
    std::vector<Item> items;
};

}
