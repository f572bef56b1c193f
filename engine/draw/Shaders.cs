/*
 * Holds the GLSL source of the scene as constants, put together from shared pieces: Corner
 * declares the inputs, Bones moves them, Air adds haze and Tone turns linear light into display
 * colours. A vertex text hands its results to a fragment text through variables whose names and
 * types must match; MapVertex, for example, feeds both MapFragment and WaterFragment, and
 * ModelVertex and ShowVertex both end in ModelFragment. The texts have no version line, so one
 * must be put in front, followed by the switches; BrightFragment can't compile without COARSE.
 * Scene colours are toned before they are written, so FinishFragment works on display colours.
 */
namespace Ironveil.Engine;

/// <summary>
/// The programs of the scene in OpenGL's shading language. On a machine without a graphics card pixels are dear, so all
/// that changes slowly is worked out at the corners. Colours are squared on the way in: light is added in linear space.
/// </summary>
static class Shaders
{
    /// <summary>The values of a <see cref="MeshCorner"/>.</summary>
    const string Corner = """
        layout(location = 0) in vec3 point;
        layout(location = 1) in vec4 normal;
        layout(location = 2) in vec4 color;     // a: gloss
        layout(location = 3) in vec2 onLight;
        layout(location = 4) in vec2 onGrain;
        layout(location = 5) in vec4 extra;     // grain and slot, bone, openness, glow
        uniform mat4 viewProjection;

        """;

    /// <summary>
    /// Callers apply the result of airTo as c * air.a + air.rgb, while colours are still linear.
    /// The haze thins out with the summed height of the eye and the point. With a fog of 0.01 and a
    /// distance of 100, both at height 0, the exponent is 1 and 37 % of the light comes through;
    /// with a summed height of 20 it is about 61 %. In skyAt the direction must have length 1;
    /// below the horizon the gradient stays at the horizon colour. The function sixth cuts off
    /// negative values, since an even power would otherwise put a second glow opposite the sun.
    /// </summary>
    const string Air = """
        uniform vec3 eye, toSun, sun, zenith, horizon, glow;
        uniform float fog;

        float sixth(float x) { x = max(x, 0.); x *= x; return x * x * x; }

        vec3 skyAt(vec3 direction) {
            return mix(horizon, zenith, 1. - exp(-3.2 * max(direction.y, 0.))) + glow * (.35 * sixth(dot(direction, toSun)));
        }

        // rgb: what the air on the way adds, a: what it lets through
        vec4 airTo(vec3 p) {
            vec3 way = p - eye;
            float distance = length(way);
            float share = 1. - exp(-distance * fog * exp(-.035 * max(p.y + eye.y, 0.)));
            return vec4((horizon + glow * (.35 * sixth(dot(way / distance, toSun)))) * share, 1. - share);
        }

        """;

    /// <summary>
    /// Expects linear light that isn't negative, and has to come last, after haze and reflections
    /// were added. The exponential squeezes any brightness below 1, and the square root undoes the
    /// squaring of the input colours. Then 35 % of an S-curve adds contrast, and the last mix, with
    /// a share above 1, pushes colours away from their grey. For c * exposure = 1 the steps give
    /// 0.632, 0.795 and 0.829. The grey weights add up to 1, so greys pass the last step unchanged
    /// and black stays black. A strong colour can leave the range 0 to 1 there, and the target must
    /// clamp it.
    /// </summary>
    const string Tone = """
        uniform float exposure;

        vec3 tone(vec3 c) {
            c = sqrt(1. - exp(-c * exposure));
            c = mix(c, c * c * (3. - 2. * c), .35);
            return mix(vec3(dot(c, vec3(.3, .59, .11))), c, 1.12);
        }

        """;

