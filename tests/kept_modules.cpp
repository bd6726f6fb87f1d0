// The leak checker finds what is still in use only through modules that are still loaded. A graphics driver that goes
// with its window would be blamed for all that it keeps.
extern "C" int dlclose(void*) {
    return 0;
}
