// The picture has premultiplied alpha.

in vec2 onPicture;
uniform sampler2D picture;
uniform vec4 tint;
out vec4 result;
void main() { result = texture(picture, onPicture) * vec4(tint.rgb, 1) * tint.a; }
