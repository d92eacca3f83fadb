#pragma once
#include <functional>
#include <map>
#include <stdexcept>

#include "practice/Numbered.h"

namespace practice {

class Books;

// Why the server doesn't do what a call asks. The session of the player ends with it.
class Refusal : public std::runtime_error {
 public:
  static constexpr int wrongIndex = 1, wrongSignature = 2, banned = 3, noSession = 5, unknownMethod = 10, wrongData = 11, notAllowed = 12,
                       notKept = 13;

  explicit Refusal(const std::string& why, int code = notAllowed) : runtime_error(why), code(code) {}
  const int code;
};

// All that the server can be asked for. Each method is a small record: its fields are the keys that a call carries, and `Do`
// is what comes of it. Whatever a method doesn't name is refused; one without keys needs no `Describe`.
//
//   struct SetCityName {
//     std::string name;
//     template <class Fields> void Describe(Fields& f) { f("name", name, Required); }
//     void Do(Books& books) { books.player.cityName = name; }
//   };
class Methods {
 public:
  Methods();  // the whole list

  template <class Method>
  void Add(const std::string& name) {
    Add(name, [](const Json::Object& data, Books& books) -> Json::Object {
      Method method;
      Read(data, method);
      if constexpr (std::is_void_v<decltype(method.Do(books))>) {
        method.Do(books);
        return {};
      } else {
        return method.Do(books);
      }
    });
  }

  // A method that changes nothing. The keys stand as "level:number name:text on:switch ids:list what:object"; a call may leave out those that
  // end in a question mark, "speed_up?:switch".
  void AddNote(const std::string& name, const std::string& keys);

  Json::Object Call(const std::string& name, const Json::Object& data, Books& books) const;

 private:
  struct Keys {
    const Json::Object& data;
    size_t known = 0;
    template <class T, class... Marks>
    void operator()(std::string_view name, T&, Marks...) {
      known += data.Find(name) != nullptr;
    }
  };
  static void RefuseOthers(const Json::Object& data, size_t known);

  template <class Method>
  static void Read(const Json::Object& data, Method& method) {
    Keys keys{data};
    if constexpr (requires { method.Describe(keys); }) {
      method.Describe(keys);
      RefuseOthers(data, keys.known);
      Path root;
      JsonReader fields(data, root);
      method.Describe(fields);
    } else {
      RefuseOthers(data, 0);
    }
  }

  using Answering = std::function<Json::Object(const Json::Object&, Books&)>;
  void Add(const std::string& name, Answering call);

  std::map<std::string, Answering, std::less<>> all;
};

}  // namespace practice
