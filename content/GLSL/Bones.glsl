// The place of a corner that hangs on a bone. It needs Corner.

uniform vec4 bones[96];     // three rows each

vec3 toWorld(vec4 p) {
    int row = int(extra.y) * 3;
    return vec3(dot(bones[row], p), dot(bones[row + 1], p), dot(bones[row + 2], p));
}
