#include "platform/picture.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <future>
#include <map>
#include <set>
#include <unordered_map>
#include <utility>

#include "platform/files.h"
#include "platform/internal.h"
#include "platform/log.h"
#include "platform/opacity.h"
#include "platform/runtime.h"
#include "platform/unseen.h"

namespace platform {
namespace {

// Neighbouring quads with the same picture and mix go to the driver as one list.
struct Batch {
  SDL_Texture* texture = nullptr;
  std::vector<SDL_Vertex> vertices;
  std::vector<int> indices;
  Factor source = Factor::one;
  Factor target = Factor::oneMinusSrcAlpha;
  SDL_BlendMode mode = SDL_BLENDMODE_NONE;
  std::vector<DrawRecord>* trace = nullptr;
  bool unseen = false;
};

Batch& batch() {
  static Batch instance;
  return instance;
}

std::map<std::string, std::weak_ptr<Texture>>& cache() {
  static std::map<std::string, std::weak_ptr<Texture>> textures;
  return textures;
}

// A picture that only the driver still has to take over.
struct Decoded {
  std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface{nullptr, SDL_FreeSurface};
  internal::Opacity opacity{0, 0};
};

std::map<std::string, std::future<Decoded>>& expected() {
  static std::map<std::string, std::future<Decoded>> pictures;
  return pictures;
}

// All textures, also those that outlive their runtime.
std::set<Texture*>& living() {
  static std::set<Texture*> textures;
  return textures;
}

std::unordered_map<SDL_Texture*, internal::Opacity>& opacities() {
  static std::unordered_map<SDL_Texture*, internal::Opacity> known;
  return known;
}

// Copies of pictures at half their size, by what they were made from: also copies have some.
std::unordered_map<SDL_Texture*, SDL_Texture*>& halves() {
  static std::unordered_map<SDL_Texture*, SDL_Texture*> made;
  return made;
}

SDL_BlendFactor driverFactor(Factor factor) {
  switch (factor) {
    case Factor::zero: return SDL_BLENDFACTOR_ZERO;
    case Factor::one: return SDL_BLENDFACTOR_ONE;
    case Factor::srcAlpha: return SDL_BLENDFACTOR_SRC_ALPHA;
    case Factor::srcColor: return SDL_BLENDFACTOR_SRC_COLOR;
    case Factor::oneMinusSrcAlpha: return SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA;
  }
  return SDL_BLENDFACTOR_ONE;
}

SDL_BlendMode compose(Factor source, Factor target) {
  const SDL_BlendFactor from = driverFactor(source);
  const SDL_BlendFactor to = driverFactor(target);
  return SDL_ComposeCustomBlendMode(from, to, SDL_BLENDOPERATION_ADD, from, to,
                                    SDL_BLENDOPERATION_ADD);
}

SDL_FPoint framePoint(const PVRTVec2& point) {
  return {point.x * internal::scaleX(), (designHeight - point.y) * internal::scaleY()};
}

SDL_Color driverColour(Colour colour) { return {colour.r, colour.g, colour.b, colour.a}; }

void useTexture(SDL_Texture* texture) {
  if (batch().texture == texture) return;
  internal::flush();
  batch().texture = texture;
}

// Corners in the order of a strip: bottom left, bottom right, top left, top right.
void addQuad(const SDL_FPoint (&corners)[4], const SDL_FPoint (&texels)[4], SDL_Color colour) {
  Batch& b = batch();
  if (b.unseen) return;
  const int first = static_cast<int>(b.vertices.size());
  for (int i = 0; i < 4; ++i) b.vertices.push_back({corners[i], colour, texels[i]});
  for (const int corner : {0, 1, 2, 2, 1, 3}) b.indices.push_back(first + corner);
}

void addPiece(const internal::Piece& piece, SDL_Color colour) {
  const auto& [from, to, texelFrom, texelTo] = piece;
  addQuad({{from.x, to.y}, to, from, {to.x, from.y}},
          {{texelFrom.x, texelTo.y}, texelTo, texelFrom, {texelTo.x, texelFrom.y}}, colour);
}

bool isUpright(const SDL_FPoint (&corners)[4]) {
  return corners[0].x == corners[2].x && corners[1].x == corners[3].x &&
         corners[0].y == corners[1].y && corners[2].y == corners[3].y;
}

// Draws a large picture without its clear middle, or its opaque one without mixing it: a software
// driver then leaves out what lies below. False when there is nothing to gain.
bool drawInParts(const internal::Piece& piece, SDL_Color colour) {
  constexpr float large = 128;
  Batch& b = batch();
  const bool keeps = b.target == Factor::one || b.target == Factor::oneMinusSrcAlpha;
  if (!keeps || b.unseen || std::abs(piece.to.x - piece.from.x) < large ||
      std::abs(piece.to.y - piece.from.y) < large)
    return false;
  const bool covers = b.target == Factor::oneMinusSrcAlpha && colour.a == 255 &&
                      (b.source == Factor::one || b.source == Factor::srcAlpha);
  const auto known = opacities().find(b.texture);
  const auto parts = known != opacities().end() ? known->second.split(piece) : std::nullopt;
  if (!parts || (!parts->clear && !covers)) return false;
  for (const internal::Piece& rim : parts->rims) addPiece(rim, colour);
  if (parts->clear) return true;
  internal::flush();
  const SDL_BlendMode mode = std::exchange(b.mode, SDL_BLENDMODE_NONE);
  addPiece(parts->middle, colour);
  internal::flush();
  b.mode = mode;
  return true;
}

// Null if the driver can't.
SDL_Texture* halve(SDL_Texture* texture) {
  int width = 0, height = 0;
  SDL_QueryTexture(texture, nullptr, nullptr, &width, &height);
  SDL_Renderer* renderer = internal::renderer();
  SDL_Texture* half = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET,
                                        (width + 1) / 2, (height + 1) / 2);
  if (half == nullptr) return nullptr;
  if (SDL_SetRenderTarget(renderer, half) != 0) {
    SDL_DestroyTexture(half);
    return nullptr;
  }
  SDL_SetTextureScaleMode(half, SDL_ScaleModeLinear);
  SDL_BlendMode mode = SDL_BLENDMODE_NONE;
  SDL_GetTextureBlendMode(texture, &mode);
  SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_NONE);
  // Otherwise the copy stays empty when `texture` was the last one that was drawn.
  SDL_GL_UnbindTexture(half);
  SDL_RenderCopy(renderer, texture, nullptr, nullptr);
  SDL_SetRenderTarget(renderer, nullptr);
  // A driver that can't mix as the game asks keeps what is set here.
  SDL_SetTextureBlendMode(texture, mode);
  SDL_SetTextureBlendMode(half, mode);
  return half;
}

