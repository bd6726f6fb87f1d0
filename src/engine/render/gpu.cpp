/*
 * Wraps the objects of OpenGL ES 3: programs, buffers, vertex arrays, textures and targets to draw
 * into. Most names are made by MakeOnce when first needed, and GlDelete holds the matching ways to
 * free them. The calls work on OpenGL's global state, so a context must be current, and many
 * methods leave their object bound for the next step to build on. Shaders that don't compile or
 * link, incomplete targets and failed mappings throw a runtime_error.
 */
#include "engine/render/gpu.h"

#include <cstring>
#include <sstream>
#include <stdexcept>

namespace GlDelete {
// These share one signature, so that each can be the template argument of a GlName.
void Program(uint32_t name) {
    glDeleteProgram(name);
}
void Buffer(uint32_t name) {
    glDeleteBuffers(1, &name);
}
void VertexArray(uint32_t name) {
    glDeleteVertexArrays(1, &name);
}
void Texture(uint32_t name) {
    glDeleteTextures(1, &name);
}
void Renderbuffer(uint32_t name) {
    glDeleteRenderbuffers(1, &name);
}
void Framebuffer(uint32_t name) {
    glDeleteFramebuffers(1, &name);
}
}  // namespace GlDelete

namespace {

// Fits the glGen functions, which take a count and a place for the names. A name that exists is
// returned unchanged.
template <class Name, class Make>
uint32_t MakeOnce(Name& name, Make make) {
    if (!name) {
        uint32_t made = 0;
        make(1, &made);
        name = Name(made);
    }
    return name;
}

// The compiler numbers the pieces and counts their lines from where they begin: "2:31(5): error: …".
std::string WithFileNames(const std::string& log, const std::vector<Glsl>& pieces) {
    std::string named;
    std::istringstream lines(log);
    for (std::string line; std::getline(lines, line); named += line + "\n") {
        size_t start = line.find_first_of("0123456789"), end = line.find(':', start);
        // Only a number directly before a colon counts as a piece: "2:31(5): error" gets the file
        // name of piece 2 in place of the 2. Other lines stay as they are, since continue still
        // runs the loop's step, which appends them.
        if (end == std::string::npos || line.find_first_not_of("0123456789", start) != end)
            continue;
        size_t piece = std::stoul(line.substr(start, end - start));
        if (piece < pieces.size())
            line.replace(start, end - start, pieces[piece].where.file_name());
    }
    return named;
}

void Compile(uint32_t program, GLenum kind, std::initializer_list<Glsl> given) {
    std::vector<Glsl> pieces(given);
    // The version has to come first in the source. ES gives fragment shaders no default precision
    // for floats, nor for these two samplers.
    std::string source =
        "#version 300 es\nprecision highp float;\nprecision highp int;\nprecision highp sampler2DShadow;\n"
        "precision highp usampler2D;\n";
    // Each piece starts with its own line number and its index, which WithFileNames later turns
    // back into a file.
    for (size_t i = 0; i < pieces.size(); ++i)
        source +=
            "#line " + std::to_string(pieces[i].where.line()) + " " + std::to_string(i) + "\n" + pieces[i].text + "\n";

    uint32_t shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    int done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (!done) {
        char log[4096] = "";
        glGetShaderInfoLog(shader, sizeof log, nullptr, log);
        glDeleteShader(shader);
        throw std::runtime_error(WithFileNames(log, pieces));
    }
    glAttachShader(program, shader);
    glDeleteShader(shader);  // the program keeps it
}

// How a texture is stored, and the layout and type in which its texels are handed over.
struct TexelKind {
    GLenum stored, given, type;
};

TexelKind KindOf(GpuFormat format) {
    switch (format) {
        case GpuFormat::kOne: return {GL_R8, GL_RED, GL_UNSIGNED_BYTE};
        // Whole numbers can't be filtered, so such a texture must not be smooth.
        case GpuFormat::kNumbers: return {GL_RGBA32UI, GL_RGBA_INTEGER, GL_UNSIGNED_INT};
        case GpuFormat::kDepth: return {GL_DEPTH_COMPONENT24, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT};
        default: return {GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE};
    }
}

void CheckTarget() {
    if (GLenum state = glCheckFramebufferStatus(GL_FRAMEBUFFER); state != GL_FRAMEBUFFER_COMPLETE)
        throw std::runtime_error("can't draw into a texture, state " + std::to_string(state));
}

}  // namespace

