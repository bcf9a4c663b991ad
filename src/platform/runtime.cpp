#include "platform/runtime.h"

#include <SDL.h>
#ifdef __GLIBC__
#include <malloc.h>
#endif

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdlib>
#include <deque>
#include <map>
#include <mutex>
#include <set>
#include <thread>
#include <utility>

#include "platform/input.h"
#include "platform/internal.h"
#include "platform/log.h"
#include "platform/picture.h"
#include "platform/scene.h"

namespace platform {
namespace {

struct FingerEvent {
  TouchPhase phase;
  int finger;
  PVRTVec2 at;  // design units from the bottom left
};

// What waits for the next frame.
struct InputEvent {
  enum Kind { finger, key, text, erase, enter } kind;
  FingerEvent touch{};
  int code = 0;
  std::string typed;
};

struct State {
  Settings settings;
  App* app = nullptr;
  SDL_Window* window = nullptr;
  SDL_Renderer* renderer = nullptr;
  std::unique_ptr<Node> scene;
  std::deque<InputEvent> input;
  std::map<int, PVRTVec2> fingers;
  std::set<SDL_Scancode> heldKeys;
  PVRTVec2 scale{1, 1};  // frame pixels for one design unit
  double interval = 1.0 / 60.0;
  double clockRest = 0;  // parts of a millisecond that the own clock still owes
  bool inBackground = false;
  bool ended = false;
  bool keysSteer = false;
  bool hurries = false;
  bool shown = true;  // the last frame has been given to the display
  int hiddenFrames = 0;
  std::string error;  // without a renderer
};

// One game runs at a time; the free functions of this layer act on it.
State*& state() {
  static State* current = nullptr;
  return current;
}

// Other threads ask for it while the runtime comes and goes.
std::atomic<std::thread::id> mainThread;

struct Tasks {
  std::mutex mutex;
  std::vector<std::function<void()>> waiting;
};

Tasks& tasks() {
  static Tasks instance;
  return instance;
}

void runTasks() {
  std::vector<std::function<void()>> due;
  {
    std::lock_guard lock(tasks().mutex);
    due.swap(tasks().waiting);
  }
  for (auto& task : due) task();
}

PVRTVec2 fromTop(float x, float y) { return {x, designHeight - y}; }

// A mouse reports several moves in a frame. The game hears of one for each finger, so that a drag
// has its whole length.
bool mergeMove(int finger, const PVRTVec2& at) {
  auto& input = state()->input;
  const auto last = std::find_if(input.rbegin(), input.rend(), [finger](const InputEvent& event) {
    return event.kind == InputEvent::finger && event.touch.finger == finger;
  });
  if (last == input.rend() || last->touch.phase != TouchPhase::moved) return false;
  last->touch.at = at;
  return true;
}

void addFinger(TouchPhase phase, int finger, const PVRTVec2& at) {
  if (state() == nullptr || (phase == TouchPhase::moved && mergeMove(finger, at))) return;
  state()->input.push_back({InputEvent::finger, {phase, finger, at}, 0, {}});
}

void addKey(InputEvent::Kind kind, int code = 0, std::string typed = {}) {
  if (state() != nullptr) state()->input.push_back({kind, {}, code, std::move(typed)});
}

// Held keys are fingers on the battle's controls: places in design units from the top left.
// Several keys of one finger pull it together, as the arrows do with the stick.
struct KeyFinger {
  SDL_Scancode key;
  int finger;
  float x, y;
  float pullX, pullY;
};
constexpr KeyFinger kKeyFingers[] = {
    {SDL_SCANCODE_LEFT, 100, 130, 390, -60, 0}, {SDL_SCANCODE_RIGHT, 100, 130, 390, 60, 0},
    {SDL_SCANCODE_UP, 100, 130, 390, 0, -60},   {SDL_SCANCODE_DOWN, 100, 130, 390, 0, 60},
    {SDL_SCANCODE_SPACE, 101, 962, 460, 0, 0},  {SDL_SCANCODE_X, 102, 1072, 430, 0, 0},
    {SDL_SCANCODE_C, 103, 1012, 340, 0, 0},
};

void controlKey(SDL_Scancode key, bool down) {
  const auto row = std::find_if(std::begin(kKeyFingers), std::end(kKeyFingers),
                                [key](const KeyFinger& r) { return r.key == key; });
  if (row == std::end(kKeyFingers)) return;
  std::set<SDL_Scancode>& held = state()->heldKeys;
  // While a text is typed, keys may be let go but not pressed.
  if (down && (!state()->keysSteer || internal::textTarget() != nullptr)) return;
  if (down ? !held.insert(key).second : held.erase(key) == 0) return;

  int others = 0;
  PVRTVec2 pull{0, 0};
  for (const KeyFinger& r : kKeyFingers) {
    if (r.finger != row->finger || held.count(r.key) == 0) continue;
    if (r.key != key) ++others;
    pull += PVRTVec2{r.pullX, r.pullY};
  }
  const PVRTVec2 at = fromTop(row->x + pull.x, row->y + pull.y);
  if (down && others == 0) addFinger(TouchPhase::began, row->finger, fromTop(row->x, row->y));
  if (!down && others == 0)
    addFinger(TouchPhase::ended, row->finger, at);
  else if (row->pullX != 0 || row->pullY != 0)
    addFinger(TouchPhase::moved, row->finger, at);
}

PVRTVec2 mousePoint(int x, int y) {
  int width = 1, height = 1;
  SDL_GetWindowSize(state()->window, &width, &height);
  return fromTop(designWidth * x / std::max(width, 1), designHeight * y / std::max(height, 1));
}

// What stands on the clipboard is typed, but for the end of a copied line.
void paste() {
  char* clipboard = SDL_GetClipboardText();
  std::string text = clipboard != nullptr ? clipboard : "";
  SDL_free(clipboard);
  std::erase_if(text, [](unsigned char letter) { return letter < ' '; });
  addKey(InputEvent::text, 0, std::move(text));
}

void pressKey(const SDL_Keysym& key) {
  controlKey(key.scancode, true);
  switch (key.sym) {
    case SDLK_BACKSPACE: addKey(InputEvent::erase); break;
    case SDLK_RETURN:
    case SDLK_KP_ENTER: addKey(InputEvent::enter); break;
    case SDLK_v:
      if ((key.mod & KMOD_CTRL) != 0) paste();
      break;
    default: break;
  }
}

void readEvent(const SDL_Event& event) {
  constexpr int mouse = -1;
  switch (event.type) {
    case SDL_QUIT: end(); break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.button == SDL_BUTTON_LEFT && event.button.which != SDL_TOUCH_MOUSEID)
        addFinger(event.type == SDL_MOUSEBUTTONDOWN ? TouchPhase::began : TouchPhase::ended, mouse,
                  mousePoint(event.button.x, event.button.y));
      break;
    case SDL_MOUSEMOTION:
      if ((event.motion.state & SDL_BUTTON_LMASK) != 0 && event.motion.which != SDL_TOUCH_MOUSEID)
        addFinger(TouchPhase::moved, mouse, mousePoint(event.motion.x, event.motion.y));
      break;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
      const TouchPhase phase = event.type == SDL_FINGERDOWN     ? TouchPhase::began
                               : event.type == SDL_FINGERMOTION ? TouchPhase::moved
                                                                : TouchPhase::ended;
      addFinger(phase, static_cast<int>(event.tfinger.fingerId & 0xffff),
                fromTop(event.tfinger.x * designWidth, event.tfinger.y * designHeight));
      break;
    }
    case SDL_KEYDOWN: pressKey(event.key.keysym); break;
    case SDL_KEYUP:
      controlKey(event.key.keysym.scancode, false);
      if (event.key.keysym.sym == SDLK_ESCAPE || event.key.keysym.sym == SDLK_AC_BACK)
        addKey(InputEvent::key, backKey);
      break;
    case SDL_TEXTINPUT: addKey(InputEvent::text, 0, event.text.text); break;
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) toBackground();
      if (event.window.event == SDL_WINDOWEVENT_RESTORED) toForeground();
      break;
    default: break;
  }
}