// How many pixels of the picture fall on one of the frame, across or down, whichever is less.
float shrinking(const Texture& texture, const SDL_FPoint (&corners)[4],
                const SDL_FPoint (&texels)[4]) {
  const auto along = [&](int end) {
    const float x = corners[end].x - corners[0].x, y = corners[end].y - corners[0].y;
    const float u = (texels[end].x - texels[0].x) * static_cast<float>(texture.width());
    const float v = (texels[end].y - texels[0].y) * static_cast<float>(texture.height());
    return x == 0 && y == 0 ? 0 : (u * u + v * v) / (x * x + y * y);
  };
  return std::sqrt(std::min(along(1), along(2)));
}

// The picture or one of its copies: the driver mixes four neighbours, and would miss lines of what
// is much larger than it is drawn. A copy that hardly shrinks any more would be blurred.
SDL_Texture* fitting(SDL_Texture* texture, float shrinking) {
  constexpr float most = 2.83f;
  for (int copies = 0; copies < 2 && shrinking > most; ++copies, shrinking /= 2) {
    const auto [half, isNew] = halves().try_emplace(texture, nullptr);
    if (isNew) half->second = halve(texture);
    if (half->second == nullptr) break;
    texture = half->second;
  }
  return texture;
}

void fillCorners(const SDL_FPoint (&corners)[4], Colour colour) {
  if (internal::renderer() == nullptr) return;
  useTexture(nullptr);
  addQuad(corners, {}, driverColour(colour));
}

void record(DrawRecord::Kind kind, const std::string& texture, const PVRTVec2* corners, int count,
            const PVRTVec2* texels, Colour colour) {
  Batch& b = batch();
  if (b.trace == nullptr || b.unseen) return;
  DrawRecord entry;
  entry.kind = kind;
  entry.texture = texture;
  entry.source = b.source;
  entry.target = b.target;
  entry.corners.assign(corners, corners + count);
  if (texels != nullptr) entry.texels.assign(texels, texels + count);
  entry.colour = colour;
  b.trace->push_back(std::move(entry));
}

