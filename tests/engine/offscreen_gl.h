// An OpenGL context without a window, for tests and benchmarks that draw.
#pragma once

#include <stdexcept>

#include <epoxy/egl.h>

class OffscreenGl {
public:
    OffscreenGl() {
        display_ = eglGetPlatformDisplayEXT(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
        eglInitialize(display_, nullptr, nullptr);
        eglBindAPI(EGL_OPENGL_ES_API);
        const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
        context_ = eglCreateContext(display_, EGL_NO_CONFIG_KHR, EGL_NO_CONTEXT, version);
        if (!eglMakeCurrent(display_, EGL_NO_SURFACE, EGL_NO_SURFACE, context_))
            throw std::runtime_error("no OpenGL without a window here");
    }
    ~OffscreenGl() {
        eglMakeCurrent(display_, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        eglDestroyContext(display_, context_);
    }
    OffscreenGl(const OffscreenGl&) = delete;

private:
    EGLDisplay display_;
    EGLContext context_;
};
