#pragma once
#include <algorithm>
#include <vector>

namespace kivo {

// Walks all places of an array of several dimensions; the first dimension runs fastest.
class ArrayTraverse {
public:
    explicit ArrayTraverse(std::vector<int> lengths)
        : Position(lengths.size())
        , lengths(std::move(lengths)) {}

    bool Step() { // false, and no move, at the last place
        for (std::size_t i = 0; i < lengths.size(); ++i)
            if (Position[i] + 1 < lengths[i]) {
                ++Position[i];
                std::fill_n(Position.begin(), i, 0);
                return true;
            }
        return false;
    }
    std::vector<int> Position;

private:
    std::vector<int> lengths;
};

class ArrayExtensions {
public:
    template <class Action> static void ForEach(const std::vector<int>& lengths, Action action) {
        if (lengths.empty() || std::ranges::min(lengths) <= 0)
            return;
        ArrayTraverse place(lengths);
        do
            action(place.Position);
        while (place.Step());
    }
};

}
