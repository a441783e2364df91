#pragma once
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>

namespace kivo {

// What the program was started with: "--name value", "--name=value" or "--name". Services take it from the project's
// container.
class Arguments {
public:
    Arguments() = default;
    Arguments(int argc, const char* const* argv); // throws UsageError

    bool Has(std::string_view name) const { return values.contains(name); }
    std::string Get(std::string_view name, std::string_view otherwise = {}) const;
    double Number(std::string_view name, double otherwise) const; // throws UsageError for what is no number

private:
    std::map<std::string, std::string, std::less<>> values;
};

class UsageError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

}
