// Takes the heavy work away from the graphics driver: what is left is what the game does.
#pragma once

#include <epoxy/gl.h>

inline int draw_calls = 0;

class IdleDriver {
public:
    IdleDriver() {
        epoxy_glDrawArrays = [](GLenum, GLint, GLsizei) { ++draw_calls; };
        epoxy_glDrawArraysInstanced = [](GLenum, GLint, GLsizei, GLsizei) { ++draw_calls; };
        epoxy_glDrawElementsInstanced = [](GLenum, GLsizei, GLenum, const void*, GLsizei) { ++draw_calls; };
        epoxy_glClear = [](GLbitfield) {};
        epoxy_glBlitFramebuffer = [](GLint, GLint, GLint, GLint, GLint, GLint, GLint, GLint, GLbitfield, GLenum) {};
        // Nothing is drawn from a buffer, so it needs no fresh memory, which takes this driver milliseconds to clear.
        glBufferData(GL_ARRAY_BUFFER, -1, nullptr, GL_STREAM_DRAW);  // in vain, but now the function has been looked up
        glGetError();
        buffer_data_ = epoxy_glBufferData;
        epoxy_glBufferData = [](GLenum target, GLsizeiptr size, const void* data, GLenum usage) {
            GLint present = 0;
            glGetBufferParameteriv(target, GL_BUFFER_SIZE, &present);
            if (data || size != present)
                buffer_data_(target, size, data, usage);
        };
    }
    ~IdleDriver() {
        epoxy_glDrawArrays = draw_arrays_;
        epoxy_glDrawArraysInstanced = draw_arrays_instanced_;
        epoxy_glDrawElementsInstanced = draw_elements_instanced_;
        epoxy_glClear = clear_;
        epoxy_glBlitFramebuffer = blit_framebuffer_;
        epoxy_glBufferData = buffer_data_;
    }

private:
    static inline decltype(epoxy_glBufferData) buffer_data_ = nullptr;
    decltype(epoxy_glDrawArrays) draw_arrays_ = epoxy_glDrawArrays;
    decltype(epoxy_glDrawArraysInstanced) draw_arrays_instanced_ = epoxy_glDrawArraysInstanced;
    decltype(epoxy_glDrawElementsInstanced) draw_elements_instanced_ = epoxy_glDrawElementsInstanced;
    decltype(epoxy_glClear) clear_ = epoxy_glClear;
    decltype(epoxy_glBlitFramebuffer) blit_framebuffer_ = epoxy_glBlitFramebuffer;
};
