/*
 * Provides lazy sequences and ways to combine them. A Sequence holds only a function that makes
 * Readers, and each Reader carries the position of one walk, so walks don't disturb each other.
 * The Combinatorics functions wrap sequences in new ones and keep copies of them, but a list given
 * to Over is still referred to, however deeply it is wrapped.
 */
#pragma once
#include <functional>
#include <iterator>
#include <optional>

namespace kivo {

// Items one after the other, each made when it is asked for: nothing is read before somebody walks the sequence, and
// every walk reads the sources anew.
//
//   for (const auto& three : Combinatorics::Permutations(Sequence<Card>::Over(hand), 3)) …
template <class T> class Sequence {
public:
    using Reader = std::function<std::optional<T>()>; // the next item, none from the end on

    Sequence() = default; // without items
    explicit Sequence(std::function<Reader()> walk)
        : walk(std::move(walk)) {}
    // Temporaries pick this deleted overload and fail to compile, as the view would outlive them.
    template <class List> static Sequence Over(const List&& list) = delete;
    template <class List> static Sequence Over(const List& list) { // a view: the list has to outlive it
        return Sequence([&list] {
            // The walk holds an iterator into the list, so changes that invalidate iterators must
            // wait until it is over.
            return Reader([at = std::begin(list), &list]() mutable {
                return at == std::end(list) ? std::nullopt : std::optional<T>(*at++);
            });
        });
    }
    static Sequence Of(T item) {
        return Sequence([item = std::move(item)] {
            return Reader([item, done = false]() mutable {
                return std::exchange(done, true) ? std::nullopt : std::optional<T>(item);
            });
        });
    }

    Reader Read() const {
        return walk ? walk() : Reader([] { return std::nullopt; });
    }

    class Iterator {
    public:
        explicit Iterator(Reader reader)
            : reader(std::move(reader))
            , item(this->reader()) {}
        const T& operator*() const { return *item; }
        Iterator& operator++() { return item = reader(), *this; }
        friend bool operator==(const Iterator& at, std::default_sentinel_t) { return !at.item; }

    private:
        // Has to stay declared before item, whose initializer already calls it for the first item.
        Reader reader;
        std::optional<T> item;
    };
    Iterator begin() const { return Iterator(Read()); }
    std::default_sentinel_t end() const { return {}; }

private:
    std::function<Reader()> walk;
};

class Combinatorics {
public:
    template <class T> static Sequence<T> Concat(Sequence<T> a, Sequence<T> b) {
        using Reader = typename Sequence<T>::Reader;
        return Sequence<T>([a = std::move(a), b = std::move(b)] {
            return Reader([reader = a.Read(), b, inSecond = false]() mutable {
                std::optional<T> item = reader();
                // The flag lets the second sequence start only once; without it, a call after the
                // end would begin it again.
                if (!item && !std::exchange(inSecond, true))
                    item = (reader = b.Read())();
                return item;
            });
        });
    }

    template <class T> static Sequence<T> AllExcept(Sequence<T> input, int indexToSkip) {
        using Reader = typename Sequence<T>::Reader;
        return Sequence<T>([input = std::move(input), indexToSkip] {
            return Reader([reader = input.Read(), indexToSkip, place = 0]() mutable {
                // With A, B, C and index 1, the second call throws B away and returns C. An index
                // outside the input skips nothing.
                if (place++ == indexToSkip)
                    reader();
                return reader();
            });
        });
    }

    // Every ordered choice of `count` items at different places, in the order of the places.
    template <class T> static Sequence<Sequence<T>> Permutations(Sequence<T> list, int count) {
        if (count < 0)
            return {};
        // One choice without items, not no choice at all: this ends the recursion and gives the
        // level above something to put its item in front of.
        if (count == 0)
            return Sequence<Sequence<T>>::Of({});
        using Reader = typename Sequence<Sequence<T>>::Reader;
        return Sequence<Sequence<T>>([list = std::move(list), count] {
            return Reader([list, count, items = list.Read(), first = std::optional<T>(), place = -1,
                           others = Reader()]() mutable -> std::optional<Sequence<T>> {
                while (true) {
                    if (const std::optional<Sequence<T>> rest = others ? others() : std::nullopt)
                        return Concat(Sequence<T>::Of(*first), *rest);
                    first = items();
                    if (!first)
                        return std::nullopt;
                    // For A, B, C and a count of 2, A is followed by the choices from B, C, giving
                    // AB and AC, then come BA, BC, CA and CB. Leaving out by place rather than
                    // value keeps equal items apart.
                    others = Permutations(AllExcept(list, ++place), count - 1).Read();
                }
            });
        });
    }
};

}
