// What the checking build's tests and tools want from the address and leak checkers.

// The leak checker follows the memory of threads that have ended, and sometimes crashes over it, unless the
// address checker leaves that alone.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

extern "C" const char* __ubsan_default_options() { return "print_stacktrace=1"; }

extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }

// Memory that system libraries keep until the process ends.
extern "C" const char* __lsan_default_suppressions() {
  return "leak:libfontconfig\n"
         "leak:libGLX\n"
         "leak:libEGL\n"
         "leak:swrast_dri\n"
         "leak:libdbus\n";
}

// The leak checker names the library that lost the memory only while it is loaded: graphics drivers stay
// until the process ends.
extern "C" int dlclose(void*) { return 0; }
