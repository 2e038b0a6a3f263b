/*
 * Computes the inbreeding coefficient of one dog from its ancestors within a number of
 * generations. MakeList comes first: it numbers the dogs from 1, oldest first, and notes the
 * places of their parents. Compute then goes through these places upwards, since each dog needs
 * the coefficients of its parents, and returns the last one, that of the dog itself. The parent
 * tables are held by reference and must outlive the object.
 */
#pragma once

#include "records/parent_tables.h"

#include <algorithm>
#include <vector>

// The yardstick of the coefficient: Meuwissen and Luo (1992), on one dog and its ancestors.
class CPublishedInbreeding {
public:
    explicit CPublishedInbreeding(const CParentTables &parents) : m_parents(parents) {}

    // Parents in front of their offspring, the dog last; entry 0 stands for an unknown parent.
    void MakeList(int recordNo, int generations) {
        m_dogs = {recordNo};
        std::vector<int> current = m_dogs;
        m_places.resize(kRecordLimit);
        m_places[recordNo] = 1;
        std::size_t founders = 0;
        for (; generations > 0; --generations) {
            // The exchange returns the old mark, so an ancestor reached along several lines is
            // listed once, in its nearest generation.
            std::vector<int> next;
            for (int dog : current)
                for (int parent : {m_parents.GetFather(dog), m_parents.GetMother(dog)})
                    if (parent != kNoRecord && !std::exchange(m_places[parent], 1))
                        next.push_back(parent);
            founders = m_dogs.size();
            m_dogs.insert(m_dogs.end(), next.begin(), next.end());
            current = std::move(next);
        }
        std::vector<int> lastGeneration(m_dogs.begin() + founders, m_dogs.end());
        std::sort(m_dogs.begin(), m_dogs.end()); // parents have lower numbers here
        for (std::size_t i = 0; i < m_dogs.size(); ++i)
            m_places[m_dogs[i]] = int(i) + 1;
        // The minus sign marks dogs whose parents lie beyond the limit and count as unknown. With
        // 0 generations that is the dog itself, and its coefficient becomes 0.
        for (int dog : lastGeneration)
            m_places[dog] = -m_places[dog];
        const int count = int(m_dogs.size());
        m_sire.assign(count + 1, 0);
        m_dam.assign(count + 1, 0);
        const auto getPlace = [this](int dog) { return dog == kNoRecord ? 0 : std::abs(m_places[dog]); };
        for (int i = 1; i <= count; ++i)
            if (const int dog = m_dogs[i - 1]; m_places[dog] > 0) {
                m_sire[i] = getPlace(m_parents.GetFather(dog));
                m_dam[i] = getPlace(m_parents.GetMother(dog));
            }
        // Only the entries used are cleared, so the next call finds the large table empty without
        // going through it.
        for (int dog : m_dogs)
            m_places[dog] = 0;
    }

    double Compute() {
        const int count = int(m_dogs.size());
        m_coefficients.assign(count + 1, 0);
        m_variances.assign(count + 1, 0);
        m_shares.assign(count + 1, 0);
        m_next.assign(count + 1, 0);
        // With -1 for an unknown parent one formula fits all cases: the variance is 1 with no
        // known parent, 0.75 with one and 0.5 with two, if these are not inbred.
        m_coefficients[0] = -1;
        for (int i = 1; i <= count; ++i) {
            const int sire = std::max(m_sire[i], m_dam[i]), dam = std::min(m_sire[i], m_dam[i]);
            m_sire[i] = sire;
            m_dam[i] = dam;
            m_variances[i] = 0.5 - 0.25 * (m_coefficients[sire] + m_coefficients[dam]);
            if (dam == 0) {
                m_coefficients[i] = 0;
            } else if (m_sire[i - 1] == sire && m_dam[i - 1] == dam) {
                m_coefficients[i] = m_coefficients[i - 1];
            } else {
                // For a dog from full siblings with unrelated parents, the squared shares times
                // variances are 0.5, twice 0.125 and twice 0.25; less 1 that leaves 0.25.
                double sum = -1;
                m_shares[i] = 1;
                for (int j = i; j != 0;) {
                    const double half = 0.5 * m_shares[j];
                    AddShare(j, m_sire[j], half);
                    AddShare(j, m_dam[j], half);
                    sum += m_shares[j] * m_shares[j] * m_variances[j];
                    m_shares[j] = 0;
                    j = std::exchange(m_next[j], 0);
                }
                m_coefficients[i] = sum;
            }
        }
        return m_coefficients[count];
    }

private:
    // The ancestors to come are linked from the youngest to the oldest.
    void AddShare(int from, int parent, double share) {
        if (parent == 0)
            return;
        // Adding 4 to 5, 3 gives 5, 4, 3. The 0 at the end stops the search, and a parent already
        // linked only gains share.
        int before = from;
        while (m_next[before] > parent)
            before = m_next[before];
        if (m_next[before] != parent) {
            m_next[parent] = m_next[before];
            m_next[before] = parent;
        }
        m_shares[parent] += share;
    }

    const CParentTables &m_parents;
    std::vector<int> m_dogs, m_places, m_sire, m_dam, m_next;
    std::vector<double> m_coefficients, m_variances, m_shares;
};