GpuProgram::GpuProgram(std::initializer_list<Glsl> vertex, std::initializer_list<Glsl> fragment)
    : program_(glCreateProgram()) {
    // If this throws, the member program_ already exists and is cleaned up with it.
    Compile(program_, GL_VERTEX_SHADER, vertex);
    Compile(program_, GL_FRAGMENT_SHADER, fragment);
    glLinkProgram(program_);
    int done = 0;
    glGetProgramiv(program_, GL_LINK_STATUS, &done);
    if (!done) {
        char log[4096] = "";
        glGetProgramInfoLog(program_, sizeof log, nullptr, log);
        // A link error belongs to no single piece, so the first vertex piece stands for the
        // program; there has to be one.
        throw std::runtime_error(std::string(vertex.begin()->where.file_name()) + ": " + log);
    }
}

void GpuProgram::Use() const {
    glUseProgram(program_);
}

// Gives -1 for a name that the linked program doesn't use, and setting a uniform at -1 does
// nothing.
int GpuProgram::Uniform(const char* name) const {
    return glGetUniformLocation(program_, name);
}

void GpuProgram::SetSampler(const char* name, int unit) const {
    // glUniform1i writes to the program in use, so this one has to be, and it stays so.
    Use();
    glUniform1i(Uniform(name), unit);
}

void GpuProgram::SetBlock(const char* name, uint32_t slot) const {
    uint32_t index = glGetUniformBlockIndex(program_, name);
    // A block that the shader doesn't use has no index and is skipped.
    if (index != GL_INVALID_INDEX)
        glUniformBlockBinding(program_, index, slot);
}

void GpuBuffer::Set(const void* data, size_t bytes) {
    MakeOnce(buffer_, glGenBuffers);
    Bind();
    glBufferData(kind_, GLsizeiptr(bytes), data, GL_STATIC_DRAW);
}

void GpuBuffer::Bind() const {
    glBindBuffer(kind_, buffer_);
}

// Returns where the data begins. With a size of 100, writing 20 bytes starts at 0 and moves used_
// to 32; 40 more start at 32 and move it to 80; 30 more don't fit, so they start at 0 in new
// memory. An offset from before is then no longer good, so draw what was written before writing
// more.
size_t GpuStream::Write(const void* data, size_t bytes) {
    bool is_new = !buffer_;
    glBindBuffer(GL_ARRAY_BUFFER, MakeOnce(buffer_, glGenBuffers));
    // Without is_new, a first write of 0 bytes would leave the buffer without memory.
    if (is_new || used_ + bytes > size_) {
        // The driver hands out new memory and keeps the old until it has been drawn.
        size_ = std::max(size_, bytes);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(size_), nullptr, GL_STREAM_DRAW);
        used_ = 0;
    }
    size_t start = used_;
    if (bytes) {
        // Unsynchronized means that the driver doesn't wait for earlier draws. That works because
        // this range hasn't been handed out since the memory was new. Mapping 0 bytes would be an
        // error, hence the check above.
        void* place = glMapBufferRange(GL_ARRAY_BUFFER, GLintptr(start), GLsizeiptr(bytes),
                                       GL_MAP_WRITE_BIT | GL_MAP_INVALIDATE_RANGE_BIT | GL_MAP_UNSYNCHRONIZED_BIT);
        if (!place)
            throw std::runtime_error("no memory for what is drawn");
        std::memcpy(place, data, bytes);
        glUnmapBuffer(GL_ARRAY_BUFFER);
    }
    used_ += (bytes + 15) / 16 * 16;
    return start;
}

