#pragma once

#include <map>
#include <string>
#include <vector>

/// Measured values by name, to be told as a table of quantiles.
class Gauge {
public:
    void Add(const std::string& name, float value) { _values[name].push_back(value); }
    void Count(const std::string& name) { ++_counts[name]; }
    void Print() const;

private:
    std::map<std::string, std::vector<float>> _values;
    std::map<std::string, int> _counts;
};
