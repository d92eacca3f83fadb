/*
 * Runs Dear ImGui inside the engine's scene. The first use builds an object that survives loads,
 * with a canvas, a full-screen picture and the ImGui context. Each update passes the engine's
 * input to ImGui, calls all panels, closes the ImGui frame and lays an invisible cover under each
 * window so that touches stop there. The picture's Draw later turns the finished ImGui data into
 * engine meshes, so what a panel drew has to stay alive until then.
 */
#include "game/features/devtools/Panels.h"

#include <imgui/imgui.h>
#include <imgui/imgui_internal.h>

#include "engine/base/Clock.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"

namespace {

constexpr const char* fontFile = "content/builtin/fonts/Nunito_700Bold.ttf";
// The engine's keys serve as indices into ImGui's KeysDown, and Begin enters them in its KeyMap.
// Select all, copy and cut are single keys here, but letters to ImGui.
constexpr std::pair<Key, ImGuiKey_> keys[] = {
    {Key::Enter, ImGuiKey_Enter},    {Key::Backspace, ImGuiKey_Backspace}, {Key::Delete, ImGuiKey_Delete},
    {Key::Left, ImGuiKey_LeftArrow}, {Key::Right, ImGuiKey_RightArrow},    {Key::Up, ImGuiKey_UpArrow},
    {Key::Down, ImGuiKey_DownArrow}, {Key::Home, ImGuiKey_Home},           {Key::End, ImGuiKey_End},
    {Key::Tab, ImGuiKey_Tab},        {Key::SelectAll, ImGuiKey_A},         {Key::Copy, ImGuiKey_C},
    {Key::Cut, ImGuiKey_X}};

// ImGui counts from the upper left corner, the canvas from the middle.
Vector2 OnCanvas(ImVec2 point) { return {point.x - float(Screen::Width()) / 2, float(Screen::Height()) / 2 - point.y}; }
// On a screen of 1000 by 800, (0, 0) and (200, 100) give the rectangle from (-500, 300) to (-300,
// 400). The y axis turns round, so its lower edge comes from the second point.
Rect OnCanvas(ImVec2 low, ImVec2 high) {
  Vector2 upperLeft = OnCanvas(low), lowerRight = OnCanvas(high);
  return Rect::Between({upperLeft.x, lowerRight.y}, {lowerRight.x, upperLeft.y});
}

// An upright screen is narrower than the one that the panel was placed for.
void KeepOnScreen(ImGuiWindow* window) {
  ImVec2 screen = ImGui::GetIO().DisplaySize;
  // Never below zero, as clamp needs an upper bound that isn't under the lower one. A window
  // larger than the screen is put at the left or upper edge.
  ImVec2 free{std::max(screen.x - window->Size.x, 0.f), std::max(screen.y - window->Size.y, 0.f)};
  ImGui::SetWindowPos(window, {std::clamp(window->Pos.x, 0.f, free.x), std::clamp(window->Pos.y, 0.f, free.y)});
}

}  // namespace

// Builds everything when the reference is empty. The picture has to be added before Begin, which
// looks for it to give it the font.
Panels& Panels::Get() {
  static Ref<Panels> panels;
  if (panels) return *panels;
  auto& object = World::Add("DeveloperTools");
  object.SurviveLoads();
  auto& canvas = object.Add<Canvas>();
  canvas.SetSorting(SortingLayer::WorldCanvas, 30000);
  auto& picture = object.AddChild("Picture");
  RectTransform::Of(picture).SetAnchors({{0, 0}, {1, 1}});
  // It fills the whole screen and would otherwise catch each touch; the covers do that for the
  // windows alone.
  picture.Add<PanelsPicture>().SetRaycastTarget(false);
  panels = &object.Add<Panels>();
  panels->Begin();
  return *panels;
}

void Panels::Add(std::function<void()> panel) { Get().panels.push_back(std::move(panel)); }

void Panels::ShowPicture(const std::shared_ptr<const Sprite>& picture, float size) {
  ImVec2 corner = ImGui::GetCursorScreenPos();
  // Takes up the square even without a picture, so the layout around it doesn't shift.
  ImGui::Dummy({size, size});
  if (!picture) return;
  // Scales by the longer side and centres the rest: 200 by 100 in a square of 50 becomes 50 by 25,
  // with 12.5 free above and below.
  Vector2 shown = picture->size * (size / std::max(picture->size.x, picture->size.y));
  Vector2 low = Vector2(corner.x, corner.y) + (Vector2(size) - shown) / 2.f, high = low + shown;
  Vector4 page = picture->TextureCorners();
  auto* texture = const_cast<Texture*>(picture->texture.get());
  ImGui::GetWindowDrawList()->AddImage(texture, {low.x, low.y}, {high.x, high.y}, {page.x, page.w}, {page.z, page.y});
  // ImGui keeps only the bare texture pointer, so the sprite is held until the next update.
  Get().pictures.push_back(picture);
}

void Panels::Begin() {
  ImGui::CreateContext();
  auto& io = ImGui::GetIO();
  // No settings file, so window positions last only as long as the context.
  io.IniFilename = nullptr;
  for (auto& [key, name] : keys) io.KeyMap[name] = int(key);
  // Pairs of first and last character, ended by a zero: Latin with its extensions, then Cyrillic.
  // The font texture holds no others.
  static const ImWchar letters[] = {0x20, 0x24f, 0x400, 0x4ff, 0};
  io.Fonts->AddFontFromFileTTF(fontFile, 22, nullptr, letters);
  Bitmap pixels;
  unsigned char* data = nullptr;
  io.Fonts->GetTexDataAsRGBA32(&data, &pixels.width, &pixels.height);
  pixels.pixels.assign(data, data + size_t(pixels.width) * size_t(pixels.height) * 4);
  // Multiplies the colours by their alpha: white with alpha 128 becomes 128 in each channel.
  for (size_t i = 0; i < pixels.pixels.size(); i += 4) {
    for (size_t c = 0; c < 3; ++c) pixels.pixels[i + c] = uint8_t(pixels.pixels[i + c] * pixels.pixels[i + 3] / 255);
  }
  Object().FindInChildren<PanelsPicture>()->font = Texture::Make(std::move(pixels));
  auto& style = ImGui::GetStyle();
  ImGui::StyleColorsLight();
  style.WindowRounding = style.FrameRounding = 6;
  style.Colors[ImGuiCol_WindowBg].w = 1;
  isReady = true;
}

