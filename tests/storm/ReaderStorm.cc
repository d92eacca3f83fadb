// Damaged archives, bundles and packets. A reader may refuse them, but nothing else may happen. Run it under the sanitizers.
#include <cstdio>
#include <cstdlib>
#include <random>

#include "engine/base/Json.h"
#include "engine/files/Bundle.h"
#include "engine/files/ZipArchive.h"
#include "engine/web/SocketIo.h"

template <class Read>
void Try(Read read) {
  try {
    read();
  } catch (const std::runtime_error&) {  // refused
  }
}

size_t bytesRead = 0;

void ReadAll(const std::string& bytes) {
  Try([&] {
    ZipArchive archive(bytes);
    for (auto& name : archive.Names()) Try([&] { bytesRead += archive.Read(name).value_or("").size(); });
  });
  Try([&] {
    Bundle bundle(bytes);
    for (auto& name : bundle.Names()) {
      for (char c : bundle.Find(name)) bytesRead += c != 0;
    }
  });
  Try([&] { bytesRead += SocketIoPacket::Parse(bytes).Write().size(); });
}

int main(int argc, char** argv) {
  std::minstd_rand chance;
  auto any = [&](size_t count) { return size_t(chance()) % count; };
  const std::vector<std::string> samples{
      ZipArchive::Pack({{"items.xml", std::string(300, 'x')}, {"../up", "y"}, {"ITEMS.xml", ""}}),
      Bundle::Write({{"assets/resources/a.json", "{\"a\": [1, 2.5, null]}"}, {"assets/resources/b.png", std::string(50, '\0')}}),
      R"(4217["acceptEvent",{"a":"\u00e4"}])",
  };
  int rounds = (argc > 1 ? atoi(argv[1]) : 200) * 500;
  for (int i = 0; i < rounds; ++i) {
    std::string bytes = samples[any(samples.size())];
    for (size_t damages = 1 + any(4); damages > 0 && !bytes.empty(); --damages) {
      size_t at = any(bytes.size()), length = any(std::min<size_t>(bytes.size() - at, 9));
      switch (any(5)) {
        case 0: bytes[at] = char(any(256)); break;
        case 1: bytes.resize(at); break;
        case 2: bytes.erase(at, length); break;
        case 3: bytes.insert(any(bytes.size()), bytes.substr(at, length)); break;
        case 4: bytes.replace(at, length, std::string(length, any(2) ? '\xff' : '9')); break;
      }
    }
    ReadAll(bytes);
  }
  printf("%zu bytes read\n", bytesRead);
}