    /// <summary>Solids of the map.</summary>
    public const string MapVertex = Corner + Air + """
        uniform mat4 shadowProjection;
        uniform float foliageGap;
        out vec4 surface;       // colour, share of the sun that the face turns to it
        out vec4 shine;         // mirrored sky, mirrored sun
        out vec4 air;
        out vec4 places;        // on the light, on the grain
        flat out vec4 grainKind;
        out vec3 spot, onShadow;

        void main() {
            vec3 n = normal.xyz, toEye = normalize(eye - point), albedo = color.rgb * color.rgb;
            spot = point;
            onShadow = (shadowProjection * vec4(point, 1)).xyz * .5 + .5;
            places = vec4(onLight, onGrain * .4);
            grainKind = vec4(equal(vec4(mod(extra.x, 16.)), vec4(0, 1, 2, 3)));
            surface = vec4(albedo, max(dot(n, toSun), 0.));

            vec3 mirrored = reflect(-toEye, n);
            float edge = 1. - max(dot(n, toEye), 0.);
            float spark = max(dot(mirrored, toSun), 0.);
            edge *= edge; edge *= edge;
            spark *= spark; spark *= spark; spark *= spark; spark *= spark;
            shine = vec4(mix(horizon, zenith, clamp(mirrored.y * 2., 0., 1.)) * (.12 + edge), spark * spark * .5 * surface.a) * color.a;

            air = airTo(point);
            air.rgb += albedo * (extra.w / 32.) * air.a;
            gl_Position = viewProjection * vec4(point, 1);
            gl_ClipDistance[0] = extra.x < 16. ? 1. : distance(eye, point) - foliageGap;
        }
        """;

    /// <summary>With FIGURES (texels a side) shadows of figures fall on it; with HARD they have sharp edges.</summary>
    public const string MapFragment = Tone + """
        in vec4 surface, shine, air, places;
        flat in vec4 grainKind;
        in vec3 onShadow;
        uniform sampler2D light, grain, figures;
        uniform vec3 sun;
        out vec4 result;

        #ifdef FIGURES
        float sunPastFigures() {
            vec2 texel = onShadow.xy * FIGURES - .5, between = fract(texel);
            vec4 seen = step(vec4(onShadow.z - .0001), textureGather(figures, (floor(texel) + 1.) / FIGURES));
            float share = mix(mix(seen.w, seen.z, between.x), mix(seen.x, seen.y, between.x), between.y);
        #ifdef HARD
            share = smoothstep(.2, .8, share);
        #endif
            return max(share, step(.99, max(abs(onShadow.x - .5), abs(onShadow.y - .5)) * 2.));
        }
        #endif

        void main() {
            vec4 baked = texture(light, places.xy);
            vec3 sky = baked.rgb * baked.rgb * 2.5, direct = sun * baked.a;
            vec3 albedo = surface.rgb * (1. + .76 * dot(texture(grain, places.zw) - .5, grainKind));
        #ifdef FIGURES
            direct *= sunPastFigures();
        #endif
            vec3 c = albedo * (sky + direct * surface.a) + shine.rgb * sky + shine.a * direct;
            result = vec4(tone(c * air.a + air.rgb), 1);
        }
        """;

    /// <summary>Water: a sheet of the map with small waves.</summary>
    public const string WaterFragment = Air + Tone + """
        in vec4 air, places;
        in vec3 spot;
        uniform sampler2D light;
        uniform float time;
        out vec4 result;

        void main() {
            vec4 baked = texture(light, places.xy);
            vec3 sky = baked.rgb * baked.rgb * 2.5, toEye = normalize(eye - spot);
            vec2 p = spot.xz;
            vec2 wave = cos(p.yx * vec2(2.1, 1.7) + p * .9 + time * vec2(1.1, .8)) * .035
                + cos(p * vec2(5.3, 4.1) + p.yx * 2. + time * 1.9) * .022;
            vec3 n = normalize(vec3(wave.x, 1, wave.y)), mirrored = reflect(-toEye, n);
            mirrored.y = abs(mirrored.y);
            float edge = 1. - max(dot(n, toEye), 0.), spark = max(dot(mirrored, toSun), 0.);
            edge *= edge; edge = .04 + .9 * edge * edge;
            spark *= spark; spark *= spark; spark *= spark; spark *= spark; spark *= spark; spark *= spark;
            vec3 deep = vec3(.05, .16, .15) * (sky + sun * baked.a * .5);
            vec3 c = mix(deep, skyAt(mirrored) * min(sky.g * 1.6, 1.), edge) + sun * (spark * baked.a * 1.5);
            result = vec4(tone(c * air.a + air.rgb), .72 + edge * .28);
        }
        """;