void deliverFinger(const FingerEvent& event) {
  State& s = *state();
  // A finger that began on a notice is none of the game's; one that was down before it still is.
  if (event.phase == TouchPhase::began ? internal::closeNotice()
                                       : s.fingers.count(event.finger) == 0)
    return;
  const auto known = s.fingers.find(event.finger);
  const PVRTVec2 before = known == s.fingers.end() ? event.at : known->second;
  if (event.phase == TouchPhase::began || event.phase == TouchPhase::moved)
    s.fingers[event.finger] = event.at;
  else
    s.fingers.erase(event.finger);
  if (s.scene) Scene::touch(*s.scene, event.phase, {Touch{event.at, before}});
}

void deliverInput() {
  State& s = *state();
  std::deque<InputEvent> due;
  due.swap(s.input);
  for (const InputEvent& event : due) {
    internal::TextTarget* target = internal::textTarget();
    switch (event.kind) {
      case InputEvent::finger: deliverFinger(event.touch); break;
      case InputEvent::key:
        if (!internal::closeNotice() && s.scene) Scene::key(*s.scene, event.code);
        break;
      case InputEvent::text:
        if (target != nullptr) target->typed(event.typed);
        break;
      case InputEvent::erase:
        if (target != nullptr) target->erased();
        break;
      case InputEvent::enter:
        if (target != nullptr) target->entered();
        break;
    }
  }
}