internal::Opacity multiplyByAlpha(SDL_Surface& surface) {
  internal::Opacity opacity(surface.w, surface.h);
  for (int y = 0; y < surface.h; ++y) {
    auto* pixel = static_cast<uint8_t*>(surface.pixels) + y * surface.pitch;
    for (int x = 0; x < surface.w; ++x, pixel += 4) {
      if (pixel[3] == 255) continue;
      for (int channel = 0; channel < 3; ++channel)
        pixel[channel] = static_cast<uint8_t>((pixel[channel] * pixel[3] + 127) / 255);
      opacity.add(x, y, pixel[3]);
    }
  }
  return opacity;
}

// SDL's own rasteriser cuts every piece to whole pixels, which leaves gaps between them.
bool joinsPieces() {
  SDL_RendererInfo info;
  return SDL_GetRendererInfo(internal::renderer(), &info) == 0 &&
         (info.flags & SDL_RENDERER_SOFTWARE) == 0;
}

// Without a surface when the file is missing or no picture. Runs on any thread.
Decoded decode(const std::string& path) {
  Decoded result;
  const auto bytes = readFile(path);
  SDL_RWops* stream =
      bytes ? SDL_RWFromConstMem(bytes->data(), static_cast<int>(bytes->size())) : nullptr;
  if (stream == nullptr) return result;
  result.surface.reset(IMG_Load_RW(stream, 1));
  if (result.surface && result.surface->format->format != SDL_PIXELFORMAT_RGBA32)
    result.surface.reset(SDL_ConvertSurfaceFormat(result.surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
  if (result.surface) result.opacity = multiplyByAlpha(*result.surface);
  return result;
}

SDL_Texture* upload(const std::string& file, int& width, int& height) {
  auto ahead = expected().extract(file);
  Decoded picture = ahead ? ahead.mapped().get() : decode(assetPath(file));
  if (!picture.surface) return nullptr;
  width = picture.surface->w;
  height = picture.surface->h;
  SDL_Texture* texture = SDL_CreateTextureFromSurface(internal::renderer(), picture.surface.get());
  if (texture == nullptr) return nullptr;
  SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
  if (joinsPieces()) opacities().insert_or_assign(texture, std::move(picture.opacity));
  return texture;
}

// Without a screen a picture only has a size: a PNG file's stands at a fixed place.
void readSize(const std::string& bytes, int& width, int& height) {
  constexpr std::string_view kStart = "\x89PNG\r\n\x1a\n";
  constexpr size_t kWidth = 16, kHeight = 20, kEnd = 24;
  if (bytes.size() < kEnd || bytes.compare(0, kStart.size(), kStart) != 0) return;
  const auto number = [&bytes](size_t at) {
    uint32_t value = 0;
    for (size_t i = at; i < at + 4; ++i) value = value << 8 | static_cast<uint8_t>(bytes[i]);
    return static_cast<int>(value);
  };
  width = number(kWidth);
  height = number(kHeight);
}

bool writePixels(const std::string& file, const void* pixels, int width, int height,
                 Uint32 format) {
  const int bytes = SDL_BYTESPERPIXEL(format);
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(
      const_cast<void*>(pixels), width, height, bytes * 8, width * bytes, format);
  const bool written = surface != nullptr && IMG_SavePNG(surface, file.c_str()) == 0;
  SDL_FreeSurface(surface);
  if (!written) log("%s could not be written: %s", file.c_str(), SDL_GetError());
  return written;
}

}  // namespace

Texture::Texture(SDL_Texture* handle, int width, int height, std::string file)
    : m_handle(handle), m_width(width), m_height(height), m_file(std::move(file)) {
  living().insert(this);
}

Texture::~Texture() {
  living().erase(this);
  release();
}

void Texture::release() {
  if (m_handle == nullptr) return;
  opacities().erase(m_handle);
  for (SDL_Texture* texture = std::exchange(m_handle, nullptr); texture != nullptr;) {
    if (batch().texture == texture) useTexture(nullptr);
    const auto half = halves().extract(texture);
    SDL_DestroyTexture(texture);
    texture = half ? half.mapped() : nullptr;
  }
}

std::shared_ptr<Texture> loadTexture(const std::string& file) {
  auto& known = cache()[file];
  if (auto texture = known.lock()) return texture;
  const bool drawn = internal::renderer() != nullptr;
  int width = 0, height = 0;
  SDL_Texture* handle = drawn ? upload(file, width, height) : nullptr;
  if (!drawn) readSize(readAsset(file).value_or(""), width, height);
  if (drawn ? handle == nullptr : width <= 0) {
    cache().erase(file);
    return nullptr;
  }
  auto texture = std::make_shared<Texture>(handle, width, height, file);
  known = texture;
  return texture;
}

void expectTextures(const std::vector<std::string>& files) {
  if (internal::renderer() == nullptr) return;
  // What these find out when they are first asked isn't for several threads at once.
  IMG_Init(IMG_INIT_PNG);
  SDL_SIMDGetAlignment();
  auto& pictures = expected();
  std::erase_if(pictures, [&files](const auto& picture) {
    return std::find(files.begin(), files.end(), picture.first) == files.end();
  });
  for (const std::string& file : files) {
    const auto known = cache().find(file);
    if (pictures.count(file) != 0 || (known != cache().end() && !known->second.expired())) continue;
    // Named, so that it is copied: where no thread can start, the call is prepared a second time.
    const std::string path = assetPath(file);
    pictures.emplace(file, std::async(decode, path));
  }
}

std::vector<std::shared_ptr<Texture>> loadedTextures() {
  std::vector<std::shared_ptr<Texture>> textures;
  for (const auto& [file, known] : cache())
    if (auto texture = known.lock()) textures.push_back(std::move(texture));
  return textures;
}

void blend(Factor source, Factor target) {
  Batch& b = batch();
  if (b.source == source && b.target == target && b.mode != SDL_BLENDMODE_NONE) return;
  internal::flush();
  b.source = source;
  b.target = target;
  b.mode = compose(source, target);
}

Unseen::Unseen(bool covered) : m_before(batch().unseen) { batch().unseen = covered || m_before; }

Unseen::~Unseen() { batch().unseen = m_before; }

void drawQuad(const Texture& texture, const Quad& quad) {
  if (batch().unseen) return;
  if (batch().trace != nullptr)
    record(DrawRecord::quad, texture.file(), quad.corners, 4, quad.texels, quad.colour);
  if (internal::renderer() == nullptr || texture.handle() == nullptr) return;
  SDL_FPoint corners[4], texels[4];
  for (int i = 0; i < 4; ++i) {
    corners[i] = framePoint(quad.corners[i]);
    // The driver refuses coordinates outside the picture.
    texels[i] = {std::clamp(quad.texels[i].x, 0.0f, 1.0f),
                 std::clamp(quad.texels[i].y, 0.0f, 1.0f)};
  }
  useTexture(fitting(texture.handle(), shrinking(texture, corners, texels)));
  const SDL_Color colour = driverColour(quad.colour);
  if (!isUpright(corners) || !isUpright(texels) ||
      !drawInParts({corners[2], corners[1], texels[2], texels[1]}, colour))
    addQuad(corners, texels, colour);
}

void drawPoint(const PVRTVec2& at, Colour colour) {
  record(DrawRecord::point, {}, &at, 1, nullptr, colour);
  const SDL_FPoint p = framePoint(at);
  fillCorners({{p.x, p.y + 1}, {p.x + 1, p.y + 1}, {p.x, p.y}, {p.x + 1, p.y}}, colour);
}

void drawLine(const PVRTVec2& from, const PVRTVec2& to, Colour colour) {
  const PVRTVec2 ends[2] = {from, to};
  record(DrawRecord::line, {}, ends, 2, nullptr, colour);
  const SDL_FPoint a = framePoint(from), b = framePoint(to);
  const float length = std::hypot(b.x - a.x, b.y - a.y);
  if (length <= 0.0f) return;
  const float x = (b.y - a.y) / length * 0.5f, y = (a.x - b.x) / length * 0.5f;  // half a pixel
  fillCorners({{a.x - x, a.y - y}, {b.x - x, b.y - y}, {a.x + x, a.y + y}, {b.x + x, b.y + y}},
              colour);
}

void fillRect(const PVRTVec2& bottomLeft, const PVRTVec2& topRight, Colour colour) {
  const PVRTVec2 corners[2] = {bottomLeft, topRight};
  record(DrawRecord::rectangle, {}, corners, 2, nullptr, colour);
  const SDL_FPoint a = framePoint(bottomLeft), b = framePoint(topRight);
  fillCorners({{a.x, a.y}, {b.x, a.y}, {a.x, b.y}, {b.x, b.y}}, colour);
}

void fillPolygon(const PVRTVec2* points, int count, Colour colour) {
  record(DrawRecord::polygon, {}, points, count, nullptr, colour);
  Batch& b = batch();
  if (internal::renderer() == nullptr || count < 3 || b.unseen) return;
  useTexture(nullptr);
  const int first = static_cast<int>(b.vertices.size());
  for (int i = 0; i < count; ++i)
    b.vertices.push_back({framePoint(points[i]), driverColour(colour), {0, 0}});
  for (int i = 2; i < count; ++i)
    for (const int corner : {0, i - 1, i}) b.indices.push_back(first + corner);
}

void clip(int left, int bottom, int width, int height) {
  if (internal::renderer() == nullptr) return;
  internal::flush();
  const SDL_Rect area{left, frameSize().height - bottom - height, std::max(width, 0),
                      std::max(height, 0)};
  SDL_RenderSetClipRect(internal::renderer(), &area);
}

void clipOff() {
  if (internal::renderer() == nullptr) return;
  internal::flush();
  SDL_RenderSetClipRect(internal::renderer(), nullptr);
}

Colour Image::at(int x, int y) const {
  const size_t place = (static_cast<size_t>(y) * width + x) * 3;
  return {rgb[place], rgb[place + 1], rgb[place + 2], 255};
}

Image readFrame() {
  Image image;
  if (internal::renderer() == nullptr) return image;
  internal::flush();
  const Size size = frameSize();
  image.width = size.width;
  image.height = size.height;
  image.rgb.resize(static_cast<size_t>(size.width) * size.height * 3);
  if (SDL_RenderReadPixels(internal::renderer(), nullptr, SDL_PIXELFORMAT_RGB24, image.rgb.data(),
                           size.width * 3) != 0)
    log("the frame could not be read: %s", SDL_GetError());
  return image;
}

bool writePicture(const std::string& file, const Image& image) {
  return writePixels(file, image.rgb.data(), image.width, image.height, SDL_PIXELFORMAT_RGB24);
}

bool writePicture(const std::string& file, int width, int height, const Colour* pixels) {
  static_assert(sizeof(Colour) == 4);
  return writePixels(file, pixels, width, height, SDL_PIXELFORMAT_RGBA32);
}

void traceDraws(std::vector<DrawRecord>* records) { batch().trace = records; }

namespace internal {

void flush() {
  Batch& b = batch();
  if (!b.indices.empty() && renderer() != nullptr) {
    if (b.texture != nullptr)
      SDL_SetTextureBlendMode(b.texture, b.mode);
    else
      SDL_SetRenderDrawBlendMode(renderer(), b.mode);
    SDL_RenderGeometry(renderer(), b.texture, b.vertices.data(),
                       static_cast<int>(b.vertices.size()), b.indices.data(),
                       static_cast<int>(b.indices.size()));
  }
  b.vertices.clear();
  b.indices.clear();
}

std::vector<DrawRecord>* trace() { return batch().trace; }

void closePictures() {
  traceDraws(nullptr);
  expected().clear();
  for (Texture* texture : living()) texture->release();
  cache().clear();
  batch() = {};
}

void beginFrame() {
  batch().texture = nullptr;
  batch().mode = SDL_BLENDMODE_NONE;
  blend(Factor::one, Factor::oneMinusSrcAlpha);
}

void drawPixels(SDL_Texture* texture, float x, float y, float w, float h, uint8_t r, uint8_t g,
                uint8_t b, uint8_t a) {
  const Factor source = batch().source, target = batch().target;
  blend(Factor::one, Factor::oneMinusSrcAlpha);
  useTexture(texture);
  addQuad({{x, y + h}, {x + w, y + h}, {x, y}, {x + w, y}}, {{0, 1}, {1, 1}, {0, 0}, {1, 0}},
          {r, g, b, a});
  blend(source, target);
}

void traceLabel(const std::string& text, const PVRTVec2& position, Colour colour) {
  record(DrawRecord::label, text, &position, 1, nullptr, colour);
}

}  // namespace internal
}  // namespace platform
