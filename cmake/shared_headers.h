// The standard library and fmt only: what changes while we work must not be in here.

#include <fmt/format.h>

#include <algorithm>
#include <any>
#include <array>
#include <atomic>
#include <bit>
#include <charconv>
#include <chrono>
#include <cmath>
#include <compare>
#include <concepts>
#include <coroutine>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <deque>
#include <exception>
#include <filesystem>
#include <fstream>
#include <functional>
#include <future>
#include <initializer_list>
#include <limits>
#include <list>
#include <map>
#include <memory>
#include <mutex>
#include <numbers>
#include <numeric>
#include <optional>
#include <random>
#include <ranges>
#include <set>
#include <span>
#include <sstream>
#include <stdexcept>
#include <string>
#include <string_view>
#include <thread>
#include <tuple>
#include <type_traits>
#include <typeindex>
#include <unordered_map>
#include <unordered_set>
#include <utility>
#include <variant>
#include <vector>

// What nearly every source would instantiate for itself is instantiated here, once.
inline void InstantiateCommonTemplates() {
    // The values mean nothing; each statement is here for the templates it makes the compiler
    // instantiate. The function is inline because several sources may include the header.
    std::vector<std::string> texts{""};
    // Pushing an existing string and then a temporary uses both overloads of `push_back`, the
    // copying and the moving one.
    texts.push_back(texts.front());
    texts.push_back(std::string());
    // Deduction makes this a copy of the vector, not a vector of vectors, so it covers copy
    // construction and move assignment.
    texts = std::vector(texts);
    std::vector<int> numbers{0};
    numbers.push_back(numbers.front());
    numbers = std::vector(numbers);
    std::vector<float> fractions{0};
    std::optional<std::string> text = texts.front();
    text = std::optional(text);
    std::optional<int> number = 0;
    std::optional<float> fraction = 0.f;
    std::optional<std::int64_t> wide = 0;
    std::map<std::string, std::string> names;
    // With `std::less<>` this is a different type from the map above, and needs its own
    // instantiation.
    std::map<std::string, std::string, std::less<>> sorted_names;
    std::set<std::string, std::less<>> keys;
    std::unordered_map<std::type_index, std::shared_ptr<void>> objects;
    std::vector<std::function<void()>> calls;
    calls.push_back(calls.front());
    // Uses the three optionals that nothing else reads.
    std::ignore = std::tuple(number, fraction, wide);
}
