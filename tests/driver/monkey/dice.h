#pragma once

#include <iterator>
#include <numeric>
#include <random>
#include <vector>

// The same seed gives the same throws with every library, which the standard's distributions don't promise.
class CDice {
public:
    explicit CDice(unsigned seed) : m_engine(seed) {}

    int Below(int count) { return count > 1 ? int(m_engine() % unsigned(count)) : 0; }
    bool OneIn(int count) { return Below(count) == 0; }
    const auto &Pick(const auto &things) { return std::data(things)[Below(int(std::size(things)))]; }

    std::size_t PickByWeight(const std::vector<int> &weights) {
        std::size_t index = 0;
        for (int rest = Below(std::reduce(weights.begin(), weights.end())); rest >= weights[index]; ++index)
            rest -= weights[index];
        return index;
    }

private:
    std::mt19937 m_engine;
};
