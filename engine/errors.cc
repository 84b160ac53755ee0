#include "engine/errors.h"

#if defined(__GLIBC__) && !defined(__SANITIZE_ADDRESS__)  // the checking build watches throws itself

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <cstdlib>
#include <memory>
#include <sstream>

namespace {

struct Stack {
  void* frames[64];
  int count = 0;
};
thread_local Stack last;

std::string functionAt(void* frame) {
  Dl_info info;
  std::ostringstream text;
  if (!dladdr(frame, &info) || !info.dli_fname) return "?";
  if (info.dli_sname) {
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, nullptr), std::free);
    text << (name ? name.get() : info.dli_sname);
  } else {
    // addr2line finds the function with this.
    const std::string file = info.dli_fname;
    text << file.substr(file.rfind('/') + 1) << "+0x" << std::hex
         << static_cast<char*>(frame) - static_cast<char*>(info.dli_fbase);
  }
  return text.str();
}

}  // namespace

// By the time that an exception is caught its stack is gone, so every throw notes it on its way to the
// library. Compilers disagree about how that function is declared, so it has another name here.
extern "C" [[noreturn]] void noteThrow(void* object, void* type,
                                       void (*destroy)(void*)) __asm__("__cxa_throw");
void noteThrow(void* object, void* type, void (*destroy)(void*)) {
  last.count = backtrace(last.frames, std::size(last.frames));
  using Throw = void (*)(void*, void*, void (*)(void*));
  static const auto throwOn = reinterpret_cast<Throw>(dlsym(RTLD_NEXT, "__cxa_throw"));
  throwOn(object, type, destroy);
  std::abort();  // it never returns
}

namespace engine {

std::string lastThrowStack() {
  // What the catcher's own stack begins with led to the catcher, not to the throw.
  Stack here;
  here.count = backtrace(here.frames, std::size(here.frames));
  int end = last.count;
  while (end > 1 && here.count > 0 && last.frames[end - 1] == here.frames[here.count - 1]) {
    --end, --here.count;
  }
  std::string text;
  for (int i = 1; i < end; ++i) text += functionAt(last.frames[i]) + "\n";
  return text;
}

}  // namespace engine

#else

namespace engine {

std::string lastThrowStack() { return {}; }

}  // namespace engine

#endif
