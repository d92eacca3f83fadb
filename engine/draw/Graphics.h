#pragma once
#include "engine/draw/DrawList.h"

// What a frame has drawn. The seconds are those of the graphics driver; the rest of a frame is the game's own.
struct DrawCounts {
  int calls = 0;
  size_t triangles = 0;
  double seconds = 0;
};

// All that lives in the graphics context, and the only place that draws.
class Graphics {
 public:
  static void Start();  // a new context is there: textures and programs move into it
  static void Stop();
  static bool IsReady() { return isReady; }

  // On the screen if there is no target.
  static void Draw(DrawList& list, Texture* target, std::optional<Color> background = {});
  static std::shared_ptr<Texture> Blurred(Texture& texture, float radius);  // kept until the texture changes
  static void EndFrame();
  static inline bool isBlind = false;  // lists come, but nobody looks
  // A script plays, and looks only now and then: lists are rarely put together, and pictures get their pixels when they are seen.
  static inline bool isUnwatched = false;

  static const DrawCounts& LastFrame() { return lastCounts; }

  struct Held {
    size_t count = 0, bytes = 0;
  };
  static Held Textures();

 private:
  friend Texture;
  friend class Window;

  struct Program {
    unsigned name = 0;
    int view = 0, values = 0;
  };

  enum class Variant { Plain, Tinted, WithEffects };
  static Variant VariantFor(const DrawList& list, const DrawList::Batch& batch);
  static const Program& ProgramFor(const Shader& shader, Variant variant);
  static void Upload(const DrawList& list);
  static void Forget(Texture& texture);
  static bool WaitsUnseen(Texture& texture);
  static void MakeSeen(unsigned name);

  // These stay to the very end: the last pictures go when the program has already left main().
  static inline auto& textures = *new std::vector<Texture*>;
  using Names = std::vector<unsigned>;                                         // OpenGL's
  static inline auto &forgotten = *new Names, &forgottenBuffers = *new Names;  // the frame may still draw with them
  static inline auto& unseen = *new std::map<unsigned, Texture*>;              // by name
  static inline std::map<std::pair<const Shader*, Variant>, Program> programs;
  static inline unsigned arrays = 0, vertexBuffer = 0, indexBuffer = 0, effectTable = 0;
  static inline std::vector<uint32_t> indices;
  static inline DrawCounts counts, lastCounts;
  static inline Texture* screen = nullptr;  // stands in for the screen if there is none
  static inline bool isReady = false;
};