    /// <summary>
    /// Has to follow Corner, because it reads the bone's number from extra.y. The 96 vectors hold
    /// 32 bones, so valid numbers are 0 to 31; bone 5, for example, uses the rows 15, 16 and 17.
    /// The fourth row of the matrix is left out, as it is 0, 0, 0, 1 for a movement without
    /// perspective. The translation is in the w of each row: a point is passed with w = 1 to
    /// receive it, a normal with w = 0 to be turned only. A bone that scales also changes the
    /// length of the normal, so callers normalise it afterwards.
    /// </summary>
    const string Bones = """
        uniform vec4 bones[96];     // three rows each

        vec3 toWorld(vec4 p) {
            int row = int(extra.y) * 3;
            return vec3(dot(bones[row], p), dot(bones[row + 1], p), dot(bones[row + 2], p));
        }

        """;

    /// <summary>Figures and weapons. Their facets are small and flat, so the whole colour is finished at the corners.</summary>
    public const string ModelVertex = Corner + Bones + Air + Tone + """
        uniform vec3 accent, cloth, above, below, ownGlow;
        uniform vec4 sunAt;                         // share of the sun at four heights
        uniform float foot, heightStep, rim, lift;
        uniform vec2 team;                          // share of the accent in surfaces of their own colour, and the light of all but the accent
        out vec3 finished;

        void main() {
            vec3 p = toWorld(vec4(point, 1)), n = normalize(toWorld(vec4(normal.xyz, 0)));
            float slot = floor(extra.x / 16.), open = extra.z / 255.;
            vec3 albedo = color.rgb;
            if (slot == 0.) albedo = mix(albedo, accent * .7, team.x);
            if (slot == 1.) albedo *= accent;
            if (slot == 2.) albedo *= cloth;
            albedo *= albedo;

            float height = clamp((p.y - foot) / heightStep, 0., 2.999);
            vec3 between = clamp(vec3(height, height - 1., height - 2.), 0., 1.);
            float lit = mix(mix(mix(sunAt.x, sunAt.y, between.x), sunAt.z, between.y), sunAt.w, between.z);

            vec3 toEye = normalize(eye - p), mirrored = reflect(-toEye, n);
            float edge = 1. - max(dot(n, toEye), 0.), spark = max(dot(mirrored, toSun), 0.);
            edge *= edge * edge;
            spark *= spark; spark *= spark; spark *= spark; spark *= spark;
            vec3 c = albedo * (mix(below, above, n.y * .5 + .5) * open + sun * (lit * max(dot(n, toSun), 0.) * (.35 + .65 * open)) + (slot == 1. ? lift : team.y))
                + (above + sun * lit * .25) * (edge * rim * open)
                + color.a * (sun * (spark * lit * .6) + above * (mix(.01, .16, clamp(mirrored.y * .5 + .5, 0., 1.)) * open + edge * .25))
                + albedo * (extra.w / 32.) + ownGlow;
            vec4 air = airTo(p);
            finished = tone(c * air.a + air.rgb);
            gl_Position = viewProjection * vec4(p, 1);
        }
        """;

    /// <summary>A figure on show: a warm lamp beside the eye, a cool one on the other side, and two that graze it from behind.</summary>
    public const string ShowVertex = Corner + Bones + Tone + """
        uniform vec3 eye, right, back, accent, cloth, ownGlow;
        uniform vec4 links[48];     // three rows each
        out vec3 finished;

        void main() {
            vec3 p = toWorld(vec4(point, 1)), n = toWorld(vec4(normal.xyz, 0));
            if (normal.w > .005) {
                int row = int(onLight.x * 65535. + .5) * 3;
                mat3x4 link = mat3x4(links[row], links[row + 1], links[row + 2]);
                p = mix(p, vec4(point, 1) * link, normal.w);
                n = mix(n, vec4(normal.xyz, 0) * link, normal.w);
            }
            n = normalize(n);
            vec3 toEye = normalize(eye - p), up = vec3(0, 1, 0);
            float slot = floor(extra.x / 16.), open = extra.z / 255.;
            vec3 albedo = color.rgb * (slot == 1. ? accent : slot == 2. ? cloth : vec3(1));
            albedo *= albedo;

            vec3 key = normalize(back * .7 + up * .62 - right * .55);
            float lit = max(dot(n, key) * .88 + .12, 0.) * open * (.4 + .6 * open), edge = 1. - max(dot(n, toEye), 0.);
            vec3 light = vec3(1.75, 1.58, 1.34) * lit + mix(vec3(.2, .19, .18), vec3(.34, .41, .46), n.y * .5 + .5) * open
                + vec3(.16, .22, .28) * (max(dot(n, normalize(back + right)), 0.) * open);
            vec3 grazing = vec3(2.2, 1.7, 1.05) * max(dot(n, normalize(right + up * .45 - back * .75)), 0.)
                + vec3(.4, .62, .8) * max(dot(n, normalize(up * .2 - right - back * .85)), 0.);
            float spark = pow(max(dot(n, normalize(key + toEye)), 0.), 10. + 40. * color.a);
            // The tone curve deepens colours, which suits a wide scene but not cloth from near.
            albedo = mix(albedo, vec3(dot(albedo, vec3(.3, .59, .11))), .2);
            finished = tone(albedo * (light + extra.w / 32.) + (albedo + .07) * grazing * (edge * open * open) + ownGlow
                + (color.a + .025) * (spark * lit * .55 + vec3(.3, .4, .46) * (edge * edge * .4 + .1 * max(reflect(-toEye, n).y, 0.)) * open));
            gl_Position = viewProjection * vec4(p, 1);
        }
        """;

