// The leak checker names the library that lost the memory only while it is loaded, and leaks.txt needs the
// names: graphics drivers stay until the process ends.
extern "C" int dlclose(void*) { return 0; }
