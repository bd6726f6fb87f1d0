// OpenGL ES 3, as far as the renderers need it. Everything here wants a current context, also to be destroyed.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <source_location>
#include <string>
#include <utility>
#include <vector>

#include <epoxy/gl.h>

#include "engine/core/vectors.h"
#include "engine/render/pixels.h"

// Owns one OpenGL object.
template <auto& Delete>
class GlName {
public:
    GlName() = default;
    explicit GlName(uint32_t name) : name_(name) {}
    GlName(GlName&& other) noexcept : name_(std::exchange(other.name_, 0)) {}
    GlName& operator=(GlName&& other) noexcept {
        std::swap(name_, other.name_);
        return *this;
    }
    ~GlName() {
        if (name_)
            Delete(name_);
    }
    operator uint32_t() const { return name_; }

private:
    uint32_t name_ = 0;
};

namespace GlDelete {
void Program(uint32_t name);
void Buffer(uint32_t name);
void VertexArray(uint32_t name);
void Texture(uint32_t name);
void Renderbuffer(uint32_t name);
void Framebuffer(uint32_t name);
}  // namespace GlDelete

// A piece of shader source that knows where it stands, so that the compiler's errors name the file and the line.
//
//     const Glsl kFlat = R"(
//         in vec4 color; …
//     )";
struct Glsl {
    Glsl(const char* text, std::source_location where = std::source_location::current()) : text(text), where(where) {}

    const char* text;
    std::source_location where;
};

class GpuProgram {
public:
    GpuProgram() = default;
    // Joins the pieces; they start without a #version. Throws the compiler's words when they are wrong.
    GpuProgram(std::initializer_list<Glsl> vertex, std::initializer_list<Glsl> fragment);

    void Use() const;
    // For the glUniform calls. -1, which they ignore, when the program doesn't use it.
    int Uniform(const char* name) const;
    // Once, after compiling: which texture unit a sampler reads, which slot a uniform block reads.
    void SetSampler(const char* name, int unit) const;
    void SetBlock(const char* name, uint32_t slot) const;

private:
    GlName<GlDelete::Program> program_;
};

// A buffer whose content stays for many frames.
class GpuBuffer {
public:
    GpuBuffer() = default;
    explicit GpuBuffer(GLenum kind) : kind_(kind) {}  // GL_ARRAY_BUFFER, GL_ELEMENT_ARRAY_BUFFER, GL_UNIFORM_BUFFER

    // Replaces everything. Never waits for drawing that still reads the old content.
    void Set(const void* data, size_t bytes);
    template <class T>
    void Set(const std::vector<T>& items) {
        Set(items.data(), items.size() * sizeof(T));
    }
    void Bind() const;
    uint32_t name() const { return buffer_; }

private:
    GLenum kind_ = GL_ARRAY_BUFFER;
    GlName<GlDelete::Buffer> buffer_;
};

// A buffer for what is new in every frame. Writing never waits for the drawing of earlier frames.
class GpuStream {
public:
    explicit GpuStream(size_t bytes = 1 << 20) : size_(bytes) {}

    // Gives the place of the data in the buffer, which is bound afterwards. It stays there until the next write.
    size_t Write(const void* data, size_t bytes);
    void Bind() const { glBindBuffer(GL_ARRAY_BUFFER, buffer_); }
    uint32_t name() const { return buffer_; }

private:
    size_t size_;
    size_t used_ = 0;
    GlName<GlDelete::Buffer> buffer_;
};

// Which bytes of the bound GL_ARRAY_BUFFER feed an `in` of a vertex shader.
struct VertexPart {
    uint32_t location;
    int count;      // of numbers, 1 to 4
    GLenum type;    // GL_FLOAT; GL_UNSIGNED_BYTE and GL_UNSIGNED_SHORT arrive as 0 to 1
    size_t offset;  // within one item
};

class GpuVertices {
public:
    void Bind();
    // Reads from the buffer that is bound to GL_ARRAY_BUFFER, from `start` on. With `each_instance`, one item serves
    // a whole instance instead of one corner.
    void Read(std::initializer_list<VertexPart> parts, size_t item_size, size_t start = 0, bool each_instance = false);

private:
    GlName<GlDelete::VertexArray> vertices_;
};

enum class GpuFormat {
    kRgba,
    kOne,      // 1 byte
    kDepth,    // can be compared with in the shader
    kNumbers,  // 4 x 32 bits, as they are; never smooth
};

// A texture, or an array of equal ones when it has layers.
class GpuTexture {
public:
    struct Form {
        int width = 0, height = 0;
        int layers = 0;
        GpuFormat format = GpuFormat::kRgba;
        bool smooth = true;    // mixes neighbouring texels
        bool repeats = false;  // outside 0 to 1; else the border texels go on
        bool mipmaps = false;  // call MakeMipmaps after each change, or write each level
    };

    GpuTexture() = default;
    explicit GpuTexture(const Form& form, const void* pixels = nullptr);

    // Rows are tightly packed. The first one is at v = 0. Each level of the mipmaps is half as large as the one before.
    void Write(int x, int y, int width, int height, const void* pixels, int layer = 0, int level = 0);
    // All layers of a texture that has fewer, in so many levels of the mipmaps.
    void CopyLayers(const GpuTexture& from, int levels);
    void MakeMipmaps();
    void Bind(int unit) const;

    const Form& form() const { return form_; }
    uint32_t name() const { return texture_; }
    explicit operator bool() const { return texture_; }

private:
    Form form_;
    GLenum kind_ = GL_TEXTURE_2D;
    GlName<GlDelete::Texture> texture_;
};

// Something to draw into instead of the window.
class GpuTarget {
public:
    GpuTarget() = default;
    // Colour and depth. With more than one sample the edges are smooth; Resolve then fills the texture.
    GpuTarget(int width, int height, int samples = 1);
    // Depth alone, for shadows.
    static GpuTarget DepthOnly(int width, int height);

    // All drawing goes here from now on, into the whole of it.
    void Use() const;
    void Resolve();
    // Resolves first. The window is in use afterwards.
    void CopyToWindow(int width, int height);
    const GpuTexture& texture() const { return texture_; }
    // Resolves first, and leaves this target in use.
    Pixels Read();

    int width() const { return texture_.form().width; }
    int height() const { return texture_.form().height; }
    explicit operator bool() const { return bool(texture_); }

private:
    GpuTexture texture_;
    GlName<GlDelete::Framebuffer> framebuffer_;
    GlName<GlDelete::Renderbuffer> depth_;
    GlName<GlDelete::Renderbuffer> samples_;
    GlName<GlDelete::Framebuffer> resolved_;
};

namespace Gpu {

// Draws into the window again, or into whatever the context came with.
void UseWindow(int width, int height);
// From what is drawn into at the moment.
Pixels Read(int width, int height);

}  // namespace Gpu
