/*
 * Turns JSON text into a tree of Json values and back, and looks up object members by key. Parse
 * runs rapidjson's reader, which reports what it reads to Builder; that stacks finished values and
 * folds them into one when their list or object closes, until only the root is left. An object
 * keeps its members in order of insertion and, past smallObject, also a hash table of their
 * positions, which has to follow each change. Write walks the tree recursively and appends to one
 * string.
 */
#include "engine/base/Json.h"

#include <rapidjson/error/en.h>
#include <rapidjson/reader.h>

#include <charconv>
#include <cmath>

namespace {

constexpr size_t smallObject = 12;  // up to here a walk beats the index

// Builds the value from the parser's events. What a list or an object holds is gathered first, so that it needs its place only once.
class Builder {
 public:
  explicit Builder(size_t deepest) : deepest(deepest) {}

  Json Root() { return std::move(values.front()); }

  bool Null() { return Put(Json()); }
  bool Bool(bool value) { return Put(value); }
  // The parser itself makes large numbers of some long zeros, such as 0.0e99.
  bool RawNumber(const char* text, size_t length, bool) {
    // Whole numbers are tried first to keep them exact: 7 fits int64_t, 18446744073709551615 only
    // uint64_t, and 1.5 falls through to double because the other two stop at the dot.
    return PutNumber<int64_t>(text, length) || PutNumber<uint64_t>(text, length) || PutNumber<double>(text, length) ||
           Refuse("a number that is too large or too small");
  }
  bool Int(int) { return false; }  // numbers come as text
  bool Uint(unsigned) { return false; }
  bool Int64(int64_t) { return false; }
  bool Uint64(uint64_t) { return false; }
  bool Double(double) { return false; }
  bool String(const char* text, size_t length, bool) { return Put(std::string_view(text, length)); }
  bool Key(const char* text, size_t length, bool) {
    keys.emplace_back(text, length);
    return true;
  }
  bool StartObject() { return Open(true); }
  bool StartArray() { return Open(false); }
  bool EndObject(size_t count) {
    Json::Object object;
    object.Reserve(count);
    // A repeated key finds the member already there, so the last value wins, in the first one's
    // place.
    for (size_t i = 0; i < count; ++i) object[keys[open.back().firstKey + i]] = std::move(values[open.back().firstValue + i]);
    return Close(std::move(object));
  }
  bool EndArray(size_t) {
    auto first = values.begin() + ptrdiff_t(open.back().firstValue);
    return Close(Json::Array(std::move_iterator(first), std::move_iterator(values.end())));
  }

  const char* refusal = nullptr;  // what is wrong though it is JSON

  // Follows the open levels to where the reader stopped. After {"a":[1, the object adds its latest
  // key and the list the count of its finished items, which gives a[1].
  std::string Path() const {
    std::string path;
    for (size_t i = 0; i < open.size(); ++i) {
      bool isLast = i + 1 == open.size();
      size_t lastKey = isLast ? keys.size() : open[i + 1].firstKey, lastValue = isLast ? values.size() : open[i + 1].firstValue;
      if (!open[i].isObject) path += "[" + std::to_string(lastValue - open[i].firstValue) + "]";
      else if (lastKey > open[i].firstKey) path += (path.empty() ? "" : ".") + keys[lastKey - 1];
    }
    return path;
  }

 private:
  struct Level {
    bool isObject;
    size_t firstKey, firstValue;
  };

  bool Put(Json value) {
    values.push_back(std::move(value));
    return true;
  }
  template <class Number>
  bool PutNumber(const char* text, size_t length) {
    Number number{};
    auto [rest, error] = std::from_chars(text, text + length, number);
    return error == std::errc() && rest == text + length && Put(number);
  }
  // The false makes the reader stop, and Parse then reports this reason in place of the reader's
  // own message.
  bool Refuse(const char* why) {
    refusal = why;
    return false;
  }
  bool Open(bool isObject) {
    if (open.size() >= deepest) return Refuse("nested too deeply");
    open.push_back({isObject, keys.size(), values.size()});
    return true;
  }
  bool Close(Json whole) {
    // The children have been moved into the whole already. Their emptied places go first, so that
    // the whole becomes a single value of the level above.
    keys.resize(open.back().firstKey);
    values.resize(open.back().firstValue);
    open.pop_back();
    return Put(std::move(whole));
  }

