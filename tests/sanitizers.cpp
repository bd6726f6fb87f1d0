// The address sanitizer takes some memory of the graphics driver's threads for something else, and falls over it when
// the tests end, whenever that memory happens to lie at the start of a page. So it must not look for it.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0";
}

// The leak checker finds what is still in use only through modules that are still loaded. A graphics driver that goes
// with its window would be blamed for all that it keeps.
extern "C" int dlclose(void*) {
    return 0;
}
