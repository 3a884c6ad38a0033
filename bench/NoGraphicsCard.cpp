// Linked into a measurement, these leave out what the graphics card would do: the calls that start it are empty.

#include <GLES3/gl3.h>

extern "C" {
void glClear(GLbitfield) {}
void glDrawElements(GLenum, GLsizei, GLenum, const void*) {}
void glDrawElementsInstanced(GLenum, GLsizei, GLenum, const void*, GLsizei) {}
void glBlitFramebuffer(GLint, GLint, GLint, GLint, GLint, GLint, GLint, GLint, GLbitfield, GLenum) {}
}
