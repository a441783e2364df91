#pragma once
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/TypeText.h"

#include <map>
#include <memory>
#include <mutex>
#include <unordered_map>
#include <vector>

namespace kivo {

// Objects for a moment, made once and used again. Who takes one owns it until it is released; a pool whose objects
// never come back forgets them and starts afresh. From any thread.
template <class T> class ObjectPool {
public:
    using Object = std::unique_ptr<T>;
    static constexpr int StackLimit = 10'000, WarningLimit = 1'500; // idle ones kept; ones out before a fresh start

    explicit ObjectPool(std::function<void(T&)> actionOnGet = {}, std::function<void(T&)> actionOnRelease = {})
        : actionOnGet(std::move(actionOnGet))
        , actionOnRelease(std::move(actionOnRelease)) {}

    Object Get() {
        Object object;
        {
            std::lock_guard guard(lock);
            if (countMade - Idle() >= WarningLimit) {
                stack.clear();
                countMade = 0;
            }
            if (stack.empty()) {
                object = std::make_unique<T>();
                ++countMade;
            } else {
                object = std::move(stack.back());
                stack.pop_back();
            }
        }
        if (actionOnGet)
            actionOnGet(*object);
        return object;
    }

    void Release(Object& object) { Release(std::exchange(object, nullptr)); }
    void Release(Object&& object) {
        if (!object)
            return Log::Error("ObjectPool.Release is called with NULL object.");
        if (actionOnRelease)
            actionOnRelease(*object);
        std::lock_guard guard(lock);
        if (Idle() < StackLimit)
            stack.push_back(std::move(object));
        countMade = std::max(countMade, Idle()); // some were taken before a fresh start
    }

    void AllocateAhead(int count) {
        std::lock_guard guard(lock);
        if (Idle() >= count)
            return;
        for (int i = 0; i < count; ++i)
            stack.push_back(std::make_unique<T>());
        countMade += count;
    }

    int countAll() const {
        std::lock_guard guard(lock);
        return countMade;
    }
    const std::vector<Object>& StackItems() const {
        return stack;
    } // the idle ones; while no other thread uses the pool
    int countInactive() const {
        std::lock_guard guard(lock);
        return Idle();
    }
    int countActive() const {
        std::lock_guard guard(lock);
        return countMade - Idle();
    }

private:
    int Idle() const { return static_cast<int>(stack.size()); }

    mutable std::mutex lock;
    std::vector<Object> stack;
    int countMade = 0;
    std::function<void(T&)> actionOnGet, actionOnRelease;
};

// One pool for each kind of container; what is released is emptied.
template <class Container> class ContainerPool {
public:
    using Object = std::unique_ptr<Container>;

    static Object Get() { return Pool().Get(); }
    static void Release(Object& container) { Pool().Release(container); }
    static void Release(Object&& container) { Pool().Release(std::move(container)); }
    static int ActiveCount() { return Pool().countActive(); }

private:
    static ObjectPool<Container>& Pool() {
        static ObjectPool<Container> pool({}, [](Container& c) { c.clear(); });
        return pool;
    }
};

//   auto near = ListPool<Bird*>::Get(); … ListPool<Bird*>::Release(near);
// A list keeps the room that it has grown to.
template <class T> class ListPool : public ContainerPool<std::vector<T>> {
public:
    using List = std::unique_ptr<std::vector<T>>;

    static List GetWithCapacity(std::size_t capacity) {
        List list = ListPool::Get();
        list->reserve(capacity);
        return list;
    }
    template <class Collection> static List Clone(const Collection& collection) {
        List list = GetWithCapacity(std::size(collection));
        list->insert(list->end(), std::begin(collection), std::end(collection));
        return list;
    }
};

// Maps that aren't given back are a mistake, which shows in the log.
template <class Map> class MapPool : public ContainerPool<Map> {
public:
    static std::unique_ptr<Map> Get() {
        constexpr int suspicious = 50, certain = 500;
        const int active = MapPool::ActiveCount();
        const auto leak = [&](const char* how) {
            return Format("{0} a DictionaryPool leak. {1},{2} - countActive {3}", how,
                          TypeText(typeid(typename Map::key_type)), TypeText(typeid(typename Map::mapped_type)),
                          active);
        };
        if (active >= certain)
            Log::Error(leak("Definitely"));
        else if (active >= suspicious)
            Log::Warning(leak("Probably"));
        return ContainerPool<Map>::Get();
    }
};
template <class K, class V> using DictionaryPool = MapPool<std::unordered_map<K, V>>;
template <class K, class V> using SortedDictionaryPool = MapPool<std::map<K, V>>;

}
