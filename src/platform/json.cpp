#include "platform/json.h"

#include <nlohmann/json.hpp>

namespace platform {

// A part of a text; all parts share the whole.
struct Json::Item {
  std::shared_ptr<const nlohmann::json> whole;
  const nlohmann::json& value;
};

std::optional<Json> Json::parse(std::string_view text) {
  const auto whole =
      std::make_shared<const nlohmann::json>(nlohmann::json::parse(text, nullptr, false));
  if (whole->is_discarded()) return std::nullopt;
  Json json;
  json.m_item = std::make_shared<const Item>(Item{whole, *whole});
  return json;
}

int Json::size() const {
  return m_item->value.is_structured() ? static_cast<int>(m_item->value.size()) : 0;
}

std::optional<Json> Json::find(std::string_view name) const {
  if (!m_item->value.is_object()) return std::nullopt;
  const auto found = m_item->value.find(std::string(name));
  if (found == m_item->value.end()) return std::nullopt;
  Json json;
  json.m_item = std::make_shared<const Item>(Item{m_item->whole, *found});
  return json;
}

bool Json::isText() const { return m_item->value.is_string(); }
std::string Json::text() const {
  return isText() ? m_item->value.get<std::string>() : std::string();
}

}  // namespace platform