  size_t deepest;
  std::vector<Level> open;
  std::vector<std::string> keys;  // of all open objects
  std::vector<Json> values;       // of all that is open
};

void WriteText(std::string& out, std::string_view text) {
  out += '"';
  size_t written = 0;
  for (size_t i = 0; i < text.size(); ++i) {
    char c = text[i];
    // Without the cast, UTF-8 bytes from 0x80 up would be negative where char is signed, and would
    // be escaped as control characters.
    if (c != '"' && c != '\\' && static_cast<unsigned char>(c) >= 0x20) continue;
    out += text.substr(written, i - written);
    written = i + 1;
    if (c == '"' || c == '\\') {
      (out += '\\') += c;
    } else if (c == '\n') {
      out += "\\n";
    } else {
      char code[8];
      snprintf(code, sizeof code, "\\u%04x", c);
      out += code;
    }
  }
  (out += text.substr(written)) += '"';
}

}  // namespace

const Json* Json::Object::Find(std::string_view key) const {
  if (slots.empty()) {
    for (auto& member : members) {
      if (member.key == key) return &member.value;
    }
    return nullptr;
  }
  // A slot holds the member's position plus one, as 0 marks a free slot.
  uint32_t place = slots[SlotOf(key)];
  return place ? &members[place - 1].value : nullptr;
}

// A missing key is added with a null value. The reference holds only until members are next added
// or removed, which may move them.
Json& Json::Object::operator[](std::string_view key) {
  if (auto* found = Find(key)) return const_cast<Json&>(*found);
  members.push_back({std::string(key), {}});
  if (members.size() > smallObject) {
    // The 13th member builds a table of 64 slots, which lasts until the 33rd asks for 256. So at
    // least half of the slots stay free.
    if (members.size() * 2 > slots.size()) Index();
    else slots[SlotOf(key)] = uint32_t(members.size());
  }
  return members.back().value;
}

void Json::Object::Remove(std::string_view key) {
  std::erase_if(members, [&](auto& member) { return member.key == key; });
  // Removal shifts the members behind it, so the old positions are void. A small object goes back
  // to the walk.
  slots.clear();
  if (members.size() > smallObject) Index();
}

// Gives the slot of the key, or the free one where it belongs. The mask needs a power of two as
// the size, and the search for a missing key ends only at a free slot.
size_t Json::Object::SlotOf(std::string_view key) const {
  size_t mask = slots.size() - 1;
  size_t slot = std::hash<std::string_view>()(key) & mask;
  while (slots[slot] != 0 && members[slots[slot] - 1].key != key) slot = (slot + 1) & mask;
  return slot;
}

void Json::Object::Index() {
  size_t size = 32;
  while (size < members.size() * 4) size *= 2;
  slots.assign(size, 0);
  for (size_t i = 0; i < members.size(); ++i) slots[SlotOf(members[i].key)] = uint32_t(i + 1);
}

Json Json::Parse(std::string_view text, Limits limits) {
  if (text.size() > limits.bytes) throw DataError("", "larger than " + std::to_string(limits.bytes) + " bytes");
  Builder builder(limits.depth);
  rapidjson::Reader reader;
  // The size goes along because a string_view needs no zero at its end. The stream around it skips
  // a UTF-8 byte order mark.
  rapidjson::MemoryStream bytes(text.data(), text.size());
  rapidjson::EncodedInputStream<rapidjson::UTF8<>, rapidjson::MemoryStream> stream(bytes);
  auto result = reader.Parse<rapidjson::kParseNumbersAsStringsFlag | rapidjson::kParseValidateEncodingFlag>(stream, builder);
  if (result) return builder.Root();
  throw DataError(builder.Path(), builder.refusal ? builder.refusal : rapidjson::GetParseError_En(result.Code()));
}

std::string Json::Write() const {
  std::string out;
  Write(out);
  return out;
}

void Json::Write(std::string& out) const {
  std::visit(
      [&](const auto& held) {
        using Held = std::decay_t<decltype(held)>;
        if constexpr (std::is_same_v<Held, std::monostate>) {
          out += "null";
        } else if constexpr (std::is_same_v<Held, bool>) {
          out += held ? "true" : "false";
        } else if constexpr (std::is_arithmetic_v<Held>) {
          if constexpr (std::is_floating_point_v<Held>) {
            if (!std::isfinite(held)) throw DataError("", "JSON has no infinite numbers");
          }
          char digits[32];
          // Gives the shortest digits that read back as the same number. A double of 2.0 becomes
          // 2, which Parse returns as int64_t.
          out.append(digits, std::to_chars(digits, digits + sizeof digits, held).ptr);
        } else if constexpr (std::is_same_v<Held, Boxed<std::string>>) {
          WriteText(out, *held);
        } else {
          constexpr bool isObject = std::is_same_v<Held, Boxed<Object>>;
          out += isObject ? '{' : '[';
          bool isFirst = true;
          for (auto& item : *held) {
            if (!std::exchange(isFirst, false)) out += ',';
            if constexpr (isObject) {
              WriteText(out, item.key);
              out += ':';
              item.value.Write(out);
            } else {
              item.Write(out);
            }
          }
          out += isObject ? '}' : ']';
        }
      },
      value);
}
