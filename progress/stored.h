// Reading stored JSON, which may be old, cut short or edited by hand.
#pragma once

#include <algorithm>
#include <nlohmann/json.hpp>
#include <string>
#include <type_traits>

namespace progress {

template <class T>
T stored(const nlohmann::json& value, T otherwise) {
  if constexpr (std::is_same_v<T, std::string>) {
    return value.is_string() ? value.get<std::string>() : otherwise;
  } else if constexpr (std::is_same_v<T, bool>) {
    return value.is_boolean() ? value.get<bool>() : otherwise;
  } else {
    constexpr double most = 2e9;
    return value.is_number() ? static_cast<T>(std::clamp(value.get<double>(), -most, most)) : otherwise;
  }
}

// A member of an object. What is missing or of another type takes the default.
template <class T>
T stored(const nlohmann::json& object, const char* name, T otherwise) {
  auto member = object.find(name);  // also finds nothing in what is no object
  return member == object.end() ? otherwise : stored(*member, std::move(otherwise));
}

}  // namespace progress