void GpuVertices::Bind() {
    glBindVertexArray(MakeOnce(vertices_, glGenVertexArrays));
}

// The buffer to read from must be bound before. Types other than GL_FLOAT are scaled, so a byte of
// 255 reaches the shader as 1.0. With each_instance the divisor is 1 and a value holds for a whole
// instance.
void GpuVertices::Read(std::initializer_list<VertexPart> parts, size_t item_size, size_t start, bool each_instance) {
    Bind();
    for (const VertexPart& part : parts) {
        glEnableVertexAttribArray(part.location);
        glVertexAttribPointer(part.location, part.count, part.type, part.type != GL_FLOAT, GLsizei(item_size),
                              reinterpret_cast<const void*>(start + part.offset));
        glVertexAttribDivisor(part.location, each_instance);
    }
}

GpuTexture::GpuTexture(const Form& form, const void* pixels)
    : form_(form), kind_(form.layers ? GL_TEXTURE_2D_ARRAY : GL_TEXTURE_2D) {
    MakeOnce(texture_, glGenTextures);
    glBindTexture(kind_, texture_);
    TexelKind texel = KindOf(form.format);
    int levels = 1;
    // Counts down to a single texel: 256 by 64 gives 9 levels, as 256 >> 8 is still 1. The storage
    // made below can't be resized afterwards.
    if (form.mipmaps)
        while (std::max(form.width, form.height) >> levels)
            ++levels;
    if (form.layers)
        glTexStorage3D(kind_, levels, texel.stored, form.width, form.height, form.layers);
    else
        glTexStorage2D(kind_, levels, texel.stored, form.width, form.height);

    GLint near = form.smooth ? GL_LINEAR : GL_NEAREST, edge = form.repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(kind_, GL_TEXTURE_MAG_FILTER, near);
    glTexParameteri(kind_, GL_TEXTURE_MIN_FILTER, form.mipmaps ? GL_LINEAR_MIPMAP_LINEAR : near);
    glTexParameteri(kind_, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(kind_, GL_TEXTURE_WRAP_T, edge);
    if (form.format == GpuFormat::kDepth) {
        // Sampling then gives the result of a comparison instead of the depth, as sampler2DShadow
        // needs.
        glTexParameteri(kind_, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
        glTexParameteri(kind_, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
    }
    if (pixels) {
        for (int layer = 0; layer < std::max(form.layers, 1); ++layer)
            Write(0, 0, form.width, form.height,
                  static_cast<const uint8_t*>(pixels) +
                      size_t(layer * form.width * form.height) * (form.format == GpuFormat::kOne ? 1 : 4),
                  layer);
        if (form.mipmaps)
            MakeMipmaps();
    }
}

void GpuTexture::Write(int x, int y, int width, int height, const void* pixels, int layer, int level) {
    TexelKind texel = KindOf(form_.format);
    glBindTexture(kind_, texture_);
    // By default rows are expected to begin at multiples of 4 bytes, which would skew a one-byte
    // texture with a width of 3.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (form_.layers)
        glTexSubImage3D(kind_, level, x, y, layer, width, height, 1, texel.given, texel.type, pixels);
    else
        glTexSubImage2D(kind_, level, x, y, width, height, texel.given, texel.type, pixels);
}

// Copies through a framebuffer, since ES 3.0 has no direct copy between textures. The sizes are
// those of this texture, which must be an array with at least as many layers as `from`, and both
// need the given levels.
void GpuTexture::CopyLayers(const GpuTexture& from, int levels) {
    GLint read_before = 0;
    glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &read_before);
    GlName<GlDelete::Framebuffer> source;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, MakeOnce(source, glGenFramebuffers));
    glBindTexture(kind_, texture_);
    for (int layer = 0; layer < from.form_.layers; ++layer)
        for (int level = 0; level < levels; ++level) {
            glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, from.texture_, level, layer);
            glCopyTexSubImage3D(kind_, level, 0, 0, layer, 0, 0, form_.width >> level, form_.height >> level);
        }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, GLuint(read_before));
}

