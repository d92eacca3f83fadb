// Damaged archives, bundles, packets and templates. A reader may refuse them, but nothing else may happen. Run it under the
// sanitizers.
#include <cstdio>
#include <cstdlib>
#include <random>

#include "engine/base/Retire.h"
#include "engine/files/Bundle.h"
#include "engine/files/ZipArchive.h"
#include "engine/scene/Operation.h"
#include "engine/scene/World.h"
#include "engine/web/SocketIo.h"

// Takes std::runtime_error alone as a refusal. Anything else thrown, such as std::out_of_range or
// std::bad_alloc, goes through and ends the run just as a crash would.
template <class Read>
void Try(Read read) {
  try {
    read();
  } catch (const std::runtime_error&) {  // refused
  }
}

size_t bytesRead = 0;

// Gives the same bytes to three readers, whatever sample they came from. Each has its own Try, so
// that a refusal by one doesn't spare the next.
void ReadAll(const std::string& bytes) {
  Try([&] {
    ZipArchive archive(bytes);
    for (auto& name : archive.Names()) Try([&] { bytesRead += archive.Read(name).value_or("").size(); });
  });
  Try([&] {
    Bundle bundle(bytes);
    for (auto& name : bundle.Names()) {
      // Looks at each byte, so that a view beyond its buffer shows up under the sanitizers.
      for (char c : bundle.Find(name)) bytesRead += c != 0;
    }
  });
  Try([&] { bytesRead += SocketIoPacket::Parse(bytes).Write().size(); });
}

// Keeps its default seed, so a run with the same argument draws the same numbers again.
std::minstd_rand chance;
// Gives 0 to count - 1. The count must not be 0, which is why callers look for emptiness first.
size_t Any(size_t count) { return size_t(chance()) % count; }

struct Panel : Component {
  Ref<SceneObject> close;
  std::vector<TemplateLink> rows;
  std::optional<float> width;
  Operation clicked;
  void Close() {}
  template <class Fields>
  void Describe(Fields& f) {
    f("close", close);
    f("rows", rows);
    f("width", width);
    f("clicked", clicked);
  }
};

const std::map<std::string, std::string> templates{
    {"Row", R"({"components": {"Panel": {"width": 3}}, "children": [{"name": "Close"}]})"},
    {"Window", R"({"components": {"Panel": {"close": "Top/Close", "rows": ["Row"], "clicked": "Top:Close"}},
        "children": [{"name": "Top", "from": "Row"}, {"name": "Hint", "active": false}]})"},
    {"Shop", R"({"from": "Window", "components": {"Panel": {"rows": ["Row", "Row"]}}, "transform": {"position": [1, 2, 3]},
        "children": [{"name": "Top", "children": [{"name": "Close", "remove": true}]}, {"name": "New", "before": "Hint"}]})"},
};

// Puts something else in the place of one value, somewhere in the tree.
void Damage(Json& json) {
  // Four times in five it goes one level deeper, else it replaces the value it stands on. So the
  // whole template goes in one case of five.
  if (auto* object = json.As<Json::Object>(); object && object->size() > 0 && Any(5)) {
    return Damage((*object)[(object->begin() + long(Any(object->size())))->key]);
  }
  if (auto* array = json.As<Json::Array>(); array && !array->empty() && Any(5)) return Damage((*array)[Any(array->size())]);
  // With these names a template can come to be made from itself, or a link can lead to the wrong
  // thing.
  static const std::string others[] = {"null",           "-1",    "1e99",     "true",      "[]",      "{}", "[[]]",
                                       R"({"name": 1})", R"("")", R"("Top")", R"("Shop")", R"("Row")"};
  json = Json::Parse(others[Any(std::size(others))]);
}

void LoadDamagedTemplates() {
  Templates::source = [](const std::string& name) -> std::optional<Json> {
    if (!templates.contains(name)) return {};
    Json json = Json::Parse(templates.at(name));
    // Harms a fresh parse, in half of the requests, so the texts themselves stay whole for the
    // next round.
    if (Any(2)) Damage(json);
    return json;
  };
  Try([] { Templates::Instantiate("Shop").DestroyNow(); });
  // Outside the Try, so that these steps follow a refused load too.
  World::EndFrame();
  Retired::Free();
  Templates::ReleaseUnused();
}

int main(int argc, char** argv) {
  ComponentClass::Register<Panel>("Panel").Operation("Close", &Panel::Close);
  const std::vector<std::string> samples{
      ZipArchive::Pack({{"items.xml", std::string(300, 'x')}, {"../up", "y"}, {"ITEMS.xml", ""}}),
      Bundle::Write({{"assets/resources/a.json", "{\"a\": [1, 2.5, null]}"}, {"assets/resources/b.png", std::string(50, '\0')}}),
      R"(4217["acceptEvent",{"a":"\u00e4"}])",
  };
  int rounds = (argc > 1 ? atoi(argv[1]) : 200) * 500;
  for (int i = 0; i < rounds; ++i) {
    std::string bytes = samples[Any(samples.size())];
    // One to four damages, which may pile up. Cutting at 0 leaves nothing, and then the loop must
    // stop, since Any(0) would divide by zero.
    for (size_t damages = 1 + Any(4); damages > 0 && !bytes.empty(); --damages) {
      // The length is 0 to 8 and stays within the bytes: at the last byte, min(1, 9) = 1 leaves
      // just 0.
      size_t at = Any(bytes.size()), length = Any(std::min<size_t>(bytes.size() - at, 9));
      switch (Any(5)) {
        case 0: bytes[at] = char(Any(256)); break;
        case 1: bytes.resize(at); break;
        case 2: bytes.erase(at, length); break;
        case 3: bytes.insert(Any(bytes.size()), bytes.substr(at, length)); break;
        case 4: bytes.replace(at, length, std::string(length, Any(2) ? '\xff' : '9')); break;
      }
    }
    ReadAll(bytes);
    LoadDamagedTemplates();
  }
  printf("%zu bytes read\n", bytesRead);
}
