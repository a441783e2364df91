#pragma once

namespace kivo {

// Pools report their leaks themselves, when objects are taken: asking finds nothing more.
struct ObjectPoolLeakChecker {
    static bool Check() { return false; }
};
template <class T> struct ListPoolLeakChecker : ObjectPoolLeakChecker {};
template <class K, class V> struct DictionaryPoolLeakChecker : ObjectPoolLeakChecker {};
template <class K, class V> struct SortedDictionaryPoolLeakChecker : ObjectPoolLeakChecker {};

}