void GpuTexture::MakeMipmaps() {
    glBindTexture(kind_, texture_);
    glGenerateMipmap(kind_);
}

void GpuTexture::Bind(int unit) const {
    // The unit stays active, so a later Write binds its texture to this one too.
    glActiveTexture(GL_TEXTURE0 + GLenum(unit));
    glBindTexture(kind_, texture_);
}

// With several samples, drawing goes into renderbuffers and the texture hangs on a second
// framebuffer, which Resolve fills. Otherwise the texture is drawn into directly. The last
// framebuffer made stays bound, so call Use before drawing.
GpuTarget::GpuTarget(int width, int height, int samples) : texture_({.width = width, .height = height}) {
    glBindFramebuffer(GL_FRAMEBUFFER, MakeOnce(framebuffer_, glGenFramebuffers));
    glBindRenderbuffer(GL_RENDERBUFFER, MakeOnce(depth_, glGenRenderbuffers));
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, GL_DEPTH24_STENCIL8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth_);
    if (samples > 1) {
        glBindRenderbuffer(GL_RENDERBUFFER, MakeOnce(samples_, glGenRenderbuffers));
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, samples_);
        CheckTarget();
        // From here on resolved_ is bound, so the texture below is attached to it and not to
        // framebuffer_.
        glBindFramebuffer(GL_FRAMEBUFFER, MakeOnce(resolved_, glGenFramebuffers));
    }
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture_.name(), 0);
    CheckTarget();
}

GpuTarget GpuTarget::DepthOnly(int width, int height) {
    GpuTarget target;
    // The depth goes into a texture instead of a renderbuffer, so that shaders can read it.
    target.texture_ = GpuTexture({.width = width, .height = height, .format = GpuFormat::kDepth});
    glBindFramebuffer(GL_FRAMEBUFFER, MakeOnce(target.framebuffer_, glGenFramebuffers));
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, target.texture_.name(), 0);
    CheckTarget();
    return target;
}

void GpuTarget::Use() const {
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glViewport(0, 0, width(), height());
}

// Changes both framebuffer bindings, so call Use again before drawing more.
void GpuTarget::Resolve() {
    if (!resolved_)
        return;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer_);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, resolved_);
    glBlitFramebuffer(0, 0, width(), height(), 0, 0, width(), height(), GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void GpuTarget::CopyToWindow(int to_width, int to_height) {
    // Samples have to be merged first, as a blit from several samples can't change the size.
    Resolve();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, resolved_ ? resolved_ : framebuffer_);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, width(), height(), 0, 0, to_width, to_height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    Gpu::UseWindow(to_width, to_height);
}

Pixels GpuTarget::Read() {
    Resolve();
    glBindFramebuffer(GL_FRAMEBUFFER, resolved_ ? resolved_ : framebuffer_);
    Pixels pixels = Gpu::Read(width(), height());
    // Brings back the framebuffer that is drawn into, which may differ from the one just read.
    Use();
    return pixels;
}

void Gpu::UseWindow(int width, int height) {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, width, height);
}

Pixels Gpu::Read(int width, int height) {
    Pixels pixels(width, height);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.bytes.data());
    // OpenGL hands over the bottom row first, so rows are swapped from both ends: of 5 rows, 0 and
    // 4 then 1 and 3, while 2 stays.
    for (int low = 0, high = height - 1; low < high; ++low, --high)
        std::swap_ranges(pixels.At(0, low), pixels.At(0, low) + width * 4, pixels.At(0, high));
    return pixels;
}
