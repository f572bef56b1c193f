// A screen over the window, after raylib's own vertex shader. The picture is premultiplied.

in vec2 fragTexCoord;
in vec4 fragColor;
uniform sampler2D texture0;
out vec4 finalColor;
void main() { finalColor = texture(texture0, fragTexCoord) * fragColor.a; }