    /// <summary>The alpha marks figures for the outline, or is their opacity while they are blended.</summary>
    public const string ModelFragment = """
        in vec3 finished;
        uniform float alpha;
        out vec4 result;
        void main() { result = vec4(finished, alpha); }
        """;

    /// <summary>
    /// Moves the corners with the same toWorld as ModelVertex, so a shadow takes the pose of its
    /// figure when both get the same bones. Here viewProjection is the view from the light. For
    /// shadows that MapFragment reads as figures, it must equal the shadowProjection of MapVertex,
    /// or they land in the wrong place. MapVertex doesn't divide by w, so this must be a parallel
    /// projection, where w stays 1. Nothing is handed on, which fits PlainFragment, as that takes
    /// no inputs. The second bone that ShowVertex blends in through links has no effect here.
    /// </summary>
    public const string ShadowVertex = Corner + Bones + """
        void main() { gl_Position = viewProjection * vec4(toWorld(vec4(point, 1)), 1); }
        """;

    /// <summary>One colour, also for shadows, where only the depth counts.</summary>
    public const string PlainFragment = """
        uniform vec4 plain;
        out vec4 result;
        void main() { result = plain; }
        """;

    /// <summary>A shape behind walls: a pattern of the window's pixels.</summary>
    public const string HiddenFragment = """
        uniform vec4 color;
        uniform sampler2D pattern;
        uniform float ground;
        out vec4 result;
        void main() {
            float line = texture(pattern, gl_FragCoord.xy / vec2(textureSize(pattern, 0))).a;
            result = vec4(color.rgb, color.a * mix(ground, 1., line));
        }
        """;

    /// <summary>The dome of the sky. Its colour is worked out at its corners, only the clouds at each pixel.</summary>
    public const string SkyVertex = Corner + Air + """
        uniform vec2 drift;
        out vec3 clear, cloud, onClouds;

        void main() {
            vec3 direction = normalize(point);
            float s = max(dot(direction, toSun), 0.);
            clear = skyAt(direction);
            cloud = horizon * 1.25 + sun * (.22 + .3 * s * s);
            onClouds = vec3(direction.xz / (max(direction.y, 0.) + .16) * .13 + drift, smoothstep(.03, .3, direction.y) * .85);
            gl_Position = (viewProjection * vec4(eye + point * 100., 1)).xyww;
        }
        """;

    /// <summary>
    /// Only the cloud pattern is read at each pixel; both colours come from the corners. Red below
    /// 0.54 is clear sky, above 0.74 full cloud. The result is multiplied by onClouds.z, which
    /// SkyVertex raises from 0 near the horizon to 0.85 higher up, so some clear sky shines through
    /// even the thickest cloud. A red of 0.64 gives 0.5, and high up a cover of 0.425. Mixing comes
    /// before tone because both colours are linear. SkyVertex puts the dome at depth 1, so anything
    /// drawn nearer hides it. Alpha is 1 as in MapFragment, so FinishFragment draws no outline
    /// where the map meets the sky.
    /// </summary>
    public const string SkyFragment = Tone + """
        in vec3 clear, cloud, onClouds;
        uniform sampler2D clouds;
        out vec4 result;

        void main() {
            float cover = smoothstep(.54, .74, texture(clouds, onClouds.xy).r) * onClouds.z;
            result = vec4(tone(mix(clear, cloud, cover)), 1);
        }
        """;