void advanceClock() {
  auto& clock = internal::ownClock();
  if (!clock) return;
  State& s = *state();
  s.clockRest += s.interval * 1000.0;
  const auto whole = static_cast<int64_t>(s.clockRest);
  *clock += whole;
  s.clockRest -= static_cast<double>(whole);
}

void readScale() {
  const Size size = frameSize();
  state()->scale = {static_cast<float>(size.width) / designWidth,
                    static_cast<float>(size.height) / designHeight};
}

// As large as it is designed. On a screen that is too small for that and a title it fills the
// screen.
SDL_Window* openWindow(const Settings& settings) {
  constexpr int kTitle = 40;
  int width = settings.width, height = settings.height;
  Uint32 flags = settings.hidden ? 0 : SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  SDL_Rect screen;
  if (!settings.hidden && SDL_GetDisplayUsableBounds(0, &screen) == 0 &&
      (screen.w < width || screen.h < height + kTitle)) {
    flags |= SDL_WINDOW_MAXIMIZED;
    width = std::min(width, screen.w);
    height = std::min(height, screen.h);
  }
  return SDL_CreateWindow("Battle", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                          flags);
}

// The driver that carries the five ways of mixing; any other if it is missing.
int rendererIndex() {
  for (int i = 0; i < SDL_GetNumRenderDrivers(); ++i) {
    SDL_RendererInfo info;
    if (SDL_GetRenderDriverInfo(i, &info) == 0 && std::string_view(info.name) == "opengles2")
      return i;
  }
  return -1;
}

// The software driver takes and returns several megabytes in every frame. Left to itself the C
// library gives them back to the system each time, which doubles the time of a frame. And it would
// keep for each thread what that one's pictures took.
void keepMemory() {
#ifdef __GLIBC__
  constexpr int megabyte = 1 << 20;
  mallopt(M_MMAP_THRESHOLD, 32 * megabyte);
  mallopt(M_TRIM_THRESHOLD, 256 * megabyte);
  mallopt(M_TOP_PAD, 16 * megabyte);
  mallopt(M_ARENA_MAX, 1);
#endif
}