void Panels::OnDestroy() {
  if (ImGui::GetCurrentContext()) ImGui::DestroyContext();
}

void Panels::OnUpdate() {
  TakeInput();
  // Not sooner, since Draw needed last frame's sprites after the update had ended.
  pictures.clear();
  ImGui::NewFrame();
  for (size_t i = 0; i < panels.size(); ++i) panels[i]();  // one may open another
  ImGui::Render();
  CoverWindows();
}

void Panels::TakeInput() {
  auto& io = ImGui::GetIO();
  io.DisplaySize = {float(Screen::Width()), float(Screen::Height())};
  // ImGui demands a time step above zero, which a frame without elapsed time wouldn't give.
  io.DeltaTime = std::max(1e-4f, float(FrameTime::UnscaledDelta()));
  Vector2 pointer = Input::PointerPosition();
  // The engine's pointer counts from the lower edge, ImGui from the upper one.
  io.MousePos = {pointer.x, io.DisplaySize.y - pointer.y};
  io.MouseDown[0] = Input::IsPressed();
  if (io.WantCaptureMouse) io.MouseWheel = Input::Wheel().y;
  // All keys are let go first, so a press lasts one frame. This comes before the return, or a key
  // would stay down when a text field loses the focus.
  std::fill(std::begin(io.KeysDown), std::end(io.KeysDown), false);
  io.KeyCtrl = false;
  // While no text field is active, the keys are left to the game.
  if (!io.WantTextInput) return;
  Input::StartTyping({0, 0, 10, 10});
  io.AddInputCharactersUTF8(Input::TypedText().c_str());
  auto pressed = Input::Keys();
  for (auto& press : pressed) {
    if (press.key == Key::Back) ImGui::ClearActiveID();
    // ImGui knows these commands as a letter with Ctrl, so Ctrl is pressed along with them.
    io.KeyCtrl |= press.key == Key::SelectAll || press.key == Key::Copy || press.key == Key::Cut;
    io.KeyShift = press.withShift;
    io.KeysDown[int(press.key)] = true;
    Input::UseUp(press.key);
  }
}

// Covers are reused from frame to frame, made only when there are too few and switched off when
// left over. Hidden windows, those without input and those with a parent get none. It runs after
// Render, when sizes are settled; a window moved back onto the screen is therefore drawn there
// from the next frame.
void Panels::CoverWindows() {
  size_t used = 0;
  for (ImGuiWindow* window : ImGui::GetCurrentContext()->Windows) {
    if (!window->WasActive || window->Hidden || (window->Flags & ImGuiWindowFlags_NoInputs) || window->ParentWindow) continue;
    KeepOnScreen(window);
    if (used == covers.size()) {
      auto& cover = Object().AddChild("Cover");
      cover.Add<Graphic>();
      covers.push_back(&RectTransform::Of(cover));
    }
    auto& cover = *covers[used++];
    Rect area = OnCanvas(window->Pos, {window->Pos.x + window->Size.x, window->Pos.y + window->Size.y});
    cover.Object().SetActive(true);
    cover.SetSize(area.Size());
    cover.SetAnchoredPosition(area.Center());
  }
  for (; used < covers.size(); ++used) covers[used]->Object().SetActive(false);
}

void PanelsPicture::Draw(DrawList& list) {
  auto* data = ImGui::GetCurrentContext() ? ImGui::GetDrawData() : nullptr;
  if (!data || !font) return;
  std::vector<DrawList::Vertex> vertices;
  for (int i = 0; i < data->CmdListsCount; ++i) {
    auto& part = *data->CmdLists[i];
    vertices.clear();
    for (auto& vertex : part.VtxBuffer) {
      ImVec4 color = ImGui::ColorConvertU32ToFloat4(vertex.col);
      vertices.push_back({OnCanvas(vertex.pos), {vertex.uv.x, vertex.uv.y}, {color.x, color.y, color.z, color.w}});
    }
    for (auto& command : part.CmdBuffer) {
      // An empty command has no smallest or largest index, which minmax below needs.
      if (command.ElemCount == 0) continue;
      list.PushClip(OnCanvas({command.ClipRect.x, command.ClipRect.y}, {command.ClipRect.z, command.ClipRect.w}));
      // Only the corners that these triangles need.
      std::span<const ImDrawIdx> triangles(part.IdxBuffer.Data + command.IdxOffset, command.ElemCount);
      auto [first, last] = std::ranges::minmax(triangles);
      std::vector<uint16_t> own;
      // Indices are counted from the first corner used: 400, 401, 402 become 0, 1, 2, with just
      // those three vertices passed on.
      for (auto index : triangles) own.push_back(uint16_t(index - first));
      // A command without a texture of its own is drawn with the font's.
      auto* picture = static_cast<const Texture*>(command.GetTexID());
      list.Mesh(picture ? *picture : *font, std::span(vertices).subspan(first, size_t(last - first) + 1), own);
      list.PopClip();
    }
  }
}