    /// <summary>
    /// The corners are already in world space, so no bones are applied. Effects use the shared
    /// layout in their own way: color.a is opacity instead of gloss, and extra.x and extra.y are
    /// switches. EffectFragment compares them with 0.5 after the division, so 127 is off and 128 is
    /// on. They are interpolated, so the corners of a triangle should agree, or the switch flips in
    /// the middle of it. The colour is passed on unsquared because the fragment shader squares it
    /// only for what covers, not for what shines. Interpolation shortens normals, so outward is
    /// normalised there and not here.
    /// </summary>
    public const string EffectVertex = Corner + """
        out vec3 spot, outward;
        out vec4 tint;
        out vec2 kind;      // shines, is a ball

        void main() {
            spot = point;
            outward = normal.xyz;
            tint = color;
            kind = extra.xy / 255.;
            gl_Position = viewProjection * vec4(point, 1);
        }
        """;

    /// <summary>Premultiplied: what shines adds (alpha 0), what covers covers. Balls fade towards their rim.</summary>
    public const string EffectFragment = Air + Tone + """
        in vec3 spot, outward;
        in vec4 tint;
        in vec2 kind;
        uniform vec3 above, below;
        out vec4 result;

        void main() {
            if (kind.x > .5) {
                result = vec4(tint.rgb * tint.a, 0);
                return;
            }

            vec3 n = normalize(outward);
            float cover = tint.a;
            if (kind.y > .5) {
                float facing = abs(dot(n, normalize(eye - spot)));
                cover *= facing * facing * facing;
            }

            vec3 light = mix(below, above, n.y * .5 + .5) + sun * (.12 + .5 * max(dot(n, toSun) * .6 + .4, 0.));
            vec4 air = airTo(spot);
            result = vec4(tone(tint.rgb * tint.rgb * light * air.a + air.rgb) * cover, cover);
        }
        """;

    /// <summary>A flat picture in the world.</summary>
    public const string BillboardVertex = Corner + """
        uniform vec3 middle, across, upwards;
        out vec2 onPicture;

        void main() {
            onPicture = vec2(point.x, -point.y) * .5 + .5;
            gl_Position = viewProjection * vec4(middle + across * point.x + upwards * point.y, 1);
        }
        """;

    /// <summary>The picture is premultiplied.</summary>
    public const string BillboardFragment = """
        in vec2 onPicture;
        uniform sampler2D picture;
        uniform vec4 tint;
        out vec4 result;
        void main() { result = texture(picture, onPicture) * vec4(tint.rgb, 1) * tint.a; }
        """;

    /// <summary>
    /// Takes corners that are already in clip space, from -1 to 1 across the picture, so no matrix
    /// is needed. One triangle with the corners (-1, -1), (3, -1) and (-1, 3) is enough: its long
    /// side passes exactly through (1, 1). No texture coordinates are handed on; the fragment
    /// shaders find their place from gl_FragCoord. The viewport must therefore fit what they
    /// assume: FinishFragment reads the scene texel for texel, BrightFragment expects a target
    /// COARSE times smaller, and StretchFragment divides by size. The depth is the same everywhere,
    /// so the depth test should be off while this is drawn.
    /// </summary>
    public const string ScreenVertex = """
        layout(location = 0) in vec3 point;
        void main() { gl_Position = vec4(point.xy, 0, 1); }
        """;