// Without a display nobody waits for a picture. The driver lags behind, and keeps several megabytes
// of each frame and every deleted texture until it has drawn them: asking for a pixel lets it catch
// up.
void catchUp(State& s) {
  constexpr int frames = 10;
  if (++s.hiddenFrames % frames != 0 || s.renderer == nullptr) return;
  const SDL_Rect corner{0, 0, 1, 1};
  Uint32 pixel = 0;
  SDL_RenderReadPixels(s.renderer, &corner, SDL_PIXELFORMAT_RGBA32, &pixel, sizeof(pixel));
}

}  // namespace

struct Runtime::Impl {
  State state;
};

Runtime::Runtime(Settings settings) : m_impl(std::make_unique<Impl>()) {
  keepMemory();
  State& s = m_impl->state;
  s.settings = std::move(settings);
  if (s.settings.assets.empty()) s.settings.assets = programFolder() + "assets";
  state() = &s;
  mainThread = std::this_thread::get_id();
  if (s.settings.startTime)
    internal::ownClock() = *s.settings.startTime * 1000;
  else
    internal::ownClock().reset();

  if (s.settings.hidden) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
  }
  SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  // With a window, Ctrl-C in the terminal ends the game as the window's button does.
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, s.settings.hidden ? "1" : "0");
  if (SDL_Init(SDL_INIT_VIDEO) != 0) log("no display: %s", SDL_GetError());
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  const bool drawn = s.settings.width > 0;
  if (drawn) s.window = openWindow(s.settings);
  if (s.window != nullptr) s.renderer = SDL_CreateRenderer(s.window, rendererIndex(), 0);
  if (s.renderer == nullptr && drawn) {
    s.error = SDL_GetError();
    log("nothing can be drawn: %s", s.error.c_str());
  }
  if (!s.settings.hidden) SDL_StartTextInput();
  readScale();
  internal::openSound();
  internal::openLabels();
  internal::openRequests();
}

Runtime::~Runtime() {
  State& s = m_impl->state;
  internal::closeRequests();  // before the nodes that they report to
  s.scene.reset();
  Scene::deleteRemoved();
  internal::closeNotices();
  internal::closeLabels();
  internal::closeSound();
  internal::closePictures();
  if (s.renderer != nullptr) SDL_DestroyRenderer(s.renderer);
  s.renderer = nullptr;
  if (s.window != nullptr) SDL_DestroyWindow(s.window);
  SDL_Quit();
  internal::ownClock().reset();
  mainThread = std::thread::id();
  state() = nullptr;
}

const std::string& Runtime::error() const { return m_impl->state.error; }

bool Runtime::launch(App& app) {
  m_impl->state.app = &app;
  runTasks();
  return app.launch();
}

bool Runtime::step() {
  State& s = m_impl->state;
  if (s.ended) return false;
  if (!s.shown) SDL_RenderPresent(s.renderer);
  s.shown = true;
  internal::beginSounds();
  runTasks();
  SDL_Event event;
  while (SDL_PollEvent(&event) != 0) readEvent(event);
  internal::moveRequests();
  if (s.inBackground) return !s.ended;

  deliverInput();
  internal::deliverReplies();
  advanceClock();
  if (s.renderer != nullptr) {
    SDL_SetRenderDrawColor(s.renderer, 0, 0, 0, 255);
    SDL_RenderClear(s.renderer);
  }
  readScale();
  s.keysSteer = false;
  internal::beginFrame();
  if (s.scene) Scene::draw(*s.scene);
  clipOff();
  internal::drawNotices();
  internal::flush();
  if (s.renderer != nullptr) {
    // Without a display the picture stays readable until the next frame.
    if (s.settings.hidden) {
      catchUp(s);
      s.shown = false;
    } else {
      SDL_RenderPresent(s.renderer);
    }
  }
  Scene::deleteRemoved();
  return !s.ended;
}

