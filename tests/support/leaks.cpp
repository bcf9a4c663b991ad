// The software driver of the graphics library leaks a little and is unloaded before the leak
// checker reports, so that no suppression would find its name: keep it loaded.
extern "C" int dlclose(void*) { return 0; }

extern "C" const char* __lsan_default_suppressions() {
  return "leak:swrast_dri\nleak:libEGL_mesa\nleak:libxcb-dri2\nleak:libjvm\n";
}

// Every battle frees hundreds of megabytes of pictures: without a limit eight tests side by side
// would keep them all for a while. The leak checker crashes over some layouts of the libraries'
// thread storage if it follows each access to it.
extern "C" const char* __asan_default_options() {
  return "quarantine_size_mb=64:intercept_tls_get_addr=0";
}