    /// <summary>
    /// Smooths edges and draws the outline of figures. Green stands for brightness; an edge pixel is mixed with the one
    /// beyond the edge by how far the step in the edge is away. With CUTOUT the picture is see-through where nothing
    /// was drawn; with ROUGH edges stay as they are; with GLOW a glow lies over it.
    /// </summary>
    public const string FinishFragment = """
        uniform sampler2D scene, depth, glow;
        out vec4 result;

        #ifdef CUTOUT
        // Premultiplied, with an empty ground; for finding edges the ground counts as brighter than anything.
        vec4 colorAt(ivec2 p) { return vec4(texelFetch(scene, p, 0).rgb, 1) * step(texelFetch(depth, p, 0).r, .99999); }
        vec2 at(ivec2 p) { vec4 c = colorAt(p); return vec2(c.g + 1.5 * (1. - c.a), 1); }
        #else
        vec4 colorAt(ivec2 p) { return texelFetch(scene, p, 0); }
        vec2 at(ivec2 p) { return texelFetch(scene, p, 0).ga; }
        #endif

        void main() {
            ivec2 p = clamp(ivec2(gl_FragCoord.xy), ivec2(4), textureSize(scene, 0) - 5);
            vec4 here = colorAt(p);
            vec2 north = at(p + ivec2(0, 1)), south = at(p - ivec2(0, 1)), east = at(p + ivec2(1, 0)), west = at(p - ivec2(1, 0));
            float least = min(min(north.y, south.y), min(east.y, west.y));
        #ifdef ROUGH
            result = here;
        #else
            float c = at(p).x, n = north.x, s = south.x, e = east.x, w = west.x;
            float range = max(max(max(n, s), max(e, w)), c) - min(min(min(n, s), min(e, w)), c);
            bool lies = abs(n + s - 2. * c) >= abs(e + w - 2. * c);
            float a = lies ? n : e, b = lies ? s : w;
            ivec2 over = lies ? ivec2(0, 1) : ivec2(1, 0), run = over.yx;
            if (abs(b - c) > abs(a - c)) { a = b; over = -over; }

            // How far does the step run to both sides? Branches would save no time here.
            float middle = (a + c) * .5, tolerance = abs(a - c) * .3, left = 4., right = 4., leftEnd = 0., rightEnd = 0., v;
            #define PROBE(side, i, reach, end) v = (at(p side run * i).x + at(p side run * i + over).x) * .5 - middle; if (abs(v) > tolerance) { reach = float(i); end = v; }
            PROBE(-, 3, left, leftEnd) PROBE(-, 2, left, leftEnd) PROBE(-, 1, left, leftEnd)
            PROBE(+, 3, right, rightEnd) PROBE(+, 2, right, rightEnd) PROBE(+, 1, right, rightEnd)

            v = left < right ? leftEnd : rightEnd;
            float share = ((v < 0.) != (c < middle)) ? max(.5 - min(left, right) / (left + right), 0.) : 0.;
            float thin = abs((n + s + e + w) * .25 - c) / max(range, .001);
            result = mix(here, colorAt(p + over), range < .05 ? 0. : max(share, thin * thin * .45));
        #endif
        #ifndef CUTOUT
            // Up to here alpha told figures apart; a picture inside a screen must cover what lies behind it.
            result = vec4(result.rgb * (1. - .75 * max(here.a - least, 0.)), 1.);
        #endif
        #ifdef GLOW
            result.rgb += texture(glow, gl_FragCoord.xy / vec2(textureSize(scene, 0))).rgb * (1. - result.rgb);
        #endif
        }
        """;

    /// <summary>What is brighter than the threshold, in a picture that is COARSE times smaller.</summary>
    public const string BrightFragment = """
        uniform sampler2D scene;
        uniform float threshold, intensity;
        out vec4 result;

        void main() {
            vec3 sum = vec3(0);
            ivec2 corner = ivec2(gl_FragCoord.xy) * COARSE + 1;
            for (int i = 0; i < 16; i++) {
                vec3 c = texelFetch(scene, corner + ivec2(i & 3, i >> 2) * (COARSE / 4), 0).rgb;
                sum += c * smoothstep(threshold, threshold + .25, max(c.r, max(c.g, c.b)));
            }

            result = vec4(sum * (intensity / 8.), 1);
        }
        """;

    /// <summary>Blurs along one direction.</summary>
    public const string BlurFragment = """
        uniform sampler2D scene;
        uniform vec2 along;
        out vec4 result;

        vec3 both(float steps) {
            vec2 size = vec2(textureSize(scene, 0));
            return texture(scene, (gl_FragCoord.xy + along * steps) / size).rgb + texture(scene, (gl_FragCoord.xy - along * steps) / size).rgb;
        }

        void main() { result = vec4(both(.5) * .2 + both(1.5) * .15 + both(2.5) * .1 + both(3.5) * .05, 1); }
        """;

    /// <summary>Stretches a finished picture over the window.</summary>
    public const string StretchFragment = """
        uniform sampler2D scene;
        uniform vec2 size;
        out vec4 result;
        void main() { result = texture(scene, gl_FragCoord.xy / size); }
        """;
}