void Runtime::run(App& app) {
  using Clock = std::chrono::steady_clock;
  if (!launch(app)) return;
  auto due = Clock::now();
  while (step()) {
    due +=
        std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(frameInterval()));
    const auto now = Clock::now();
    if (std::exchange(m_impl->state.hurries, false) || due < now)
      due = now;  // late frames are not made up for
    else
      std::this_thread::sleep_until(due);
  }
}

void end() {
  toBackground();  // there the game keeps what it would lose
  if (state() != nullptr) state()->ended = true;
}

bool ended() { return state() == nullptr || state()->ended; }

void frameInterval(double seconds) {
  if (state() != nullptr && seconds > 0) state()->interval = seconds;
}

double frameInterval() { return state() != nullptr ? state()->interval : 1.0 / 60.0; }

void hurry() {
  if (state() != nullptr) state()->hurries = true;
}

Size frameSize() {
  Size size{static_cast<int>(designWidth), static_cast<int>(designHeight)};
  if (state() != nullptr && state()->renderer != nullptr)
    SDL_GetRendererOutputSize(state()->renderer, &size.width, &size.height);
  return size;
}

std::string programFolder() {
  char* folder = SDL_GetBasePath();
  std::string result = folder != nullptr ? folder : "";
  SDL_free(folder);
  return result;
}

bool hasDisplay() {
  if (std::getenv("DISPLAY") == nullptr && std::getenv("WAYLAND_DISPLAY") == nullptr) return false;
  if (SDL_VideoInit(nullptr) != 0) return false;
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  SDL_VideoQuit();
  return driver != "offscreen" && driver != "dummy" && driver != "evdev";
}

void setScene(std::unique_ptr<Node> root) {
  if (state() == nullptr) return;
  if (state()->scene) Scene::bury(std::move(state()->scene));
  state()->scene = std::move(root);
}

void keysSteer() {
  if (state() != nullptr) state()->keysSteer = true;
}

Node* scene() { return state() != nullptr ? state()->scene.get() : nullptr; }

bool isMainThread() { return mainThread == std::this_thread::get_id(); }

void onMainThread(std::function<void()> task) {
  std::lock_guard lock(tasks().mutex);
  tasks().waiting.push_back(std::move(task));
}

void toBackground() {
  if (state() == nullptr || state()->inBackground) return;
  state()->inBackground = true;
  if (state()->app != nullptr) state()->app->background();
}

void toForeground() {
  if (state() == nullptr || !state()->inBackground) return;
  state()->inBackground = false;
  if (state()->app != nullptr) state()->app->foreground();
}

const Settings& settings() {
  static const Settings none;
  return state() != nullptr ? state()->settings : none;
}

void press(float x, float y, int finger) { addFinger(TouchPhase::began, finger, fromTop(x, y)); }
void drag(float x, float y, int finger) { addFinger(TouchPhase::moved, finger, fromTop(x, y)); }
void release(float x, float y, int finger) { addFinger(TouchPhase::ended, finger, fromTop(x, y)); }
void tap(float x, float y) {
  press(x, y);
  release(x, y);
}
void back() { addKey(InputEvent::key, backKey); }
void type(const std::string& text) { addKey(InputEvent::text, 0, text); }
void enter() { addKey(InputEvent::enter); }

namespace internal {

std::optional<int64_t>& ownClock() {
  static std::optional<int64_t> milliseconds;
  return milliseconds;
}

SDL_Renderer* renderer() { return state() != nullptr ? state()->renderer : nullptr; }
SDL_Window* window() { return state() != nullptr ? state()->window : nullptr; }
bool hidden() { return state() == nullptr || state()->settings.hidden; }
float scaleX() { return state() != nullptr ? state()->scale.x : 1.0f; }
float scaleY() { return state() != nullptr ? state()->scale.y : 1.0f; }

}  // namespace internal
}  // namespace platform
